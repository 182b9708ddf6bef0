// Small components that keep scenery looking right.
#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"

class Camera;

// Plays the default clip of its object. If playAutomatically is set, the clip continues where it was after the town has
// been hidden, for example while the player was indoors.
class OutdoorAnimationKeeper final : public Component {
public:
    void Start() override;
    bool playAutomatically = false;
};

// Gives one camera the field of view of another.
class CloneCameraView final : public Component {
public:
    Ptr<Camera> source, target;
    void Update() override;
};

// A glow that is small and dim near the viewer, and grows and brightens with the distance. Only enabled while visible.
class GlowPlane final : public Component {
public:
    Ptr<SceneObject> playerTransform; // the viewer; null: the main camera
    float minGlow = 0.2f, maxGlow = 0.5f;
    Color glowColor;

    void Start() override;
    void Update() override;
    void OnBecameVisible() override { SetEnabled(true); }
    void OnBecameInvisible() override { SetEnabled(false); }

private:
    Vec3 fullScale;
    Color currentColor{0, 0, 0, 0};
};
