// What the player owns, with one storage for each kind. The constructors take the records from the login, which may be
// null. They leave out items that have no table row, and log an error. Items added by later changes may lack their row.
// The time stamps are in device time. The HUD shows the Fx... values, which are updated when the icon of a reward
// arrives.
#pragma once
#include "foundation/ordered_map.h"
#include "protocol/names.h"
#include "state/lockable_base.h"

NAMED_ENUM(StorageType, Crop, Stuff, Equipment, Furniture, Ticket, Specialty, Artifact)

// One kind of goods in the barn or the silo.
class StorageStuffItemData final : public Obj {
public:
    Ref<Blueprint::Stuff> StuffRef;
    DateTime ChangedAt; // when the count was last set

    int16_t Count() const { return count; }
    void SetCount(int32_t value);
    int16_t LockCount() const; // how many can't be traded; 0 unless EntryMeta->BindMaterial is set
    void SetLockCount(int32_t value) { lockCount = int16_t(value); }
    int32_t UnlockCount() const { return Count() - LockCount(); }
    Ref<StorageStuffItemData> Copy() const;

private:
    int16_t count = 0;
    int16_t lockCount = 0;
};

// The silo or the barn.
class StorageStuffData final : public LockableBase {
public:
    StorageStuffData() = default;
    explicit StorageStuffData(Ref<Orvo::SiloInfo> silo);
    explicit StorageStuffData(Ref<Orvo::BarnInfo> barn);

    ::StorageType StorageType = ::StorageType::Crop;
    OrderedMap<int32_t, Ref<StorageStuffItemData>> Items; // keyed by row ID
    int32_t FxTotalCount = 0;
    Value<DateTime> ChangedAt, FxChangedAt;

    // The three setters update ChangedAt.
    int32_t TotalCount() const { return totalCount; }
    void SetTotalCount(int32_t value);
    int32_t Capacity() const { return capacity; }
    void SetCapacity(int32_t value);
    int32_t WareHouseRef() const { return wareHouseRef; } // the table row of the store's current grade
    void SetWareHouseRef(int32_t value);

    int32_t FindItemByRefID(int32_t stuffRefID) const;     // how many are stored
    bool HasItem(int32_t stuffRefID, int32_t count) const; // false if the item isn't stored, even if `count` is 0
    bool HasUnlockItem(int32_t stuffRefID, int32_t count) const;
    bool CanInsertToStorage(int32_t count) const { return count == 0 || count + totalCount <= capacity; }
    void ResetFX() { FxTotalCount = totalCount; }

private:
    void AddFromLogin(int32_t stuffRefID, int32_t count, int32_t lockCount);

    int32_t totalCount = 0;
    int32_t capacity = 0;
    int32_t wareHouseRef = 0;
};

// One kind of item in a storage other than the silo and the barn.
struct StorageItemData : Obj {
    int32_t RefID = 0;
    int32_t Count = 0;
    int32_t ItemCount() const { return Count; }
};
struct StorageSpecialtyItemData final : StorageItemData {
    Ref<Blueprint::Specialty> SpecialtyRef;
};
struct StorageArtifactItemData final : StorageItemData {
    Ref<Blueprint::Artifact> ArtifactRef;
};
struct StorageTicketItemData final : StorageItemData {
    Ref<Blueprint::Ticket> TicketRef;
};
struct StorageFacilityItemData final : StorageItemData {
    Ref<Blueprint::Facility> FacilityRef;
};
struct StorageFurnitureItemData final : StorageItemData {
    Ref<Blueprint::Furniture> FurnitureRef;
    Ref<StorageFurnitureItemData> Copy() const { return New<StorageFurnitureItemData>(*this); }
};

// Base class of the storages other than the silo and the barn.
template<class Item> class ItemStorage : public Obj {
public:
    OrderedMap<int32_t, Ref<Item>> Items; // keyed by row ID

    int32_t GetCount(int32_t refID) const {
        auto item = At(Items, refID);
        return item ? item->Count : 0;
    }
    // Sets how many there are. Adds the item if it is new, and removes it if `count` is 0. Doesn't update ChangedAt.
    void SetCount(int32_t refID, int32_t count);
};

class StorageSpecialtyData final : public ItemStorage<StorageSpecialtyItemData> {
public:
    StorageSpecialtyData() = default;
    explicit StorageSpecialtyData(List<Ref<Orvo::SpecialtyItem>> items);
    Value<DateTime> ChangedAt, FxChangedAt;
};

class StorageArtifactData final : public ItemStorage<StorageArtifactItemData> {
public:
    StorageArtifactData() = default;
    explicit StorageArtifactData(Ref<Orvo::ArtifactInfo> info);
    Value<DateTime> ChangedAt;
};

class StorageTicketData final : public ItemStorage<StorageTicketItemData> {
public:
    StorageTicketData() = default;
    explicit StorageTicketData(List<Ref<Orvo::TicketItem>> items);
    Value<DateTime> ChangedAt, FxChangedAt;

    bool HasItem(int32_t ticketRefId, int32_t count) const; // false if the item isn't stored, even if `count` is 0
    // Returns how many tickets of the type there are, and appends their items to `matchedItems`.
    int32_t FindItemByRefType(
        Blueprint::TicketType ticketType, std::vector<Ref<StorageTicketItemData>>* matchedItems = nullptr) const;
};

class StorageFurnitureData final : public ItemStorage<StorageFurnitureItemData> {
public:
    StorageFurnitureData() = default;
    explicit StorageFurnitureData(Ref<Orvo::FurnitureInfo> info);

    int32_t FindItemByRefID(int32_t furnitureRefID) const { return GetCount(furnitureRefID); }
    // Returns how many different pieces of the type there are, and appends their items to `matchedItems`.
    int32_t FindItemByType(Blueprint::FurnitureType furnitureType,
        std::vector<Ref<StorageFurnitureItemData>>* matchedItems = nullptr) const;
};

// Facilities that have been taken from the field into storage.
class StorageFacilityData final : public ItemStorage<StorageFacilityItemData> {
public:
    Value<DateTime> ChangedAt;
    Value<int32_t> Capacity;
};
