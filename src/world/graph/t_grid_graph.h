#pragma once
#include "engine/path/path_finder.h"
#include "engine/render/image.h"
#include "foundation/math/grid_pos.h"
#include "world/graph/t_graph_update_object.h"
#include "world/graph/t_grid_node.h"
#include <optional>

// How a walking graph is laid out, and what its scan takes into account. The town sets the first six only.
struct TGridGraphSettings {
    enum class Neighbours : int32_t { Four, Eight, Six };

    int width = 0, depth = 0; // nodes along x and z
    float nodeSize = 1;
    Vec3 center;
    bool isOutdoor = false;            // which grid it mirrors
    bool useBuiltInGridSource = false; // walkability comes from the grid's cells; else from rays and spheres

    Vec2 unclampedSize{10, 10};
    Vec3 rotation;
    float aspectRatio = 1, isometricAngle = 0;
    Neighbours neighbours = Neighbours::Eight;
    bool cutCorners = true; // a diagonal needs only one of the two ways round its corner
    bool uniformEdgeCosts = false;
    float maxClimb = 0.4f; // between connected nodes; 0: any
    int32_t maxClimbAxis = 1;
    float maxSlope = 90;

    struct Collision {
        bool heightCheck = false;    // nodes lie on the ground below them
        bool collisionCheck = false; // nodes within an obstacle are not walkable
        float diameter = 1, fromHeight = 100;
        int32_t heightMask = ~0, obstacleMask = 0;
    } collision;

    int32_t erodeIterations = 0; // rings of nodes beside obstacles that are closed, or tagged
    bool erosionUseTags = false;
    int32_t erosionFirstTag = 1;

    int32_t initialPenalty = 0;
    bool penaltyPosition = false, penaltyAngle = false; // whether height and slope cost something
    float penaltyPositionOffset = 0, penaltyPositionFactor = 1, penaltyAngleFactor = 100, penaltyAnglePower = 1;

    bool autoLinkGrids = false, useJumpPointSearch = false; // neither is supported: a scan says so
    float autoLinkDistLimit = 10;

    // A pixel for each node, whose red, green and blue change it.
    struct TextureData {
        enum class ChannelUse { None, Penalty, Position, WalkablePenalty };
        bool enabled = false;
        Ref<gfx::Image> source;
        std::array<float, 3> factors{};
        std::array<ChannelUse, 3> channels{};
    } textureData;
};

// What characters find their ways on: a rectangle of nodes over the town's cells, or four to each cell of a room.
// Nodes are numbered row by row, z * width + x. Before its first scan it has none, and answers every question so.
//   PathFinder::Request(this, GridSystem::Instance().PathGraphOf(isOutdoor), from, to, ...);
class TGridGraph final : public PathGraph, public TGridGraphSettings {
public:
    static constexpr int NoNode = -1, LongestSide = 1024;
    static constexpr float MaxNearestNodeDistance = 100;

    // ---- layout and scan: t_grid_graph.cpp
    void UpdateSizeFromWidthDepth(); // after width, depth or nodeSize have been set
    void GenerateMatrix();           // width and depth follow from unclampedSize
    void RelocateNodes(Vec3 newCenter, Quat newRotation, float newNodeSize, float newAspectRatio, float newIsometric);
    void Scan();
    bool IsScanned() const { return !nodes.empty() && nodes.size() == size_t(width * depth); }
    Vec3 GraphPointToWorld(int x, int z, float height) const;
    Vec2 Size() const { return size; }
    std::span<const TGridNode> Nodes() const { return nodes; }
    const TGridNode& Node(int node) const { return nodes.at(size_t(node)); }

    void UpdateNodePositionCollision(int x, int z, bool resetPenalty);
    void CalculateConnections(int x, int z);
    bool IsValidConnection(const TGridNode& a, const TGridNode& b) const;
    int GetConnectionCost(int direction) const { return neighbourCosts.at(size_t(direction)); }
    int GetNeighbourAlongDirection(int node, int direction) const; // NoNode: not connected
    bool CheckConnection(int node, int direction) const;           // with four neighbours, also round both corners
    void SetNodeConnection(int node, int direction, bool on) { nodes.at(size_t(node)).SetConnection(direction, on); }
    void ClearConnections(int node, bool alsoReverse);
    void FloodFill(int node, int area); // marks all that can be reached from it

    // ---- questions: t_grid_graph_queries.cpp
    struct LinecastHit {
        Vec3 origin, point;          // where the cast began, and where it stopped
        Vec3 tangentOrigin, tangent; // the edge that stopped it
        int node = NoNode;           // the last one reached
    };
    struct Portal {
        Vec3 left, right;
    };
    using Constraint = Fn<bool(const TGridNode&)>;

    Spot GetNearest(Vec3 point) const; // the node under the point, or at the border; walkable or not
    Spot GetNearestForce(Vec3 point, const Constraint& accepts, bool limitDistance = true) const;
    Vec3 ClosestPointOnNode(int node, Vec3 point) const;
    std::vector<int> GetNodesInArea(const Bounds& box, const Fn<bool(Vec3)>& inShape = nullptr) const;
    // What stops the straight walk; nothing when it is free. `trace` gets the nodes walked over.
    std::optional<LinecastHit> Linecast(Vec3 from, Vec3 to, std::vector<int>* trace = nullptr) const;
    std::optional<LinecastHit> SnappedLinecast(Vec3 from, Vec3 to) const; // between the nodes under the points
    std::optional<Portal> GetPortal(int node, int other) const;           // the gap between two neighbours

    // ---- changes: t_grid_graph_updates.cpp
    void UpdateArea(const TGraphUpdateObject& update); // at once
    void ErodeWalkableArea() { ErodeWalkableArea(Whole()); }
    void ErodeWalkableArea(GridRect area); // in nodes

    // ---- for a cache: t_grid_graph_records.cpp. The readers throw when the bytes end too early.
    std::string WriteRecord() const;
    void ReadRecord(std::string_view bytes); // after the settings
    void ReadOldSettings(std::string_view bytes);

    // ---- for the search
    int NodeCount() const override { return int(nodes.size()); }
    Vec3 PositionOf(int node) const override { return Node(node).Position(); }
    Spot NearestWalkable(Vec3 point) const override;
    size_t StepsFrom(int node, std::span<Step, 8> steps) const override;
    bool Blocked(Vec3 from, Vec3 to) const override { return Linecast(from, to).has_value(); }
    int LeastCost(int from, int to) const override;

private:
    GridRect Whole() const { return {0, width - 1, 0, depth - 1}; }
    bool Contains(int x, int z) const { return x >= 0 && x < width && z >= 0 && z < depth; }
    TGridNode& At(int x, int z) { return nodes[size_t(z * width + x)]; }
    GridRect NodesUnder(const Bounds& box) const; // may reach beyond the graph
    template<class F> void ForEachIn(GridRect area, F visit) const {
        for (int x = std::max(area.xMin, 0); x <= std::min(area.xMax, width - 1); ++x)
            for (int z = std::max(area.yMin, 0); z <= std::min(area.yMax, depth - 1); ++z) visit(x, z);
    }

    void SetUpOffsetsAndCosts();
    void ReadFromGrid(TGridNode& node, bool resetPenalty) const;
    void ReadFromPhysics(TGridNode& node, bool resetPenalty) const;
    void ResetPenalty(TGridNode& node) const;
    void ApplyTextureData(int x, int z);
    void CalculateConnections(GridRect area);
    bool LeadsRound(int node, int first, int second) const; // a step in one direction, then in the other
    bool LacksConnection(const TGridNode& node) const;
    void ErodeWithTags(GridRect area);
    void ErodeAgain(GridRect changed);
    bool ClipLineSegmentToBounds(Vec3& a, Vec3& b) const;
    LinecastHit HitOnEdge(int node, int direction, Vec2 start, Vec2 way) const;

    std::vector<TGridNode> nodes;
    Vec2 size;
    Matrix matrix, inverseMatrix; // in the graph's space node (x, z) covers x to x + 1 and z to z + 1
    std::array<int, TGridNode::Directions> neighbourOffsets{}, neighbourCosts{};
};
