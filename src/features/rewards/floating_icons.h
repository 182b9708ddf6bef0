// Small icons for effect templates. They rise a little, and then destroy themselves.
#pragma once
#include "engine/object/component.h"

// An icon that rises, and then disappears. Queued changes that wait for `fxID` are shown once it has risen, or earlier
// if it is destroyed.
class RisingIcon : public Component {
public:
    int64_t fxID = 0;
    Ptr<SceneObject> child; // the icon

    void Start() override;
    void OnDestroy() override;

protected:
    virtual Routine Play();
    Routine Rise();

private:
    void ReleaseQueuedChanges();
};

class FloatingExp final : public RisingIcon {};
class FloatingFieldPoint final : public RisingIcon {};

// An icon that bounces up, and fades.
class FloatingBonus final : public RisingIcon {
public:
    float startDelayInSec = 0;

protected:
    Routine Play() override;
};

// A coin that disappears after `duration`. Its template moves it.
class FloatingCoin : public Component {
public:
    float duration = 0; // seconds
    void Start() override;
};

class FloatingRuby final : public FloatingCoin {};
