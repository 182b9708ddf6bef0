#pragma once
#include "engine/math/vec3.h"
#include <array>
#include <cmath>
#include <cstdint>

// A node of the graph that characters walk on, with the directions in which they can leave it.
//   6 2 5
//   3 . 1      x grows to the right, z upwards
//   7 0 4
struct TGridNode {
    static constexpr int Directions = 8, AxisDirections = 4;
    static constexpr std::array<int, Directions> StepX{0, 1, 0, -1, 1, 1, -1, -1}, StepZ{-1, 0, 1, 0, -1, 1, 1, -1};
    static constexpr int Opposite(int direction) { return (direction & AxisDirections) | (direction + 2) % 4; }
    static constexpr float Precision = 1000; // positions and costs are in thousandths of a unit

    std::array<int32_t, 3> position{};
    int32_t penalty = 0; // extra cost of entering the node
    int32_t area = 0;    // number of the connected region, set by FloodFill
    uint8_t tag = 0;
    uint8_t connections = 0; // a bit for each direction
    bool walkable = false;
    bool walkableBeforeErosion = false;

    Vec3 Position() const { return Vec3{float(position[0]), float(position[1]), float(position[2])} / Precision; }
    void SetPosition(Vec3 world) { position = {Thousandths(world.x), Thousandths(world.y), Thousandths(world.z)}; }
    bool HasConnection(int direction) const { return connections >> direction & 1; }
    void SetConnection(int direction, bool on) {
        connections = uint8_t((connections & ~(1 << direction)) | int(on) << direction);
    }
    static int32_t Thousandths(float units) { return int32_t(std::lround(units * Precision)); }
};
