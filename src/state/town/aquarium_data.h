#pragma once
#include "state/town/building_data.h"
#include <vector>

// An NPC who walks through the aquarium.
class VisitorData final : public Obj {
public:
    static constexpr char AgentStateWhileAway[] = "AquariumVisitor_Inactive"; // by which their rows are known
    static constexpr int FewestCoins = 10;                                    // of one that carries any
    explicit VisitorData(int32_t npcRefID);
    Ref<Blueprint::Npc> NpcRef;
    int32_t Coin = 0; // its share of what the fish have earned, until the player collects it
};

class AquariumInteriorData final : public InteriorData {
public:
    Ref<Blueprint::Aquarium> BuildingInteriorRef;
    List<Ref<Orvo::Fish>> FishList;
    Ref<Orvo::AquariumFishRewardInfo> FishRewardInfo;
    std::vector<Ref<VisitorData>> VisitorList;
    Ref<Orvo::FishTank> RiverFishTank, SeaFishTank;

    void Set(int32_t buildingGroupId, int32_t buildingRefId); // fish and visitors stay
    void SetRewardInfo(Ref<Orvo::AquariumFishRewardInfo> fishRewardInfo) { FishRewardInfo = std::move(fishRewardInfo); }

    int32_t CoinsEarned() const; // by now, up to its row's limit; 0 without a FishRewardInfo
    bool IsTillFull() const;
    DateTime TillFullAt() const; // at most a minute late; long ago when the fish earn nothing
    Ref<Orvo::AvatarBaseInfo> HelperOf(Blueprint::FishHabitat habitat) const; // who has fed that tank; null: nobody
    bool NeedsFeed(Blueprint::FishHabitat habitat) const;                     // it has fish, and nobody has
};

class AquariumData final : public ConstructedBuildingData<Orvo::AquariumState> {
public:
    Ref<Blueprint::Aquarium> AquariumRef;
    Ref<AquariumInteriorData> InteriorData;

    Ref<AquariumData> Set(int32_t buildingGroupRef, int32_t buildingRefID, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetAquariumRefID(int32_t buildingRefID); // without such a row the music stays
    void SetInteriorData(Ref<AquariumInteriorData> interior) { InteriorData = std::move(interior); }
    Ref<::InteriorData> Interior() const override { return InteriorData; }
};
