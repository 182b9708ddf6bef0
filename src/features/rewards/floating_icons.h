// Small icons for the templates of effects: they rise a little, and go by themselves.
#pragma once
#include "engine/object/component.h"

// What waits for it is shown when it has risen, or is cut short.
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
    void ReleaseChanges();
};

class FloatingExp final : public RisingIcon {};
class FloatingFieldPoint final : public RisingIcon {};

// Bounces up, and fades.
class FloatingBonus final : public RisingIcon {
public:
    float startDelayInSec = 0;

protected:
    Routine Play() override;
};

// Its template moves it.
class FloatingCoin : public Component {
public:
    float duration = 0; // seconds
    void Start() override;
};

class FloatingRuby final : public FloatingCoin {};
