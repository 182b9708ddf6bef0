// What the templates of tools can ask for by the events of their clips.
#pragma once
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
