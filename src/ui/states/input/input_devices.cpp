/*
 * Turns raw fingers, mouse and keys into positions, zoom factors and angles for the current frame.
 * The shared queries of InputBase work on whatever CurrentTouch returns, so a device mainly
 * chooses its touch and computes its own zoom and rotation. TouchBegin and TouchMove also store
 * the position that TouchEnd may fall back on. For fingers, Update must run first, since it
 * decides which finger counts and when a pinch starts afresh.
 */
#include "ui/states/input/input_devices.h"
#include "engine/input/input.h"
#include "engine/render/screen.h"
#include "engine/time/time.h"
#include "engine/ui/ui_touches.h"
#include <cmath>
#include <numbers>

// Prefers the widget recorded for this touch; what is at the position now counts only if none is
// recorded.
static Ptr<SceneObject> WidgetUnder(const Touch& touch) {
    auto told = UITouches->FindTouch(touch.id);
    return told && told->under ? told->under : UITouches->At(touch.position);
}

static bool IsOnDisplay(Vec2 at) {
    return at.x >= 0 && at.x < float(Screen->width) && at.y >= 0 && at.y < float(Screen->height);
}

std::optional<Vec2> InputBase::TouchInputRay() const {
    auto* touch = CurrentTouch();
    if (!touch || touch->phase == Touch::Ended) return std::nullopt;
    return touch->position;
}

std::optional<Vec2> InputBase::TouchBegin() {
    auto* touch = CurrentTouch();
    if (!touch || touch->phase != Touch::Began) return std::nullopt;
    return lastPos = touch->position;
}

std::optional<Vec2> InputBase::TouchMove() {
    auto at = TouchInputRay();
    if (at) lastPos = *at;
    return at;
}

// The fallback is only as recent as the last call of TouchBegin or TouchMove that returned a
// position.
std::optional<Vec2> InputBase::TouchEnd() {
    auto* touch = CurrentTouch();
    if (!touch || touch->phase != Touch::Ended) return std::nullopt;
    return IsOnDisplay(touch->position) ? touch->position : lastPos;
}

std::optional<Vec2> InputBase::LatestPosition() const {
    auto* touch = CurrentTouch();
    return touch ? std::optional(touch->position) : std::nullopt;
}

// TouchInputRay has a value only if there is a touch, so it must be tested before the dereference.
// In the frame in which the touch ends, the result is false.
bool InputBase::IsOverUI() const { return TouchInputRay() && WidgetUnder(*CurrentTouch()); }

bool InputBase::IsCanceled() const { return CurrentTouch() && CurrentTouch()->isCancelled; }

static Ref<UITouch> UITouchOf(const Touch* pointer) { return pointer ? UITouches->FindTouch(pointer->id) : nullptr; }

bool InputBase::IsUnintendedTap() const {
    auto uiTouch = UITouchOf(CurrentTouch());
    return uiTouch && uiTouch->clicks == UITouch::Never;
}

bool InputBase::IsMeantForGround() const {
    auto uiTouch = UITouchOf(CurrentTouch());
    return uiTouch && uiTouch->isMeantForGround;
}

// ---- fingers

void InputTouch::Update() {
    auto& fingers = Input->Fingers();
    bool isFirstFinger = fingers.size() == 1 && fingers[0].phase == Touch::Began;
    if (fingers.empty() || isFirstFinger) multiTouchAction = hasTouchedUIScreen = false;
    if (isFirstFinger) firstFinger = fingers[0].id;
    // Runs after the reset above, so that a first finger landing on a UI screen sets the flag
    // again.
    for (auto& finger : fingers)
        if (finger.phase == Touch::Began && TouchRouter::BelongsToScreen(WidgetUnder(finger)))
            hasTouchedUIScreen = true;
    // With fewer than two fingers, the old distance and angle are dropped. Otherwise the next
    // pinch would be measured against the previous one and make the camera jump.
    if (fingers.size() > 1) return;
    zoomDistance.reset();
    lastAngle.reset();
}

// When the first finger is lifted, the other one doesn't continue the touch.
const Touch* InputTouch::CurrentTouch() const {
    auto* first = Input->Find(firstFinger);
    return first && (Input->Fingers().size() == 1 || first->phase == Touch::Ended) ? first : nullptr;
}

// After a pinch, the first finger may remain down alone; it must not drag until a new touch
// starts.
std::optional<Vec2> InputTouch::TouchMove() { return multiTouchAction ? std::nullopt : InputBase::TouchMove(); }

bool InputTouch::CanPinchOrTwist() const { return Input->Fingers().size() > 1 && !hasTouchedUIScreen; }

std::optional<float> InputTouch::TouchZoom() {
    if (!CanPinchOrTwist()) return std::nullopt;
    // At least 1, because the distance is a divisor below.
    float distance = std::max(Length(Input->Fingers()[1].position - Input->Fingers()[0].position), 1.f);
    multiTouchAction = true;
    // Previous distance divided by the current one: spreading from 100 to 125 pixels gives 0.8.
    // The first frame has no previous distance and gives 1.
    return std::exchange(zoomDistance, distance).value_or(distance) / distance;
}

std::optional<float> InputTouch::TouchRotate() {
    constexpr float TooClose = 14; // pixels, along either axis
    if (!CanPinchOrTwist()) return std::nullopt;
    Vec2 first = Input->Fingers()[0].position, second = Input->Fingers()[1].position;
    float right = std::trunc(second.x) - std::trunc(first.x);
    float down = std::trunc(first.y) - std::trunc(second.y);
    // lastAngle is kept here, so the next usable frame returns the whole turn since the last
    // measured one.
    if (std::abs(right) <= TooClose || std::abs(down) <= TooClose) return std::nullopt;
    float angle = std::atan2(down, right) * 180 / std::numbers::pi_v<float>;
    // The remainder takes the short way round: from 170 to -170 degrees, the difference of 340
    // becomes -20.
    return std::remainder(std::exchange(lastAngle, angle).value_or(angle) - angle, 360.f);
}

// ---- mouse and keys

const Touch* InputMouse::CurrentTouch() const { return Input->Find(Touch::Mouse); }

std::optional<float> InputMouse::TouchZoom() {
    constexpr float RateOfOneStep = 0.9f;
    // Without wheel steps this returns nothing rather than 1, because the InputManager resets the
    // current touch on any zoom it receives.
    if (Input->WheelSteps() == 0 || TouchRouter::BelongsToScreen(UITouches->At(Input->MousePosition())))
        return std::nullopt;
    // Two steps give 0.81, and one step back gives about 1.11.
    return std::pow(RateOfOneStep, Input->WheelSteps());
}

std::optional<float> InputMouse::TouchRotate() {
    constexpr float DegreesPerSecond = 120;
    if (Input->textWanted) return std::nullopt;
    if (Input->IsHeld(Key::Right)) return DegreesPerSecond * Time::unscaledDelta;
    if (Input->IsHeld(Key::Left)) return -DegreesPerSecond * Time::unscaledDelta;
    return std::nullopt;
}
