// Tweens that stand in templates: each moves one thing of its object from one value to another. They begin when their
// component is on, and switch it off at the end.
//   Light  @SpriteView spriteName=Flash  @AlphaTween from=1 to=0 duration=0.4 style=PingPong
#pragma once
#include "engine/animation/curve.h"
#include "engine/object/component.h"
#include "engine/object/enum_type.h"
#include "engine/render/color.h"
#include "engine/tween/tween_curve.h"

class TweenPlayer : public Component {
public:
    NESTED_ENUM(Style, Once, Loop, PingPong)
    float duration = 1, delay = 0;
    Style style = Style::Once;
    TweenType type = TweenType::linear;
    std::string curve; // of assets/curves, instead of `type`
    bool realTime = false;
    Action<> onFinished;

    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void Play(bool forward);
    void Toggle(); // turns round: from the other end back, or on its way
    void ResetToBeginning();
    void Sample(float part); // shows the value at 0..1, as the tween shapes it
    bool IsForward() const { return step_ >= 0; }
    void Start() override; // stands where it begins, if it begins at once
    void Update() override;

protected:
    virtual void Apply(float part) = 0; // between `from` and `to`; may lie outside 0..1

private:
    float at_ = 0, waited_ = 0; // at: 0..1
    int step_ = 1;
    Ref<Curve> keys_;
};

class PositionTween : public TweenPlayer {
public:
    Vec3 from, to;

protected:
    void Apply(float part) override;
};

class ScaleTween : public TweenPlayer {
public:
    Vec3 from{1, 1, 1}, to{1, 1, 1};

protected:
    void Apply(float part) override;
};

class RotationTween : public TweenPlayer {
public:
    Vec3 from, to; // angles

protected:
    void Apply(float part) override;
};

class AlphaTween : public TweenPlayer { // of the panel or the widget
public:
    float from = 1, to = 1;

protected:
    void Apply(float part) override;
};

class ColorTween : public TweenPlayer {
public:
    Color from, to;

protected:
    void Apply(float part) override;
};

class SizeTween : public TweenPlayer {
public:
    Vec3 from, to;

protected:
    void Apply(float part) override;
};
