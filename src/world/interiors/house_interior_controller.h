#pragma once
#include "world/interiors/interior_controller.h"

class HouseInterior;
class HouseInteriorData;

// The room of the house. Slots count from 1. All of it does nothing while the room is not loaded; HouseInterior tells
// what the operations do.
class HouseInteriorController final : public InteriorController {
public:
    explicit HouseInteriorController(Ref<HouseInteriorData> data);
    const Ref<HouseInteriorData> lData;

    void ApplyRoomDeco(); // coverings, partitions and furniture, once the room's grid is loaded
    // These show what the model has. A piece that stands where it should is left alone, as is one in the player's hand.
    void ShowCoverings();
    void ShowFurniture();
    void ShowDecoItem(const Orvo::DecoItem& item); // in place of the piece with its number
    bool StandsAsKept(const Orvo::DecoItem& item) const;

    void InitializeWall();
    void SetWallpaper(List<Ref<Orvo::WallPaper>> wallpapers);
    void SetLinoleum(List<Ref<Orvo::Linoleum>> linoleums);
    void SetPartition(List<Ref<Orvo::Partition>> partitions);
    void SetWallpaperAll(int32_t furnitureRef); // no such furniture: nothing changes
    void SetLinoleumAll(int32_t furnitureRef);
    void SetWallpaperBySlot(int slotNo, int32_t furnitureRef); // no such furniture: the house's own covering
    void SetLinoleumBySlot(int slotNo, int32_t furnitureRef);
    Ptr<SceneObject> FindPartitionBySlot(int slotNo) const;
    void RemovePartitionBySlot(int slotNo);

    void ReleaseLinoleumWallpaper();
    void CombineLinoleumWallpaper();
    void EnableWarp();
    void DisableWarp();

private:
    Ptr<HouseInterior> House() const; // null while it is not loaded
};
