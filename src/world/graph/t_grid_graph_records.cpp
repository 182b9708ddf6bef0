// A graph's record, little-endian:
//   i32 nodes (-1: never scanned), then for each: i32 penalty, i32 area, u8 tag, u8 walkable,
//   3 x i32 position, u16 flags (bits 0 to 7: connections; 8: walkable before erosion)
#include "foundation/log/log_channels.h"
#include "world/graph/t_grid_graph.h"
#include <bit>
#include <cstring>

// Values are copied to and from the record as they lie in memory, so the byte order is right on
// little-endian machines alone.
static_assert(std::endian::native == std::endian::little);
static constexpr int32_t NeverScanned = -1;
static constexpr uint16_t WalkableBeforeErosionFlag = 1 << 8;

// Appends the values in the order of the arguments, with no padding between them. Their types set
// the field widths, so changing a member's type changes the format.
template<class... T> static void Append(std::string& bytes, const T&... values) {
    (bytes.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
}

template<class T> static void TakeOne(std::string_view& bytes, T& value) {
    // Without this check, the copy below would read past the end of a record that was cut off.
    if (bytes.size() < sizeof value) throw std::runtime_error("the graph's data is truncated");
    // A bool may hold nothing but 0 or 1, and a damaged record can contain other values, so a
    // non-zero byte counts as true.
    if constexpr (std::is_same_v<T, bool>)
        value = bytes[0] != 0;
    else
        std::memcpy(&value, bytes.data(), sizeof value);
    bytes.remove_prefix(sizeof value);
}

template<class... T> static void Take(std::string_view& bytes, T&... values) { (TakeOne(bytes, values), ...); }

std::string TGridGraph::Serialize() const {
    std::string bytes;
    Append(bytes, nodes.empty() ? NeverScanned : int32_t(nodes.size()));
    for (auto& node : nodes) {
        // Connections 0 to 3 of a node that was walkable before erosion give 0x0F | 0x100 = 0x10F.
        auto flags = uint16_t(node.connections | (node.walkableBeforeErosion ? WalkableBeforeErosionFlag : 0));
        Append(bytes, node.penalty, node.area, node.tag, node.walkable, node.position, flags);
    }
    return bytes;
}

void TGridGraph::Deserialize(std::string_view bytes) {
    // Emptied first, so that a truncated record, which throws below, leaves no old nodes behind.
    nodes.clear();
    int32_t count = 0;
    Take(bytes, count);
    std::vector<TGridNode> read;
    // The comparison is signed, so a count of -1 reads nothing. A damaged, huge count reserves no
    // memory and ends in TakeOne's exception.
    while (int(read.size()) < count) {
        TGridNode& node = read.emplace_back();
        uint16_t flags = 0;
        Take(bytes, node.penalty, node.area, node.tag, node.walkable, node.position, flags);
        node.connections = uint8_t(flags);
        node.walkableBeforeErosion = flags & WalkableBeforeErosionFlag;
    }

    GenerateMatrix();
    SetUpOffsetsAndCosts();
    if (read.empty()) return;
    if (count != width * depth)
        return DCon::LogError(
            "Node data did not match with bounds data. Probably a change to the bounds/width/depth "
            "data was made after scanning the graph just prior to saving it. Nodes will be discarded");
    nodes = std::move(read);
    ForEachIn(Whole(), [&](int x, int z) { // a damaged record may have connections that leave the graph
        // A node at x = 0, for example, loses directions 3, 6 and 7, whose StepX is -1.
        for (size_t d = 0; d < TGridNode::Directions; ++d)
            if (!Contains(x + TGridNode::StepX[d], z + TGridNode::StepZ[d])) At(x, z).SetConnection(int(d), false);
    });
}

// Each Take continues where the last one stopped, so the order of the members here is the old
// format itself.
void TGridGraph::ReadOldSettings(std::string_view bytes) {
    Vec3 oldSize;
    Take(bytes, aspectRatio, rotation, center, oldSize, nodeSize);
    // The old size has three components; z is read just to get past it.
    unclampedSize = {oldSize.x, oldSize.y};
    Take(bytes, collision.heightCheck, collision.collisionCheck, collision.diameter, collision.fromHeight,
        collision.heightMask, collision.obstacleMask);
    Take(bytes, maxClimb, maxClimbAxis, maxSlope, erodeIterations, erosionUseTags, erosionFirstTag, autoLinkGrids);
    Take(bytes, neighbours, cutCorners, penaltyPosition, penaltyPositionFactor, penaltyAngle, penaltyAngleFactor);
    Take(bytes, penaltyAnglePower, isometricAngle, uniformEdgeCosts, useJumpPointSearch);
}
