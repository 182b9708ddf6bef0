#pragma once
#include "core/events/input_listener.h"
#include "core/game/manager_base.h"
#include "ui/states/input/input_devices.h"

struct TapTarget;

// Turns what fingers, mouse and keys do to the world into one stream of events, and offers each to a chain of listeners:
// the UIManager first, then the camera and the player's character. A touch that begins on a widget reaches none of them,
// and a pinch or a twist ends the touch that it grew out of. Of a tap that wasn't meant they hear nothing, unless it becomes
// a drag. What was tapped gets the message OnTouch.
//   InputManager::Instance().AddInputListener(Ptr<InputListener>::Of(this, this), /*high=*/false);
class InputManager final : public ManagerBase<InputManager>, public IUpdatable {
public:
    static const float TapReach; // pixels: a touch that has travelled further is a drag

    InputManager();
    void Update() override;
    void UnloadTown(bool switchTown) override;

    bool AddInputListener(Ptr<InputListener> listener, bool high); // high: as the first. False: it is there already
    void RemoveInputListener(Ptr<InputListener> listener) { std::erase(listeners, listener); }

    // ---- what a touch hits. Each UI state sets these when it is entered; `target` goes before all that hides it.
    void SetParams(Ptr<SceneObject> target, float distance, int layerMask); // distances here: see TouchReach
    // The first thing along the ray that has a TraitTouchable, here or above. None also when that is switched off.
    Ptr<SceneObject> GetRaycastHitObject(Ray ray) const { return GetRaycastHitObject(ray, raycastDistance); }
    using Filter = Fn<bool(Ptr<SceneObject>)>; // the ray passes through the things that don't count
    Ptr<SceneObject> GetRaycastHitObject(Ray ray, float distance, Filter counts = nullptr) const;
    Ptr<SceneObject> ThingUnder(Vec2 pixel) const; // for which a touch there counts

    // ---- the touch under way; distances and positions are pixels
    InputBase& GetCurrentDevice();                                        // the fingers' while any is down
    Ptr<SceneObject> GetSelectedObject() const { return selectedObject; } // where it began; none once it has left that
    Ptr<SceneObject> GetPressedObject() const { return pressedObject; }   // that a long press there would lift
    float TouchDragDistance() const { return touchDragDistance; }         // in all
    float TouchDragDeltaDistance() const { return touchDragDeltaDistance; }
    double TouchBeginAt() const { return touchBeginAt; }       // as Time::unscaled
    Vec3 LastTouchDragPos() const { return lastTouchDragPos; } // before the latest move
    void SetTouchBeginValid();                                 // a drag that began on a widget goes on in the world
    void ResetTouch();

    bool IsIdle(float idlePeriod) const; // the player has touched nothing for more than so many real seconds

    // ---- whether widgets hear touches and keys
    void Enable2DInput();
    void Disable2DInput();
    void EnableAllInput() { Enable2DInput(); }

private:
    InputResult Offer(const Fn<InputResult(InputListener&)>& event);
    bool BeginTouch(Vec2 at);
    void OfferTouch(Vec2 at);
    bool OfferGesture(const Fn<InputResult(InputListener&)>& gesture);
    void MoveTouch(Vec2 at);
    void TellLastMove(Vec2 at);
    void LetViewGlide();
    void EndTouch(Vec2 at);
    bool MeetsTarget(Ray ray, float distance) const;
    Ptr<SceneObject> AwaitedThingUnder(Vec2 pixel) const;
    Ptr<SceneObject> ThingMeantAt(Vec2 pixel) const; // by a tap
    TapTarget TargetAt(Vec2 pixel) const;
    void DragTo(Vec3 screenPos);

    InputTouch fingers;
    InputMouse mouse;
    std::vector<Ptr<InputListener>> listeners; // the first is asked first

    Ptr<SceneObject> raycastTarget;
    float raycastDistance = 100;
    int raycastLayerMask;

    Ptr<SceneObject> selectedObject, pressedObject;
    Vec3 touchDragPos, lastTouchDragPos;
    float touchDragDistance = 0, touchDragDeltaDistance = 0;
    double touchBeginAt = 0;
    std::optional<Vec2> strayFrom; // a stray touch has begun there, and may become a drag
    bool touchBeginValid = false;  // the touch began beside all widgets
    bool ignoreTouchEvent = false; // the rest of it goes to nobody
    bool hasSwiped = false;        // the view has yet to follow a quick swipe for a frame, and glides on from there
    double lastGUIInputTime, lastInputTime;
};
