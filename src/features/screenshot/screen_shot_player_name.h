#pragma once
#include "engine/object/component.h"

// The player's name, above his head on a picture of the town.
class ScreenShotPlayerName final : public Component {
public:
    void Start() override;
    void AfterUpdate() override;
};
