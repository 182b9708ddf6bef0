#pragma once
#include "core/game/instance_id.h"
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include <map>
#include <vector>

namespace BlueprintStorage {
struct OpenLevelLimit;
}

// An entry of the catalogue. It holds no counts: PropManageData tells them as they are.
struct PropInfoData final : Obj {
    IdentifierType idType = {};
    int32_t refId = 0; // of its row; of its group for aquariums and beauty shops
    int32_t sortKey = 0;
    bool isCystal = false; // bought with crystals

    // These only of things that the player has picked up.
    int32_t townRef = 0;
    int32_t movingCount = 0;
    int64_t propId = 0;
};

struct OutdoorPropData final : Obj {};

// The catalogue of what the player can place, and how many of each kind are allowed, and stand in the town. In another
// player's town nothing is added.
class PropManageData final : public Obj {
public:
    using PropInfos = std::vector<Ref<PropInfoData>>;
    static constexpr int32_t SortKey_CategoryMultiplier = 5'000'000, SortKey_LevelMultiplier = 10'000;

    void RefreshDataList(); // empties it, in any town, and fills it from the tables
    void RefreshTreeData();
    void RefreshLivestockData();

    // Enters a row, unless it is there.
    void AddFarm(Ref<Blueprint::Farm> row);
    void AddTree(Ref<Blueprint::Tree> row);
    void AddRanch(Ref<Blueprint::Ranch> row);
    void AddLivedstock(Ref<Blueprint::Livestock> row);
    void AddFactory(Ref<Blueprint::Factory> row);
    void AddFieldDeco(Ref<Blueprint::Artifact> row);
    void AddSpecialty(Ref<Blueprint::Specialty> row);
    void AddAquarium(Ref<Blueprint::Aquarium> row);
    void AddLaboratory(Ref<Blueprint::Laboratory> row);
    void AddCraftShop(Ref<Blueprint::CraftShop> row);
    void AddBeautyShop(Ref<Blueprint::BeautyShop> row);
    void AddFacility(Ref<Blueprint::Facility> row);
    void AddPropInfoData(IdentifierType itemType, int32_t itemRefID, int32_t sortKey, bool isCystalBuy = false);

    PropInfos GetPropDataList(IdentifierType itemType) const;
    int32_t GetNewCount(IdentifierType itemType) const; // how many wait to be placed
    int32_t GetAllNewCount() const;                     // without decorations and specialty makers

    // 0 for kinds that have no limit, and without such a row.
    static int32_t PossibleCount(IdentifierType itemType, int32_t key);
    static int32_t InFieldCount(IdentifierType itemType, int32_t key);
    static int32_t CalcPossibleCountByType(
        const std::vector<BlueprintStorage::OpenLevelLimit>& openList, int32_t avatarLevel);

private:
    std::map<IdentifierType, OrderedMap<int32_t, Ref<PropInfoData>>> propInfoDataList; // by refId
};
