// Components of icons that float above things.
#pragma once
#include "engine/object/component.h"

// Scales its target up to show it, and down to hide it. The target starts hidden.
class UIPropTweenShowHide final : public Component {
public:
    Ptr<SceneObject> target;

    void UpdateVisibility(bool visible); // shows or hides the target; can be called every frame
    // Like UpdateVisibility, but shows the target only while the player is outdoors or, if `outdoor` is false, indoors.
    // Also hides it where it would be in the way: in bird's-eye view, in photos and in close-ups.
    void UpdateVisibilityByPlace(bool outdoor, bool isWanted = true);
    void ResetTarget(); // hides the target; only the first call does anything
    void Start() override { ResetTarget(); }

private:
    bool initialized = false, isShown = false;
    int tweenID = 0;
};

// Pauses an icon's rotation and tweens while no camera sees it. Must be on the same object as the icon's renderer.
class UIPropSleepOnInvisible final : public Component {
public:
    void Start() override;
    void OnBecameVisible() override { SetMoversEnabled(true); }
    void OnBecameInvisible() override { SetMoversEnabled(false); }

private:
    void SetMoversEnabled(bool awake) const;
    std::vector<Ptr<Component>> movers;
};
