/*
 * Keeps the furnishings of a house and the table rows behind them. Floors, wallpapers and
 * partitions are lists of slots: the Set methods swap a whole list, the Add methods merge single
 * slots, and the Remove methods bare or delete them. The helpers take a list by value but still
 * change the room's own list, because List is a shared handle. HouseInteriorData::Set must find a
 * row before all slots can be filled, since the slot count is read from HouseRef.
 */
#include "state/town/house_data.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/interior.h"
#include "protocol/list_search.h"
#include "protocol/table.h"
#include "protocol/town.h"

void FurnitureData::Set(InstanceID furnitureID, int32_t furnitureRefID) {
    FurnitureID = furnitureID;
    FurnitureRef = Row<Blueprint::Furniture>(furnitureRefID);
}

void FurnitureData::SetPos(Ref<Orvo::GrPos3> pos, Blueprint::Direction direction) {
    // The other SetPos resets PlaceHeight to 0, so the height has to be set after this call. In
    // the opposite order the furniture would end up on the floor.
    SetPos(ToGridPos(pos), direction);
    PlaceHeight = ToHeightFloat(pos->Z);
}

void FurnitureData::SetPos(::GridPos gridPos, Blueprint::Direction direction) {
    GridPos = gridPos;
    Direction = direction;
    PlaceHeight = 0;
}

float FurnitureData::ObjHeight() const { return FurnitureRef ? FurnitureRef->Area->Z : 0; }

template<class Slot> static void CoverSlot(List<Ref<Slot>> slots, Ref<Slot> item) {
    // A slot already listed gets just the new FurnitureRef, so its number isn't listed twice: slot
    // 2 with 50 and an item for slot 2 with 70 leave one slot 2 with 70. An unlisted slot is added
    // as the item itself, which the room then shares with the passed list.
    if (auto slot = FindBy(slots, &Slot::SlotNo, item->SlotNo))
        slot->FurnitureRef = item->FurnitureRef;
    else
        slots.push_back(item);
}

template<class Slot> static void CoverAllSlots(List<Ref<Slot>> slots, int slotCount, int32_t furnitureRef) {
    slots.clear();
    for (int slotNo = 1; slotNo <= slotCount; ++slotNo) {
        // Each slot needs its own object. With a shared one, a later change to one slot would show
        // in all.
        auto slot = New<Slot>();
        slot->SlotNo = int16_t(slotNo);
        slot->FurnitureRef = furnitureRef;
        slots.push_back(slot);
    }
}

template<class Slot> static void UncoverSlots(List<Ref<Slot>> slots, int32_t furnitureRef) {
    for (auto& slot : slots)
        if (slot->FurnitureRef == furnitureRef) slot->FurnitureRef = 0;
}

void HouseInteriorData::Set(int64_t buildingGroupID, int32_t houseRefID) {
    InteriorData::Set({IdentifierType::House, buildingGroupID}, {IdentifierType::HouseInterior, houseRefID});
    HouseRef = Row<Blueprint::House>(houseRefID);
}

void HouseInteriorData::SetLinoleums(Linoleums list) { LinoleumList = OrEmpty(list); }

void HouseInteriorData::SetWallpapers(Wallpapers list) { WallpaperList = OrEmpty(list); }

void HouseInteriorData::SetParitions(Partitions list) { PartitionList = OrEmpty(list); }

void HouseInteriorData::SetDecoItems(DecoItems list) { DecoList = OrEmpty(list); }

void HouseInteriorData::AddLinoleums(Linoleums list) {
    for (auto& item : OrEmpty(list)) CoverSlot(LinoleumList, item);
}

void HouseInteriorData::AddWallpapers(Wallpapers list) {
    for (auto& item : OrEmpty(list)) CoverSlot(WallpaperList, item);
}

void HouseInteriorData::AddParitions(Partitions list) {
    for (auto& item : OrEmpty(list)) {
        if (item->FurnitureRef == 0)
            RemoveParitionSlot(item->SlotNo);
        else
            CoverSlot(PartitionList, item);
    }
}

void HouseInteriorData::SetAllLinoleumByRef(int32_t linoleumRef) {
    CoverAllSlots(LinoleumList, HouseRef->LinoleumSlotCount, linoleumRef);
}

void HouseInteriorData::SetAllWallpaperByRef(int32_t wallpaperRef) {
    CoverAllSlots(WallpaperList, HouseRef->WallPaperSlotCount, wallpaperRef);
}

void HouseInteriorData::RemoveLinoleumByRef(int32_t linoleumRef) { UncoverSlots(LinoleumList, linoleumRef); }

void HouseInteriorData::RemoveWallpaperByRef(int32_t wallpaperRef) { UncoverSlots(WallpaperList, wallpaperRef); }

void HouseInteriorData::RemoveParitionSlot(int16_t slotNo) {
    if (slotNo != 0) RemoveFirstBy(PartitionList, &Orvo::Partition::SlotNo, slotNo);
}

void HouseInteriorData::RemoveParitionByRef(int32_t paritionRef) {
    // Deletes the matching slots, where floors and wallpapers are only set to 0. More than one
    // slot can match.
    erase_if(PartitionList, [=](auto& partition) { return partition->FurnitureRef == paritionRef; });
}

Ref<HouseData> HouseData::Set(
    int64_t buildingId, int32_t houseRefID, int32_t townRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction direction) {
    BuildingData::Set(
        {IdentifierType::House, buildingId}, {IdentifierType::HouseInterior, houseRefID}, townRefID, pos, direction);
    SetHouseRefID(houseRefID);
    return this;
}

void HouseData::SetHouseRefID(int32_t houseRefID) {
    SetInteriorId(houseRefID);
    HouseRef = Row<Blueprint::House>(houseRefID);
    // Without a row the earlier BGM stays, though HouseRef becomes null.
    if (HouseRef) BGM = HouseRef->BGM;
}
