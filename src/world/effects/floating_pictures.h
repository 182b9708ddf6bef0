// What the pictures share that float above things.
#pragma once
#include "engine/object/component.h"

// Lets its target grow into sight and shrink out of it. It begins hidden.
class UIPropTweenShowHide final : public Component {
public:
    Ptr<SceneObject> target;

    void UpdateVisibility(bool visible); // turns round where it is; may be told again in each frame
    // The same, but only while the player is on that side of the doors, and not before views in whose way it would be: from
    // the bird's eye, in photos, and before a camera that has come close.
    void ShowOnSide(bool outdoor, bool isWanted = true);
    void ResetTarget(); // only the first time
    void Start() override { ResetTarget(); }

private:
    bool initialized = false, isShown = false;
    int tweenID = 0;
};

// Beside a renderer: what turns and tweens the picture rests while no camera sees it.
class UIPropSleepOnInvisible final : public Component {
public:
    void Start() override;
    void OnBecameVisible() override { Wake(true); }
    void OnBecameInvisible() override { Wake(false); }

private:
    void Wake(bool awake) const;
    std::vector<Ptr<Component>> movers;
};
