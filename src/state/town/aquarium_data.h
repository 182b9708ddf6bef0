#pragma once
#include "state/town/building_data.h"
#include <vector>

// An NPC who walks through the aquarium.
class VisitorData final : public Obj {
public:
    // The NPCs who can visit the aquarium have this state in the Npc table.
    static constexpr char AgentStateWhileAway[] = "AquariumVisitor_Inactive";
    static constexpr int FewestCoins = 10; // a visitor carries at least this many, or none
    explicit VisitorData(int32_t npcRefID);
    Ref<Blueprint::Npc> NpcRef;
    int32_t Coin = 0; // the visitor's share of what the fish have earned, until the player collects it
};

class AquariumInteriorData final : public InteriorData {
public:
    Ref<Blueprint::Aquarium> BuildingInteriorRef;
    List<Ref<Orvo::Fish>> FishList;
    Ref<Orvo::AquariumFishRewardInfo> FishRewardInfo;
    std::vector<Ref<VisitorData>> VisitorList;
    Ref<Orvo::FishTank> RiverFishTank, SeaFishTank;

    void Set(int32_t buildingGroupId, int32_t buildingRefId); // keeps the fish and the visitors
    void SetRewardInfo(Ref<Orvo::AquariumFishRewardInfo> fishRewardInfo) { FishRewardInfo = std::move(fishRewardInfo); }

    int32_t CoinsEarned() const; // by the fish so far, up to the aquarium's limit; 0 if FishRewardInfo is null
    bool IsCoinLimitReached() const;
    DateTime CoinLimitReachedAt() const; // up to a minute late; DateTime() if the fish earn nothing
    Ref<Orvo::AvatarBaseInfo> HelperOf(Blueprint::FishHabitat habitat) const; // who has fed the fish; null: nobody
    bool NeedsFeed(Blueprint::FishHabitat habitat) const; // the tank has fish, and nobody has fed them
};

class AquariumData final : public ConstructedBuildingData<Orvo::AquariumState> {
public:
    Ref<Blueprint::Aquarium> AquariumRef;
    Ref<AquariumInteriorData> InteriorData;

    Ref<AquariumData> Set(int32_t buildingGroupRef, int32_t buildingRefID, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetAquariumRefID(int32_t buildingRefID); // also sets BGM if the row exists
    void SetInteriorData(Ref<AquariumInteriorData> interior) { InteriorData = std::move(interior); }
    Ref<::InteriorData> Interior() const override { return InteriorData; }
};
