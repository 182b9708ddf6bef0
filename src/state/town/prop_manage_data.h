#pragma once
#include "core/game/instance_id.h"
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include <map>
#include <vector>

namespace BlueprintStorage {
struct OpenLevelLimit;
}

// An entry in the catalogue. It doesn't store how many are allowed or placed: PropManageData calculates that.
struct PropInfoData final : Obj {
    IdentifierType idType = {};
    int32_t refId = 0; // the ID of its row, or of its group for aquariums and beauty shops
    int32_t sortKey = 0;
    bool isCystal = false; // bought with crystals

    // These are only set for objects that the player is moving to another area.
    int32_t townRef = 0;
    int32_t movingCount = 0;
    int64_t propId = 0;
};

struct OutdoorPropData final : Obj {};

// The catalogue of what the player can place. It also reports how many of each kind are allowed, and how many are in
// the town. Nothing is added to it outside the player's own town.
class PropManageData final : public Obj {
public:
    using PropInfos = std::vector<Ref<PropInfoData>>;
    static constexpr int32_t SortKey_CategoryMultiplier = 5'000'000, SortKey_LevelMultiplier = 10'000;

    void RefreshDataList(); // refills the catalogue from the tables; outside the player's own town, only clears it
    void RefreshTreeData();
    void RefreshLivestockData();

    // Each adds a row to the catalogue, unless it is already there.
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
    int32_t GetNewCount(IdentifierType itemType) const; // how many more the player can get without paying crystals
    int32_t GetAllNewCount() const;                     // doesn't count decorations and specialty makers

    // How many objects of a kind the player may have, and how many are in the town. 0 if there is no such row, and for
    // kinds that aren't counted, such as decorations.
    static int32_t PossibleCount(IdentifierType itemType, int32_t key);
    static int32_t InFieldCount(IdentifierType itemType, int32_t key);

    static int32_t CalcPossibleCountByType(
        const std::vector<BlueprintStorage::OpenLevelLimit>& openList, int32_t avatarLevel);

private:
    std::map<IdentifierType, OrderedMap<int32_t, Ref<PropInfoData>>> propInfoDataList; // keyed by refId
};
