// Jobs that show messages to the player: warnings, errors and information.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

class Record;
namespace Jobs {
// Shows the warning for a result, such as UnderflowCrystal. `debugHint`: the response, for the log; can be null.
Routine WarningMessage(std::string message, Ref<Record> debugHint);
// These two show `message` itself.
Routine ErrorMessage(std::string message, Action<> closeHandler);
Routine InfoMessage(std::string message, Action<> closeHandler);
Routine SpeakMessage(std::string messageID); // runs the dialogue script that waits for this message
}
