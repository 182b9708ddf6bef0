#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class Material;
class MeshCombiner;

// On the root of a house's room: dresses its walls and its floor slot by slot, and puts partitions into their slots.
// Pieces and partition slots are named "001", "002" ...; an `index` counts from 0, a slot's number from 1.
// Walls and floor are drawn combined, except while the player is choosing coverings.
class HouseInterior final : public Component {
public:
    std::vector<Ptr<MeshCombiner>> walls;  // their pieces are counted on from one to the next
    std::vector<Ptr<MeshCombiner>> floors; // a slot is the piece of its number in each of them
    Ptr<SceneObject> partitions;

    void InitializeWall(); // each piece fades like the wall that it belongs to
    void CombineWalls();
    void CombineFloors();
    void ReleaseWalls();
    void ReleaseFloors();
    static Ref<Blueprint::House> GetHouseRef(); // of the room on screen, or else of the town's house

    static Ref<Material> NewCovering(int bundleNumber, const std::string& name); // a copy of that material
    // An empty list, and a record of no known furniture, give the house's own covering.
    void SetWallpaper(List<Ref<Orvo::WallPaper>> wallpapers);
    void SetLinoleum(List<Ref<Orvo::Linoleum>> linoleums);
    void SetWallpaperAll(int bundleNumber, const std::string& name, int32_t refID);
    void SetLinoleumAll(int bundleNumber, const std::string& name, int32_t refID);
    void SetWallpaperSlot(int index, Ref<Material> newMat, int32_t refID); // nothing happens without such a slot
    void SetLinoleumSlot(int index, Ref<Material> newMat, int32_t refID);

    void SetPartition(List<Ref<Orvo::Partition>> partitionList); // these, and no others
    void SetPartitionSlot(int index, Ptr<SceneObject> resource, int32_t refID);
    Ptr<SceneObject> FindPartitionBySlot(int slotNo) const;
    void RemovePartitionBySlot(int slotNo);

    void EnableWarp() { ShowWarp(true); }
    void DisableWarp() { ShowWarp(false); }

private:
    void ChangeWalls(const Action<>& change);
    void ChangeFloors(const Action<>& change);
    void ShowWarp(bool shown);
};
