// The town's buildings, as last reported by the server. Buildings with rooms have their own files: house_data.h,
// shop_data.h, aquarium_data.h. If a table row is missing, the model's ...Ref is null.
#pragma once
#include "core/game/instance_id.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"
#include "state/lockable_base.h"
#include "state/town/construction.h"

// A building's room.
class InteriorData : public Obj {
public:
    InstanceID BuildingId;
    InstanceID InteriorId; // its number is the ID of the building's row

    void Set(InstanceID buildingId, InstanceID interiorId);
};

class BuildingData : public LockableBase {
public:
    InstanceID BuildingId;
    InstanceID InteriorId;
    int32_t TownRefID = 0; // the area of the town
    GridPos LocalGridPos;
    Blueprint::Direction Direction = {};
    std::string BGM; // the music inside; may be empty
    BuildingBuildState BuildState = BuildingBuildState::NONE;

    void Set(InstanceID buildingId, InstanceID interiorId, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetLocalGridPos(Ref<Orvo::GrPos> pos, Blueprint::Direction direction);
    void SetTownRefID(int32_t townRefID) { TownRefID = townRefID; }
    void SetInteriorId(int32_t buildingRefId) { InteriorId.No = buildingRefId; }

    virtual Ref<::InteriorData> Interior() const { return nullptr; } // null: the building has no room
};

// A building that takes time to build. State is an enum with WaitForBuild and Normal.
template<class State> class ConstructedBuildingData : public BuildingData, public Construction {
public:
    State BuildingState = State::WaitForBuild;

    void SetBuildingState(DateTime buildAt, State state) {
        BuildAt = buildAt;
        BuildingState = state;
    }
    bool IsUnfinished() const final { return BuildingState == State::WaitForBuild; }
};

// A building whose position is fixed in its table row.
class SlotBuildingData final : public ConstructedBuildingData<Orvo::SlotBuildingState> {
public:
    Ref<Blueprint::SlotBuilding> BuildingRef;

    Ref<SlotBuildingData> Set(int64_t buildingId, int32_t buildingRefID); // the row must exist
    void SetBuildingRefID(int32_t buildingRefID);
};

// The barn or the silo.
class WareHouseData final : public BuildingData {
public:
    Ref<Blueprint::WareHouse> WareHouseRef;

    Ref<WareHouseData> Set(int64_t buildingId, int32_t wareHouseRefId, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetWareHouseRefID(int32_t wareHouseRefId);
};

class LaboratoryData final : public ConstructedBuildingData<Orvo::LaboratoryState> {
public:
    Ref<Blueprint::Laboratory> LaboratoryRef;

    Ref<LaboratoryData> Set(int32_t buildingGroupId, int32_t buildingRefID, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetLaboratoryRefID(int32_t buildingRefID);
};
