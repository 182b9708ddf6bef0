#pragma once
#include "engine/math/vec3.h"
#include "engine/object/obj.h"
#include "foundation/ordered_map.h"
#include <array>
#include <set>
#include <string>

// A path that an NPC can walk.
struct Waypoints final : Obj {
    int32_t waypointID = 0;    // given by the pool, never twice
    int32_t interiorRefID = 0; // of its room; 0: outdoors
    int32_t id = 0;            // as its file calls it; 0: it doesn't
    int32_t level = 0;         // of the town, from which on it is handed out
    std::vector<Vec3> data;    // x and y are the logic position
    bool invalid = false;      // something stands on one of its points
};

// The paths of the town's NPCs, in named groups for the outdoors and for each room. A path is with one NPC at most:
// Get and GetRandom take it, and give null when none is free; Release gives it back.
class WaypointPool final : public Obj {
public:
    using GroupIDs = std::vector<std::string>;
    static constexpr int MaxLevel = 5;

    void Add(std::string groupID, int32_t interiorRefID, int32_t id, std::vector<Vec3> data);
    void Clear();
    void ClearInterior(int32_t interiorRefID); // 0: all, also of the rooms

    Ref<Waypoints> Get(int32_t interiorRefID, const GroupIDs& groupIDs, int level, int32_t id);
    Ref<Waypoints> GetRandom(int32_t interiorRefID, const GroupIDs& groupIDs, int level, bool validOnly);
    void Release(int32_t waypointID); // does nothing for one that is free or gone

    // Whether it is of one of the groups, and, unless `id` is 0, has that id.
    bool IsWaypointInGroup(int32_t waypointID, int32_t interiorRefID, const GroupIDs& groupIDs, int32_t id) const;

    static bool IsValidPoint(bool isOutdoor, Vec3 point); // nothing stands on its cell
    void CheckValidityAll(int32_t interiorRefID);         // only outdoors, and only paths of up to three points
    static std::string GetWaypointGroupPrefix(int32_t interiorRefID);

private:
    using FreeSet = std::set<int32_t>; // of waypointIDs
    struct FiledPath {
        Ref<Waypoints> path;
        std::string groupKey; // the room's prefix and the group's id
    };

    static bool IsKeyOf(const std::string& groupKey, int32_t interiorRefID, const GroupIDs& groupIDs);
    void AddToFreeSet(const FiledPath& filed);
    Ref<Waypoints> Take(int32_t waypointID);

    OrderedMap<int32_t, FiledPath> waypoints;
    OrderedMap<std::string, std::array<FreeSet, MaxLevel>> groupFreeSet; // by group key, then by level
    int32_t nextID = 1;
};
