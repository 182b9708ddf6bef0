/*
 * Lends paths to NPCs. `waypoints` holds each path until it is cleared, whether it is taken or
 * not, while `groupFreeSet` holds only the IDs of free ones, by group and level. Get and GetRandom
 * search the free sets and remove their choice through Take, and Release puts it back. Group keys
 * start with a prefix for the room, so the same group name can be used in several rooms.
 */
#include "characters/npcs/waypoint_pool.h"
#include "foundation/math/math_functions.h"
#include "foundation/math/random.h"
#include "foundation/text/format.h"
#include "world/grid/grid_system.h"
#include <algorithm>

std::string WaypointPool::GetWaypointGroupPrefix(int32_t interiorRefID) {
    // Group "fixed" has the key "I12_fixed" in room 12 and "fixed" outdoors. The underscore keeps
    // the prefix of room 1, "I1_", from matching keys of room 12.
    return interiorRefID == 0 ? "" : Format("I{0}_", interiorRefID);
}

bool WaypointPool::MatchesGroups(const std::string& groupKey, int32_t interiorRefID, const GroupIDs& groupIDs) {
    std::string prefix = GetWaypointGroupPrefix(interiorRefID);
    return std::ranges::any_of(
        groupIDs, [&](auto& groupID) { return !groupID.empty() && prefix + groupID == groupKey; });
}

// The level isn't set and stays 0, so requests of any level from 0 up can find the path. Paths
// with the same group and `id` can coexist, because each gets its own `waypointID`.
void WaypointPool::Add(std::string groupID, int32_t interiorRefID, int32_t id, std::vector<Vec3> data) {
    auto path = New<Waypoints>();
    path->waypointID = nextID++;
    path->interiorRefID = interiorRefID;
    path->id = id;
    path->data = std::move(data);
    PooledPath pooled{path, GetWaypointGroupPrefix(interiorRefID) + groupID};
    waypoints[path->waypointID] = pooled;
    AddToFreeSet(pooled);
}

void WaypointPool::AddToFreeSet(const PooledPath& pooled) {
    // The level must be from 0 to MaxLevel - 1, otherwise `at` throws. Inserting into a set twice
    // has no effect, so a free path can be released again.
    groupFreeSet[pooled.groupKey].at(pooled.path->level).insert(pooled.path->waypointID);
}

Ref<Waypoints> WaypointPool::Take(int32_t waypointID) {
    auto& pooled = waypoints.at(waypointID);
    groupFreeSet[pooled.groupKey].at(pooled.path->level).erase(waypointID);
    return pooled.path;
}

// `nextID` isn't reset, so an ID that an NPC still holds can't match a path added later.
void WaypointPool::Clear() {
    waypoints.clear();
    groupFreeSet.clear();
}

void WaypointPool::ClearInterior(int32_t interiorRefID) {
    std::string prefix = GetWaypointGroupPrefix(interiorRefID);
    // Iterates over a copy, because the loop erases from the map.
    for (auto& [waypointID, pooled] : OrderedMap(waypoints)) {
        if (!pooled.groupKey.starts_with(prefix)) continue;
        waypoints.erase(waypointID);
        groupFreeSet.erase(pooled.groupKey);
    }
}

// Level 7 is cut to 4, then levels 4 down to 0 are searched in each group. An `id` of 0 isn't a
// wildcard here, unlike in IsWaypointInGroup.
Ref<Waypoints> WaypointPool::Get(int32_t interiorRefID, const GroupIDs& groupIDs, int level, int32_t id) {
    for (auto& [groupKey, levels] : groupFreeSet) {
        if (!MatchesGroups(groupKey, interiorRefID, groupIDs)) continue;
        for (int lower = std::min(level, MaxLevel - 1); lower >= 0; --lower)
            for (int32_t waypointID : levels[lower])
                if (waypoints.at(waypointID).path->id == id) return Take(waypointID);
    }
    return nullptr;
}

// All matching paths go into one list, so a group with three free paths has three entries and a
// group with one has one. `validOnly` relies on the flags from the last CheckValidityAll.
Ref<Waypoints> WaypointPool::GetRandom(int32_t interiorRefID, const GroupIDs& groupIDs, int level, bool validOnly) {
    std::vector<int32_t> candidates;
    for (auto& [groupKey, levels] : groupFreeSet) {
        if (!MatchesGroups(groupKey, interiorRefID, groupIDs)) continue;
        for (int lower = std::min(level, MaxLevel - 1); lower >= 0; --lower)
            for (int32_t waypointID : levels[lower])
                if (!validOnly || !waypoints.at(waypointID).path->invalid) candidates.push_back(waypointID);
    }
    return candidates.empty() ? nullptr : Take(candidates[Random::Range(0, int(candidates.size()))]);
}

void WaypointPool::Release(int32_t waypointID) {
    // The path may have been cleared while an NPC had it. Its ID must not become free again,
    // because the searches look up each free ID in `waypoints`.
    if (waypoints.contains(waypointID)) AddToFreeSet(waypoints.at(waypointID));
}

bool WaypointPool::IsWaypointInGroup(
    int32_t waypointID, int32_t interiorRefID, const GroupIDs& groupIDs, int32_t id) const {
    auto pooled = At(waypoints, waypointID);
    return pooled.path && MatchesGroups(pooled.groupKey, interiorRefID, groupIDs) && (id == 0 || pooled.path->id == id);
}

bool WaypointPool::IsValidPoint(bool isOutdoor, Vec3 point) {
    auto cell = GridSystem::Instance().GetGrid(isOutdoor, MathFunctions::GetGridPosByLogicPos({point.x, point.y}));
    // A point without a grid cell counts as valid.
    return !cell || !cell->HasOccupant();
}

void WaypointPool::CheckValidityAll(int32_t interiorRefID) {
    constexpr size_t mostPointsChecked = 3;
    if (interiorRefID != 0) return;
    for (auto& [waypointID, pooled] : waypoints) {
        auto& path = *pooled.path;
        if (path.interiorRefID != 0 || path.data.size() > mostPointsChecked) continue;
        // The flag is set anew each time, so a path becomes valid again once its cells are free.
        // Longer paths keep the flag they had.
        path.invalid =
            !std::ranges::all_of(path.data, [](Vec3 point) { return IsValidPoint(/*isOutdoor=*/true, point); });
    }
}
