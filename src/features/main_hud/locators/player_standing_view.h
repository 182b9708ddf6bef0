#pragma once
#include "engine/ui/element.h"
#include "state/games/player_standing.h"

// Shows a player's rank and score in their current game above their head.
class PlayerStandingView final : public Component {
public:
    void Show(PlayerStanding standing);

private:
    Child<TextLabel> score{"score"};
    Child<SpriteView> crown{"crown"};
    Child<SceneObject> joined{"joined"};
};
