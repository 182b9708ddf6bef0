/*
 * Lists what the player can put into the town and counts how many of each may still be placed.
 * RefreshDataList walks the tables, the Add methods work out a key and a sort key for a row, and
 * AddPropInfoData files the entry by type and key. The numbers aren't stored: GetNewCount compares
 * PossibleCount with InFieldCount at each call, so it follows the player's level and the town
 * without a refresh. MyAvatar must be loaded before counting. Entries are made only while the
 * player is in their own town.
 */
#include "state/town/prop_manage_data.h"
#include "protocol/artifact.h"
#include "protocol/craft.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/fish.h"
#include "protocol/outfit.h"
#include "protocol/ranch.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include <algorithm>

// Orders by level first and by order within a level, as long as order stays below the multiplier.
// Level 3 with order 7 gives 3 multipliers plus 7, which comes before level 4 with order 0.
static int32_t SortKeyOf(int32_t level, int32_t order) {
    return level * PropManageData::SortKey_LevelMultiplier + order;
}

void PropManageData::RefreshDataList() {
    constexpr int firstUpgrade = 2; // this grade and higher ones are reached by upgrading, never bought
    // Clears the list even when the player is elsewhere. AddPropInfoData then adds nothing, so the
    // list stays empty until a refresh in the player's own town.
    propInfoDataList.clear();
    for (auto [id, row] : Table<Blueprint::Farm>()) AddFarm(row);
    RefreshTreeData();
    for (auto [id, row] : Table<Blueprint::Ranch>()) AddRanch(row);
    RefreshLivestockData();
    for (auto [id, row] : Table<Blueprint::Factory>()) AddFactory(row);
    // Artifacts of the type Piece get no entry. The same holds for specialties below.
    for (auto [id, row] : Table<Blueprint::Artifact>())
        if (row->AssemblyType != Blueprint::ArtifactAssemblyType::Piece) AddFieldDeco(row);
    for (auto [id, row] : Table<Blueprint::Specialty>())
        if (row->AssemblyType != Blueprint::SpecialtyAssemblyType::Piece) AddSpecialty(row);
    for (auto [id, row] : Table<Blueprint::Aquarium>())
        if (row->Grade < firstUpgrade) AddAquarium(row);
    for (auto [id, row] : Table<Blueprint::Laboratory>()) AddLaboratory(row);
    for (auto [id, row] : Table<Blueprint::CraftShop>()) AddCraftShop(row);
    for (auto [id, row] : Table<Blueprint::BeautyShop>())
        if (row->Grade < firstUpgrade) AddBeautyShop(row);
    for (auto [id, row] : Table<Blueprint::Facility>()) AddFacility(row);
}

// Can run alone, without clearing. Entries that exist keep their sort key and only have their
// crystal flag set again.
void PropManageData::RefreshTreeData() {
    for (auto [id, row] : Table<Blueprint::Tree>()) AddTree(row);
}

void PropManageData::RefreshLivestockData() {
    for (auto [id, row] : Table<Blueprint::Livestock>()) AddLivedstock(row);
}

void PropManageData::AddFarm(Ref<Blueprint::Farm> row) {
    // Farms take no level from their row, so they all sort as level 1, by ID.
    AddPropInfoData(IdentifierType::Farm, row->ID, SortKeyOf(/*level=*/1, row->ID));
}

void PropManageData::AddTree(Ref<Blueprint::Tree> row) {
    // A crystal price other than 0 sets the flag that keeps the tree out of the count of new
    // objects.
    AddPropInfoData(IdentifierType::Tree, row->ID, SortKeyOf(row->LevLimit, row->ID), row->Crystal != 0);
}

void PropManageData::AddRanch(Ref<Blueprint::Ranch> row) {
    AddPropInfoData(IdentifierType::Ranch, row->ID, SortKeyOf(row->LevLimit1, row->ID));
}

void PropManageData::AddLivedstock(Ref<Blueprint::Livestock> row) {
    AddPropInfoData(IdentifierType::Livestock, row->ID, SortKeyOf(row->LevLimit, row->ID));
}

void PropManageData::AddFactory(Ref<Blueprint::Factory> row) {
    // Only the first level limit decides the place in the list. The flag comes from CrystalPrice2,
    // and WaitingToBePlaced ignores it while no factory of the kind stands.
    AddPropInfoData(IdentifierType::Factory, row->ID, SortKeyOf(row->LevLimit1, row->ID), row->CrystalPrice2 != 0);
}

void PropManageData::AddFieldDeco(Ref<Blueprint::Artifact> row) {
    AddPropInfoData(IdentifierType::FieldDeco, row->ID, SortKeyOf(row->LevLimit, row->SortingOrder));
}

void PropManageData::AddSpecialty(Ref<Blueprint::Specialty> row) {
    // Added on top of the normal sort key, so specialties keep their order among themselves but
    // move back as a block.
    constexpr int32_t behindAllOthers = 3 * SortKey_CategoryMultiplier;
    AddPropInfoData(
        IdentifierType::SpecialtyMaker, row->ID, SortKeyOf(row->LevLimit, row->SortingOrder) + behindAllOthers);
}

void PropManageData::AddAquarium(Ref<Blueprint::Aquarium> row) {
    // Keyed by group instead of row, so the grades of one aquarium share an entry. Beauty shops do
    // the same.
    AddPropInfoData(IdentifierType::Aquarium, row->GroupID, SortKeyOf(row->LevLimit, row->GroupID));
}

void PropManageData::AddLaboratory(Ref<Blueprint::Laboratory> row) {
    // With an order of 0, a laboratory sorts before objects of the same level that have a positive
    // order.
    AddPropInfoData(IdentifierType::Laboratory, row->ID, SortKeyOf(row->LevLimit, /*order=*/0));
}

void PropManageData::AddCraftShop(Ref<Blueprint::CraftShop> row) {
    AddPropInfoData(IdentifierType::CraftShop, row->ID, SortKeyOf(row->LevLimit, row->ID));
}

void PropManageData::AddBeautyShop(Ref<Blueprint::BeautyShop> row) {
    AddPropInfoData(IdentifierType::BeautyShop, row->GroupID, SortKeyOf(row->LevLimit, row->GroupID));
}

void PropManageData::AddFacility(Ref<Blueprint::Facility> row) {
    AddPropInfoData(IdentifierType::Facility, row->ID, SortKeyOf(row->LevLimit, row->SortingOrder));
}

void PropManageData::AddPropInfoData(IdentifierType itemType, int32_t itemRefID, int32_t sortKey, bool isCystalBuy) {
    if (!DataManager::Instance().IsInMyTown()) return;
    // The brackets create a null entry if there is none, and the check below then fills it. A key
    // added twice therefore keeps its first sort key, but takes the crystal flag of the last call.
    auto& entry = propInfoDataList[itemType][itemRefID];
    if (!entry) {
        entry = New<PropInfoData>();
        entry->idType = itemType;
        entry->refId = itemRefID;
        entry->sortKey = sortKey;
    }
    entry->isCystal = isCystalBuy;
}

PropManageData::PropInfos PropManageData::GetPropDataList(IdentifierType itemType) const {
    PropInfos list;
    // Uses find, because brackets would insert an empty type and can't be used in a const method.
    // The result isn't sorted by sortKey, and it shares its entries with the stored list.
    if (auto entries = propInfoDataList.find(itemType); entries != propInfoDataList.end())
        for (auto& [id, entry] : entries->second) list.push_back(entry);
    return list;
}

// Returns how many more of these objects the player may have. Returns 0 if they cost crystals, except for the first
// factory of a kind.
static int32_t WaitingToBePlaced(const PropInfoData& entry) {
    int32_t standing = PropManageData::InFieldCount(entry.idType, entry.refId);
    // A crystal factory is counted as usual while none of its kind stands. Once one stands, the
    // result is 0.
    bool isFirstFactory = entry.idType == IdentifierType::Factory && standing < 1;
    if (entry.isCystal && !isFirstFactory) return 0;
    int32_t waiting = PropManageData::PossibleCount(entry.idType, entry.refId) - standing;
    // Facilities in storage are already owned, so they use up the limit too. With 5 allowed, 2
    // standing and 1 stored, 2 are left.
    if (entry.idType == IdentifierType::Facility)
        waiting -= DataManager::Instance().MyAvatar->Facility->GetCount(entry.refId);
    // More can stand than the limit allows. A negative number would then reduce what GetNewCount
    // adds up for other entries.
    return std::max(waiting, 0);
}

int32_t PropManageData::GetNewCount(IdentifierType itemType) const {
    int32_t count = 0;
    for (auto& entry : GetPropDataList(itemType)) count += WaitingToBePlaced(*entry);
    return count;
}

int32_t PropManageData::GetAllNewCount() const {
    int32_t count = 0;
    // Decorations and specialties don't take part in the total. PossibleCount has no case for them
    // and gives 0.
    for (auto& [type, entries] : propInfoDataList)
        if (type != IdentifierType::FieldDeco && type != IdentifierType::SpecialtyMaker) count += GetNewCount(type);
    return count;
}

static int32_t FarmsAllowedAt(int32_t level) {
    int32_t farms = 0;
    // Takes the largest quantity among the rows already reached, so the order of the table doesn't
    // matter. With 4 farms from level 1, 6 from level 3 and 9 from level 5, a player of level 4
    // may have 6. If no row is reached, the result is 0.
    for (auto [id, row] : Table<Blueprint::FarmQty>())
        if (row->Lv <= level) farms = std::max<int32_t>(farms, row->MaxQty);
    return farms;
}

// The limit itself counts as reached: a row with a limit of 5 is open at level 5. A missing row is
// never open.
template<class R> static bool IsOpenAt(int32_t level, int32_t id) {
    auto row = Row<R>(id);
    return row && row->LevLimit <= level;
}

int32_t PropManageData::PossibleCount(IdentifierType itemType, int32_t key) {
    auto& data = DataManager::Instance();
    int32_t level = data.MyAvatar->Level;
    switch (itemType) {
    case IdentifierType::Farm: return FarmsAllowedAt(level);
    case IdentifierType::Ranch: return CalcPossibleCountByType(BlueprintStorage::GetRanchOpenValue(key), level);
    case IdentifierType::Factory: return CalcPossibleCountByType(BlueprintStorage::GetFactoryOpenValue(key), level);
    case IdentifierType::Tree:
        // IsOpenAt is true only if the row exists, so the second lookup can be dereferenced.
        return IsOpenAt<Blueprint::Tree>(level, key) ? Row<Blueprint::Tree>(key)->QuantityMax : 0;
    case IdentifierType::Facility:
        return IsOpenAt<Blueprint::Facility>(level, key) ? Row<Blueprint::Facility>(key)->MaxQty : 0;
    case IdentifierType::Livestock: {
        auto row = Row<Blueprint::Livestock>(key);
        // The limit belongs to the type of animal, not to the row. InFieldCount counts by type as
        // well, so the two numbers can be subtracted.
        return row ? data.GetLivestockLimitCount(row->Type) : 0;
    }
    // From here on, true and false become 1 and 0: at most one such building is possible.
    case IdentifierType::Shop: return IsOpenAt<Blueprint::Shop>(level, key);
    case IdentifierType::Aquarium: return IsOpenAt<Blueprint::Aquarium>(level, key);
    case IdentifierType::Laboratory: return IsOpenAt<Blueprint::Laboratory>(level, key);
    case IdentifierType::CraftShop: return IsOpenAt<Blueprint::CraftShop>(level, key);
    default: return 0;
    }
}

int32_t PropManageData::InFieldCount(IdentifierType itemType, int32_t key) {
    auto& data = DataManager::Instance();
    switch (itemType) {
    case IdentifierType::Farm: return data.GetFarmCount(key);
    case IdentifierType::Ranch: return data.GetRanchCount(key);
    case IdentifierType::Factory: return data.GetFactoryCount(key);
    case IdentifierType::Tree: return data.GetTreeCount(key);
    case IdentifierType::Facility: return data.GetFacilityCount(key);
    case IdentifierType::Livestock: {
        auto row = Row<Blueprint::Livestock>(key);
        return row ? data.GetLivestockCount(row->Type) : 0;
    }
    case IdentifierType::Aquarium: {
        auto row = Row<Blueprint::Aquarium>(key);
        // Asks for the whole group, so an aquarium of another grade in the same group counts as
        // standing.
        return row && data.ExistAquarium(row->GroupID);
    }
    case IdentifierType::Laboratory: return data.ExistLaboratory(key);
    case IdentifierType::CraftShop: return data.ExistCraftShop(key);
    default: return 0;
    }
}

// Each element of the list stands for one more object and the level that opens it. Levels 1, 5 and
// 9 give 2 at player level 6. The list needn't be sorted, and an empty one gives 0.
int32_t PropManageData::CalcPossibleCountByType(
    const std::vector<BlueprintStorage::OpenLevelLimit>& openList, int32_t avatarLevel) {
    return int32_t(std::ranges::count_if(openList, [=](auto& slot) { return slot.level <= avatarLevel; }));
}
