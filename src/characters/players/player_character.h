#pragma once
#include "characters/base/character_base.h"

// The avatar of the player at this device.
class PlayerCharacter : public CharacterBase { // TODO touches, steering by its move type, events, the lantern
public:
    Ptr<SceneObject> emotionTarget; // at whom its emotion is aimed
};
