// What the templates of tools can ask for by the events of their clips.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/component.h"

class ClipPlayer;
class ParticleSystem;

class SlingShot final : public Component {
public:
    void InitAnimation(Ptr<SceneObject> itemObject); // all its moving parts get the item's own clips
    static void setAnimSpeed(Ptr<ClipPlayer> animation, float speed);
};

// Drives the first particles at or below its object, along their z.
class Spray final : public Component {
public:
    void Start() override;
    void OnReady();
    void OnSpray(int power);
    void OnReturn();

private:
    Ptr<ParticleSystem> particleEmitter;
};

// On a catching net.
class Net final : public Component {
public:
    void InitAnimation(Ptr<SceneObject> itemObject); // all its moving parts get the item's own clips
    void PlayNetEffect();                            // in place of the last one

private:
    Ptr<SceneObject> effect0;
};

// On the watering pot, whose part FX_spray shows one cell of a sheet after the other.
class Pot final : public Component {
public:
    void OnSpray(); // from the first cell, also while it sprays
    void Start() override;
    void Update() override;

private:
    void ShowCellAt(Vec2 offset);

    Child<SceneObject> spray{"Grip/FX_spray"};
    bool enable = false;
    float elapsedTime = 0;
};
