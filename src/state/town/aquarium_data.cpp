#include "state/town/aquarium_data.h"
#include "protocol/dweller.h"
#include "protocol/fish.h"
#include "protocol/list_search.h"
#include "protocol/table.h"

VisitorData::VisitorData(int32_t npcRefID) : NpcRef(Row<Blueprint::Npc>(npcRefID)) {}

void AquariumInteriorData::Set(int32_t buildingGroupId, int32_t buildingRefId) {
    InteriorData::Set({IdentifierType::Aquarium, buildingGroupId}, {IdentifierType::AquariumInterior, buildingRefId});
    BuildingInteriorRef = Row<Blueprint::Aquarium>(buildingRefId);
    FishList = OrEmpty(FishList);
}

Ref<AquariumData> AquariumData::Set(int32_t buildingGroupRef, int32_t buildingRefID, int32_t townRefID,
    Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    BuildingData::Set({IdentifierType::Aquarium, buildingGroupRef}, {IdentifierType::AquariumInterior, buildingRefID},
        townRefID, pos, direction);
    SetAquariumRefID(buildingRefID);
    return this;
}

void AquariumData::SetAquariumRefID(int32_t buildingRefID) {
    SetInteriorId(buildingRefID);
    AquariumRef = Row<Blueprint::Aquarium>(buildingRefID);
    if (AquariumRef) BGM = AquariumRef->BGM;
}
