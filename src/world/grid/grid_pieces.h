// Finds the piece of a floor, a waterway or a fence that fits the neighbouring cells, and its direction:
//   auto hasTile = [&](int x, int y) { ... };
//   GridFloorAttr piece = GridFloor::FloorAttrList[GridFloor::NeighbourBits(x, y, 1, hasTile)];
#pragma once
#include "protocol/names.h"
#include <array>

struct GridFloorAttr {
    int32_t selectedNo;
    Blueprint::Direction selectedDir;
    friend bool operator==(const GridFloorAttr&, const GridFloorAttr&) = default;
};
using GridFenceAttr = GridFloorAttr;

namespace GridFloor {
extern const std::array<GridFloorAttr, 256> FloorAttrList;

// Returns which of the eight neighbours of a square of `size` x `size` cells have a piece, with a bit for each. A
// corner only counts if one of the sides next to it has a piece.
template<class HasPiece> size_t NeighbourBits(int x, int y, int size, HasPiece hasPiece) {
    int left = x - 1, right = x + size, low = y - 1, high = y + size;
    bool atLow = hasPiece(x, low), atRight = hasPiece(right, y), atLeft = hasPiece(left, y), atHigh = hasPiece(x, high);
    const bool bits[] = {(atLow || atRight) && hasPiece(right, low), atLow, (atLow || atLeft) && hasPiece(left, low),
        atRight, atLeft, (atHigh || atRight) && hasPiece(right, high), atHigh,
        (atHigh || atLeft) && hasPiece(left, high)};
    size_t key = 0;
    for (size_t bit = 0; bit < std::size(bits); ++bit) key |= size_t(bits[bit]) << bit;
    return key;
}
}

namespace GridFence {
extern const std::array<GridFenceAttr, 16> FenceAttrList;

// Returns which of the four neighbours have a piece, with a bit for each.
template<class HasPiece> size_t NeighbourBits(int x, int y, HasPiece hasPiece) {
    return (hasPiece(x, y - 1) ? 1 : 0) | (hasPiece(x + 1, y) ? 2 : 0) | (hasPiece(x - 1, y) ? 4 : 0) |
           (hasPiece(x, y + 1) ? 8 : 0);
}
}
