/*
 * Applies a local change to a scanned graph and then repairs what depends on it. UpdateArea
 * restores the walkability from before erosion, reads collisions again if the update wants it,
 * applies the update to its nodes, and finally recomputes erosion or just the connections. Erosion
 * starts from walkableBeforeErosion and writes its result to walkable or to the tags. It finds
 * border nodes by their connections, so these must be up to date before ErodeWalkableArea runs.
 */
#include "foundation/log/log_channels.h"
#include "world/graph/t_grid_graph.h"

static GridRect Grown(GridRect rect, int by) {
    return {rect.xMin - by, rect.xMax + by, rect.yMin - by, rect.yMax + by};
}

static void ApplyUpdate(const TGraphUpdateObject& update, TGridNode& node) {
    node.penalty += update.addPenalty;
    // Both values are set, because a later erosion starts again from walkableBeforeErosion and
    // would otherwise undo the change.
    if (update.modifyWalkability) node.walkable = node.walkableBeforeErosion = update.setWalkability;
    if (update.modifyTag) node.tag = uint8_t(update.setTag);
}

void TGridGraph::UpdateArea(const TGraphUpdateObject& update) {
    if (!IsScanned()) return DCon::LogWarning("The Grid Graph is not scanned, cannot update area ");
    // An update that sets the walkability itself doesn't need the collisions.
    const bool readsAgain = update.updatePhysics && !update.modifyWalkability;
    const bool changesWalkability = update.updatePhysics || update.modifyWalkability;

    GridRect changed = NodesUnder(update.bounds);
    if (changesWalkability)
        ForEachIn(changed, [&](int x, int z) { At(x, z).walkable = At(x, z).walkableBeforeErosion; });
    if (readsAgain && collision.collisionCheck) { // an obstacle also makes the nodes next to it unwalkable
        constexpr float margin = 1.02f;
        // With a diameter of 2 and a node size of 1, the bounds grow by 1.02 along x and z; the
        // height stays the same.
        Vec3 reach = Vec3{1, 0, 1} * (collision.diameter * nodeSize / 2 * margin);
        changed = NodesUnder({update.bounds.min - reach, update.bounds.max + reach});
    }
    if (readsAgain)
        ForEachIn(changed, [&](int x, int z) { UpdateNodePositionCollision(x, z, update.resetPenaltyOnPhysics); });
    // Comes after the collisions are read, so that the update's own values are applied on top. The
    // nodes come from the original bounds, not from the enlarged area.
    for (int node : GetNodesInArea(update.bounds)) ApplyUpdate(update, nodes[size_t(node)]);

    if (!changesWalkability) return;
    if (update.updateErosion && erodeIterations > 0)
        UpdateErosion(changed);
    else
        CalculateConnections(Grown(changed, 1));
}

// Erodes the changed nodes and their surroundings again. How a node erodes depends on the nodes around it. So a wider
// rim is eroded too, and restored afterwards.
void TGridGraph::UpdateErosion(GridRect changed) {
    // With 2 iterations, a change at x 10 to 12 affects 8 to 14, and the rim reaches from 6 to 16.
    GridRect affected = Grown(changed, erodeIterations), withRim = Grown(affected, erodeIterations);
    std::vector<std::pair<TGridNode*, bool>> rim;
    ForEachIn(withRim, [&](int x, int z) {
        TGridNode& node = At(x, z);
        // Must happen before the next line overwrites walkable.
        if (!affected.IsInRect({x, x, z, z})) rim.emplace_back(&node, node.walkable);
        node.walkable = node.walkableBeforeErosion;
    });
    CalculateConnections(withRim);
    ErodeWalkableArea(withRim);
    for (auto [node, wasWalkable] : rim) node->walkable = wasWalkable;
    // The rim is walkable as before again, so the connections made during erosion no longer fit.
    CalculateConnections(withRim);
}

bool TGridGraph::IsBorderNode(const TGridNode& node) const {
    // The hexagon also needs the diagonals 5 and 7. With eight neighbours, diagonals aren't
    // tested.
    constexpr uint8_t alongAxes = 0b0000'1111, ofHexagon = 0b1010'1111;
    uint8_t wanted = neighbours == Neighbours::Six ? ofHexagon : alongAxes;
    return node.walkable && (node.connections & wanted) != wanted;
}

void TGridGraph::ErodeWalkableArea(GridRect area) {
    if (erodeIterations <= 0 || !IsScanned()) return;
    if (erosionUseTags) return ErodeWithTags(area);
    for (int ring = 0; ring < erodeIterations; ++ring) {
        ForEachIn(area, [&](int x, int z) {
            if (IsBorderNode(At(x, z))) At(x, z).walkable = false;
        });
        // Connections stay unchanged while a ring is removed, so a pass takes off a single layer.
        // Recomputing them exposes the next one.
        CalculateConnections(area);
    }
}

void TGridGraph::ErodeWithTags(GridRect area) {
    constexpr int lastTag = 31;
    if (erodeIterations + erosionFirstTag > lastTag)
        return DCon::LogError("Too few tags available for {0} erode iterations and starting with tag {1} "
                              "(erodeIterations+erosionFirstTag > 31)",
            erodeIterations, erosionFirstTag);
    if (erosionFirstTag < 1) return DCon::LogError("First erosion tag must be greater or equal to 1");

    // Tags mark the distance from the border and leave the nodes walkable. Starting with tag 1,
    // three iterations give the border 1, the next layer 2 and the one after that 3.
    ForEachIn(area, [&](int x, int z) {
        if (IsBorderNode(At(x, z))) At(x, z).tag = uint8_t(erosionFirstTag);
    });
    for (int tag = erosionFirstTag + 1; tag < erosionFirstTag + erodeIterations; ++tag)
        ForEachIn(area, [&](int x, int z) {
            // Nodes that got this tag earlier in the same pass are skipped, or the tag would
            // spread further than one layer.
            if (!At(x, z).walkable || At(x, z).tag < erosionFirstTag || At(x, z).tag >= tag) return;
            for (int direction = 0; direction < TGridNode::Directions; ++direction) {
                int other = GetNeighbourAlongDirection(z * width + x, direction);
                if (other == NoNode) continue;
                uint8_t& its = nodes[size_t(other)].tag;
                // A smaller erosion tag means closer to the border and is kept. With a first tag
                // of 1, pass 3 leaves a 2 alone but replaces a 0 or a 7.
                if (its < erosionFirstTag || its > tag) its = uint8_t(tag);
            }
        });
}
