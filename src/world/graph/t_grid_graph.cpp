/*
 * Lays out a rectangular grid of nodes, reads each node's height, walkability and penalty, and
 * connects neighbours for the path search. Scan runs these steps in order: GenerateMatrix settles
 * the node counts and the matrices, SetUpOffsetsAndCosts derives the index offsets and step costs,
 * then the nodes are read, connected and eroded. The later methods rely on width, the offsets and
 * the stored connections all belonging to the same layout, so a change of the layout needs a new
 * scan or RelocateNodes.
 */
#include "world/graph/t_grid_graph.h"
#include "core/resources/layer_def.h"
#include "engine/physics/physics.h"
#include "foundation/log/log_channels.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include <bit>
#include <numbers>

static constexpr float RadiansPerDegree = std::numbers::pi_v<float> / 180;

static Matrix Turn(Vec3 angles) {
    Quat turn = Quat::Of(angles);
    return {turn * Vec3{1, 0, 0}, turn * Vec3{0, 1, 0}, turn * Vec3{0, 0, 1}, {}};
}

static Matrix Stretch(float x, float z) { return {{x, 0, 0}, {0, 1, 0}, {0, 0, z}, {}}; }

static int NodesAlong(float length, float nodeSize) {
    constexpr float roundingError = 1e-4f;
    // The cast cuts off the fraction, so a quotient of 9.99999 would lose a node without the added
    // tolerance. 9.5 still gives 9.
    return int(length / nodeSize + roundingError);
}

void TGridGraph::UpdateSizeFromWidthDepth() {
    // GenerateMatrix calculates width and depth from this size, so setting them alone would have
    // no effect. 20 by 10 nodes of 0.5 give a size of 10 by 5.
    unclampedSize = Vec2{float(width), float(depth)} * nodeSize;
    GenerateMatrix();
}

void TGridGraph::GenerateMatrix() {
    Vec2 wanted{std::abs(unclampedSize.x), std::abs(unclampedSize.y)};
    // The node size is only ever raised: a side of 2048 with nodes of 1 gets 1024 nodes of 2. The
    // next line then leaves room for at least one node along each side.
    nodeSize = std::max({nodeSize, wanted.x / LongestSide, wanted.y / LongestSide});
    size = {std::max(wanted.x, nodeSize), std::max(wanted.y, nodeSize)};
    width = NodesAlong(size.x, nodeSize);
    depth = NodesAlong(size.y, nodeSize);

    Matrix isometric;
    // Read from right to left: turn by 45 degrees, squeeze along x, turn back. The grid thus
    // shrinks along a diagonal, to half its length at an angle of 60.
    if (isometricAngle != 0)
        isometric = Turn({0, -45, 0}) * Stretch(std::cos(isometricAngle * RadiansPerDegree), 1) * Turn({0, 45, 0});
    // This matrix has no nodeSize, because `size` is already in world units, while the other one
    // counts in nodes.
    Matrix boundsMatrix = Turn(rotation) * Stretch(aspectRatio, 1) * isometric;
    matrix = Turn(rotation) * Stretch(nodeSize * aspectRatio, nodeSize) * isometric;
    // The origin is the corner of node (0, 0). For a 10 by 10 graph around zero with nodes of 1
    // and no rotation it is (-5, 0, -5), and the first node's centre is at (-4.5, 0, -4.5).
    matrix.origin = center + boundsMatrix * Vec3{-size.x / 2, 0, -size.y / 2};
    inverseMatrix = Inverse(matrix);
}

void TGridGraph::RelocateNodes(
    Vec3 newCenter, Quat newRotation, float newNodeSize, float newAspectRatio, float newIsometric) {
    // Must be kept before UpdateSizeFromWidthDepth replaces the matrices: each node goes through
    // the old inverse into the graph's space, and through the new matrix back into the world.
    // Walkability and connections stay as they were.
    Matrix fromOldWorld = inverseMatrix;
    center = newCenter;
    rotation = newRotation.Angles();
    nodeSize = newNodeSize;
    aspectRatio = newAspectRatio;
    isometricAngle = newIsometric;
    UpdateSizeFromWidthDepth();
    SetUpOffsetsAndCosts();
    for (auto& node : nodes) node.SetPosition(matrix * (fromOldWorld * node.Position()));
}

Vec3 TGridGraph::GraphPointToWorld(int x, int z, float height) const {
    return matrix * Vec3{float(x) + 0.5f, height, float(z) + 0.5f};
}

void TGridGraph::SetUpOffsetsAndCosts() {
    int straight = TGridNode::Thousandths(nodeSize);
    int diagonal = uniformEdgeCosts ? straight : TGridNode::Thousandths(nodeSize * std::numbers::sqrt2_v<float>);
    for (size_t d = 0; d < TGridNode::Directions; ++d) {
        // With a width of 20, one step along z is 20 indices and a diagonal towards higher x and z
        // is 21.
        neighbourOffsets[d] = TGridNode::StepZ[d] * width + TGridNode::StepX[d];
        neighbourCosts[d] = d < TGridNode::AxisDirections ? straight : diagonal;
    }
}

void TGridGraph::Scan() {
    // With a nodeSize of 0 or less the graph stays empty and counts as not scanned.
    nodes.clear();
    if (nodeSize <= 0) return;
    GenerateMatrix(); // also raises nodeSize if a side would have more than LongestSide nodes
    // This setting is only logged and the scan goes on, while linking throws at the end, when the
    // nodes are already complete.
    if (useJumpPointSearch) DCon::LogError("Jump point search is not supported");
    SetUpOffsetsAndCosts();
    nodes.resize(size_t(width * depth));
    ForEachIn(Whole(), [&](int x, int z) {
        UpdateNodePositionCollision(x, z, /*resetPenalty=*/true);
        ApplyTextureData(x, z);
    });
    // Needs all nodes to be read first, since a connection depends on the walkability and height
    // of both its ends.
    CalculateConnections(Whole());
    ErodeWalkableArea();
    if (autoLinkGrids && autoLinkDistLimit > 0) throw std::logic_error("Linking grid graphs is not supported");
}

void TGridGraph::UpdateNodePositionCollision(int x, int z, bool resetPenalty) {
    TGridNode& node = At(x, z);
    node.SetPosition(GraphPointToWorld(x, z, 0));
    if (useBuiltInGridSource)
        ReadFromGrid(node, resetPenalty);
    else
        ReadFromPhysics(node, resetPenalty);
    // Keeps the result of the reading apart, because erosion may change `walkable`.
    node.walkableBeforeErosion = node.walkable;
}

void TGridGraph::ReadFromGrid(TGridNode& node, bool resetPenalty) const {
    if (collision.heightCheck)
        node.SetPosition(
            MathFunctions::GetRayCastPhysicPosByPhysicPos(isOutdoor, node.Position(), LayerDef::maskForGroundHeight));
    Vec3 at = node.Position();
    GridPos cell(Vec2{at.x, at.z});
    auto& grids = GridSystem::Instance();
    // Indoors several nodes share a cell, so the node's position within the cell is passed as
    // well.
    if (isOutdoor)
        node.walkable = grids.IsWalkable(isOutdoor, cell.gridX, cell.gridY);
    else
        node.walkable =
            grids.IsWalkable(isOutdoor, cell.gridX, cell.gridY, at.x - float(cell.gridX), at.z - float(cell.gridY));
    if (resetPenalty) ResetPenalty(node);
}

void TGridGraph::ReadFromPhysics(TGridNode& node, bool resetPenalty) const {
    Vec3 up = Normalized(matrix.y);
    std::optional<RayHit> ground;
    if (collision.heightCheck) {
        // The ray starts fromHeight above the graph's plane and is twice as long, so at 100 it
        // finds ground from 100 above to 100 below.
        Ray down{node.Position() + up * collision.fromHeight, -up};
        ground = Physics::Raycast(down, 2 * collision.fromHeight, collision.heightMask);
        if (ground) node.SetPosition(ground->point);
    }
    // With the height check on, a node without ground under it is unwalkable. With it off, no
    // ground is needed.
    node.walkable = ground || !collision.heightCheck;
    if (resetPenalty) ResetPenalty(node);

    // At a maxSlope of 90 this block is skipped, and with it the angle penalty.
    if (ground && maxSlope != 90 && ground->normal != Vec3{}) {
        float flatness = Dot(Normalized(ground->normal), up);
        // Flatness is 1 on level ground and 0.5 on a slope of 60 degrees, which costs 50 with a
        // power of 1 and a factor of 100. Without resetPenalty the old penalty is still in place,
        // and adding to it would count the slope twice.
        if (penaltyAngle && resetPenalty)
            node.penalty += int(std::lround((1 - std::pow(flatness, penaltyAnglePower)) * penaltyAngleFactor));
        if (flatness < std::cos(maxSlope * RadiansPerDegree)) node.walkable = false;
    }
    if (node.walkable && collision.collisionCheck) {
        float radius = collision.diameter * nodeSize / 2;
        std::array<Ptr<Collider>, 1> obstacle;
        // The sphere is raised by its radius, so it rests on the node's position. One obstacle is
        // enough, hence the array of one.
        node.walkable =
            !Physics::OverlapSphere(node.Position() + up * radius, radius, collision.obstacleMask, obstacle);
    }
}

void TGridGraph::ResetPenalty(TGridNode& node) const {
    node.penalty = initialPenalty;
    // The position is in the node's stored units, not in world units, and so is the offset.
    if (penaltyPosition)
        node.penalty += int(std::lround((float(node.position[1]) - penaltyPositionOffset) * penaltyPositionFactor));
}

void TGridGraph::ApplyTextureData(int x, int z) {
    using enum TextureData::ChannelUse;
    auto& source = textureData.source;
    if (!textureData.enabled || !source || x >= source->width || z >= source->height) return;
    TGridNode& node = At(x, z);
    // The image's rows run against z: in an image 64 pixels high, z = 0 reads row 63. Each pixel
    // must have at least three bytes, one for each entry of `channels`.
    const uint8_t* pixel = source->At(x, source->height - 1 - z);
    for (size_t channel = 0; channel < textureData.channels.size(); ++channel) {
        float value = pixel[channel], factor = textureData.factors[channel];
        switch (textureData.channels[channel]) {
        case None: break;
        case Penalty: node.penalty += int(std::lround(value * factor)); break;
        case Position: node.SetPosition(GraphPointToWorld(x, z, value)); break;
        // 0 blocks the node and 1 adds nothing. A value of 11 with a factor of 2 adds 20.
        case WalkablePenalty:
            if (value == 0)
                node.walkable = false;
            else
                node.penalty += int(std::lround((value - 1) * factor));
        }
    }
}

// ---- connections

bool TGridGraph::IsValidConnection(const TGridNode& a, const TGridNode& b) const {
    if (!a.walkable || !b.walkable) return false;
    auto axis = size_t(maxClimbAxis);
    // Stored positions are whole numbers scaled by Precision, so the limit is scaled too. A
    // difference equal to the limit still connects.
    return maxClimb <= 0 ||
           float(std::abs(a.position.at(axis) - b.position.at(axis))) <= maxClimb * TGridNode::Precision;
}

void TGridGraph::CalculateConnections(int x, int z) {
    TGridNode& node = At(x, z);
    // Clears the diagonals too, which the code below sets only in some cases. Only this node's
    // side of each connection is written, so after a change its neighbours must be calculated as
    // well.
    node.connections = 0;
    if (!node.walkable) return;
    auto connect = [&](int direction) {
        int toX = x + TGridNode::StepX[size_t(direction)], toZ = z + TGridNode::StepZ[size_t(direction)];
        node.SetConnection(direction, Contains(toX, toZ) && IsValidConnection(node, At(toX, toZ)));
    };
    for (int side = 0; side < TGridNode::AxisDirections; ++side) connect(side);

    if (neighbours == Neighbours::Six) {
        connect(5);
        connect(7);
    } else if (neighbours == Neighbours::Eight) {
        for (int side = 0; side < TGridNode::AxisDirections; ++side) {
            // Diagonal side + 4 lies between `side` and the next side, and % 4 wraps the last one
            // round to side 0. The straight connections must therefore be set already.
            bool first = node.HasConnection(side), second = node.HasConnection((side + 1) % 4);
            if (cutCorners ? first || second : first && second) connect(side + TGridNode::AxisDirections);
        }
    }
}

void TGridGraph::CalculateConnections(GridRect area) {
    ForEachIn(area, [&](int x, int z) { CalculateConnections(x, z); });
}

int TGridGraph::GetNeighbourAlongDirection(int node, int direction) const {
    return Node(node).HasConnection(direction) ? node + neighbourOffsets.at(size_t(direction)) : NoNode;
}

bool TGridGraph::HasTwoStepPath(int node, int first, int second) const {
    int corner = GetNeighbourAlongDirection(node, first);
    return corner != NoNode && Node(corner).walkable && Node(corner).HasConnection(second);
}

bool TGridGraph::CheckConnection(int node, int direction) const {
    if (neighbours != Neighbours::Four || direction < TGridNode::AxisDirections)
        return Node(node).HasConnection(direction);
    // No diagonals are stored for four neighbours, so the answer comes from the two sides next to
    // it: 5 lies between 1 and 2.
    int a = direction % 4, b = (direction + 1) % 4;
    return HasTwoStepPath(node, a, b) && HasTwoStepPath(node, b, a);
}

void TGridGraph::ClearConnections(int node, bool alsoReverse) {
    for (int direction = 0; direction < TGridNode::Directions; ++direction) {
        int other = GetNeighbourAlongDirection(node, direction);
        // Without this, the neighbours could still step onto the node.
        if (alsoReverse && other != NoNode) SetNodeConnection(other, TGridNode::Opposite(direction), false);
        SetNodeConnection(node, direction, false);
    }
}

// Uses its own stack, because recursion could go as deep as the graph has nodes. Nodes that
// already have this area count as visited, so the number must be new to the region or the fill
// stops at them.
void TGridGraph::FloodFill(int node, int area) {
    nodes.at(size_t(node)).area = area;
    for (std::vector<int> open{node}; !open.empty();) {
        int from = open.back();
        open.pop_back();
        for (int direction = 0; direction < TGridNode::Directions; ++direction) {
            int other = GetNeighbourAlongDirection(from, direction);
            if (other != NoNode && std::exchange(nodes[size_t(other)].area, area) != area) open.push_back(other);
        }
    }
}

// ---- for the path search

size_t TGridGraph::StepsFrom(int node, std::span<Step, 8> steps) const {
    size_t count = 0;
    // Each round takes the lowest set bit as a direction and then clears it: 0b0101 gives
    // directions 0 and 2. Borders need no check, because CalculateConnections connects only nodes
    // inside the graph.
    for (unsigned left = nodes[size_t(node)].connections; left; left &= left - 1) {
        auto direction = size_t(std::countr_zero(left));
        int other = node + neighbourOffsets[direction];
        steps[count++] = {other, neighbourCosts[direction] + nodes[size_t(other)].penalty};
    }
    return count;
}

int TGridGraph::EstimateCost(int from, int to) const { // for walking diagonally first, and then straight on
    int alongX = std::abs(from % width - to % width), alongZ = std::abs(from / width - to / width);
    int diagonal = std::min(alongX, alongZ);
    // 3 nodes along x and 5 along z cost three diagonal and two straight steps. Penalties are left
    // out.
    return diagonal * neighbourCosts.back() + (std::max(alongX, alongZ) - diagonal) * neighbourCosts.front();
}
