#pragma once
#include "state/town/building_data.h"

// A piece of furniture in a room.
class FurnitureData final : public Obj {
public:
    InstanceID FurnitureID;
    Ref<Blueprint::Furniture> FurnitureRef;
    ::GridPos GridPos;
    Blueprint::Direction Direction = {};
    float PlaceHeight = 0; // above the floor

    void Set(InstanceID furnitureID, int32_t furnitureRefID);
    void SetPos(Ref<Orvo::GrPos3> pos, Blueprint::Direction direction);
    void SetPos(::GridPos gridPos, Blueprint::Direction direction); // places the furniture on the floor
    float ObjHeight() const;                                        // 0 if there is no row
};

// The room of the house. Floor, walls and partitions have slots, which are numbered from 1. A slot with a FurnitureRef
// of 0 is bare. The lists here are never null, but the ones passed in may be.
class HouseInteriorData final : public InteriorData {
public:
    using Linoleums = List<Ref<Orvo::Linoleum>>;
    using Wallpapers = List<Ref<Orvo::WallPaper>>;
    using Partitions = List<Ref<Orvo::Partition>>;
    using DecoItems = List<Ref<Orvo::DecoItem>>;

    Ref<Blueprint::House> HouseRef;
    Linoleums LinoleumList = New<Linoleums>();
    Wallpapers WallpaperList = New<Wallpapers>();
    Partitions PartitionList = New<Partitions>();
    DecoItems DecoList = New<DecoItems>();

    void Set(int64_t buildingGroupID, int32_t houseRefID);
    void SetLinoleums(Linoleums list);
    void SetWallpapers(Wallpapers list);
    void SetParitions(Partitions list);
    void SetDecoItems(DecoItems list);

    // Each item replaces what is in its slot.
    void AddLinoleums(Linoleums list);
    void AddWallpapers(Wallpapers list);
    void AddParitions(Partitions list); // an item whose FurnitureRef is 0 removes the slot's partition

    // These fill all slots that the house has according to its table row.
    void SetAllLinoleumByRef(int32_t linoleumRef);
    void SetAllWallpaperByRef(int32_t wallpaperRef);

    void RemoveLinoleumByRef(int32_t linoleumRef); // its slots stay in the list, but are bare
    void RemoveWallpaperByRef(int32_t wallpaperRef);
    void RemoveParitionSlot(int16_t slotNo);
    void RemoveParitionByRef(int32_t paritionRef);
    void RemoveAllLinoleums() { LinoleumList.clear(); }
    void RemoveAllWallpapers() { WallpaperList.clear(); }
    void RemoveAllParitions() { PartitionList.clear(); }
};

// The house of the town's owner.
class HouseData final : public BuildingData {
public:
    Ref<Blueprint::House> HouseRef;
    DateTime CanRewardTime;
    int32_t InteriorPoint = 0; // the value of its furnishings
    int32_t InteriorCost = 0;
    Ref<HouseInteriorData> InteriorData;
    std::string TutorialResource;

    Ref<HouseData> Set(int64_t buildingId, int32_t houseRefID, int32_t townRefID, Ref<Orvo::GrPos> pos,
        Blueprint::Direction direction);
    void SetHouseRefID(int32_t houseRefID); // also sets BGM if the row exists
    void SetInteriorData(Ref<HouseInteriorData> interior) { InteriorData = std::move(interior); }
    void SetInteriorPoint(int32_t point) { InteriorPoint = point; }
    Ref<::InteriorData> Interior() const override { return InteriorData; }
};
