#pragma once
#include "engine/path/path_finder.h"
#include "engine/render/image.h"
#include "foundation/math/grid_pos.h"
#include "world/graph/t_graph_update_object.h"
#include "world/graph/t_grid_node.h"
#include <optional>

// The layout of a walking graph, and what its scan takes into account. GridSystem sets only the first six fields.
struct TGridGraphSettings {
    enum class Neighbours : int32_t { Four, Eight, Six };

    int width = 0, depth = 0; // nodes along x and z
    float nodeSize = 1;
    Vec3 center;
    bool isOutdoor = false;            // true: the graph covers the town; false: the current room
    bool useBuiltInGridSource = false; // walkability comes from the grid's cells; otherwise from physics queries

    Vec2 unclampedSize{10, 10};
    Vec3 rotation;
    float aspectRatio = 1, isometricAngle = 0;
    Neighbours neighbours = Neighbours::Eight;
    bool cutCorners = true; // a diagonal needs only one of the two connections beside it
    bool uniformEdgeCosts = false;
    float maxClimb = 0.4f; // maximum height difference between connected nodes; 0: no limit
    int32_t maxClimbAxis = 1;
    float maxSlope = 90;

    struct Collision {
        bool heightCheck = false;    // puts each node on the ground
        bool collisionCheck = false; // makes nodes that touch an obstacle unwalkable
        float diameter = 1, fromHeight = 100;
        int32_t heightMask = ~0, obstacleMask = 0;
    } collision;

    int32_t erodeIterations = 0; // how many rings of nodes around obstacles become unwalkable or get a tag
    bool erosionUseTags = false;
    int32_t erosionFirstTag = 1;

    int32_t initialPenalty = 0;
    bool penaltyPosition = false, penaltyAngle = false; // whether height and slope increase the penalty
    float penaltyPositionOffset = 0, penaltyPositionFactor = 1, penaltyAngleFactor = 100, penaltyAnglePower = 1;

    bool autoLinkGrids = false, useJumpPointSearch = false; // not supported: Scan reports an error
    float autoLinkDistLimit = 10;

    // An image with one pixel for each node. Red, green and blue can change the node's penalty, height or walkability.
    struct TextureData {
        enum class ChannelUse { None, Penalty, Position, WalkablePenalty };
        bool enabled = false;
        Ref<gfx::Image> source;
        std::array<float, 3> factors{};
        std::array<ChannelUse, 3> channels{};
    } textureData;
};

// The graph used to find characters' paths: a rectangle with one node for each cell of the town, or with four for each
// cell of a room. Nodes are numbered row by row: z * width + x. Before the first scan there are no nodes: searches find
// nothing, and a Linecast in the graph's area is blocked at its start.
//   PathFinder::Request(this, GridSystem::Instance().PathGraphOf(isOutdoor), from, to, ...);
class TGridGraph final : public PathGraph, public TGridGraphSettings {
public:
    static constexpr int NoNode = -1, LongestSide = 1024;
    static constexpr float MaxNearestNodeDistance = 100;

    // ---- layout and scan: t_grid_graph.cpp
    void UpdateSizeFromWidthDepth(); // call this after setting width, depth or nodeSize
    void GenerateMatrix();           // calculates the matrix, width and depth from the other settings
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
    // Returns whether the node is connected in that direction. With Neighbours::Four, a diagonal counts as connected if
    // both ways round its corner are open.
    bool CheckConnection(int node, int direction) const;
    void SetNodeConnection(int node, int direction, bool on) { nodes.at(size_t(node)).SetConnection(direction, on); }
    void ClearConnections(int node, bool alsoReverse);
    void FloodFill(int node, int area); // sets the area of all nodes that can be reached from `node`

    // ---- queries: t_grid_graph_queries.cpp
    struct LinecastHit {
        Vec3 origin, point;          // where the cast began, and where it stopped
        Vec3 tangentOrigin, tangent; // the edge that stopped it
        int node = NoNode;           // the last node reached
    };
    struct Portal {
        Vec3 left, right;
    };
    using Constraint = Fn<bool(const TGridNode&)>;

    // Returns the node under the point, or the nearest one at the border. The node may be unwalkable.
    Spot GetNearest(Vec3 point) const;
    Spot GetNearestMatching(Vec3 point, const Constraint& accepts, bool limitDistance = true) const;
    Vec3 ClosestPointOnNode(int node, Vec3 point) const;
    std::vector<int> GetNodesInArea(const Bounds& box, const Fn<bool(Vec3)>& inShape = nullptr) const;
    // Returns where something blocks a straight walk, or nullopt if nothing does. `trace` receives the nodes along the
    // way.
    std::optional<LinecastHit> Linecast(Vec3 from, Vec3 to, std::vector<int>* trace = nullptr) const;
    // Like Linecast, but goes from the centre of the node at `from` to the centre of the node at `to`.
    std::optional<LinecastHit> SnappedLinecast(Vec3 from, Vec3 to) const;
    std::optional<Portal> GetPortal(int node, int other) const; // the gap between two neighbours

    // ---- changes: t_grid_graph_updates.cpp
    void UpdateArea(const TGraphUpdateObject& update); // takes effect immediately
    void ErodeWalkableArea() { ErodeWalkableArea(Whole()); }
    void ErodeWalkableArea(GridRect area); // `area` is in nodes

    // ---- saving and loading a scanned graph: t_grid_graph_records.cpp
    // Deserialize and ReadOldSettings throw if the bytes end too early.
    std::string Serialize() const;
    void Deserialize(std::string_view bytes); // restores the nodes; set or read the settings first
    void ReadOldSettings(std::string_view bytes);

    // ---- for the path search
    int NodeCount() const override { return int(nodes.size()); }
    Vec3 PositionOf(int node) const override { return Node(node).Position(); }
    Spot NearestWalkable(Vec3 point) const override;
    size_t StepsFrom(int node, std::span<Step, 8> steps) const override;
    bool Blocked(Vec3 from, Vec3 to) const override { return Linecast(from, to).has_value(); }
    int EstimateCost(int from, int to) const override;

private:
    GridRect Whole() const { return {0, width - 1, 0, depth - 1}; }
    bool Contains(int x, int z) const { return x >= 0 && x < width && z >= 0 && z < depth; }
    TGridNode& At(int x, int z) { return nodes[size_t(z * width + x)]; }
    GridRect NodesUnder(const Bounds& box) const; // the result may reach beyond the graph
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
    bool HasTwoStepPath(int node, int first, int second) const; // whether `first` and then `second` can be walked
    bool IsBorderNode(const TGridNode& node) const;
    void ErodeWithTags(GridRect area);
    void UpdateErosion(GridRect changed);
    bool ClipLineSegmentToBounds(Vec3& a, Vec3& b) const;
    LinecastHit HitOnEdge(int node, int direction, Vec2 start, Vec2 way) const;

    std::vector<TGridNode> nodes;
    Vec2 size;
    Matrix matrix, inverseMatrix; // in the graph's space, node (x, z) covers x to x + 1 and z to z + 1
    std::array<int, TGridNode::Directions> neighbourOffsets{}, neighbourCosts{};
};
