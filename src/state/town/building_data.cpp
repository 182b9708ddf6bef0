/*
 * Fills in the models of the town's buildings. The Set of each concrete building passes the common
 * part (IDs, area, position, direction) to BuildingData::Set and looks up the table row in a
 * setter of its own, which can also be called alone to change the row without moving the building.
 * BuildingData::Set leaves the music and the build state alone.
 */
#include "state/town/building_data.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/craft.h"
#include "protocol/lookup.h"
#include "protocol/storage.h"
#include "protocol/town.h"

// Given as InteriorId to slot buildings and warehouses, which have no room of their own.
static constexpr InstanceID NoRoom{IdentifierType::BuildingInterior, 0};

void InteriorData::Set(InstanceID buildingId, InstanceID interiorId) {
    BuildingId = buildingId;
    InteriorId = interiorId;
}

void BuildingData::Set(InstanceID buildingId, InstanceID interiorId, int32_t townRefID, Ref<Orvo::GrPos> pos,
    Blueprint::Direction direction) {
    BuildingId = buildingId;
    InteriorId = interiorId;
    TownRefID = townRefID;
    SetLocalGridPos(pos, direction);
}

void BuildingData::SetLocalGridPos(Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    LocalGridPos = ToGridPos(pos);
    Direction = direction;
}

Ref<SlotBuildingData> SlotBuildingData::Set(int64_t buildingId, int32_t buildingRefID) {
    // Comes first because the position and the town are read from BuildingRef below. It also
    // writes a number into InteriorId, which BuildingData::Set then replaces with NoRoom.
    SetBuildingRefID(buildingRefID);
    auto position = OrNew(BuildingRef->Position);
    // The cell is converted to the protocol's type only because BuildingData::Set expects that
    // type; it converts it back.
    GridPos cell(int(position->X), int(position->Y));
    BuildingData::Set({IdentifierType::SlotBuilding, buildingId}, NoRoom, BuildingRef->TownID, ToProtocolPos(cell),
        Blueprint::Direction::South);
    return this;
}

void SlotBuildingData::SetBuildingRefID(int32_t buildingRefID) {
    SetInteriorId(buildingRefID);
    BuildingRef = Row<Blueprint::SlotBuilding>(buildingRefID);
}

Ref<WareHouseData> WareHouseData::Set(int64_t buildingId, int32_t wareHouseRefId, int32_t townRefID,
    Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    BuildingData::Set({IdentifierType::WareHouse, buildingId}, NoRoom, townRefID, pos, direction);
    SetWareHouseRefID(wareHouseRefId);
    return this;
}

void WareHouseData::SetWareHouseRefID(int32_t wareHouseRefId) {
    WareHouseRef = Row<Blueprint::WareHouse>(wareHouseRefId);
}

Ref<LaboratoryData> LaboratoryData::Set(int32_t buildingGroupId, int32_t buildingRefID, int32_t townRefID,
    Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    BuildingData::Set({IdentifierType::Laboratory, buildingGroupId}, {IdentifierType::Laboratory, buildingRefID},
        townRefID, pos, direction);
    // Looks up the row only; InteriorId got its number from the call above.
    SetLaboratoryRefID(buildingRefID);
    return this;
}

void LaboratoryData::SetLaboratoryRefID(int32_t buildingRefID) {
    LaboratoryRef = Row<Blueprint::Laboratory>(buildingRefID);
}
