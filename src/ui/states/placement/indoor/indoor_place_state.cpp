/*
 * Handles touches, raycasts into the room and wall snapping while the player holds something in
 * the house. A touch is sorted when it begins: OnTouchMove then either pans the camera or passes a
 * room hit to OnDraggedTo, and OnTouchEnd finishes with OnTouchedBeside or OnDropped, so the three
 * rely on running in that order. RaycastRoom supplies the hits for dragging and for the start
 * cell. ContinueAfter sets awaitsResponse, which leaves a touch nothing to do but move the camera.
 */
#include "ui/states/placement/indoor/indoor_place_state.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/world_scene_data.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "features/placement/indoor_buttons.h"
#include "foundation/math/math_functions.h"
#include "net/net_message_context.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "ui/states/manager/state_steps.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/indoor/ui_state_place_indoor_ready.h"
#include "ui/states/views/exit_mode_button.h"
#include "world/grid/grid_overlays.h"
#include "world/grid/grid_system.h"
#include "world/interiors/house_interior_controller.h"
#include "world/interiors/interior_manager.h"
#include "world/traits/trait_touchable.h"
#include <array>

void IndoorPlaceState::Enter() {
    UIStatePlaceBase::Enter();
    StateSteps::HideHud();
    StateSteps::HideSideWidgets();
    OpenOccupantTextureUntilLeft();
    placementCubeGrid = SpawnHiddenPreview<PlacementCubeGrid>("FX_PlacementCubeGrid");
}

Ptr<SceneObject> IndoorPlaceState::SpawnHidden(const std::string& templateName) {
    auto preview = SpawnUntilLeft(templateName);
    preview->GetOrAdd<TraitTouchable>();
    preview->SetActive(false);
    return preview;
}

void IndoorPlaceState::ContinueAfter(Ref<NetMessageContext> request, Action<> followUp) {
    // Nothing here clears awaitsResponse again. A follow-up that stays in the state has to do so
    // itself, as SetAutoNextPlace does, or the next object could not be dragged.
    awaitsResponse = hasPlaced = true;
    auto showWayOut = [self = Ptr(this)] { self->ShowMoveIndoor({.isWaiting = true}); };
    request->Then(GetUIStateHostage(), Action<>(WithTimeout(showWayOut, followUp)));
}

void IndoorPlaceState::BeginEditing(bool editsCoverings) {
    AvatarManager::Instance().ReleaseAllProps(DataManager::Instance().GetWorldScene()->InteriorID);
    UndoOnLeave([] { AvatarManager::Instance().RequestOthersActions(); });
    if (placeButtonMode) ShowUntilLeft(ExitPlaceModeButton::Id);
    // With neither flag set, as when a long press on a piece opened the state, no mode button is
    // shown at all.
    if (placeButtonMode || editsCoverings)
        As<FurnitureModeButton>(ShowUntilLeft(FurnitureModeButton::Id))->SetEtcMode(editsCoverings);
}

void IndoorPlaceState::ExitUnlessButtonMode() {
    if (!placeButtonMode) UIManager::Instance().ChangeToBasicState();
}

void IndoorPlaceState::ReturnToCatalogue() {
    StateSteps::HideHudBottom(/*showOthers=*/true); // shows the other parts again, which the placing states have hidden
    UIManager::Instance().ChangeState(New<UIStatePlaceIndoorReady>());
}

// ---- touches

InputResult IndoorPlaceState::OnTouchBegin(Ptr<SceneObject> hitObject, Ray, Vec3) {
    dragWorld = !IsFingerOnTarget();
    touchBeginObj = hitObject;
    StopCamera();
    return InputResult::Override;
}

InputResult IndoorPlaceState::OnTouchMove(Ray ray, Vec3 screenPos) {
    if (!IsDragging()) return InputResult::Override;
    // While a response is pending, even a drag that began on the object pans the camera.
    if (dragWorld || awaitsResponse)
        PanCamera(screenPos);
    else if (auto hit = IsHolding() ? RaycastRoom(ray, LayerDef::maskForPlaceHang) : std::nullopt)
        OnDraggedTo(*hit);
    return InputResult::Override;
}

InputResult IndoorPlaceState::OnTouchEnd(Ray ray, Vec3) {
    // Cleared before the early return below, so the flag doesn't outlive its touch while a
    // response is pending.
    bool wasBeside = std::exchange(dragWorld, false);
    if (awaitsResponse) return InputResult::Override;
    if (wasBeside)
        OnTouchedBeside(std::exchange(touchBeginObj, nullptr), ray, /*isTap=*/!IsDragging());
    else if (IsHolding())
        OnDropped();
    return InputResult::Override;
}

// ---- the room

RoomLayout IndoorPlaceState::Layout() { return RoomLayout::Of(*DataManager::Instance().MyHouse->HouseRef); }

Ref<HouseInteriorController> IndoorPlaceState::Room() {
    return InteriorManager::Instance().Find<HouseInteriorController>();
}

static bool IsRoomWall(const RayHit& hit) { return hit.collider->object->layer == LayerDef::collision; }

std::optional<RayHit> IndoorPlaceState::RaycastRoom(Ray ray, int layerMask) const {
    constexpr float Reach = 100;
    std::array<RayHit, 32> hits;
    std::optional<RayHit> nearest;
    // Keeps the smallest distance found, so the order of the hits doesn't matter. The array limits
    // one ray to 32 hits.
    for (auto& hit : std::span(hits).first(Physics::RaycastAll(ray, Reach, layerMask, hits))) {
        auto met = hit.collider->object;
        // A wall whose forward vector points the same way as the ray is seen from behind. With
        // both at (0, 0, 1) the dot product is 1, so the wall is skipped and the ray goes on into
        // the room.
        if (IsRoomWall(hit) && Dot(met->Forward(), ray.direction) > 0) continue;
        if (!IsPartOfTarget(met) && (!nearest || hit.distance < nearest->distance)) nearest = hit;
    }
    return nearest;
}

// Reads lastTargetDragPos, which the states for new objects set in their constructors, before
// Enter asks for the start cell.
GridPos IndoorPlaceState::CalcStartPos() const {
    auto hit = RaycastRoom(Camera::Main()->ScreenToRay(lastTargetDragPos), LayerDef::maskForGround);
    return hit ? MathFunctions::GetGridPosByPhysicPos(/*isOutdoor=*/false, hit->point) : GridPos(0, 0);
}

void IndoorPlaceState::SnapToWall() {
    // Goes in as the current direction and receives that of the edge that is found.
    auto facing = posData.Direction;
    auto* cell = GridSystem::Instance().GetIndoorClosestEdge(
        posData.GridPos.gridX, posData.GridPos.gridY, posData.Direction, facing);
    posData.SetGridPos({cell->GridX(), cell->GridY()});
    posData.SetDirection(facing);

    // The object slides along the wall with the finger, but never leaves its own cell.
    Vec2 middle = posData.GetLogicPos();
    float reach = float(Layout().lastCell);
    // With own = 3 and reach = 3 the range is 2.5 to 3, so a finger at 4.2 gives 3: the half cell
    // beyond the last cell's middle is cut off.
    auto along = [=](float finger, float own) {
        return std::clamp(finger, std::max(own - 0.5f, -reach), std::min(own + 0.5f, reach));
    };
    // A wall facing South runs along x, so x follows the finger and y stays at the cell's middle.
    // For the other walls it is the reverse.
    if (facing == Blueprint::Direction::South)
        posData.SetPlacePos({along(posData.PlacePos.x, middle.x), middle.y});
    else
        posData.SetPlacePos({middle.x, along(posData.PlacePos.y, middle.y)});
}

void IndoorPlaceState::TurnAwayFromWall(const RayHit& hit) {
    // A hit on the floor keeps the direction that the object already has.
    if (!IsRoomWall(hit)) return;
    posData.SetDirection(
        MathFunctions::GetDirectionFromAngle(MathFunctions::GetAngle(hit.collider->object->Forward())));
}
