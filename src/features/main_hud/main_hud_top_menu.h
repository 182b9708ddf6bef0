#pragma once
#include "engine/object/component.h"

// The buttons below the player's level.
class MainHUDTopMenu final : public Component { // TODO the buttons: until then fame flies to the level
public:
    void PlayFameFX() {}
    Ptr<SceneObject> GetRankingTarget() const { return ranking; }

private:
    Child<SceneObject> ranking{"LT/H/Profile"};
};
