// Effects for the templates of tools. The events of their clips can call these functions.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class ClipPlayer;
class ParticleSystem;

class SlingShot final : public Component {
public:
    void InitAnimation(Ptr<SceneObject> itemObject); // adds the item's clips to all its moving parts
    static void setAnimSpeed(Ptr<ClipPlayer> animation, float speed);
};

// Controls the first particle system on its object or its children. The particles fly along the z axis.
class Spray final : public Component {
public:
    void Start() override;
    void OnReady();
    void OnSpray(int power);
    void OnReturn();

private:
    Ptr<ParticleSystem> particleEmitter;
};

// The effects of a catching net.
class Net final : public Component {
public:
    void InitAnimation(Ptr<SceneObject> itemObject); // adds the item's clips to all its moving parts
    void PlayNetEffect();                            // replaces the effect that is playing

private:
    Ptr<SceneObject> effect0;
};

// The spray of the watering can. Its child FX_spray plays the cells of a sprite sheet.
class Pot final : public Component {
public:
    void OnSpray(); // starts with the first cell, even while it is already spraying
    void Start() override;
    void Update() override;

private:
    void ShowSheetCell(Vec2 offset);

    Child<SceneObject> spray{"Grip/FX_spray"};
    bool enable = false;
    float elapsedTime = 0;
};
