// Tweens for templates. Each moves one property of its object from one value to another. It runs while the component is
// active, and disables the component at the end.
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
    std::string curve; // the name of a file in assets/curves, used instead of `type`
    bool realTime = false;
    Action<> onFinished;

    void PlayForward() { Play(true); }
    void PlayReverse() { Play(false); }
    void Play(bool forward);
    void Toggle(); // plays forwards if it is at the start, otherwise reverses the direction
    void ResetToBeginning();
    void ApplyAt(float part); // applies the value at this fraction (0..1) of the duration
    bool IsForward() const { return step_ >= 0; }
    void Start() override; // applies the first value, unless there is a delay
    void Update() override;

protected:
    virtual void Apply(float part) = 0; // 0: `from`; 1: `to`; can be outside 0..1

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

class AlphaTween : public TweenPlayer { // changes the alpha of the panel or the widget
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
