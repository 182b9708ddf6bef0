#pragma once
#include "engine/ui/element.h"
#include "state/games/player_standing.h"

// Shows a player's rank and score above their head, in the game that they take part in, as in the piece PlayerStanding.
class PlayerStandingView final : public Component {
public:
    void Show(PlayerStanding standing);

private:
    Child<TextLabel> score{"score"};
    Child<SpriteView> crown{"crown"};
    Child<SceneObject> joined{"joined"};
};
