#include "ui/states/input/input_manager.h"
#include "characters/base/character_base.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "engine/input/input.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/thing_bubble.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/touch_ray.h"
#include "world/effects/vfx_transparent.h"
#include "world/objects/go_helper.h"
#include "world/objects/identity.h"
#include "world/traits/trait_touchable.h"
#include <algorithm>

const float InputManager::MaxTapDistance = GameConfig::CameraSettings::TranslationMinDistance;

InputManager::InputManager()
    : raycastLayerMask(LayerDef::maskForTouch), lastGUIInputTime(Time::unscaled), lastInputTime(Time::unscaled) {
    UITouches->worldAt = [](Vec2 pixel) { return Instance().TargetAt(pixel); };
}

void InputManager::UnloadTown(bool) {
    ResetTouch();
    touchBeginValid = false;
}

// ---- the chain

bool InputManager::AddInputListener(Ptr<InputListener> listener, bool high) {
    std::erase_if(listeners, [](auto& known) { return !known; });
    if (std::ranges::count(listeners, listener)) return false;
    listeners.insert(high ? listeners.begin() : listeners.end(), listener);
    return true;
}

// Returns the result of the first listener that takes the event. A listener that throws is skipped.
InputResult InputManager::Offer(const Fn<InputResult(InputListener&)>& event) {
    lastInputTime = Time::unscaled;
    for (auto& listener : std::vector(listeners)) { // a copy, because handlers may add and remove listeners
        auto answer = InputResult::Fallback;
        if (listener) Guard("input", [&] { answer = event(*listener); });
        for (auto taken : {InputResult::Override, InputResult::OverrideAndReturn})
            if (int(answer) & int(taken)) return taken;
    }
    return InputResult::Fallback;
}

// ---- a frame

InputBase& InputManager::GetCurrentDevice() {
    if (Input->Fingers().empty()) return mouse;
    return fingers;
}

void InputManager::Update() {
    if (std::exchange(hasSwiped, false)) UnboostCamera();
    fingers.Update();
    if (UIManager::Instance().IsCinematicMode() || !Camera::Main()) return;
    auto& device = GetCurrentDevice();
    if (auto at = device.TouchBegin(); at && !TryBeginTouch(*at)) return;
    if (auto rate = device.TouchZoom(); rate && !OfferGesture([=](auto& to) { return to.OnZoom(*rate); })) return;
    if (auto angle = device.TouchRotate(); angle && !OfferGesture([=](auto& to) { return to.OnRotate(*angle); }))
        return;
    if (auto at = device.LatestPosition();
        at && unintendedTapStart && Length(*at - *unintendedTapStart) > MaxTapDistance)
        BeginTouch(*unintendedTapStart);
    if (!touchBeginValid) return;
    if (auto at = device.TouchMove(); at && !ignoreTouchEvent) MoveTouch(*at);
    if (auto at = device.TouchEnd(); at && touchBeginValid) EndTouch(*at);
}

// Returns false if the touch is on a widget, or is an unintended tap.
bool InputManager::TryBeginTouch(Vec2 at) {
    const auto& device = GetCurrentDevice();
    const bool isOverUI = device.IsOverUI();
    touchBeginValid = false;
    unintendedTapStart.reset();
    if (!isOverUI && !device.IsUnintendedTap()) {
        BeginTouch(at);
        return true;
    }
    if (!isOverUI) unintendedTapStart = at;
    lastGUIInputTime = Time::unscaled;
    return false;
}

void InputManager::BeginTouch(Vec2 at) {
    touchBeginValid = true;
    unintendedTapStart.reset();
    Vec3 screenPos{at.x, at.y, 0};
    Ray ray = Camera::Main()->ScreenToRay(screenPos);
    touchBeginAt = Time::unscaled;
    touchDragPos = lastTouchDragPos = screenPos;
    touchDragDistance = 0;
    const bool isOnGround = GetCurrentDevice().IsMeantForGround();
    selectedObject = isOnGround ? nullptr : ThingMeantAt(at);
    pressedObject = isOnGround ? nullptr : ThingUnder(at);
    auto answer = Offer([=, hit = selectedObject](auto& to) { return to.OnTouchBegin(hit, ray, screenPos); });
    ignoreTouchEvent = answer == InputResult::OverrideAndReturn;
}

// Offers a pinch or a twist to the listeners. Returns false if one of them has ended the frame's input.
bool InputManager::OfferGesture(const Fn<InputResult(InputListener&)>& gesture) {
    if (Offer(gesture) == InputResult::OverrideAndReturn) return false;
    ResetTouch();
    ignoreTouchEvent = true;
    return true;
}

void InputManager::RecordDrag(Vec3 screenPos) {
    lastTouchDragPos = std::exchange(touchDragPos, screenPos);
    touchDragDeltaDistance = Length(touchDragPos - lastTouchDragPos);
    touchDragDistance += touchDragDeltaDistance;
}

void InputManager::MoveTouch(Vec2 at) {
    Vec3 screenPos{at.x, at.y, 0};
    Ray ray = Camera::Main()->ScreenToRay(screenPos);
    RecordDrag(screenPos);
    // While the finger rests, the object stays selected, even if it has moved away from under the finger, like a cow.
    if (selectedObject && touchDragDistance > MaxTapDistance && ThingMeantAt(at) != selectedObject)
        selectedObject = nullptr;
    auto answer = Offer([=](auto& to) { return to.OnTouchMove(ray, screenPos); });
    if (answer == InputResult::OverrideAndReturn) ignoreTouchEvent = true;
}

// Sends the movement that arrived together with the end of the touch. For a quick swipe, that is the whole movement.
void InputManager::SendLastMoveOfDrag(Vec2 at) {
    auto& device = GetCurrentDevice();
    const Vec2 lastPosition = device.LatestPosition().value_or(at);
    const bool isCanceled = device.IsCanceled(); // not a tap, so all listeners should treat it as a drag
    const float distance = touchDragDistance + Length(lastPosition - Vec2{touchDragPos.x, touchDragPos.y});
    if (!isCanceled && distance <= MaxTapDistance) return;
    hasSwiped = !isCanceled && touchDragDistance <= MaxTapDistance;
    if (isCanceled || lastPosition != at) { // lastPosition != at: the finger has left the screen
        selectedObject = nullptr;
        touchDragDistance = std::max(touchDragDistance, MaxTapDistance + 1);
    }
    MoveTouch(at);
}

void InputManager::UnboostCamera() {
    if (auto camera = GameManager->Scene->CameraController) camera->UnboostSpeed();
}

void InputManager::EndTouch(Vec2 at) {
    lastInputTime = Time::unscaled;
    if (!ignoreTouchEvent) SendLastMoveOfDrag(at);
    if (!hasSwiped) UnboostCamera();
    if (ignoreTouchEvent) return;
    Vec3 screenPos{at.x, at.y, 0};
    Ray ray = Camera::Main()->ScreenToRay(screenPos);
    RecordDrag(screenPos);
    if (Offer([=](auto& to) { return to.OnTouchEnd(ray, screenPos); }) == InputResult::OverrideAndReturn)
        return UITouches->OnWorldReacted();
    const bool isTap = touchDragDistance <= MaxTapDistance;
    if (isTap && selectedObject && selectedObject->Send("OnTouch")) UITouches->OnWorldReacted();
    ResetTouch();
}

void InputManager::SetTouchBeginValid() {
    touchBeginValid = true;
    ignoreTouchEvent = false;
}

void InputManager::ResetTouch() {
    selectedObject = pressedObject = nullptr;
    unintendedTapStart.reset();
    touchDragDistance = touchDragDeltaDistance = 0;
    touchBeginAt = 0;
    touchDragPos = lastTouchDragPos = {};
}

bool InputManager::IsIdle(float idlePeriod) const {
    return Time::unscaled - std::max(lastGUIInputTime, lastInputTime) > idlePeriod;
}

// ---- what a touch hits

void InputManager::SetParams(Ptr<SceneObject> target, float distance, int layerMask) {
    raycastTarget = target;
    raycastDistance = distance;
    raycastLayerMask = layerMask;
}

static bool RayMeets(Ptr<SceneObject> thing, Ray ray, float distance) {
    return std::ranges::any_of(thing->GetAllInChildren<Collider>(/*activeOnly=*/true),
        [&](auto& collider) { return collider->Raycast(ray, distance).has_value(); });
}

static bool IsUnseenFromBehind(Ptr<SceneObject> object) {
    auto parts = object->GetAllInChildren<MeshRenderer>(/*activeOnly=*/true);
    auto isUnseen = [](auto& part) { return part->IsHiddenFrom(*Camera::Main()); };
    return !parts.empty() && std::ranges::all_of(parts, isUnseen);
}

// True if the object that was hit has faded. If it is only an invisible touch shape, checks its owner instead.
static bool IsFaint(Ptr<SceneObject> met, Ptr<SceneObject> owner) {
    auto fader = met->Get<Renderer>() ? met->Get<VFXTransparent>() : owner->GetInChildren<VFXTransparent>();
    return fader && fader->IsHidden() && !UIManager::Instance().IsTutorialMode();
}

static bool IsOnlyToLookAt(Ptr<SceneObject> thing) { // a decoration on which nobody can sit, lie or play
    auto identity = thing->Get<Identity>();
    return identity && identity->ID().Type == IdentifierType::FieldDeco &&
           !thing->GetInChildren<TraitPropActionPoint>();
}

static constexpr float FingerRadius = 0.1f;

struct ThingsHit {
    Ptr<SceneObject> solid; // the first object that can't be seen through
    Ptr<SceneObject> faint; // the first faded object in front of `solid` that is more than a decoration
};

static ThingsHit TouchablesAlong(Ray ray, float reach, int layerMask, const InputManager::Filter& canBeHit) {
    ThingsHit found;
    for (auto& hit : Physics::SphereCastAll(ray, FingerRadius, reach, layerMask)) {
        auto met = hit.collider->object;
        auto owner = GOHelper::FindTouchableObject(met);
        if (!owner || (canBeHit && !canBeHit(owner))) continue;
        const bool isFaint = IsFaint(met, owner);
        if (!isFaint && !IsUnseenFromBehind(met)) {
            found.solid = owner;
            break;
        }
        if (!found.faint && isFaint && !IsOnlyToLookAt(owner)) found.faint = owner;
    }
    return found;
}

// Returns the first solid object that `canBeHit` accepts, even if it is close behind one that isn't accepted, like
// grass under a cow. Ignores faded objects in front of it, because the player sees through them. If there is no solid
// object, returns a faded one, which the player may want to open, but never a decoration that can't be used.
static Ptr<SceneObject> FirstTouchableAlong(Ray ray, float reach, int layerMask, const InputManager::Filter& canBeHit) {
    auto found = TouchablesAlong(ray, reach, layerMask, canBeHit);
    return found.solid ? found.solid : found.faint;
}

static Ptr<SceneObject> NullUnlessTouchable(Ptr<SceneObject> thing) {
    auto trait = thing ? thing->Get<TraitTouchable>() : nullptr;
    return trait && !trait->IsTouchable() ? nullptr : thing;
}

bool InputManager::RayHitsTarget(Ray ray, float distance) const {
    return raycastTarget && RayMeets(raycastTarget, ray, TouchRayLength(distance));
}

Ptr<SceneObject> InputManager::GetRaycastHitObject(Ray ray, float distance, Filter canBeHit) const {
    if (RayHitsTarget(ray, distance)) return NullUnlessTouchable(raycastTarget);
    return NullUnlessTouchable(FirstTouchableAlong(ray, TouchRayLength(distance), raycastLayerMask, canBeHit));
}

// Returns the target of a tutorial's arrow if the pixel is near the tip, so that the player needn't hit it exactly.
static Ptr<SceneObject> ThingPointedAtNear(Vec2 pixel) {
    constexpr float Reach = 60; // UI units
    auto arrow = WidgetManager::Instance().Get<ArrowWidget>(ArrowWidget::InTown);
    if (!arrow || !arrow->IsExpanded()) return nullptr;
    Vec2 tip = GUIUtil::UIWorldToUIScreenPoint(arrow->object->WorldPosition());
    return Length(GUIUtil::ScreenPointToUIScreen(pixel) - tip) < Reach ? arrow->Target() : nullptr;
}

// Returns the object that a tutorial waits for, even if it is behind another, such as a pasture behind a cow.
Ptr<SceneObject> InputManager::TutorialThingUnder(Vec2 pixel) const {
    auto isAwaited = [](Ptr<SceneObject> thing) { return UIManager::Instance().IsObjectTangible(thing); };
    Ray ray = Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
    if (auto thing = GetRaycastHitObject(ray, raycastDistance, isAwaited)) return thing;
    auto thing = ThingPointedAtNear(pixel);
    return thing && isAwaited(thing) ? NullUnlessTouchable(thing) : nullptr;
}

// A touch on an object's bubble counts as a touch on the object, even if other objects are there. But the UI state's
// own target takes precedence. The bubble of an object that never takes touches lets them through.
Ptr<SceneObject> InputManager::ThingUnder(Vec2 pixel) const {
    auto& ui = UIManager::Instance();
    const Ray ray = Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
    auto bubbleOwner = RayHitsTarget(ray, raycastDistance) ? nullptr : ThingBubble::ThingAt(pixel);
    auto thing = bubbleOwner ? GOHelper::FindTouchableObject(bubbleOwner) : nullptr;
    if (ui.IsTutorialMode() && !(thing && ui.IsObjectTangible(thing)))
        if (auto expected = TutorialThingUnder(pixel)) return expected;
    if (thing) return NullUnlessTouchable(thing);
    return GetRaycastHitObject(ray);
}

// True for the player's character, unless it is on a prop, where a tap makes it get up.
static bool IsPlayerOffProps(Ptr<SceneObject> thing) {
    auto character = StateSteps::PlayersCharacter();
    return character && thing == character->object && !character->GetOccupyingProp();
}

static Ptr<SceneObject> FindJustBehind(Ptr<SceneObject> figure, Ray ray, int layerMask) {
    constexpr float Close = 2, ChestHeight = 0.8f;
    const Vec3 chest = figure->WorldPosition() + Vec3{0, ChestHeight, 0};
    ray.origin = ray.At(Dot(chest - ray.origin, ray.direction));
    return NullUnlessTouchable(
        FirstTouchableAlong(ray, Close, layerMask, [=](Ptr<SceneObject> thing) { return thing != figure; }));
}

// A tap on the player's own character, on a path or on a flower bed does little. If a faded object is in front of them,
// the tap is meant for that object. Otherwise a tap on the character is meant for what is close behind it, such as the
// door that the player has just come out of.
Ptr<SceneObject> InputManager::ThingMeantAt(Vec2 pixel) const {
    auto thing = ThingUnder(pixel);
    const bool isPlayer = IsPlayerOffProps(thing);
    if (!isPlayer && !(thing && IsOnlyToLookAt(thing))) return thing;
    const Ray ray = Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
    auto meant = NullUnlessTouchable(
        TouchablesAlong(ray, TouchRayLength(raycastDistance), raycastLayerMask, /*canBeHit=*/nullptr).faint);
    if (!meant && isPlayer) meant = FindJustBehind(thing, ray, raycastLayerMask);
    return meant && UIManager::Instance().IsObjectTangible(meant) ? meant : thing;
}

static Vec3 GroundSeenAt(Vec2 pixel) {
    const Ray ray = Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0});
    return ray.At(ray.origin.y / std::max(-ray.direction.y, 0.01f));
}

static bool IsWaterAt(Vec2 pixel, float distance) {
    auto hit = Physics::Raycast(
        Camera::Main()->ScreenToRay({pixel.x, pixel.y, 0}), TouchRayLength(distance), LayerDef::maskForGroundHeight);
    return hit && hit->collider->object->layer == LayerDef::water;
}

TapTarget InputManager::TargetAt(Vec2 pixel) const {
    auto& ui = UIManager::Instance();
    const std::string view = Name(ui.GetCurrentState()), ground = "ground of " + view;
    TapTarget target{.name = ground, .view = view, .behind = ground};
    if (ui.IsCinematicMode() || !Camera::Main()) return target;
    target.place = GroundSeenAt(pixel);
    if (auto thing = ThingMeantAt(pixel)) {
        auto identity = thing->Get<Identity>();
        target.name = identity ? Name(identity->ID().Type) : thing->name;
    }
    if (IsWaterAt(pixel, raycastDistance)) {
        target.behind.clear();
        if (target.name == ground) target.name = "water of " + view;
    }
    return target;
}

// ---- widgets

static void SetWidgetInputEnabled(bool on) {
    for (auto* root : UIRoot::All()) root->takesTouches = root->takesKeys = on;
}

void InputManager::Enable2DInput() { SetWidgetInputEnabled(true); }

void InputManager::Disable2DInput() { SetWidgetInputEnabled(false); }
