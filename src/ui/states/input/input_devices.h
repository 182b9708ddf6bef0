// What reads fingers, and what reads mouse and keys, for the InputManager. Each question is about this frame.
#pragma once
#include "engine/math/vec2.h"
#include <optional>

struct Touch;

class InputBase {
public:
    virtual ~InputBase() = default;

    // Where the touch is, in pixels from the lower left corner; nothing when that has not happened.
    virtual std::optional<Vec2> TouchInputRay() const; // it is held
    virtual std::optional<Vec2> TouchBegin();
    virtual std::optional<Vec2> TouchMove();        // also while it rests
    virtual std::optional<Vec2> TouchEnd();         // off the screen: where it was last
    std::optional<Vec2> Latest() const;             // held or just ended, and also off the screen
    virtual std::optional<float> TouchZoom() = 0;   // a factor; below 1: nearer
    virtual std::optional<float> TouchRotate() = 0; // degrees

    bool IsOverUI() const;    // the touch lies on a widget, or did so before the widget heard of it
    bool IsStray() const;     // a tap with it wasn't meant: see TapIntent
    bool IsOnGround() const;  // it means the ground, whatever stands there
    bool IsBrokenOff() const; // the touch has ended without the player

protected:
    virtual const Touch* Pointer() const = 0; // null: nothing touches, or several fingers do

private:
    Vec2 lastPos;
};

// The first finger touches; two pinch and twist, unless one of them has come down on a screen.
class InputTouch final : public InputBase {
public:
    void Update(); // first, in every frame

    std::optional<Vec2> TouchMove() override;
    std::optional<float> TouchZoom() override;
    std::optional<float> TouchRotate() override;

protected:
    const Touch* Pointer() const override;

private:
    bool HasGesture() const;

    int firstFinger = 0;               // since none was down
    std::optional<float> zoomDistance; // between the fingers, in the last frame of the pinch
    std::optional<float> lastAngle;
    bool multiTouchAction = false; // these two since no finger was down
    bool hasTouchedScreen = false;
};

// The left button touches, the wheel zooms unless it is over a screen, and the arrows turn unless a text is typed.
class InputMouse final : public InputBase {
public:
    std::optional<float> TouchZoom() override;
    std::optional<float> TouchRotate() override;

protected:
    const Touch* Pointer() const override;
};
