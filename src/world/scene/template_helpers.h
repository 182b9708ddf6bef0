// Small things that a template can ask for without any code.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"
#include "world/environment/environment_setting.h"

class SelfDestroy final : public Component {
public:
    float lifetime = 0; // seconds of game time
    void Start() override;
    void DestroyMe() { Destroy(object); }
};

// Gives the town another sky while its object is there. Its own comes back slowly.
class OtherSky final : public Component {
public:
    E_SKY_STATE sky = E_SKY_STATE::None;
    float blendSeconds = 3;
    void OnEnable() override;
    void OnDisable() override;
};

// Puts one of the program's own pictures on the renderer beside it.
class SetTextureToMaterial final : public Component {
public:
    std::string textureName;
    void Start() override;
};

// Lets the events of clips be heard:   @PropSound   and the message PlaySound with a sound's name
class PropSound final : public Component {
public:
    float volume = 1;
    void PlaySound(std::string name);
};
