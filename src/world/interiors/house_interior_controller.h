#pragma once
#include "world/interiors/interior_controller.h"

class HouseInterior;
class HouseInteriorData;

// The room of the house. Slot numbers start at 1. Functions that are also in HouseInterior are described there, and do
// nothing while the room isn't loaded.
class HouseInteriorController final : public InteriorController {
public:
    explicit HouseInteriorController(Ref<HouseInteriorData> data);
    const Ref<HouseInteriorData> lData;

    void ApplyRoomDeco(); // shows coverings, partitions and furniture; load the room's grid first
    // These functions show what is in lData. They don't touch furniture that is already in the right position, or a new
    // piece that the player is placing.
    void MatchCoveringsToData();
    void MatchFurnitureToData();
    void ShowDecoItem(const Orvo::DecoItem& item); // replaces any shown piece with the same ItemNo
    bool IsInPlace(const Orvo::DecoItem& item) const;

    void InitializeWall();
    void SetWallpaper(List<Ref<Orvo::WallPaper>> wallpapers);
    void SetLinoleum(List<Ref<Orvo::Linoleum>> linoleums);
    void SetPartition(List<Ref<Orvo::Partition>> partitions);
    void SetWallpaperAll(int32_t furnitureRef); // does nothing if there is no such furniture
    void SetLinoleumAll(int32_t furnitureRef);
    // These two functions set the house's default covering if there is no such furniture.
    void SetWallpaperBySlot(int slotNo, int32_t furnitureRef);
    void SetLinoleumBySlot(int slotNo, int32_t furnitureRef);
    Ptr<SceneObject> FindPartitionBySlot(int slotNo) const;
    void RemovePartitionBySlot(int slotNo);
    void SetPartitionBySlot(int slotNo, int32_t furnitureRef); // removes the partition if there is no such furniture

    void ReleaseLinoleumWallpaper();
    void CombineLinoleumWallpaper();
    void EnableWarp();
    void DisableWarp();

private:
    Ptr<HouseInterior> House() const; // null while the room isn't loaded
};
