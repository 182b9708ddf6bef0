/*
 * Provides what placing states share, both outdoors and indoors. Enter switches the cameras to
 * placing and registers the undo of every change it makes, so leaving the state restores them.
 * Update refreshes the occupant texture and scrolls the camera if that was requested since the
 * last frame. The remaining methods serve derived states: they open the button bars, tell a touch
 * on the object in hand from one on the ground, and turn touched points into positions on the
 * grid.
 */
#include "ui/states/placement/ui_state_place_base.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/time/time.h"
#include "engine/tween/tween.h"
#include "features/placement/move_bars.h"
#include "foundation/math/math_functions.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/camera/player_camera.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include <algorithm>
#include <array>
#include <cmath>

void UIStatePlaceBase::Enter() {
    UIStateBase::Enter();
    auto overlayCamera = GameManager->Scene->TownCamera->Find("Overlay Camera");
    overlayCamera->SetActive(true);
    UndoOnLeave([overlayCamera] {
        // The undo runs much later than Enter, when the camera may already be gone.
        if (overlayCamera) overlayCamera->SetActive(false);
    });
    auto playerCamera = GameManager->Scene->GetPlayerCamera();
    // The object in hand must stay opaque, even in front of the player's character.
    playerCamera->DisableTransparentVFX();
    UndoOnLeave([playerCamera] {
        if (playerCamera) playerCamera->EnableTransparentVFX();
    });
    UndoOnLeave(HideMoveSupport);
    UndoOnLeave([self = Ptr(this)] { self->DestroyRecommend(); });
}

void UIStatePlaceBase::Update() {
    UIStateBase::Update();
    GridSystem::Instance().UpdateOccupantTexture();
    // Reading the flag also clears it, so one request scrolls for one frame. To keep scrolling,
    // needUpdate must be set again.
    if (std::exchange(needUpdate, false)) ScrollAtEdges();
}

void UIStatePlaceBase::ScrollAtEdges() const {
    constexpr float Edge = 0.9f, TopEdge = 0.85f; // fractions of half the screen's size
    constexpr float UnitsPerCell = 25;
    Vec2 finger = GUIUtil::ScreenPointToUIScreen({lastTargetDragPos.x, lastTargetDragPos.y});
    float halfWidth = GUIUtil::GetUIScreenHalfWidth(), halfHeight = GUIUtil::GetUIScreenHalfHeight();
    bool atSide = std::abs(finger.x / halfWidth) > Edge;
    // The strip at the top is deeper than the others: it begins at 0.85 of the half height instead
    // of 0.9.
    bool atEnd = finger.y / halfHeight < -Edge || finger.y / halfHeight > TopEdge;
    if (!atSide && !atEnd) return;

    // The speed is the same anywhere in a strip. With a half width of 960, a finger at x = 900 is
    // at 0.94, so the speed is 960 / 25 = 38.4 per second to the right. In a corner both parts are
    // set, and the camera moves diagonally.
    Vec3 speed{atSide ? std::copysign(halfWidth, finger.x) : 0, 0, atEnd ? std::copysign(halfHeight, finger.y) : 0};
    auto camera = GameManager->Scene->CameraController;
    // Turning the step by the camera's yaw makes the ground scroll towards the touched edge,
    // whichever way the camera faces.
    Vec3 step = Quat::Of({0, camera->currentSetting.yaw.value, 0}) * (speed * (Time::delta / UnitsPerCell));
    camera->ReleaseLookAtTarget();
    camera->BoostSpeed();
    camera->SetLookAtGround(camera->GetLookAtPos() + step);
}

bool UIStatePlaceBase::IsPlaceSupportID(InstanceID id) {
    using enum IdentifierType;
    // If the type has a registered kind, its answer is final: a refusal doesn't fall through to
    // the list below.
    if (auto kind = PlaceableKind::Of(id.Type)) return kind->CanPickUp(id.No);
    return std::ranges::count(std::array{Prop, Processor, Furniture, WallPaper, Linoleum, Partition}, id.Type);
}

void UIStatePlaceBase::ExitMode() { UIManager::Instance().ChangeToBasicState(); }

void UIStatePlaceBase::SetRecommendPos(GridPos gridPos, Ref<Orvo::GrSize> size, Ref<Orvo::Vector2f> pivotOffset) {
    // Builds a temporary placement facing South, which yields both the covered cells and their
    // middle. The middle's y becomes the arrow's z, because the grid lies flat in the world.
    PlacementData place(DataManager::Instance().IsOutdoor(), gridPos, Blueprint::Direction::South);
    place.SetSizeOffset(size, pivotOffset);
    Vec2 middle = place.GetLogicPos();
    recommendation.Show(place.Cells(), {middle.x, OverlayHeight(place.IsOutdoor, gridPos), middle.y});
}

// ---- the button bars, and the dust

template<class Bar> static Ptr<Bar> OpenMoveBar() {
    auto bar = WidgetManager::Instance().Get<Bar>();
    // An expanded bar is reused, so repeated calls only update its target and its button.
    return bar && bar->IsExpanded() ? bar : WidgetManager::Instance().Show<Bar>();
}

void UIStatePlaceBase::ShowMoveOutdoor(MoveOutdoorOptions options) {
    auto bar = OpenMoveBar<MoveOutdoorWidget>();
    bar->SetPlaceModeTarget(targetInstance, options);
    // Whether the place is allowed and whether the button is offered are separate: while waiting,
    // the button isn't offered even at a good place.
    bar->EnableOKButton(options.isPlaceable, /*isOffered=*/!options.isWaiting);
}

void UIStatePlaceBase::ShowMoveIndoor(MoveIndoorOptions options) {
    auto bar = OpenMoveBar<MoveIndoorWidget>();
    bar->SetPlaceModeTarget(targetInstance.No, options);
    bar->EnableOKButton(options.isPlaceable, /*isOffered=*/!options.isWaiting);
}

// Hides both bars, so that Enter can register it as an undo without knowing which one will be
// opened.
void UIStatePlaceBase::HideMoveSupport() {
    WidgetManager::Instance().Hide(MoveOutdoorWidget::Id);
    WidgetManager::Instance().Hide(MoveIndoorWidget::Id);
}

void UIStatePlaceBase::PlaceFx(int width, Vec3 orgPos) {
    constexpr float Seconds = 0.7f;
    if (!targetObj) return;
    // Picks the largest effect that isn't wider than the object: a width of 7 gets the 6b6 effect,
    // and a width of 5 the plain one.
    auto name = width >= 8 ? "FX_Place_8b8" : width >= 6 ? "FX_Place_6b6" : "FX_Place";
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, name, nullptr);
    // A zero orgPos means that the effect appears at the target itself.
    effect->position = orgPos == Vec3{} ? targetObj->WorldPosition() : orgPos;
    Tween::After(effect, Seconds, [effect] { Destroy(effect); });
}

// ---- the steps of a touch

InputResult UIStatePlaceBase::OnZoom(float) {
    EndTouchByGesture();
    return InputResult::Fallback;
}

InputResult UIStatePlaceBase::OnRotate(float) {
    EndTouchByGesture();
    return InputResult::Fallback;
}

// Ends a touch that turns into a pinch or a twist, because nothing else reports its end.
void UIStatePlaceBase::EndTouchByGesture() {
    // A drag, or a finger on the object, counts as a touch to end. A short touch elsewhere
    // doesn't.
    if (!IsDragging() && !IsFingerOnTarget()) return;
    // The gesture callbacks receive no finger position, so the last dragged one serves as the end
    // of the touch.
    const Vec3 finger = InputManager::Instance().LastTouchDragPos();
    OnTouchEnd(Camera::Main()->ScreenToRay(finger), finger);
}

bool UIStatePlaceBase::IsFingerOnTarget() const {
    auto touched = InputManager::Instance().GetSelectedObject();
    // Compares with the listed objects themselves, whereas IsPartOfTarget also accepts their
    // descendants.
    return touched && std::ranges::count(touchExcludes, touched);
}

bool UIStatePlaceBase::IsDragging() {
    // A distance of exactly MaxTapDistance is already a drag.
    return InputManager::Instance().TouchDragDistance() >= InputManager::MaxTapDistance;
}

void UIStatePlaceBase::StopCamera() { GameManager->Scene->CameraController->StopCamera(); }

void UIStatePlaceBase::PanCamera(Vec3 screenPos) {
    GameManager->Scene->GetPlayerCamera()->TouchMoveDelta(InputManager::Instance().LastTouchDragPos(), screenPos);
}

// Climbs through the parents, because a ray may hit a collider deep inside the object in hand.
bool UIStatePlaceBase::IsPartOfTarget(Ptr<SceneObject> object) const {
    for (; object; object = object->Parent())
        if (std::ranges::count(touchExcludes, object)) return true;
    return false;
}

// Finds the ground even when the object in hand is in front of it, by skipping hits on that
// object. Returns nothing if no other hit lies within reach.
std::optional<Vec3> UIStatePlaceBase::PointUnder(Ray ray, int layerMask) const {
    constexpr float Reach = 100;
    std::array<RayHit, 32> hits;
    const RayHit* nearest = nullptr;
    // The nearest hit is searched for, so the order in which RaycastAll reports them doesn't
    // matter.
    for (auto& hit : std::span(hits).first(Physics::RaycastAll(ray, Reach, layerMask, hits)))
        if (!IsPartOfTarget(hit.collider->object) && (!nearest || hit.distance < nearest->distance)) nearest = &hit;
    return nearest ? std::optional(nearest->point) : std::nullopt;
}

void UIStatePlaceBase::SetRaycastTarget(Ptr<SceneObject> target) const {
    InputManager::Instance().SetParams(target, GetMaxTouchDistance(), GetTouchLayerMask());
}

// ---- positions

void UIStatePlaceBase::DragTo(PlacementData& place, Vec3 point) {
    // Two positions are kept: the cell, and the place position, which comes from the point itself.
    // The pivot offset depends on the direction, so the direction must be set before dragging.
    place.SetGridPos(MathFunctions::GetDragGridPos(place.IsOutdoor, place.GridPos, point));
    place.SetPlacePos(MathFunctions::GetLogicPosByPhysicPos(place.IsOutdoor, point) - place.GetRotatedPivotOffset());
}

void UIStatePlaceBase::Turn(PlacementData& place) {
    // Must be read before the direction changes. The cell is then worked out from this middle and
    // the new direction's offset, so the object turns around its middle instead of its pivot.
    Vec2 middle = place.GetLogicPos();
    place.SetDirection(MathFunctions::GetNextDirection(place.Direction));
    place.SetGridPos(GridPos(middle + place.GetRotatedPivotOffset()));
    place.SetGridPosToPlacePos();
}

float UIStatePlaceBase::OverlayHeight(bool isOutdoor, GridPos cell) {
    // Ground lower than MinimumHeight doesn't pull the overlay down with it.
    return std::max(OutdoorGridObjectController::MinimumHeight,
        MathFunctions::GetRaycastHeightByGridPos(isOutdoor, cell, LayerDef::maskForGround));
}

Ptr<SceneObject> UIStatePlaceBase::SpawnUntilLeft(const std::string& templateName) {
    auto effect = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, templateName, nullptr);
    DestroyOnLeave(effect);
    return effect;
}

void UIStatePlaceBase::OpenOccupantTextureUntilLeft() {
    GridSystem::Instance().OpenOccupantTexture();
    // Opening registers its own closing, so a state that calls this needn't close the texture
    // itself.
    UndoOnLeave([] { GridSystem::Instance().CloseOccupantTexture(); });
}
