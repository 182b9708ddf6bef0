// Small components that keep scenery looking right.
#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"

class Camera;

// Plays the default clip of its object. When asked to keep it, it goes on where it was after the town was hidden, as the
// town is while the player is indoors.
class OutdoorAnimationKeeper final : public Component {
public:
    void Start() override;
    bool playAutomatically = false; // keeps it
};

// Gives one camera the field of view of another.
class CloneCameraView final : public Component {
public:
    Ptr<Camera> source, target;
    void Update() override;
};

// A glow that is small and dim near the viewer, and full from afar. It works only while it is seen.
class GlowPlane final : public Component {
public:
    Ptr<SceneObject> playerTransform; // the viewer; none: the main camera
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
