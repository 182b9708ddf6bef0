#pragma once
#include "ui/states/placement/indoor/covering_place_state.h"

// The player lays a covering from storage, slot by slot. After each one, the next is offered beside it, continuing in
// the same direction. The catalogue opens again when the player stops, or covers all slots at once.
class UIStatePlaceIndoorEtc final : public CoveringPlaceState {
public:
    // targetRefId: the covering's row. The covering appears near touchScreenPos.
    UIStatePlaceIndoorEtc(int32_t targetRefId, Vec3 touchScreenPos);

    void Enter() override;
    void OkPlace() override;
    void CancelPlace() override { ReturnToCatalogue(); }
    void UpdateDir() override;
    void FillLinoleum() override;
    void FillWallPaper() override;

private:
    void OnDropped() override;
    void OnTouchedBeside(Ptr<SceneObject>, Ray, bool) override { ShowMoveBar(); }
    void SetAutoNextPlace();
    RoomLayout::Slot FindAutoDirGrid();
    RoomLayout::Slot FindAutoWallGrid();
    RoomLayout::Slot FindAutoPartitionGrid();
    RoomLayout::Slot NextCellInDirection() const; // the next cell in the autoPlaceDir direction

    GridPos lastGridPos; // the cell where the last covering was placed
    Blueprint::Direction autoPlaceDir = Blueprint::Direction::East;
};
