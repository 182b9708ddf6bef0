// Where the player stands in the tutorials.
#include "protocol/achievement.h"
#include "services/rules/player.h"

namespace Rules {
RULE(TutorialSave) { Me().Tutorial = Make<Tutorial>(req.TutorialRef, req.State); } // TODO what a tutorial gives
}
