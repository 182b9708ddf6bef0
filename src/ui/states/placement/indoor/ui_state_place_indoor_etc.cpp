/*
 * Lays one kind of covering slot after slot. OkPlace sends the slot under the preview, and its
 * response runs SetAutoNextPlace, which picks the following slot by covering type and takes a new
 * preview in hand there. autoPlaceDir carries the direction of the series from one slot to the
 * next; dropping or turning the preview by hand changes it.
 */
#include "ui/states/placement/indoor/ui_state_place_indoor_etc.h"
#include "foundation/math/math_functions.h"
#include "protocol/interior.h"
#include "protocol/table.h"
#include "requests/town/interior_requests.h"
#include "world/grid/grid_system.h"

UIStatePlaceIndoorEtc::UIStatePlaceIndoorEtc(int32_t targetRefId, Vec3 touchScreenPos)
    : CoveringPlaceState(UIState::PlaceIndoor) {
    furnitureRef = Row<Blueprint::Furniture>(targetRefId);
    lastTargetDragPos = touchScreenPos;
}

void UIStatePlaceIndoorEtc::Enter() {
    CoveringPlaceState::Enter();
    TakeInHand(CalcStartPos(), Blueprint::Direction::South);
}

void UIStatePlaceIndoorEtc::OkPlace() {
    if (awaitsResponse || !isPlaceable) return;
    // Remembered before SetAutoNextPlace moves posData on. OnDropped measures the player's next
    // drag from here.
    lastGridPos = posData.GridPos;
    ContinueAfter(SendReplace({{SlotBelow(), furnitureRef->ID}}), [self = Ptr(this)] { self->SetAutoNextPlace(); });
}

void UIStatePlaceIndoorEtc::FillLinoleum() {
    // Doesn't wait for the response: the catalogue opens at once.
    NetworkHelper::SendLinoleumAddAll(furnitureRef->ID);
    ReturnToCatalogue();
}

void UIStatePlaceIndoorEtc::FillWallPaper() {
    NetworkHelper::SendWallPaperAddAll(furnitureRef->ID);
    ReturnToCatalogue();
}

// ---- the direction in which the next covering is placed

void UIStatePlaceIndoorEtc::OnDropped() {
    using enum Blueprint::Direction;
    CoveringPlaceState::OnDropped();
    // After a covering at (2, 3), a drop at (3, 4) gives left = 1 and forward = 1. For a floor
    // covering that means South, because forward is tested before a positive left. A drop at (1,
    // 4) gives East, because a negative left is tested first.
    int left = posData.GridPos.gridX - lastGridPos.gridX;
    int forward = posData.GridPos.gridY - lastGridPos.gridY;
    // A partition that faces East continues along y, and one that faces another way along x. The
    // sign of the movement then picks the way, and no movement counts as South or East.
    if (IsOfType(Blueprint::FurnitureType::Partition) && posData.Direction == East)
        autoPlaceDir = forward >= 0 ? South : North;
    else if (IsOfType(Blueprint::FurnitureType::Partition))
        autoPlaceDir = left > 0 ? West : East;
    else if (left < 0)
        autoPlaceDir = East;
    else if (forward != 0)
        autoPlaceDir = forward > 0 ? South : North;
    else if (left > 0)
        autoPlaceDir = West;
}

void UIStatePlaceIndoorEtc::UpdateDir() {
    using enum Blueprint::Direction;
    CoveringPlaceState::UpdateDir();
    // The old direction would no longer run along the turned partition, so the series starts
    // afresh along its new line.
    autoPlaceDir = posData.Direction == East ? South : East;
}

// ---- the next covering

void UIStatePlaceIndoorEtc::SetAutoNextPlace() {
    awaitsResponse = false;
    // posData still holds the slot just laid, since touches only moved the camera during the wait.
    // The three searches start from it.
    auto next = IsOfType(Blueprint::FurnitureType::Linoleum)    ? FindAutoDirGrid()
                : IsOfType(Blueprint::FurnitureType::Wallpaper) ? FindAutoWallGrid()
                                                                : FindAutoPartitionGrid();
    TakeInHand({next.x, next.y}, next.facing);
    ShowMoveBar();
}

RoomLayout::Slot UIStatePlaceIndoorEtc::NextCellInDirection() const {
    GridPos step(MathFunctions::GetGridOffsetFromDirection(autoPlaceDir));
    return {posData.GridPos.gridX + step.gridX, posData.GridPos.gridY + step.gridY, posData.Direction};
}

// Returns the next floor slot in the direction `autoPlaceDir`. Where the floor ends, turns `autoPlaceDir` first.
RoomLayout::Slot UIStatePlaceIndoorEtc::FindAutoDirGrid() {
    constexpr int Directions = 4;
    // The limit of four turns ends the search when no neighbouring cell has a slot. Without it the
    // loop would never finish.
    for (int turns = 0; turns < Directions && RoomLayout::NumberOf(Slots(), NextCellInDirection()) == 0; ++turns)
        autoPlaceDir = MathFunctions::GetNextDirection(autoPlaceDir);
    return NextCellInDirection();
}

// Returns the next slot of the walls. Goes round the corners and turns back where the walls end.
RoomLayout::Slot UIStatePlaceIndoorEtc::FindAutoWallGrid() {
    using enum Blueprint::Direction;
    auto rising = [](Blueprint::Direction facing) { return facing == East ? North : facing == South ? East : South; };
    auto falling = [](Blueprint::Direction facing) { return facing == East ? South : facing == South ? West : North; };
    auto walls = Slots();
    int slotNo = SlotBelow();
    // Slot numbers begin at 1. The first slot can only go up and the last only down: with 10
    // slots, slot 10 reads index 8, which is slot 9, while slot 4 going up reads index 4, which is
    // slot 5.
    bool rises = slotNo == 1 || (autoPlaceDir != falling(posData.Direction) && slotNo < std::ssize(walls));
    auto next = walls.at(size_t(slotNo - 1 + (rises ? 1 : -1)));
    // Derived from the next slot's wall, so the series keeps counting the same way after a corner.
    autoPlaceDir = rises ? rising(next.facing) : falling(next.facing);
    return next;
}

// Returns the next slot for a partition. Turns back where the next slot can't have one.
RoomLayout::Slot UIStatePlaceIndoorEtc::FindAutoPartitionGrid() {
    auto next = NextCellInDirection();
    if (RoomLayout::NumberOf(Slots(), next) != 0 &&
        GridSystem::Instance().IsIndoorPartitionGrid(next.x, next.y, next.facing))
        return next;
    // Two quarter turns reverse the direction, for example from East to West.
    autoPlaceDir = MathFunctions::GetNextDirection(MathFunctions::GetNextDirection(autoPlaceDir));
    return NextCellInDirection();
}
