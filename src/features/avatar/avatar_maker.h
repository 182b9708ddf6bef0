#pragma once
#include "engine/object/component.h"

// The screen of the avatar scene.
class AvatarMaker final : public Component { // TODO choosing a gender, hair, a face, colours and clothes
public:
    void OnClickGameStart(); // registers the avatar, and so begins the new town
};
