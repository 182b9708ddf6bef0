#pragma once
#include "engine/math/vec3.h"
#include "engine/object/obj.h"
#include "foundation/ordered_map.h"
#include <array>
#include <set>
#include <string>

// A path that an NPC can walk.
struct Waypoints final : Obj {
    int32_t waypointID = 0;    // set by the pool, and never reused
    int32_t interiorRefID = 0; // the room; 0: outdoors
    int32_t id = 0;            // its ID in the file; 0: none
    int32_t level = 0;         // minimum level of the town
    std::vector<Vec3> data;    // x and y on the ground, z is the height
    bool invalid = false;      // something stands on one of its points
};

// The paths of the town's NPCs, in named groups for outdoors and for each room. Only one NPC at a time can have a path:
// Get and GetRandom take it, or return null if none is free. Release returns it.
class WaypointPool final : public Obj {
public:
    using GroupIDs = std::vector<std::string>;
    static constexpr int MaxLevel = 5;

    void Add(std::string groupID, int32_t interiorRefID, int32_t id, std::vector<Vec3> data);
    void Clear();
    void ClearInterior(int32_t interiorRefID); // 0: all paths, including those in rooms

    Ref<Waypoints> Get(int32_t interiorRefID, const GroupIDs& groupIDs, int level, int32_t id);
    Ref<Waypoints> GetRandom(int32_t interiorRefID, const GroupIDs& groupIDs, int level, bool validOnly);
    void Release(int32_t waypointID); // does nothing if the path is free or no longer exists

    // Returns true if the path is in one of the groups and has the given `id` (0: any ID).
    bool IsWaypointInGroup(int32_t waypointID, int32_t interiorRefID, const GroupIDs& groupIDs, int32_t id) const;

    static bool IsValidPoint(bool isOutdoor, Vec3 point); // true if nothing stands on its cell
    void CheckValidityAll(int32_t interiorRefID);         // checks only outdoor paths with up to three points
    static std::string GetWaypointGroupPrefix(int32_t interiorRefID);

private:
    using FreeSet = std::set<int32_t>; // contains waypointIDs
    struct PooledPath {
        Ref<Waypoints> path;
        std::string groupKey; // the room's prefix and the group's id
    };

    static bool MatchesGroups(const std::string& groupKey, int32_t interiorRefID, const GroupIDs& groupIDs);
    void AddToFreeSet(const PooledPath& pooled);
    Ref<Waypoints> Take(int32_t waypointID);

    OrderedMap<int32_t, PooledPath> waypoints;
    OrderedMap<std::string, std::array<FreeSet, MaxLevel>> groupFreeSet; // keyed by groupKey, then indexed by level
    int32_t nextID = 1;
};
