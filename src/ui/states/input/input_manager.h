#pragma once
#include "core/events/input_listener.h"
#include "core/game/manager_base.h"
#include "ui/states/input/input_devices.h"

struct TapTarget;

// Turns the input from fingers, mouse and keys into one stream of events for the world, and offers each event to a
// chain of listeners: first the UIManager, then the camera and the player's character. The listeners receive no touches
// that begin on a widget, and no unintended taps, unless such a tap becomes a drag. A pinch or a twist ends the touch
// that it began with. A tapped object gets the message OnTouch, unless a listener returns OverrideAndReturn.
//   InputManager::Instance().AddInputListener(Ptr<InputListener>::Of(this, this), /*high=*/false);
class InputManager final : public ManagerBase<InputManager>, public IUpdatable {
public:
    static const float MaxTapDistance; // pixels: a touch that has moved further is a drag

    InputManager();
    void Update() override;
    void UnloadTown(bool switchTown) override;

    bool AddInputListener(Ptr<InputListener> listener, bool high); // high: at the front; returns false if already added
    void RemoveInputListener(Ptr<InputListener> listener) { std::erase(listeners, listener); }

    // ---- what a touch hits
    // The UI state sets these values. `target` is hit even if something hides it. `distance`, here and in the next
    // functions, is how far a touch reaches beyond the point that the camera looks at.
    void SetParams(Ptr<SceneObject> target, float distance, int layerMask);
    // Returns the first object with a TraitTouchable that the ray hits. A hit on a child counts, too. Null if there is
    // none, or if the trait is disabled. A faded object is only returned if there is nothing solid behind it.
    Ptr<SceneObject> GetRaycastHitObject(Ray ray) const { return GetRaycastHitObject(ray, raycastDistance); }
    using Filter = Fn<bool(Ptr<SceneObject>)>; // false: the ray passes through the object
    Ptr<SceneObject> GetRaycastHitObject(Ray ray, float distance, Filter canBeHit = nullptr) const;
    Ptr<SceneObject> ThingUnder(Vec2 pixel) const; // the object that a touch at `pixel` hits

    // ---- the current touch
    // Distances and positions are in pixels.
    InputBase& GetCurrentDevice(); // the mouse, unless a finger is down
    // The object that the touch was meant for when it began. Null once the touch has left that object.
    Ptr<SceneObject> GetSelectedObject() const { return selectedObject; }
    Ptr<SceneObject> GetLongPressObject() const { return pressedObject; } // the object that a long press would pick up
    float TouchDragDistance() const { return touchDragDistance; }         // how far the touch has moved since it began
    float TouchDragDeltaDistance() const { return touchDragDeltaDistance; }
    double TouchBeginAt() const { return touchBeginAt; }       // when the touch began, in Time::unscaled
    Vec3 LastTouchDragPos() const { return lastTouchDragPos; } // the touch's position before the latest move
    void SetTouchBeginValid(); // lets a drag that began on a widget continue in the world
    void ResetTouch();

    bool IsIdle(float idlePeriod) const; // the player has touched nothing for more than `idlePeriod` real seconds

    // ---- whether widgets receive touches and keys
    void Enable2DInput();
    void Disable2DInput();
    void EnableAllInput() { Enable2DInput(); }

private:
    InputResult Offer(const Fn<InputResult(InputListener&)>& event);
    bool TryBeginTouch(Vec2 at);
    void BeginTouch(Vec2 at);
    bool OfferGesture(const Fn<InputResult(InputListener&)>& gesture);
    void MoveTouch(Vec2 at);
    void SendLastMoveOfDrag(Vec2 at);
    void UnboostCamera();
    void EndTouch(Vec2 at);
    bool RayHitsTarget(Ray ray, float distance) const;
    Ptr<SceneObject> TutorialThingUnder(Vec2 pixel) const;
    Ptr<SceneObject> ThingMeantAt(Vec2 pixel) const; // the object that a tap at `pixel` is meant for
    TapTarget TargetAt(Vec2 pixel) const;
    void RecordDrag(Vec3 screenPos);

    InputTouch fingers;
    InputMouse mouse;
    std::vector<Ptr<InputListener>> listeners; // in the order in which they receive events

    Ptr<SceneObject> raycastTarget;
    float raycastDistance = 100;
    int raycastLayerMask;

    Ptr<SceneObject> selectedObject, pressedObject;
    Vec3 touchDragPos, lastTouchDragPos;
    float touchDragDistance = 0, touchDragDeltaDistance = 0;
    double touchBeginAt = 0;
    std::optional<Vec2> unintendedTapStart; // where an unintended tap began, which may still become a drag
    bool touchBeginValid = false;           // the touch is meant for the world
    bool ignoreTouchEvent = false;          // no listener receives the rest of the touch
    bool hasSwiped = false; // a quick swipe has just ended: the camera follows it for one frame, and then glides
    double lastGUIInputTime, lastInputTime;
};
