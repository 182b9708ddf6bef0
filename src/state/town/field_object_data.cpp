/*
 * Fills the small objects of a town's field with the values passed in. Letters, friend gifts,
 * posies and packages start with defaults and are filled by two independent calls, Set for numbers
 * and state and SetPos for the cell, so neither overwrites what the other wrote. Flowers and
 * treasure boxes are complete once constructed, but they take their cell from the scene's slots in
 * DataManager, so those slots must be there first.
 */
#include "state/town/field_object_data.h"
#include "core/game/server_clock.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/farm.h"
#include "protocol/gacha.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "state/data_manager.h"
#include "world/sites/field_slot.h"

static GridPos PosOfSlot(int32_t fieldSlotNo) { // (0, 0) if the scene has no such slot
    auto slot = At(DataManager::Instance().FieldSlots, fieldSlotNo);
    return slot ? slot->GetGridPos() : GridPos();
}

void LetterData::Set(int64_t letterNo, int32_t townRefID, Orvo::LetterState state, DateTime removeAt) {
    LetterNo = letterNo;
    TownRefID = townRefID;
    State = state;
    RemoveAt = removeAt;
}

void LetterData::SetPos(Ref<Orvo::GrPos> pos) { GridPos = ToGridPos(pos); }

void FriendGiftData::Set(
    int64_t friendGiftNo, int32_t townRefID, Orvo::FriendGiftState state, int64_t senderId, DateTime removeAt) {
    FriendGiftNo = friendGiftNo;
    TownRefID = townRefID;
    State = state;
    SenderId = senderId;
    WillRemoveAt = removeAt;
}

void FriendGiftData::SetPos(Ref<Orvo::GrPos> pos) { GridPos = ToGridPos(pos); }

void PosyData::Set(int64_t posyID, int32_t posyRefID, int32_t townRefID) {
    PosyID = posyID;
    PosyRefID = posyRefID;
    TownRefID = townRefID;
}

void PosyData::SetPos(Ref<Orvo::GrPos> pos) { GridPos = ToGridPos(pos); }

void PackageData::Set(int64_t packageID, int32_t townRefID, Orvo::PackageState state, Orvo::PackageItemState itemState,
    DateTime removeAt) {
    PackageID = packageID;
    TownRefID = townRefID;
    State = state;
    ItemState = itemState;
    RemoveAt = removeAt;
}

void PackageData::SetPos(Ref<Orvo::GrPos> pos) { GridPos = ToGridPos(pos); }

// The slot's own number makes the ID, while fieldSlotNo only finds the cell. The two must not be
// mixed up.
FlowerData::FlowerData(Ref<Orvo::FlowerSlot> slot, int32_t fieldSlotNo)
    : InstanceID(IdentifierType::Flower, slot->SlotNo), FlowerRef(Row<Blueprint::Flower>(slot->FlowerRef)),
      GridPos(PosOfSlot(fieldSlotNo)), GrowAt(slot->GrowAt), FieldSlotNo(fieldSlotNo), FlowerSlotNo(slot->SlotNo) {}

// Computed from the clock at each call, so nothing has to update a flower when it is grown. A
// GrowAt of 12:00:00 gives NotYet at 11:59:59 and Normal from 12:00:00 on.
FlowerData::FlowerSeedState FlowerData::State() const {
    return GrowAt > ServerClock->Now() ? FlowerSeedState::NotYet : FlowerSeedState::Normal;
}

TreasureBoxData::TreasureBoxData(Ref<Orvo::TreasureBox> box, int32_t slotID)
    : InstanceID(IdentifierType::TreasureBox, box->TreasureBoxRef),
      TreasureBoxRef(Row<Blueprint::TreasureBox>(box->TreasureBoxRef)), GridPos(PosOfSlot(slotID)),
      TreasureBoxState(box->State) {}
