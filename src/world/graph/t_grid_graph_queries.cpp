/*
 * Answers questions about the place of points, boxes and lines on a scanned graph, without
 * changing it. World points go through inverseMatrix into the graph's space, where each node is a
 * unit square, and results come back through the matrix. The nearest-node searches and the line
 * cast both start from the node under a point. Linecast then walks from node to node along the
 * stored connections, so its answers are only as current as those.
 */
#include "world/graph/t_grid_graph.h"
#include <limits>
#include <numbers>

// Node n covers n to n + 1, so 3.2 and 3.9 both give 3. A point exactly on an edge goes to the
// even node in the default rounding mode: 3.0 gives 2, and 4.0 gives 4.
static int NodeUnder(float graphCoordinate) { return int(std::nearbyint(graphCoordinate - 0.5f)); }

// Positive if b points to the left of a, as (0, 1) does for (1, 0).
static float CrossMagnitude(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

GridRect TGridGraph::NodesUnder(const Bounds& box) const {
    Bounds inGraph = inverseMatrix * box;
    return {NodeUnder(inGraph.min.x), NodeUnder(inGraph.max.x), NodeUnder(inGraph.min.z), NodeUnder(inGraph.max.z)};
}

// ---- nearest nodes

Vec3 TGridGraph::ClosestPointOnNode(int node, Vec3 point) const {
    Vec3 inGraph = inverseMatrix * point;
    auto x = float(node % width), z = float(node / width);
    return matrix * Vec3{std::clamp(inGraph.x, x, x + 1), inGraph.y, std::clamp(inGraph.z, z, z + 1)};
}

static PathGraph::Spot SpotOn(const TGridGraph& graph, int node, Vec3 point) {
    // Takes the height from the node, so that a point far above the graph doesn't give a spot in
    // the air.
    Vec3 atItsHeight{point.x, graph.PositionOf(node).y, point.z};
    return {node, graph.ClosestPointOnNode(node, atItsHeight)};
}

PathGraph::Spot TGridGraph::GetNearest(Vec3 point) const {
    if (!IsScanned()) return {};
    Vec3 inGraph = inverseMatrix * point;
    int x = std::clamp(NodeUnder(inGraph.x), 0, width - 1), z = std::clamp(NodeUnder(inGraph.z), 0, depth - 1);
    return SpotOn(*this, z * width + x, point);
}

// Searches in square rings around the point's node. It doesn't stop at the first match, because a node in a later ring
// may be nearer than one in the corner of an earlier ring.
PathGraph::Spot TGridGraph::GetNearestMatching(Vec3 point, const Constraint& accepts, bool limitDistance) const {
    constexpr int ringsAfterTheFirstFind = 2;
    if (!IsScanned()) return {};
    const int middle = GetNearest(point).node, x = middle % width, z = middle / width;
    const float reach = limitDistance ? MaxNearestNodeDistance : std::numeric_limits<float>::infinity();

    int best = NoNode;
    float bestSquare = reach * reach;
    auto visit = [&](int atX, int atZ) {
        int node = atZ * width + atX;
        if (!Contains(atX, atZ) || !accepts(Node(node))) return;
        float square = SqrLength(PositionOf(node) - point);
        // The point's own node is taken at any distance, for example when the point is high above
        // it.
        if (square >= bestSquare && node != middle) return;
        best = node;
        bestSquare = square;
    };
    visit(x, z);

    // The last ring that still touches the graph.
    int lastRing = std::max({x, z, width - 1 - x, depth - 1 - z});
    for (int ring = 1; ring <= lastRing && float(ring) * nodeSize <= reach; ++ring) {
        // After a first find in ring 3, rings 4 and 5 are still searched. Later rounds can't
        // extend this, since lastRing only shrinks.
        if (best != NoNode) lastRing = std::min(lastRing, ring - 1 + ringsAfterTheFirstFind);
        for (int row : {z + ring, z - ring})
            for (int column = x - ring; column <= x + ring; ++column) visit(column, row);
        // The rows above include the corners, so the columns leave them out and no node is visited
        // twice.
        for (int column : {x - ring, x + ring})
            for (int row = z - ring + 1; row < z + ring; ++row) visit(column, row);
    }
    return best == NoNode ? Spot{} : SpotOn(*this, best, point);
}

PathGraph::Spot TGridGraph::NearestWalkable(Vec3 point) const {
    constexpr float clearOfTheEdge = 0.01f; // a point on the edge would also belong to the unwalkable neighbour
    Spot spot = GetNearestMatching(point, [](const TGridNode& node) { return node.walkable; });
    // True only for a point that rounding gives to a neighbour, such as one on the shared edge.
    if (spot.node != NoNode && GetNearest(spot.point).node != spot.node)
        spot.point = MoveTowards(spot.point, PositionOf(spot.node), clearOfTheEdge);
    return spot;
}

std::vector<int> TGridGraph::GetNodesInArea(const Bounds& box, const Fn<bool(Vec3)>& inShape) const {
    std::vector<int> found;
    if (!IsScanned()) return found;
    ForEachIn(NodesUnder(box), [&](int x, int z) {
        Vec3 at = PositionOf(z * width + x);
        Bounds withIt = box;
        withIt.Include(at);
        // NodesUnder only narrows the search. A node is inside if including its position leaves
        // the box as it was, and this takes its height into account too.
        if (withIt == box && (!inShape || inShape(at))) found.push_back(z * width + x);
    });
    return found;
}

// ---- line casts

// Clips a segment in the graph's space to the graph. Returns false if the segment misses the graph.
bool TGridGraph::ClipLineSegmentToBounds(Vec3& a, Vec3& b) const {
    // The part of the segment inside the graph, as fractions of its length. For a width of 10, a
    // segment from x = -5 to 15 is inside from 0.25 to 0.75.
    float enter = 0, leave = 1;
    auto clip = [&](float from, float to, int length) {
        // A segment that doesn't move along this axis would divide by zero below. It is either
        // inside for its whole length or not at all.
        if (from == to) return from >= 0 && from <= float(length);
        float atStart = -from / (to - from), atEnd = (float(length) - from) / (to - from);
        enter = std::max(enter, std::min(atStart, atEnd));
        leave = std::min(leave, std::max(atStart, atEnd));
        return enter <= leave;
    };
    if (!clip(a.x, b.x, width) || !clip(a.z, b.z, depth)) return false;
    Vec3 from = a, to = b;
    if (enter > 0) a = Lerp(from, to, enter);
    if (leave < 1) b = Lerp(from, to, leave);
    return true;
}

// Returns the hit on the node's edge in that direction. `start` and `way` describe the line, in a space where the
// centre of node (x, z) is at (x, z).
TGridGraph::LinecastHit TGridGraph::HitOnEdge(int node, int direction, Vec2 start, Vec2 way) const {
    Vec2 step{float(TGridNode::StepX[size_t(direction)]), float(TGridNode::StepZ[size_t(direction)])};
    Vec2 onEdge = Vec2{float(node % width), float(node / width)} + step * 0.5f;
    Vec2 along = step.x == 0 ? Vec2{1, 0} : Vec2{0, 1};
    float across = CrossMagnitude(along, way);
    // From (0, 0) with a way of (4, 2), the edge at x = 0.5 is reached after 0.125 of the way, at
    // (0.5, 0.25). A line parallel to the edge has no crossing, so the middle of the edge is used.
    Vec2 crossing = across == 0 ? onEdge : start + way * (CrossMagnitude(along, onEdge - start) / across);

    float height = (inverseMatrix * PositionOf(node)).y;
    auto toWorld = [&](Vec2 p) { return matrix * Vec3{p.x + 0.5f, height, p.y + 0.5f}; };
    return {{}, toWorld(crossing), toWorld(onEdge), matrix.Direction({along.x, 0, along.y}), node};
}

std::optional<TGridGraph::LinecastHit> TGridGraph::Linecast(Vec3 from, Vec3 to, std::vector<int>* trace) const {
    Vec3 a = inverseMatrix * from, b = inverseMatrix * to;
    // Parts of the line outside the graph are ignored, so a line that misses it is not blocked.
    if (!ClipLineSegmentToBounds(a, b)) return {};
    if (!IsScanned()) return LinecastHit{from, from, {}, {}, NoNode};
    int node = GetNearest(matrix * a).node;
    const int end = GetNearest(matrix * b).node;
    if (!Node(node).walkable) return LinecastHit{from, matrix * a, matrix * a, {}, node};

    // Each step leaves the node through the same side as the line.
    const Vec2 start{a.x - 0.5f, a.z - 0.5f}, way{b.x - a.x, b.z - a.z};
    const Vec2 toCorner{way.x >= 0 ? 0.5f : -0.5f, way.y >= 0 ? 0.5f : -0.5f};
    const int alongX = way.x >= 0 ? 1 : 3, alongZ = way.y >= 0 ? 2 : 0;
    // Tells which side a line takes when it passes left of the corner ahead. From (0, 0) with a
    // way of (2, 1), the walk goes through (1, 0) and (1, 1) to (2, 1). A line straight through a
    // corner also takes one of the two sides, since the walk has no diagonal steps.
    const bool zIsToTheLeft = (way.x >= 0) == (way.y >= 0);
    while (node != end) {
        // Added before the connection is tested, so after a hit the trace ends with the node where
        // the walk stopped.
        if (trace) trace->push_back(node);
        int x = node % width, z = node / width;
        bool passesLeftOfCorner = CrossMagnitude(way, Vec2{float(x), float(z)} + toCorner - start) < 0;
        int direction = passesLeftOfCorner == zIsToTheLeft ? alongZ : alongX;
        if (x == end % width) direction = alongZ; // otherwise rounding could lead past the end
        if (z == end / width) direction = alongX;
        int next = GetNeighbourAlongDirection(node, direction);
        if (next == NoNode) {
            LinecastHit hit = HitOnEdge(node, direction, start, way);
            hit.origin = from;
            return hit;
        }
        node = next;
    }
    if (trace) trace->push_back(node);
    return {};
}

std::optional<TGridGraph::LinecastHit> TGridGraph::SnappedLinecast(Vec3 from, Vec3 to) const {
    // Without nodes there are no centres to snap to, so Linecast handles this case.
    if (!IsScanned()) return Linecast(from, to);
    return Linecast(PositionOf(GetNearest(from).node), PositionOf(GetNearest(to).node));
}

std::optional<TGridGraph::Portal> TGridGraph::GetPortal(int node, int other) const {
    for (int direction = 0; direction < TGridNode::Directions; ++direction) {
        // NoNode must be ruled out first, since it would match any direction without a connection.
        if (other == NoNode || GetNeighbourAlongDirection(node, direction) != other) continue;
        Vec3 middle = Lerp(PositionOf(node), PositionOf(other), 0.5f);
        Vec3 across = Normalized(Cross(matrix.y, PositionOf(other) - PositionOf(node))) * nodeSize;
        if (direction < TGridNode::AxisDirections) return Portal{middle - across / 2, middle + across / 2};
        int right = direction % 4, left = (direction + 1) % 4;
        across *= std::numbers::sqrt2_v<float>;
        // Each half of a diagonal gap opens only if the way round the corner on that side is free.
        // Otherwise the gap ends in the middle.
        return Portal{HasTwoStepPath(node, left, right) ? middle - across : middle, //
            HasTwoStepPath(node, right, left) ? middle + across : middle};
    }
    return {};
}
