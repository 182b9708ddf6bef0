/*
 * Builds one catalogue card in two steps: the constructor takes the counts for the entry, then
 * hands the card to its PlaceableKind, which calls back the setters for price, level and points.
 * The setters depend on those counts, so the counts must come first. An entry that is being moved
 * or has objects in storage ignores prices and limits.
 */
#include "ui/states/placement/catalogue_card.h"
#include "engine/render/image.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/states/placement/placeable_kind.h"

TItem PlacePrice::Money() const {
    if (crystal != 0) return TItem::Crystals(crystal);
    return coin == 0 && heart != 0 ? TItem::Hearts(heart) : TItem::Coins(coin);
}

static int32_t StoredCountOf(const PropInfoData& entry) {
    auto kind = PlaceableKind::Of(entry.idType);
    return kind ? kind->StoredCount(entry.refId) : 0;
}

CatalogueCard::CatalogueCard(const PropInfoData& entry, bool moving)
    : refId(entry.refId),
      possibleCount(moving ? entry.movingCount : PropManageData::PossibleCount(entry.idType, entry.refId)),
      inFieldCount(moving ? 0 : PropManageData::InFieldCount(entry.idType, entry.refId)),
      storedCount(moving ? 0 : StoredCountOf(entry)), isNew(possibleCount > inFieldCount), moving(moving),
      townRefLock(moving && entry.townRef == DataManager::Instance().Town->TownRefID) {
    if (auto kind = PlaceableKind::Of(entry.idType)) kind->Describe(*this);
    // Comes after Describe, so the badge stays off for moved or stored objects even if the kind
    // has set it.
    if (!IsForSale()) isNew = false;
}

CatalogueCard::~CatalogueCard() = default;

void CatalogueCard::SetLevelPrice(int32_t level, PlacePrice asked) {
    if (!IsForSale()) return;
    price = asked;
    levelLimit = level;
    isLevelLock = DataManager::Instance().MyAvatar->Level < level;
    showsPrice = !isLevelLock;
}

void CatalogueCard::SetLevelPriceOPenType(const std::vector<BlueprintStorage::OpenLevelLimit>& openLevList) {
    // The index of the step that unlocks the next object. With 2 placed and 5 possible, it is 2,
    // the third step. With 3 placed and 3 possible, step 3 gives the level to reach, but its price
    // stays hidden. Past the end of the list, the card keeps its defaults.
    auto next = size_t(std::min(possibleCount, inFieldCount));
    if (next >= openLevList.size()) return;
    auto& step = openLevList[next];
    SetLevelPrice(step.level, step.isCrystal ? PlacePrice{.crystal = step.cost} : PlacePrice{.coin = step.cost});
    if (possibleCount == inFieldCount) showsPrice = false;
}

void CatalogueCard::SetFPLimit(int32_t fieldPoints) {
    if (!IsForSale()) return;
    fieldPointLimit = fieldPoints;
    isFPLimit = DataManager::Instance().Town->FieldPoint < fieldPoints;
}
