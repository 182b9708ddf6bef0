#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class Material;
class MeshCombiner;

// The component on the root of a house's room. It sets the covering (wallpaper or linoleum) of each slot of the walls
// and the floor, and puts partitions into their slots. The pieces of walls and floors, and the partition slots, are
// named "001", "002" and so on. An `index` starts at 0, a slot number at 1. Walls and floor are drawn as combined
// meshes, except while the player is choosing coverings.
class HouseInterior final : public Component {
public:
    std::vector<Ptr<MeshCombiner>> walls;  // slot numbers continue from one wall to the next
    std::vector<Ptr<MeshCombiner>> floors; // a slot consists of the pieces with its number in all floors
    Ptr<SceneObject> partitions;

    void InitializeWall(); // makes each piece of a wall fade like the whole wall
    void CombineWalls();
    void CombineFloors();
    void ReleaseWalls();
    void ReleaseFloors();
    static Ref<Blueprint::House> GetHouseRef(); // the current room's table row; elsewhere, that of the town's house

    // Returns a copy of the material with this name.
    static Ref<Material> NewCoveringMaterial(int bundleNumber, const std::string& name);
    // These two functions cover the slots in the list. If it is empty, all slots get the house's default covering. If
    // an entry's furniture is unknown, only its own slot gets the default.
    void SetWallpaper(List<Ref<Orvo::WallPaper>> wallpapers);
    void SetLinoleum(List<Ref<Orvo::Linoleum>> linoleums);
    void SetWallpaperAll(int bundleNumber, const std::string& name, int32_t refID);
    void SetLinoleumAll(int bundleNumber, const std::string& name, int32_t refID);
    void SetWallpaperSlot(int index, Ref<Material> newMat, int32_t refID); // does nothing if there is no such slot
    void SetLinoleumSlot(int index, Ref<Material> newMat, int32_t refID);

    void SetPartition(List<Ref<Orvo::Partition>> partitionList); // replaces all partitions
    void SetPartitionSlot(int index, Ptr<SceneObject> resource, int32_t refID);
    Ptr<SceneObject> FindPartitionBySlot(int slotNo) const;
    void RemovePartitionBySlot(int slotNo);

    void EnableWarp() { SetWarpVisible(true); }
    void DisableWarp() { SetWarpVisible(false); }

private:
    void ChangeWalls(const Action<>& change);
    void ChangeFloors(const Action<>& change);
    void SetWarpVisible(bool shown);
};
