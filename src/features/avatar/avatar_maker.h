#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

// The screen of the avatar scene.
class AvatarMaker final : public Component { // TODO choosing a gender, hair, a face, colours and clothes
public:
    void Reset(Blueprint::Gender) {} // TODO begins a new avatar
    void OnClickGameStart();         // registers the avatar, and so begins the new town
};
