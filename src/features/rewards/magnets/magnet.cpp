/*
 * Runs the life of a flying gain: an optional delay, the search for a destination, the pop-up, the
 * flight along a curve and the landing. Play chains these steps, and derived classes replace
 * single ones. Follow and FlyTo store the target that Destination returns in each frame. Release
 * gives back the ID and the HUD button, and is reached from both DoFinalize and OnDestroy.
 */
#include "features/rewards/magnets/magnet.h"
#include "core/audio/sound_manager.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "features/rewards/asset_changeset_manager.h"
#include "foundation/math/curve_functions.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/hud_places.h"
#include "ui/framework/widget_manager.h"

COMPONENT(Magnet, Component,
    (view, iconTransform, scaleCurve, scaleSpeed, speed, accelCurveType, controlPointOffset1, rotationSpeed,
        finalizeTimeOffset, startDelayInSec))

static Vec3 ToScreenPosition(Vec2 point) { return {point.x, point.y, 0}; }

Ptr<Magnet> Magnet::Spawn(const std::string& templateName, Vec2 point, float startDelayInSec) {
    auto magnet = WidgetManager::Instance().Spawn(templateName)->Get<Magnet>();
    magnet->object->position = ToScreenPosition(point);
    magnet->startDelayInSec = startDelayInSec;
    return magnet;
}

Ptr<SceneObject> Magnet::Screen() { return WidgetManager::Instance().GetUIRoot()->object; }

void Magnet::SendAllBehind(const LayerPanel& screen) {
    const int behindItsBackscreen = screen.depth - 2;
    auto root = screen.object->GetInParents<UIRoot>();
    if (!root || root != WidgetManager::Instance().GetUIRoot()) return; // the overlay is in front of all magnets anyway
    for (auto& magnet : Screen()->GetAllInChildren<Magnet>()) {
        auto panel = magnet->Get<LayerPanel>();
        // The minimum never brings a magnet forward, so repeated calls are harmless. For a screen
        // at depth 10, a magnet at 12 moves to 8, and one at 5 stays there.
        panel->depth = std::min(panel->depth, behindItsBackscreen);
    }
    // The raised buttons have left their usual depth too, and would otherwise still cover the
    // screen.
    if (auto hud = WidgetManager::Instance().Get<HUDPlaces>("Main HUD Widget"))
        hud->MoveRaisedBehind(behindItsBackscreen);
}

Vec2 Magnet::ScreenPointOf(Ptr<SceneObject> widget) { return GUIUtil::UIWorldToUIScreenPoint(widget->WorldPosition()); }

int64_t Magnet::AssignFX() { return fxID = AssetChangesetManager::Instance().AssignFX(); }

void Magnet::SetItemTexture(Ref<gfx::Image> texture) { iconTransform->Get<TextureView>()->texture = texture; }

void Magnet::Start() {
    Component::Start();
    if (StartsByItself()) StartRoutine(Play());
}

void Magnet::OnDisable() {
    Component::OnDisable();
    Destroy(object);
}

void Magnet::OnDestroy() {
    Component::OnDestroy();
    Release();
}

void Magnet::Release() {
    // A magnet that lands gets here twice, from DoFinalize and again from OnDestroy. Without the
    // flag, the second call would lower the button again.
    if (std::exchange(isReleased, true)) return;
    AssetChangesetManager::Instance().UnassignFX(std::exchange(fxID, 0));
    if (raisedOn && raisedButton) raisedOn->Lower(raisedPlace);
}

// ---- destination

bool Magnet::FindTarget() {
    if (targetObj) return FlyTo(ScreenPointOf(targetObj));
    auto hud = WidgetManager::Instance().Get<HUDPlaces>("Main HUD Widget");
    return hud && FindTargetOnHud(*hud);
}

bool Magnet::Follow(Ptr<SceneObject> target) {
    targetTransform = target;
    targetPosition = ScreenPointOf(target);
    return true;
}

bool Magnet::FlyTo(Vec2 point) {
    targetTransform = nullptr;
    targetPosition = point;
    return true;
}

bool Magnet::RaiseHudButton(HUDPlaces& hud, HUDPlace place) {
    raisedOn = &hud;
    raisedPlace = place;
    raisedButton = hud.At(place);
    hud.Raise(place);
    // Keeps the raised buttons behind this magnet, so that the icon is drawn over its destination.
    hud.MoveRaisedBehind(Get<LayerPanel>()->depth);
    return Follow(raisedButton);
}

std::optional<Vec2> Magnet::Destination() {
    // If targetTransform is null, the stored position is returned unchanged. That serves FlyTo,
    // and also a target that has disappeared.
    if (targetTransform) targetPosition = ScreenPointOf(targetTransform);
    return targetPosition;
}

// ---- routines

Routine Magnet::Play() {
    if (startDelayInSec > 0) {
        view->SetActive(false);
        YIELD(WaitForSeconds(startDelayInSec));
    }
    // If FindTarget or a routine throws, the gain is still counted.
    Guard("magnet", [&] { hasDestination = FindTarget(); });
    if (hasDestination) {
        view->SetActive(true);
        // Appear and Fly run as routines of their own, so that an exception in one of them doesn't
        // end Play before DoFinalize.
        YIELD(StartRoutine(Appear()));
        YIELD(StartRoutine(Fly()));
    }
    YIELD(DoFinalize(hasDestination ? std::abs(finalizeTimeOffset) : 0));
}

void Magnet::ScaleIcon(float progress) {
    if (!scaleKeys) scaleKeys = Curve::Load(scaleCurve);
    float size = scaleKeys->Evaluate(progress);
    iconTransform->scale = {size, size, size};
}

Routine Magnet::Intro() {
    // Stops early if the destination is lost. The step is capped at 1, so that the last value of
    // the curve is applied: with a scaleSpeed of 4 and frames of 0.1 seconds, progress is 0.4, 0.8
    // and 1.
    for (float progress = 0; progress < 1 && (!hasDestination || Destination());) {
        progress = std::min(1.f, progress + Time::delta * scaleSpeed);
        ScaleIcon(progress);
        YIELD();
    }
}

Routine Magnet::Fly() {
    // Taken only now, because Appear may have moved the magnet. The start and the control point
    // then stay fixed, while the goal may move.
    const Vec3 start = object->position;
    const Vec3 bow = start + ToScreenPosition(controlPointOffset1);
    float progress = 0;
    while (auto goal = Destination()) {
        progress = std::min(1.f, progress + Time::delta * speed);
        // Some easing curves overshoot. The clamp keeps the icon from flying past its goal.
        float eased = std::clamp(TweenCurve(accelCurveType, 0, 1, progress), 0.f, 1.f);
        object->position = MathFunctions::GetPointOnBezierCurve(start, bow, ToScreenPosition(*goal), eased);
        // Rotation follows the raw progress, not the eased one. Halfway, the cubic curve gives an
        // eighth of the angle, or 45 of 360 degrees.
        iconTransform->SetAngles({0, 0, TweenCurve(TweenType::easeInCubic, 0, rotationSpeed, progress)});
        OnFlightStep(progress);
        // With an offset of 0.1 and a speed of 2, the flight ends at 0.9, after about 0.45
        // seconds. DoFinalize then keeps the magnet for 0.1 seconds.
        if (progress >= 1 - std::abs(finalizeTimeOffset)) break;
        YIELD();
    }
}

// The handler runs before Release, so queued changes still wait while it works, and Guard lets the
// rest go on if it throws. Release precedes the pause, so that the changes needn't wait for the
// icon to vanish.
Routine Magnet::DoFinalize(float destroyDelay) {
    SoundManager::Instance().PlayUI(0, "2D-Asset-Arrive", /*volume=*/0.2f, /*loop=*/false);
    Guard("magnet's handler", [&] { OnLanded(); });
    Release();
    YIELD(WaitForSeconds(destroyDelay));
    Destroy(object);
    OnFinished();
}
