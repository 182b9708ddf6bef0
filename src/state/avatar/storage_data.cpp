/*
 * Builds the player's stores from the records received at login, and answers how much of an item
 * they hold. The silo and the barn share StorageStuffData, which also keeps a total, a capacity
 * and lock counts; the other stores build on ItemStorage, whose SetCount creates, changes and
 * removes entries. The constructors leave out items that have no table row. Where they set time
 * stamps, they do so after filling the store, so that observers find it complete.
 */
#include "state/avatar/storage_data.h"
#include "core/config/entry_meta_info.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "protocol/artifact.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/money.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "state/tables/expected_row.h"

static constexpr char UnknownItem[] = "ItemRef is null: ItemRefID=";

// Sets all the time stamps to the current time, and notifies their observers in the given order.
template<class... Stamps> static void StampStorage(Stamps&... stamps) {
    // The clock is read once, so that the stamps of one change are equal.
    DateTime now = LocalClock::Now();
    (stamps.SetAndNotify(now), ...);
}

void StorageStuffItemData::SetCount(int32_t value) {
    count = int16_t(value);
    // The item is stamped even if the new count equals the old one.
    ChangedAt = LocalClock::Now();
}

int16_t StorageStuffItemData::LockCount() const {
    auto meta = GameManager->EntryMeta;
    // The stored lock count takes effect only while the entry's meta info has BindMaterial on.
    // Otherwise, or without meta info, it reads as 0.
    return meta && meta->BindMaterial ? lockCount : int16_t(0);
}

Ref<StorageStuffItemData> StorageStuffItemData::Copy() const {
    auto copy = New<StorageStuffItemData>();
    copy->StuffRef = StuffRef;
    // SetCount stamps the copy with the time of copying, not with the original's ChangedAt.
    copy->SetCount(Count());
    // The copy receives the lock count in effect now: if BindMaterial is off, it stores 0 even if
    // the original holds another value.
    copy->SetLockCount(LockCount());
    return copy;
}

StorageStuffData::StorageStuffData(Ref<Orvo::SiloInfo> silo) : StorageType(::StorageType::Crop) {
    if (silo) {
        // The total is the server's own number. It isn't summed up from the items, so skipping an
        // item without a table row doesn't lower it.
        totalCount = silo->TypeCount;
        capacity = silo->SiloCapacity;
        wareHouseRef = silo->SiloWareHouseRef;
        for (auto& item : OrEmpty(silo->SiloItemList))
            AddFromLogin(item->SiloItemRef, item->SiloItemCount, /*lockCount=*/0);
    }
    // This runs even without a record, so an empty store is stamped as well.
    StampStorage(FxChangedAt, ChangedAt);
}

// Works like the silo's constructor, except that barn items can be locked, so their lock counts
// are passed on instead of 0.
StorageStuffData::StorageStuffData(Ref<Orvo::BarnInfo> barn) : StorageType(::StorageType::Stuff) {
    if (barn) {
        totalCount = barn->TypeCount;
        capacity = barn->BarnCapacity;
        wareHouseRef = barn->BarnWareHouseRef;
        for (auto& item : OrEmpty(barn->BarnItemList))
            AddFromLogin(item->BarnItemRef, item->BarnItemCount, item->BarnItemLockedCount);
    }
    StampStorage(FxChangedAt, ChangedAt);
}

void StorageStuffData::AddFromLogin(int32_t stuffRefID, int32_t count, int32_t lockCount) {
    auto row = ExpectedRow<Blueprint::Stuff>(stuffRefID, UnknownItem);
    // Skipping the item here means that the entries made at login have a StuffRef.
    if (!row) return;
    auto item = Items[stuffRefID] = New<StorageStuffItemData>();
    item->StuffRef = row;
    item->SetCount(count);
    item->SetLockCount(lockCount);
}

void StorageStuffData::SetTotalCount(int32_t value) {
    totalCount = value;
    // Only ChangedAt is stamped; FxChangedAt keeps its value here and in the next two setters.
    StampStorage(ChangedAt);
}

void StorageStuffData::SetCapacity(int32_t value) {
    capacity = value;
    StampStorage(ChangedAt);
}

void StorageStuffData::SetWareHouseRef(int32_t value) {
    wareHouseRef = value;
    StampStorage(ChangedAt);
}

int32_t StorageStuffData::FindItemByRefID(int32_t stuffRefID) const {
    auto item = At(Items, stuffRefID);
    return item ? item->Count() : 0;
}

bool StorageStuffData::HasItem(int32_t stuffRefID, int32_t count) const {
    auto item = At(Items, stuffRefID);
    // An item that isn't in the store fails even for a count of 0, so this differs from comparing
    // FindItemByRefID with the count.
    return item && item->Count() >= count;
}

bool StorageStuffData::HasUnlockItem(int32_t stuffRefID, int32_t count) const {
    auto item = At(Items, stuffRefID);
    return item && item->UnlockCount() >= count;
}

// These overloads let ItemStorage::SetCount fill in the row without knowing the item's type. The
// row may be null, which is why the searches by type below check it.
static void LookUpRow(StorageSpecialtyItemData& item) { item.SpecialtyRef = Row<Blueprint::Specialty>(item.RefID); }
static void LookUpRow(StorageArtifactItemData& item) { item.ArtifactRef = Row<Blueprint::Artifact>(item.RefID); }
static void LookUpRow(StorageTicketItemData& item) { item.TicketRef = Row<Blueprint::Ticket>(item.RefID); }
static void LookUpRow(StorageFacilityItemData& item) { item.FacilityRef = Row<Blueprint::Facility>(item.RefID); }
static void LookUpRow(StorageFurnitureItemData& item) { item.FurnitureRef = Row<Blueprint::Furniture>(item.RefID); }

template<class Item> void ItemStorage<Item>::SetCount(int32_t refID, int32_t count) {
    // A count of 0 removes the entry instead of keeping it, so code that walks through Items
    // doesn't meet items set to 0 here.
    if (count == 0) {
        Items.erase(refID);
        return;
    }
    // For a new id, the map inserts a null entry, which is then filled in through this reference.
    // The row is looked up just once, when the entry is created.
    auto& item = Items[refID];
    if (!item) {
        item = New<Item>();
        item->RefID = refID;
        LookUpRow(*item);
    }
    // The count replaces the old one and isn't added to it: setting 5 where there were 3 gives 5.
    item->Count = count;
}
// SetCount is defined in this source file, so it must be instantiated here for each item type that
// other files use. A new type needs a line here and its own LookUpRow.
template class ItemStorage<StorageSpecialtyItemData>;
template class ItemStorage<StorageArtifactItemData>;
template class ItemStorage<StorageTicketItemData>;
template class ItemStorage<StorageFacilityItemData>;
template class ItemStorage<StorageFurnitureItemData>;

StorageSpecialtyData::StorageSpecialtyData(List<Ref<Orvo::SpecialtyItem>> items) {
    // A null list returns before the stamps are set, whereas an empty list still sets them.
    if (!items) return;
    for (auto& item : items)
        if (ExpectedRow<Blueprint::Specialty>(item->SpecialtyRef, "speicaltyRef is null: speicaltyRefID="))
            SetCount(item->SpecialtyRef, item->ItemCount);
    StampStorage(FxChangedAt, ChangedAt);
}

StorageArtifactData::StorageArtifactData(Ref<Orvo::ArtifactInfo> info) {
    for (auto& item : OrEmpty(info ? info->ArtifactItemList : nullptr))
        if (ExpectedRow<Blueprint::Artifact>(item->ArtifactRef, "artifactRef is null: artifactRefID="))
            SetCount(item->ArtifactRef, item->ItemCount);
    StampStorage(ChangedAt);
}

StorageTicketData::StorageTicketData(List<Ref<Orvo::TicketItem>> items) {
    for (auto& item : OrEmpty(items))
        if (ExpectedRow<Blueprint::Ticket>(item->TicketRef, "ticketRef is null: ticketRefID="))
            SetCount(item->TicketRef, item->Count);
    StampStorage(FxChangedAt, ChangedAt);
}

bool StorageTicketData::HasItem(int32_t ticketRefId, int32_t count) const {
    auto item = At(Items, ticketRefId);
    return item && item->Count >= count;
}

int32_t StorageTicketData::FindItemByRefType(
    Blueprint::TicketType ticketType, std::vector<Ref<StorageTicketItemData>>* matchedItems) const {
    // Adds up counts, not entries: 3 tickets of one kind and 4 of another with the same type give
    // 7. Matches are appended to matchedItems, which isn't cleared first.
    int32_t tickets = 0;
    for (auto& [id, item] : Items) {
        if (!item->TicketRef || item->TicketRef->Type != ticketType) continue;
        tickets += item->Count;
        if (matchedItems) matchedItems->push_back(item);
    }
    return tickets;
}

StorageFurnitureData::StorageFurnitureData(Ref<Orvo::FurnitureInfo> info) {
    for (auto& item : OrEmpty(info ? info->FurnitureItemList : nullptr))
        if (ExpectedRow<Blueprint::Furniture>(item->FurnitureRef, UnknownItem))
            SetCount(item->FurnitureRef, item->ItemCount);
}

int32_t StorageFurnitureData::FindItemByType(
    Blueprint::FurnitureType furnitureType, std::vector<Ref<StorageFurnitureItemData>>* matchedItems) const {
    // Unlike the search for tickets, this counts different pieces of furniture and not units: 3
    // chairs of one kind and 4 of another give 2. Callers who need the units can take them from
    // matchedItems.
    int32_t kinds = 0;
    for (auto& [id, item] : Items) {
        if (!item->FurnitureRef || item->FurnitureRef->Type != furnitureType) continue;
        ++kinds;
        if (matchedItems) matchedItems->push_back(item);
    }
    return kinds;
}
