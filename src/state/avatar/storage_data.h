// What the player owns, a storage for each kind. The constructors take the login's records, which may be absent, and
// leave out, with an error in the log, what the tables don't know. A later change may bring an item without its row.
// The stamps hold the device's time; Fx... is what the HUD shows, which follows when a reward's flight has arrived.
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
    int16_t LockCount() const; // those that may not be traded; 0 while the entry meta binds no materials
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
    OrderedMap<int32_t, Ref<StorageStuffItemData>> Items; // by the row's id
    int32_t FxTotalCount = 0;
    Value<DateTime> ChangedAt, FxChangedAt;

    // The three setters stamp ChangedAt.
    int32_t TotalCount() const { return totalCount; }
    void SetTotalCount(int32_t value);
    int32_t Capacity() const { return capacity; }
    void SetCapacity(int32_t value);
    int32_t WareHouseRef() const { return wareHouseRef; } // the row of its present grade
    void SetWareHouseRef(int32_t value);

    int32_t FindItemByRefID(int32_t stuffRefID) const;     // how many are held
    bool HasItem(int32_t stuffRefID, int32_t count) const; // false for what is not held, also with a count of 0
    bool HasUnlockItem(int32_t stuffRefID, int32_t count) const;
    bool CanInsertToStorage(int32_t count) const { return count == 0 || count + totalCount <= capacity; }
    void ResetFX() { FxTotalCount = totalCount; }

private:
    void AddFromLogin(int32_t stuffRefID, int32_t count, int32_t lockCount);

    int32_t totalCount = 0;
    int32_t capacity = 0;
    int32_t wareHouseRef = 0;
};

// One kind of thing in any other storage.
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

// What those storages share.
template<class Item> class ItemStorage : public Obj {
public:
    OrderedMap<int32_t, Ref<Item>> Items; // by the row's id

    int32_t GetCount(int32_t refID) const {
        auto item = At(Items, refID);
        return item ? item->Count : 0;
    }
    void SetCount(int32_t refID, int32_t count); // adds the item when it is new; 0 removes it. Stamps nothing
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

    bool HasItem(int32_t ticketRefId, int32_t count) const; // false for what is not held, also with a count of 0
    // How many tickets of the type are held. Their items are appended to matchedItems.
    int32_t FindItemByRefType(
        Blueprint::TicketType ticketType, std::vector<Ref<StorageTicketItemData>>* matchedItems = nullptr) const;
};

class StorageFurnitureData final : public ItemStorage<StorageFurnitureItemData> {
public:
    StorageFurnitureData() = default;
    explicit StorageFurnitureData(Ref<Orvo::FurnitureInfo> info);

    int32_t FindItemByRefID(int32_t furnitureRefID) const { return GetCount(furnitureRefID); }
    // How many different pieces of the type are held. Their items are appended to matchedItems.
    int32_t FindItemByType(Blueprint::FurnitureType furnitureType,
        std::vector<Ref<StorageFurnitureItemData>>* matchedItems = nullptr) const;
};

// Facilities that have been taken from the field.
class StorageFacilityData final : public ItemStorage<StorageFacilityItemData> {
public:
    Value<DateTime> ChangedAt;
    Value<int32_t> Capacity;
};
