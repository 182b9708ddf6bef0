/*
 * Keeps the preview of a covering, its box and isPlaceable in step with posData while the player
 * drags it from slot to slot. A derived state sets furnitureRef and then calls TakeInHand; nearly
 * everything here depends on the type of that row. Dragging and dropping change posData and then
 * call UpdatePos, which must run before the button bar reads isPlaceable. SendReplace finally
 * turns a list of slots into the request for that type.
 */
#include "ui/states/placement/indoor/covering_place_state.h"
#include "core/resources/resource_helper.h"
#include "engine/physics/physics.h"
#include "engine/render/mesh_renderer.h"
#include "features/placement/indoor_buttons.h"
#include "foundation/math/math_functions.h"
#include "protocol/interior.h"
#include "requests/town/interior_requests.h"
#include "world/grid/grid_overlays.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/house_interior.h"

CoveringPlaceState::CoveringPlaceState(UIState id) : IndoorPlaceState(id) {}
CoveringPlaceState::~CoveringPlaceState() = default;

void CoveringPlaceState::Enter() {
    IndoorPlaceState::Enter();
    ShowUntilLeft(FurnitureOnOffButton::Id);
    UndoOnLeave([] { FurnitureManager::Instance().ShowAllFurniture(); });
    // Undo steps run in reverse order, so the preview goes before all furniture is shown again.
    UndoOnLeave([self = Ptr(this)] { self->DestroyPreview(); });
}

// Needs a row in furnitureRef, so it can't be used before the first covering has been chosen.
bool CoveringPlaceState::IsOfType(Blueprint::FurnitureType type) const { return furnitureRef->Type == type; }

// ---- the covering in hand

static Ptr<SceneObject> NewCoveringPreview(const Blueprint::Furniture& row) {
    // A partition is shown as its own model. Floors and wallpapers share a template for their
    // type, and only the material comes from the row.
    if (row.Type == Blueprint::FurnitureType::Partition)
        return ResourceHelper::CreateFurniture(row.BundleNumber, row.ID, row.Name, nullptr);
    auto name = row.Type == Blueprint::FurnitureType::Linoleum ? "UI_Room_linoleum01" : "UI_Room_wallpaper01";
    auto preview = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::FX, name, nullptr);
    preview->GetInChildren<MeshRenderer>()->materials = {
        HouseInterior::NewCoveringMaterial(row.BundleNumber, row.Name)};
    return preview;
}

// Can be called again while a covering is in hand: the old preview is destroyed, and the
// exclusions are set anew because they must name the new one. The player drags the box, so the box
// is the raycast target, not the preview.
void CoveringPlaceState::TakeInHand(GridPos cell, Blueprint::Direction direction) {
    Destroy(targetObj);
    targetObj = NewCoveringPreview(*furnitureRef);
    touchExcludes = {targetObj, placementCubeGrid->object};
    placementCubeGrid->SetActive(true);
    SetRaycastTarget(placementCubeGrid->object);
    posData = PlacementData(/*isOutdoor=*/false, cell, direction);
    posData.SetSizeOffset(/*areaWidth=*/1, /*areaHeight=*/1, /*offsetX=*/0, /*offsetY=*/0);
    posData.SetGridPosToPlacePos();
    UpdatePos();
}

void CoveringPlaceState::DestroyPreview() {
    Destroy(std::exchange(targetObj, nullptr));
    touchExcludes.clear();
    // This also runs as an undo step, when the grid may not exist.
    if (placementCubeGrid) placementCubeGrid->SetActive(false);
    SetRaycastTarget(nullptr);
    HideMoveSupport();
}

RoomLayout::Slots CoveringPlaceState::Slots() const {
    if (IsOfType(Blueprint::FurnitureType::Wallpaper)) return Layout().Walls();
    return IsOfType(Blueprint::FurnitureType::Partition) ? Layout().Partitions() : Layout().Floor();
}

int CoveringPlaceState::SlotBelow() const {
    // The direction is part of the search, because one cell can border on several walls or
    // partition edges.
    return RoomLayout::NumberOf(Slots(), {posData.GridPos.gridX, posData.GridPos.gridY, posData.Direction});
}

void CoveringPlaceState::UpdatePos() {
    constexpr float FloorBoxHeight = 0.5f, PartitionBoxHeight = 1;
    constexpr float BeforeTheWall = -0.45f, OnTheEdge = 0.5f; // from the cell's middle, in the covering's direction
    float boxHeight = FloorBoxHeight;
    // Snapping changes posData, so it must come before the direction, the shown position and the
    // slot are read from it.
    if (IsOfType(Blueprint::FurnitureType::Wallpaper)) SnapToWall();
    Vec2 ahead = MathFunctions::GetGridOffsetFromDirection(posData.Direction);
    Vec2 shownAt = posData.PlacePos;
    isPlaceable = SlotBelow() != 0;

    if (IsOfType(Blueprint::FurnitureType::Wallpaper)) {
        boxHeight = RoomHeight;
        shownAt = shownAt + ahead * BeforeTheWall;
    } else if (IsOfType(Blueprint::FurnitureType::Partition)) {
        boxHeight = PartitionBoxHeight;
        // A partition stands on the edge between two cells. Across the edge it is fixed, and along
        // the edge it follows PlacePos. If it faces East with a logic position of x = 2 and
        // `ahead` is (1, 0), it is shown at x = 2.5, while y comes from the finger.
        Vec2 edge = posData.GetLogicPos() + ahead * OnTheEdge;
        shownAt = posData.Direction == Blueprint::Direction::East ? Vec2{edge.x, shownAt.y} : Vec2{shownAt.x, edge.y};
        // A slot alone isn't enough for a partition: the grid must also accept one on this edge.
        isPlaceable = isPlaceable && GridSystem::Instance().IsIndoorPartitionGrid(
                                         posData.GridPos.gridX, posData.GridPos.gridY, posData.Direction);
    }
    // The box covers the logical cell, while the preview is drawn at shownAt, which may be off the
    // cell's middle.
    placementCubeGrid->SetArea(posData.Cells(), boxHeight, /*height=*/0, isPlaceable, /*useCollider=*/true);
    targetObj->position = {shownAt.x, 0, shownAt.y};
    targetObj->SetAngles({0, MathFunctions::GetAngleFromDirection(posData.Direction), 0});
}

// ---- moving the covering

void CoveringPlaceState::OnDraggedTo(const RayHit& hit) {
    DragTo(posData, hit.point);
    // The hit decides which wall the paper faces, so it turns before UpdatePos snaps it to that
    // wall.
    if (IsOfType(Blueprint::FurnitureType::Wallpaper)) TurnAwayFromWall(hit);
    UpdatePos();
}

void CoveringPlaceState::OnDropped() {
    // During a drag the shown position may lie between cells. It is lined up with the cell first,
    // then everything is drawn again, and the bar comes last because it shows the new isPlaceable.
    posData.SetGridPosToPlacePos();
    UpdatePos();
    ShowMoveBar();
}

void CoveringPlaceState::UpdateDir() {
    using enum Blueprint::Direction;
    // IsHolding is checked first, since IsOfType needs a row.
    if (!IsHolding() || !IsOfType(Blueprint::FurnitureType::Partition)) return;
    posData.SetDirection(posData.Direction == East ? South : East);
    // The qualified call skips an OnDropped of a derived class, so a turn only redraws the
    // partition and its bar and doesn't count as a drop there.
    CoveringPlaceState::OnDropped();
}

void CoveringPlaceState::ShowMoveBar() {
    using enum Blueprint::FurnitureType;
    ShowMoveIndoor({.hasPlaced = hasPlaced,
        .rotate = IsOfType(Partition),
        .isPlaceable = isPlaceable,
        .isPlaceMode = targetInstance.No != 0,
        .isLinoleum = IsOfType(Linoleum),
        .isWallPaper = IsOfType(Wallpaper),
        .isPartition = IsOfType(Partition)});
}

// ---- the request

Ref<NetMessageContext> CoveringPlaceState::SendReplace(std::vector<SlotCovering> slots) const {
    // The entry type is deduced from the request function, so one loop serves all three requests.
    // Each entry type must therefore have the fields SlotNo and FurnitureRef. A furnitureRef of 0
    // is passed on as it is and means a bare slot.
    auto send = [&]<class Entry>(Ref<NetMessageContext> (*request)(List<Ref<Entry>>)) {
        auto entries = New<List<Ref<Entry>>>();
        for (auto& slot : slots) {
            auto entry = New<Entry>();
            entry->SlotNo = int16_t(slot.slotNo);
            entry->FurnitureRef = slot.furnitureRef;
            entries.push_back(entry);
        }
        return request(entries);
    };
    if (IsOfType(Blueprint::FurnitureType::Linoleum)) return send(NetworkHelper::SendLinoleumReplace);
    if (IsOfType(Blueprint::FurnitureType::Wallpaper)) return send(NetworkHelper::SendWallpaperReplace);
    return send(NetworkHelper::SendPartitionReplace);
}
