#pragma once
#include "engine/ui/element.h"
#include "state/games/player_standing.h"

// A player's place and score in the game that he takes part in, over his head, as in the piece PlayerStanding.
class PlayerStandingView final : public Component {
public:
    void Show(PlayerStanding standing);

private:
    Child<TextLabel> score{"score"};
    Child<SpriteView> crown{"crown"};
    Child<SceneObject> joined{"joined"};
};
