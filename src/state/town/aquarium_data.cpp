/*
 * Works out what an aquarium's fish have earned and whether they need food, and ties the building
 * and its room to their table rows. Earnings aren't counted up here: they are recalculated from
 * the reward record on each call, so replacing that record is enough to update them. The building
 * and the room hold separate row references, and setting one leaves the other as it was.
 */
#include "state/town/aquarium_data.h"
#include "protocol/dweller.h"
#include "protocol/fish.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "state/data_helper.h"
#include <cmath>

VisitorData::VisitorData(int32_t npcRefID) : NpcRef(Row<Blueprint::Npc>(npcRefID)) {}

void AquariumInteriorData::Set(int32_t buildingGroupId, int32_t buildingRefId) {
    InteriorData::Set({IdentifierType::Aquarium, buildingGroupId}, {IdentifierType::AquariumInterior, buildingRefId});
    BuildingInteriorRef = Row<Blueprint::Aquarium>(buildingRefId);
    FishList = OrEmpty(FishList);
}

int32_t AquariumInteriorData::CoinsEarned() const {
    if (!FishRewardInfo) return 0;
    // Reads BuildingInteriorRef, so Set must have found its row before a reward record is used.
    return DataHelper::CalcAquariumReward(FishRewardInfo->RemainFishReward, FishRewardInfo->FishRewardStartAt,
        FishRewardInfo->FishRewardPerTime, BuildingInteriorRef->CoinLimit);
}

bool AquariumInteriorData::IsCoinLimitReached() const {
    return FishRewardInfo && CoinsEarned() >= BuildingInteriorRef->CoinLimit;
}

DateTime AquariumInteriorData::CoinLimitReachedAt() const {
    if (!FishRewardInfo || FishRewardInfo->FishRewardPerTime <= 0) return {};
    int32_t lacking = BuildingInteriorRef->CoinLimit - FishRewardInfo->RemainFishReward;
    // Whole minutes plus one: with a limit of 100, 40 coins remaining and 25 a minute, 60 are
    // lacking, 60 / 25 = 2.4, and the result is 3 minutes after the start.
    return FishRewardInfo->FishRewardStartAt +
           Minutes(std::floor(float(lacking) / FishRewardInfo->FishRewardPerTime) + 1);
}

Ref<Orvo::AvatarBaseInfo> AquariumInteriorData::HelperOf(Blueprint::FishHabitat habitat) const {
    // Any habitat but Sea selects the river tank.
    auto tank = habitat == Blueprint::FishHabitat::Sea ? SeaFishTank : RiverFishTank;
    return tank && tank->HelperId() > 0 ? tank->HelperInfo : nullptr;
}

bool AquariumInteriorData::NeedsFeed(Blueprint::FishHabitat habitat) const {
    return !HelperOf(habitat) && FindFirst(FishList, [=](auto& fish) { return fish.Habitat == habitat; });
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
    // Without a row, the former music stays.
    if (AquariumRef) BGM = AquariumRef->BGM;
}
