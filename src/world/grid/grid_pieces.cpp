/*
 * Holds the tables that turn a pattern of neighbouring pieces into the number and direction of the
 * piece that fits. The index is the key from the NeighbourBits function for floors or fences, so
 * the order of the entries depends on the order of the bits there; changing one without the other
 * selects wrong pieces.
 */
#include "world/grid/grid_pieces.h"

namespace GridPieces {
// Short names keep eight floors on a row. The number behind each row is the key of its first
// entry, so key 90 is the third entry of the row marked 88.
constexpr auto S = Blueprint::Direction::South, E = Blueprint::Direction::East;
constexpr auto N = Blueprint::Direction::North, W = Blueprint::Direction::West;

// clang-format off
constexpr std::array<GridFloorAttr, 256> floors = {{
    { 1, S}, { 1, S}, { 4, S}, { 4, S}, { 1, S}, { 1, S}, { 4, S}, { 4, S}, // 0
    { 4, E}, { 4, E}, { 5, W}, {13, W}, { 4, E}, { 4, E}, { 5, W}, {13, W}, // 8
    { 4, W}, { 4, W}, { 5, N}, { 5, N}, { 4, W}, { 4, W}, {13, N}, {13, N}, // 16
    { 2, E}, { 2, E}, {12, W}, { 6, W}, { 2, E}, { 2, E}, { 8, W}, { 7, W}, // 24
    { 1, S}, { 1, S}, { 4, S}, { 4, S}, { 1, S}, { 1, S}, { 4, S}, {13, N}, // 32
    { 4, E}, { 4, E}, { 5, W}, {13, W}, { 4, E}, { 4, E}, { 5, W}, {13, W}, // 40
    { 4, W}, { 4, W}, { 5, N}, { 5, N}, { 4, W}, { 4, W}, {13, N}, {13, N}, // 48
    { 2, E}, { 2, E}, {12, W}, { 6, W}, { 2, E}, { 2, E}, { 8, W}, { 7, W}, // 56
    { 4, N}, { 4, N}, { 2, N}, { 2, S}, { 4, N}, { 5, N}, { 2, S}, { 2, S}, // 64
    { 5, S}, { 5, S}, {12, S}, { 8, S}, { 5, S}, { 5, S}, {12, S}, { 8, S}, // 72
    { 5, E}, { 5, E}, {12, N}, {12, N}, { 5, E}, { 5, E}, { 6, N}, { 6, N}, // 80
    {12, E}, {12, E}, { 3, S}, {16, E}, {12, E}, {12, E}, {16, S}, {10, E}, // 88
    { 4, N}, { 4, N}, { 2, S}, { 2, S}, { 4, N}, { 4, N}, { 2, S}, { 2, S}, // 96
    {13, S}, {13, S}, { 6, S}, { 7, S}, {13, S}, {13, S}, { 6, S}, { 7, S}, // 104
    { 5, E}, { 5, E}, {12, N}, {12, N}, { 5, E}, { 5, E}, { 6, N}, { 6, N}, // 112
    { 8, E}, { 8, E}, {16, N}, {10, N}, { 8, E}, { 8, E}, {15, S}, {11, N}, // 120
    { 1, S}, { 1, S}, { 4, S}, { 4, S}, { 1, S}, { 4, S}, { 4, S}, { 1, S}, // 128
    { 4, E}, { 4, E}, { 5, E}, {13, E}, { 4, E}, { 4, E}, { 5, E}, {13, E}, // 136
    { 4, W}, { 4, W}, { 5, N}, { 5, N}, { 4, W}, { 4, W}, {13, N}, {13, N}, // 144
    { 2, E}, { 2, E}, {12, W}, { 6, W}, { 2, E}, { 2, E}, { 8, W}, { 7, W}, // 152
    { 1, S}, { 1, S}, { 4, S}, { 4, S}, { 1, S}, { 1, S}, { 4, S}, {13, N}, // 160
    { 4, E}, { 4, E}, { 5, E}, {13, E}, { 4, E}, { 4, E}, { 5, E}, {13, E}, // 168
    { 4, W}, { 4, W}, { 5, N}, { 5, N}, { 4, W}, { 4, W}, {13, N}, {13, N}, // 176
    { 2, E}, { 2, E}, {12, W}, { 6, W}, { 2, W}, { 2, E}, { 8, W}, { 7, W}, // 184
    { 4, N}, { 4, N}, { 2, N}, { 2, N}, { 4, N}, { 4, N}, { 2, N}, { 2, N}, // 192
    { 5, S}, { 5, S}, {12, S}, { 8, S}, { 5, S}, { 5, S}, {12, S}, { 8, S}, // 200
    {13, E}, { 5, E}, { 8, N}, { 8, N}, {13, E}, {13, E}, { 7, N}, { 7, N}, // 208
    { 6, E}, { 6, E}, {16, W}, {15, E}, { 6, E}, { 6, E}, {10, S}, { 9, S}, // 216
    { 4, N}, { 4, N}, { 2, S}, { 2, S}, { 4, N}, { 4, N}, { 2, S}, { 2, S}, // 224
    {13, S}, {13, S}, { 6, S}, { 7, S}, {13, S}, {13, S}, { 6, S}, { 7, S}, // 232
    {13, E}, { 5, E}, { 8, N}, { 8, N}, {13, E}, { 5, E}, { 7, N}, { 7, N}, // 240
    { 7, E}, { 7, E}, {10, W}, { 9, N}, { 7, E}, { 7, E}, { 9, W}, {14, N}, // 248
}};

// Only the neighbours at y - 1 and x + 1 matter: a fence piece extends to those two. The other two extend to it.
constexpr std::array<GridFenceAttr, 16> fences = {{
    {1, S}, {2, W}, {2, S}, {4, W},
    {1, S}, {2, W}, {2, S}, {4, W},
    {1, S}, {2, W}, {2, S}, {4, W},
    {1, S}, {2, W}, {2, S}, {4, W},
}};
// clang-format on
}

// Neighbours on all four sides but at no corner set the bits 1, 3, 4 and 6: 2 + 8 + 16 + 64 = 90,
// which selects piece 3 with direction S. Some keys, such as 1, never come from NeighbourBits,
// because a corner needs a side next to it; their entries keep the others at the right index.
const std::array<GridFloorAttr, 256> GridFloor::FloorAttrList = GridPieces::floors;
// Neighbours at y - 1, x + 1 and y + 1 give 1 + 2 + 8 = 11, which selects piece 4 with direction
// W, just as key 3 does without the one at y + 1.
const std::array<GridFenceAttr, 16> GridFence::FenceAttrList = GridPieces::fences;
