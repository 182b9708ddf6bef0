// Small components for tasks that would otherwise need code for a single template.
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

// Changes the town's sky while its object is active. Afterwards, the normal sky slowly returns. The object is destroyed
// when the player arrives in another town, or in another area of the same one.
class OtherSky final : public Component {
public:
    E_SKY_STATE sky = E_SKY_STATE::None;
    float blendSeconds = 3;
    void OnEnable() override;
    void OnDisable() override;
};

// Sets one of the game's built-in textures on its object's renderer.
class SetTextureToMaterial final : public Component {
public:
    std::string textureName;
    void Start() override;
};

// Plays a sound when it receives the message PlaySound with the sound's name. Events in clips can send this message.
class PropSound final : public Component {
public:
    float volume = 1;
    void PlaySound(std::string name);
};
