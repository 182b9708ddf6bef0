/*
 * Keeps an object in hand on the town's land: its cells, the coloured grid below it, the markers
 * on occupied cells and the view around it. TakeInHand copies the controller's placement into
 * posData; dragging and turning change that copy, and UpdatePos checks it and writes it back to
 * the controller. PutDown or LetGo ends this, so UpdatePos needs an object in hand. Outside the
 * tutorial the camera moves to show the object, while in the tutorial the object moves into view
 * instead.
 */
#include "ui/states/placement/outdoor_place_state.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "core/resources/resource_helper.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh_renderer.h"
#include "features/placement/move_bars.h"
#include "protocol/town.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/placement/placeable_kind.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/prop_fx_manager.h"
#include "world/grid/grid_overlays.h"
#include <algorithm>

OutdoorPlaceState::OutdoorPlaceState(UIState id) : UIStatePlaceBase(id) {}
OutdoorPlaceState::~OutdoorPlaceState() = default;

void OutdoorPlaceState::Enter() {
    UIStatePlaceBase::Enter();
    // Both grids come from the same template. This one shows the object's area, and the second
    // marks the occupied cells when only some are occupied.
    placementGrid = SpawnUntilLeft("FX_PlacementGrid")->Get<PlacementGrid>();
    obstacles = SpawnUntilLeft("FX_PlacementGrid")->Get<PlacementGrid>();
    for (auto& grid : {placementGrid, obstacles}) grid->SetActive(false);
    // Draws the occupied cells over the object in hand, which would otherwise hide them.
    obstacles->Get<MeshRenderer>()->OwnMaterial()->SetShader("Custom/Overlay");
    PropFXManager::Instance().Pause();
    UndoOnLeave([] { PropFXManager::Instance().Resume(); });
    // The region grids aren't spawned with SpawnUntilLeft, so leaving has to remove them
    // explicitly.
    UndoOnLeave([self = Ptr(this)] { self->RemoveRegionGrids(); });
}

void OutdoorPlaceState::Update() {
    UIStatePlaceBase::Update();
    auto bar = WidgetManager::Instance().Get<MoveOutdoorWidget>();
    if (!IsHolding() || !bar || !bar->IsExpanded()) return;
    // Goes on only when the result has changed, so the grid and the bar aren't refreshed on every
    // update.
    if (isPlaceable == kind->Fits(targetRefId, posData.Cells())) return;
    // The ground below the object has changed, for example because a lot has been cleared.
    UpdatePos();
    ShowMoveBar();
}

// ---- the land

static Ptr<SceneObject> SpawnRegionGrid(GridAttributes attribute) {
    auto region = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, "FX_RegionGrid", nullptr);
    region->Get<RegionGrid>()->gridAttribute = attribute;
    return region;
}

void OutdoorPlaceState::ShowRegionGrids() {
    constexpr float UpperLandHeight = 2;
    // Removes the old pair first, so the method can also be called to refresh grids that are
    // already shown.
    RemoveRegionGrids();
    regionGrid = SpawnRegionGrid(GridAttributes::Estate);
    regionGrid2 = SpawnRegionGrid(GridAttributes::Estate2);
    regionGrid2->position.y = UpperLandHeight;
}

void OutdoorPlaceState::RemoveRegionGrids() {
    Destroy(std::exchange(regionGrid, nullptr));
    Destroy(std::exchange(regionGrid2, nullptr));
}

bool OutdoorPlaceState::OnMessage(Ref<EventBase> msg) {
    auto event = As<WorldEvent>(msg);
    // regionGrid doubles as the sign that the grids are showing. If they aren't, opening a site
    // must not make them appear.
    if (event && event->Type() == E_WORLD_EVENT::SITE_OPEN_FINISH && regionGrid) ShowRegionGrids();
    return false;
}

// ---- the object in hand

static Ptr<SceneObject> NewTouchBox(Ptr<SceneObject> thing, const Orvo::GrSize& area) {
    auto box = SceneObject::Create("TouchBox", thing);
    box->layer = LayerDef::overlay_touchable;
    float width = area.Width, depth = area.Height;
    // The box is as high as its longer side: an area of 3 by 1 gives a box of 3 by 3 by 1.
    box->Add<BoxCollider>([=](auto& collider) { collider.size = {width, std::max(width, depth), depth}; });
    return box;
}

void OutdoorPlaceState::TakeInHand(Ref<GridObjectController> thing) {
    targetCtrl = thing;
    targetInstance = thing->ID();
    targetObj = thing->GetSceneObject();
    touchExcludes = {placementGrid->object, obstacles->object, targetObj};
    thing->BeginPlacing();
    // Copied after BeginPlacing. From here on posData leads, and UpdatePos copies it back into the
    // controller's Placement.
    posData = thing->Placement;
    // Removes the box of an object taken before, in case LetGo wasn't called in between.
    Destroy(selectedCollider);
    selectedCollider = NewTouchBox(targetObj, *posData.AreaSize);
    SetRaycastTarget(targetObj);
    placementGrid->SetActive(true);
    // Comes last because UpdatePos uses the controller, posData and the grid set up above.
    SnapToCell();
}

void OutdoorPlaceState::LetGo() {
    targetCtrl = nullptr;
    targetObj = nullptr;
    touchExcludes.clear();
    SetRaycastTarget(nullptr);
    Destroy(std::exchange(selectedCollider, nullptr));
    // The grids can be null here, so letting go also works when they don't exist.
    for (auto& grid : {placementGrid, obstacles})
        if (grid) grid->SetActive(false);
}

void OutdoorPlaceState::PutDown() {
    // Read before LetGo clears targetObj. KeepPlacedThingInView uses it once the hand is empty.
    placedAt = targetObj->WorldPosition();
    PlaceFx(posData.AreaSize->Width);
    targetCtrl->EndPlacing();
    LetGo();
}

void OutdoorPlaceState::UpdatePos() {
    GridRect rect = posData.Cells();
    // Set before the grid is drawn, because both SetArea and UpdateObstacles depend on it.
    isPlaceable = kind->Fits(targetRefId, rect);
    float height = OverlayHeight(/*isOutdoor=*/true, posData.GridPos);
    placementGrid->SetArea(rect, height, isPlaceable, /*useCollider=*/true);
    UpdateObstacles(rect, height);
    targetCtrl->Placement.SetGridPos(posData.GridPos);
    targetCtrl->Placement.SetDirection(posData.Direction);
    targetCtrl->Placement.SetPlacePos(posData.PlacePos);
    targetCtrl->UpdatePhysics(/*floatingInPlaceMode=*/true);
    recommendation.Follow(posData.PlacePos);
}

// If only some of the cells are occupied, marks only those in red.
void OutdoorPlaceState::UpdateObstacles(GridRect rect, float height) {
    std::vector<GridPos> free, taken;
    // The bounds are inclusive, so x from 2 to 3 and y from 5 to 6 tests four cells, each as a
    // rectangle of its own.
    for (int x = rect.xMin; x <= rect.xMax; ++x)
        for (int y = rect.yMin; y <= rect.yMax; ++y)
            (kind->Fits(targetRefId, {x, x, y, y}) ? free : taken).push_back({x, y});
    // If all cells are taken, or each is free alone but the whole doesn't fit, the colour of the
    // full area already says enough.
    bool areSome = !isPlaceable && kind->StandsOnLand() && !free.empty() && !taken.empty();
    obstacles->SetActive(areSome);
    if (!areSome) return;
    // Replaces the full area that SetArea has just drawn, so the two grids don't cover the same
    // cells.
    placementGrid->ShowCells(free, height, /*free=*/true);
    obstacles->ShowCells(taken, height, /*free=*/false);
}

void OutdoorPlaceState::SnapToCell() {
    posData.SetGridPosToPlacePos();
    UpdatePos();
}

bool OutdoorPlaceState::MoveThingToRayHit(Ray ray) {
    auto point = PointUnder(ray, LayerDef::maskForGround);
    // Where the ray meets no ground, the object stays where it is and the caller learns it from
    // the result.
    if (!point) return false;
    DragTo(posData, NearestVisible(*point));
    UpdatePos();
    return true;
}

void OutdoorPlaceState::UpdateDir() {
    if (!targetCtrl) return;
    Turn(posData);
    UpdatePos();
    ShowMoveBar();
}

// The lowest position at which an object counts as visible. 0 is the middle of the screen, and -1 the lower edge.
static constexpr float AboveTheBar = -0.4f, AboveTheCatalogue = 0.1f;

static Vec2 NearestInView(Vec2 seen, float lowest) {
    constexpr float Edge = 0.8f;
    float halfWidth = GUIUtil::GetUIScreenHalfWidth(), halfHeight = GUIUtil::GetUIScreenHalfHeight();
    // With a half height of 300 and lowest = -0.4, a point at y = -200 is raised to -120, and one
    // at y = 290 is lowered to 240.
    return {std::clamp(seen.x, -Edge * halfWidth, Edge * halfWidth),
        std::clamp(seen.y, lowest * halfHeight, Edge * halfHeight)};
}

static void MoveCameraToShow(Vec3 place, float lowest) {
    if (UIManager::Instance().IsTutorialMode()) return;
    Vec2 seen = GUIUtil::TownWorldToUIScreenPoint(place), wanted = NearestInView(seen, lowest);
    if (wanted == seen) return;
    Ray ray = GUIUtil::UIScreenPointToRay(wanted);
    // Finds where the wanted ray crosses the horizontal plane at the height of `place`. From an
    // origin at y = 10 with direction.y = -0.5, a place at y = 0 is reached at 20. Moving the
    // camera by the difference brings the place to the wanted point on the screen.
    Vec3 step = place - ray.At((place.y - ray.origin.y) / ray.direction.y);
    auto camera = GameManager->Scene->CameraController;
    camera->SetLookAtGround(camera->GetLookAtPos() + step);
}

Vec3 OutdoorPlaceState::NearestVisible(Vec3 place) const {
    if (!UIManager::Instance().IsTutorialMode()) return place;
    Vec2 seen = GUIUtil::TownWorldToUIScreenPoint(place), wanted = NearestInView(seen, AboveTheBar);
    if (wanted == seen) return place;
    // If there is no ground under the wanted point, the place is kept although it is out of view.
    return PointUnder(GUIUtil::UIScreenPointToRay(wanted), LayerDef::maskForGround).value_or(place);
}

void OutdoorPlaceState::MoveThingIntoView() {
    Vec3 place = targetObj->WorldPosition(), inView = NearestVisible(place);
    // An exact comparison works because NearestVisible returns the place itself when nothing has
    // to change.
    if (inView == place) return;
    DragTo(posData, inView);
    SnapToCell();
}

void OutdoorPlaceState::KeepThingInView() const {
    if (targetObj) MoveCameraToShow(targetObj->WorldPosition(), AboveTheBar);
}

void OutdoorPlaceState::KeepPlacedThingInView() const {
    // Empty until PutDown has run once.
    if (placedAt) MoveCameraToShow(*placedAt, AboveTheCatalogue);
}

PlaceSpot OutdoorPlaceState::Spot() const { return {posData.GetGrPosbyGrid(), posData.Direction, posData.Cells()}; }

// ---- touches

void OutdoorPlaceState::BeginTouch(Vec3 screenPos) {
    dragWorld = noHitObject = !IsFingerOnTarget();
    if (!dragWorld) lastTargetDragPos = screenPos;
    StopCamera();
}

void OutdoorPlaceState::EndTouch() {
    // noHitObject starts out equal to dragWorld. If it has been cleared by the end of a touch
    // beside the object, the player has moved the view, and the camera must not jump back to the
    // object.
    bool hasMovedView = dragWorld && !noHitObject;
    if (!hasMovedView) KeepThingInView();
    dragWorld = noHitObject = needUpdate = false;
}
