#pragma once
#include "engine/object/component.h"

// Shows the player's name above their character in a screenshot of the town.
class ScreenShotPlayerName final : public Component {
public:
    void Start() override;
    void AfterUpdate() override;
};
