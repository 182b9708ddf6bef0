/*
 * Moves a piece of furniture and everything on it as one block. TakeInHand stores where each
 * carried piece lies relative to the main one; after that, posData is the position that changes,
 * and PiecesInHand derives the others from it. Every move ends in UpdatePos, which corrects
 * posData at the walls, checks for room and then writes the places back to the controllers. LetGo
 * must be called before another piece is taken.
 */
#include "ui/states/placement/indoor/furniture_place_state.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/interior.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "state/town/house_data.h"
#include "ui/framework/tooltips/info_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "world/grid/grid_overlays.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_controller.h"

FurniturePlaceState::FurniturePlaceState(UIState id) : IndoorPlaceState(id) {}
FurniturePlaceState::~FurniturePlaceState() = default;

void FurniturePlaceState::Enter() {
    IndoorPlaceState::Enter();
    placementGrid = SpawnHiddenPreview<PlacementGrid>("FX_PlacementGrid");
    SpawnUntilLeft("FX_IndoorRegionGrid");
}

Action<> FurniturePlaceState::InteriorPointChangeReporter() {
    // The capture reads the points now, so this must be called before the change that is to be
    // reported. The returned action passes the old value to the tooltip.
    return [before = DataManager::Instance().MyHouse->InteriorPoint] {
        WidgetManager::Instance().Show<TooltipHouse>()->UpdateView(before);
    };
}

void FurniturePlaceState::ShowDust() { PlaceFx(posData.AreaSize->Width); }

// ---- the furniture in hand

void FurniturePlaceState::TakeInHand(Ref<FurnitureController> piece) {
    targetCtrl = piece;
    targetObj = piece->GetSceneObject();
    targetInstance = piece->ID();
    touchExcludes = {targetObj, placementGrid->object, placementCubeGrid->object};
    posData = piece->Placement;
    posData.SetGridPosToPlacePos();
    // With a room height of 4, a new piece 1.5 high starts at 2.5, so its top touches the ceiling.
    // A piece that already has an ID keeps its height.
    hangingHeight = piece->ID().No == 0 ? RoomHeight - piece->Data->ObjHeight() : piece->Data->PlaceHeight;

    for (auto& carried : piece->FindLoadedCtrls()) {
        // Offsets are taken between logic positions and heights between the lower edges, so they
        // stay valid wherever the block goes. The list is only added to here; LetGo empties it.
        loadableCtrls.push_back({carried, carried->Placement.GetLogicPos() - posData.GetLogicPos(),
            carried->Data->PlaceHeight - piece->Data->PlaceHeight, carried->Placement.Direction});
        touchExcludes.push_back(carried->GetSceneObject());
    }
    // The pieces give up their own cells before UpdatePos looks for room; otherwise they would be
    // in their own way. The list of carried pieces must be complete by now, because PiecesInHand
    // reads it.
    for (auto& held : PiecesInHand()) {
        held.piece->RemoveIndoorPlaceGrid();
        held.piece->BeginPlacing();
    }
    placementGrid->SetActive(true);
    placementCubeGrid->SetActive(true);
    SetRaycastTarget(targetObj);
    UpdatePos();
}

void FurniturePlaceState::LetGo() {
    // Must come before targetCtrl is cleared, since PiecesInHand returns nothing without it. With
    // empty hands, the loop does nothing.
    for (auto& held : PiecesInHand()) held.piece->EndPlacing();
    targetCtrl = nullptr;
    targetObj = nullptr;
    targetInstance = {};
    loadableCtrls.clear();
    touchExcludes.clear();
    if (placementGrid) placementGrid->SetActive(false);
    if (placementCubeGrid) placementCubeGrid->SetActive(false);
    SetRaycastTarget(nullptr);
    HideMoveSupport();
}

std::vector<FurniturePlaceState::PieceInHand> FurniturePlaceState::PiecesInHand() const {
    if (!targetCtrl) return {};
    std::vector<PieceInHand> all{{targetCtrl, posData, checkHeight}};
    for (auto& load : loadableCtrls) {
        // Starts from a copy of the piece's placement, then replaces direction, cell and shown
        // position. They are computed from the stored offsets each time, so repeated moves add up
        // no rounding errors. A lamp 0.75 above the bottom of a table that stands at 0.5 gets the
        // height 1.25.
        PlacementData place = load.piece->Placement;
        place.SetDirection(load.direction);
        place.SetGridPos(GridPos(posData.GetLogicPos() + load.offset));
        place.SetPlacePos(posData.PlacePos + load.offset);
        all.push_back({load.piece, place, checkHeight + load.above});
    }
    return all;
}

Ref<Orvo::GrPos3> FurniturePlaceState::PieceInHand::Pos() const {
    auto pos = New<Orvo::GrPos3>();
    pos->X = int16_t(place.GridPos.gridX);
    pos->Y = int16_t(place.GridPos.gridY);
    pos->Z = ToHeightShort(height);
    return pos;
}

// Needs a piece in hand.
bool FurniturePlaceState::IsWallPiece() const {
    auto kind = targetCtrl->Data->FurnitureRef->Fillter;
    return kind == Blueprint::FurnitureFillterType::WallFurniture || kind == Blueprint::FurnitureFillterType::Window;
}

float FurniturePlaceState::StackHeight() const {
    float height = targetCtrl->Data->ObjHeight();
    // Takes the highest top, not the sum. On a table 1 high, a lamp of 0.5 and a vase of 0.75 at
    // height 1 make a stack of 1.75.
    for (auto& load : loadableCtrls) height = std::max(height, load.above + load.piece->Data->ObjHeight());
    return height;
}

bool FurniturePlaceState::CanStand(GridRect cells, float height, float& standsAt) {
    const Vec2 doorway{0, float(Layout().lastCell)}; // where characters come in
    // The grid is asked first, so `standsAt` can be set even if the doorway or the room's bounds
    // then rule the place out. UpdatePos shows the piece at that height either way.
    return GridSystem::Instance().IsPlaceableIndoor(cells, height, standsAt) && !cells.IsInRectPos(doorway) &&
           Layout().Contains(cells.xMax, cells.yMax); // the doormat stays free
}

// If the finger points beyond a wall, the piece stays at the wall.
void FurniturePlaceState::KeepWithinWalls() {
    const int reach = Layout().lastCell;
    const GridRect rect = posData.Cells();
    // Returns how many cells to shift. If the last cell is 5, a piece on cells 4 to 7 gets -2 and
    // ends on 2 to 5; one on -7 to -6 gets 2.
    auto inwards = [=](int first, int last) { return std::max(-reach - first, 0) + std::min(reach - last, 0); };
    auto clamped = [=](float middle, int cells) {
        // The same limit for the shown middle: with a last cell of 5, a piece 4 cells wide may
        // move 3.5 either way. The lower bound of 0 keeps the range for std::clamp valid and
        // centres a piece wider than the room.
        float room = std::max(float(reach) + 0.5f - float(cells) / 2, 0.f);
        return std::clamp(middle, -room, room);
    };
    auto [x, y] = posData.GridPos;
    posData.SetGridPos({x + inwards(rect.xMin, rect.xMax), y + inwards(rect.yMin, rect.yMax)});
    posData.SetPlacePos({clamped(posData.PlacePos.x, rect.xMax - rect.xMin + 1),
        clamped(posData.PlacePos.y, rect.yMax - rect.yMin + 1)});
}

void FurniturePlaceState::UpdatePos() {
    auto& grids = GridSystem::Instance();
    // Corrects the position first, because the cells checked below are read from it.
    IsWallPiece() ? SnapToWall() : KeepWithinWalls();
    GridRect rect = posData.Cells();
    // The carpet check sets no height, so without this reset a carpet would keep the last one.
    checkHeight = 0;
    if (IsWallPiece())
        isPlaceable = grids.IsPlaceableIndoorHangable(rect, StackHeight(), hangingHeight, checkHeight);
    else if (targetCtrl->Data->FurnitureRef->Placement == 0)
        isPlaceable = grids.IsPlaceableIndoorCarpet(rect);
    else
        isPlaceable = CanStand(rect, StackHeight(), checkHeight);
    isPlaceable = isPlaceable && Layout().Contains(rect.xMax, rect.yMax);

    placementGrid->SetArea(rect, IsWallPiece() ? 0 : checkHeight, isPlaceable, /*useCollider=*/true);
    placementCubeGrid->SetArea(rect, StackHeight(), checkHeight, isPlaceable, /*useCollider=*/true);
    // Runs after the checks because PiecesInHand adds checkHeight to each height.
    for (auto& held : PiecesInHand()) {
        held.piece->Placement = held.place;
        held.piece->UpdatePlacePhysics(/*floatingInPlaceMode=*/true, held.height);
    }
}

// ---- moving the furniture

void FurniturePlaceState::OnDraggedTo(const RayHit& hit) {
    DragTo(posData, hit.point);
    if (IsWallPiece()) TurnAwayFromWall(hit);
    UpdatePos();
    // Comes after UpdatePos, which may have moved the cell back from a wall.
    recommendation.Follow(ToEngineVector2(posData.GridPos));
}

void FurniturePlaceState::OnDropped() {
    posData.SetGridPosToPlacePos();
    UpdatePos();
    ShowMoveIndoor({.rotate = !IsWallPiece(),
        .hangalbe = IsWallPiece(),
        .isPlaceable = isPlaceable,
        .isStackObj = !loadableCtrls.empty(),
        .isPlaceMode = targetInstance.No != 0});
}

void FurniturePlaceState::MoveThingToRayHit(Ray ray) {
    // If the ray hits nothing, the piece stays where it is, but OnDropped still lines it up and
    // shows the bar.
    if (auto hit = RaycastRoom(ray, IsWallPiece() ? LayerDef::maskForPlaceHang : LayerDef::maskForGround))
        OnDraggedTo(*hit);
    OnDropped();
}

void FurniturePlaceState::UpdateDir() {
    if (!targetCtrl) return;
    Turn(posData);
    // Offset and direction must turn together, or the carried pieces would slide off or face the
    // wrong way. Their heights don't change.
    for (auto& load : loadableCtrls) {
        // West means 90 degrees, measured from South.
        load.offset = MathFunctions::RotateOffset(Blueprint::Direction::West, load.offset);
        load.direction = MathFunctions::GetNextDirection(load.direction);
    }
    OnDropped();
}

void FurniturePlaceState::HangAt(float height) {
    if (!targetCtrl) return;
    // With a room height of 4 and a piece 1.5 high, a step up from 2.25 asks for 2.75 and gets
    // 2.5. UpdatePos reads this height for wall pieces only.
    hangingHeight = std::clamp(height, 0.f, RoomHeight - targetCtrl->Data->ObjHeight());
    OnDropped();
}
