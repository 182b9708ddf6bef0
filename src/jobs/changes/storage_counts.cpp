/*
 * Writes the counts from item changes into the player's data. The server sends new totals, not
 * differences, so the functions overwrite what is stored, and the order of the changes decides the
 * final count. Where something on screen depends on the data, the function then sets a dirty flag
 * or a time of change. Clothes also have a record of what was ever added, which is kept apart from
 * the counts in bag and cabinet.
 */
#include "jobs/changes/storage_counts.h"
#include "core/game/server_clock.h"
#include "features/main_hud/main_hud_widget.h"
#include "protocol/artifact.h"
#include "protocol/factory.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/outfit.h"
#include "protocol/specialty.h"
#include "protocol/storage.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "world/buildings/facility_manager.h"
#include "world/effects/tip_icon_manager.h"

namespace DataHelper {
static void SetStuffCount(StorageStuffData& storage, int32_t stuffRefID, int32_t count, int32_t lockCount) {
    // An item with no pieces has no entry at all. A count of 5 creates or updates the entry, and a
    // later 0 erases it together with its lock count.
    if (count == 0) {
        storage.Items.erase(stuffRefID);
        return;
    }
    // The lookup inserts an empty reference for a new item, which the next lines fill. Taking it
    // by reference puts the new object into the map.
    auto& item = storage.Items[stuffRefID];
    if (!item) {
        item = New<StorageStuffItemData>();
        item->StuffRef = Row<Blueprint::Stuff>(stuffRefID);
    }
    item->SetCount(count);
    item->SetLockCount(lockCount);
}

static bool ExpandsTheTown(Ref<Blueprint::Stuff> stuff) {
    using enum Blueprint::StuffRare;
    // An ID without a row in the table gives null, which counts as an ordinary item.
    return stuff && (stuff->Rare == ExpandRare || stuff->Rare == ExpandRareNew);
}

void ChangeSiloCount(Ref<MyAvatarData> avatarData, Ref<Orvo::SiloItemChangeCount> change) {
    SetStuffCount(*avatarData->Seed, change->SiloItemRef, change->NewItemCount, /*lockCount=*/0);
    // This is the number that the server sends for the whole type, so it isn't summed up from the
    // entries.
    avatarData->Seed->SetTotalCount(change->NewTypeCount);
}

void ChangeBarnCount(Ref<MyAvatarData> avatarData, Ref<Orvo::BarnItemChangeCount> change) {
    SetStuffCount(*avatarData->Stuff, change->BarnItemRef, change->NewItemCount, change->NewItemLockedCount);
    avatarData->Stuff->SetTotalCount(change->NewTypeCount);
    // Set whether the count rose or fell, because either can change what the player is able to
    // open.
    if (ExpandsTheTown(Row<Blueprint::Stuff>(change->BarnItemRef))) TipIconManager::Instance().DirtySiteOpen = true;
    FacilityManager::Instance().ApplyActionMark();
}

void ChangeFurnitureCount(Ref<MyAvatarData> avatarData, Ref<Orvo::FurnitureItemChangeCount> change) {
    avatarData->Furniture->SetCount(change->FurnitureRef, change->NewItemCount);
}

void ChangeArtifactCount(Ref<MyAvatarData> avatarData, Ref<Orvo::ArtifactItemChangeCount> change) {
    avatarData->Artifact->SetCount(change->ArtifactRef, change->NewItemCount);
    avatarData->Artifact->ChangedAt.SetAndNotify(LocalClock::Now());
}

void ChangeSpecialtyCount(Ref<MyAvatarData> avatarData, Ref<Orvo::SpecialtyItemChangeCount> change) {
    avatarData->Specialty->SetCount(change->SpecialtyRef, change->NewItemCount);
    avatarData->Specialty->ChangedAt.SetAndNotify(LocalClock::Now());
}

void ChangeTicketCount(Ref<MyAvatarData> avatarData, Ref<Orvo::TicketItemChangeCount> change) {
    avatarData->Ticket->SetCount(change->TicketRef, change->NewCount);
    auto ticket = Row<Blueprint::Ticket>(change->TicketRef);
    // The time is stored for any random box ticket whose new count isn't zero, even if the count
    // fell. Going from 3 to 2 stores it, going from 1 to 0 doesn't.
    if (change->NewCount != 0 && ticket && ticket->Type == Blueprint::TicketType::RandomBox)
        DataManager::Instance().Local->Set(PlayerLocalData::Key::Timestamp_NewRandomTicket, ServerClock->Now());
    avatarData->Ticket->ChangedAt.SetAndNotify(LocalClock::Now());
    MainHUDWidget::SetDirtySubMenu();
    MainHUDWidget::SetDirtyNewIcon();
}

static void AddToClothRecord(MyAvatarData& me, List<int32_t> clothes) {
    AddToRecord(me.ClothRecord, &Orvo::ClothRecord::ClothList, clothes);
    me.ClothCollectionUpdatedAt.SetAndNotify(LocalClock::Now()); // a set may be complete now
}

static void SetClothCount(Orvo::ClothBag& bag, int32_t equipmentRef, int16_t count) {
    // Returning here keeps a used-up item from being created again below. Nothing else in the bag
    // changes.
    if (count <= 0) return RemoveFirstBy(bag.ItemList, &Orvo::ClothBagItem::EquipmentRef, equipmentRef);
    auto item = FindBy(bag.ItemList, &Orvo::ClothBagItem::EquipmentRef, equipmentRef);
    if (!item) {
        item = New<Orvo::ClothBagItem>();
        item->EquipmentRef = equipmentRef;
        // The list may be null before the first item, so it is replaced by an empty one that can
        // be appended to.
        bag.ItemList = OrEmpty(bag.ItemList);
        bag.ItemList.push_back(item);
    }
    item->ItemCount = count;
}

void ChangeClothBagItemCount(Ref<MyAvatarData> avatarData, Ref<Orvo::ClothBagChangeItemCount> change) {
    // A bag type that the player doesn't have is ignored, but the icon is refreshed all the same.
    if (auto bag = FindBy(avatarData->ClothBagList, &Orvo::ClothBag::ClothBagType, change->ClothBagType))
        SetClothCount(*bag, change->EquipmentRef, change->NewItemCount);
    MainHUDWidget::SetDirtyNewIcon();
}

void ChangeClothBag(Ref<MyAvatarData> avatarData, Ref<Orvo::ClothBagChangeBase> change) {
    // One kind is handled per change, and capacity comes first. A new capacity only swaps the
    // bag's reference and leaves its items alone.
    if (auto size = change->ClothBagChangeCapacity) {
        if (auto bag = FindBy(avatarData->ClothBagList, &Orvo::ClothBag::ClothBagType, size->ClothBagType))
            bag->ClothBagRef = size->NewClothBagRef;
    } else if (auto item = change->ClothBagChangeItemCount) {
        ChangeClothBagItemCount(avatarData, item);
    } else if (auto first = change->ClothBagChangeRecordAdd)
        AddToClothRecord(*avatarData, first->AddClothList);
}

static void SetCabinetCount(List<Ref<Orvo::ClothCabinetItem>>& cabinet, int32_t equipmentRef, int16_t count) {
    // The list is passed by reference, so a null list in the avatar data is replaced there and not
    // just in this function.
    cabinet = OrEmpty(cabinet);
    if (count == 0) return RemoveFirstBy(cabinet, &Orvo::ClothCabinetItem::EquipmentRef, equipmentRef);
    auto item = FindBy(cabinet, &Orvo::ClothCabinetItem::EquipmentRef, equipmentRef);
    // The new item goes into the list before it is filled. That works because the list and `item`
    // refer to the same object.
    if (!item) cabinet.push_back(item = New<Orvo::ClothCabinetItem>());
    item->EquipmentRef = equipmentRef;
    item->ItemCount = count;
}

void ChangeClothCabinet(Ref<MyAvatarData> avatarData, Ref<Orvo::ClothCabinetChangeBase> change) {
    if (auto item = change->ClothCabinetChangeItemCount)
        SetCabinetCount(avatarData->ClothCabinetItemList, item->EquipmentRef, item->NewItemCount);
    else if (auto first = change->ClothCabinetChangeRecordAdd)
        AddToClothRecord(*avatarData, first->AddClothList);
}
}
