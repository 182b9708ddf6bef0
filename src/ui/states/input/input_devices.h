// Reads either the fingers or the mouse and keys for the InputManager. All functions are about the current frame.
#pragma once
#include "engine/math/vec2.h"
#include <optional>

struct Touch;

class InputBase {
public:
    virtual ~InputBase() = default;

    // The next five functions return the position of the touch, in pixels from the lower left corner. They return
    // nothing if their event hasn't happened.
    virtual std::optional<Vec2> TouchInputRay() const; // while the finger or the mouse button is down
    virtual std::optional<Vec2> TouchBegin();
    virtual std::optional<Vec2> TouchMove();        // also while the finger rests
    virtual std::optional<Vec2> TouchEnd();         // if it ended off the screen: where it was a frame earlier
    std::optional<Vec2> LatestPosition() const;     // while the touch lasts or has just ended, even off the screen
    virtual std::optional<float> TouchZoom() = 0;   // factor for the camera's distance; below 1: nearer
    virtual std::optional<float> TouchRotate() = 0; // degrees

    bool IsOverUI() const;         // the touch is on a widget, even if that has just closed in response
    bool IsUnintendedTap() const;  // a tap with this touch isn't meant for what is there now: see TapIntent
    bool IsMeantForGround() const; // the touch is meant for the ground, no matter what is there
    bool IsCanceled() const;       // the touch has ended, but not because the player let go

protected:
    virtual const Touch* CurrentTouch() const = 0; // null: no touch, or several fingers

private:
    Vec2 lastPos;
};

// Reads the fingers. The first one is the touch. Two fingers pinch and twist, unless one of them has come down on a UI
// screen.
class InputTouch final : public InputBase {
public:
    void Update(); // call this every frame, before the other functions

    std::optional<Vec2> TouchMove() override;
    std::optional<float> TouchZoom() override;
    std::optional<float> TouchRotate() override;

protected:
    const Touch* CurrentTouch() const override;

private:
    bool CanPinchOrTwist() const;

    int firstFinger = 0;               // the finger that came down while no other was down
    std::optional<float> zoomDistance; // between the fingers, in the last frame of the pinch
    std::optional<float> lastAngle;
    bool multiTouchAction = false;   // two fingers have pinched or twisted since the first one came down
    bool hasTouchedUIScreen = false; // any finger has come down on a UI screen since the first one came down
};

// Reads the mouse and the keys. The left button is the touch. The wheel zooms, except over a UI screen. The arrow keys
// rotate, except in text fields.
class InputMouse final : public InputBase {
public:
    std::optional<float> TouchZoom() override;
    std::optional<float> TouchRotate() override;

protected:
    const Touch* CurrentTouch() const override;
};
