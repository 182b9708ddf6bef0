/*
 * Turns rows of text into a graph on which path finding can be tested. Cells are numbered row by
 * row, node = z * Width() + x, and the methods convert between this number, the cell and its
 * position. Walls and the outside are both ruled out by Free, on which the searches, steps and
 * lines rely.
 */
#pragma once
#include "engine/path/path_finder.h"
#include <cmath>
#include <string>

// A path graph drawn with characters: # is a wall. Row z, column x is at (x, 0, z).
class GridGraph final : public PathGraph {
public:
    explicit GridGraph(std::vector<std::string> rows) : rows(std::move(rows)) {}

    std::vector<std::string> rows;

    bool Free(int x, int z) const {
        return z >= 0 && z < int(rows.size()) && x >= 0 && x < Width() && rows[size_t(z)][size_t(x)] != '#';
    }

    // Taken from the first row, so there must be one, and the others must be at least as long.
    int Width() const { return int(rows[0].size()); }

    int NodeCount() const override { return Width() * int(rows.size()); }

    Vec3 PositionOf(int node) const override { return {float(node % Width()), 0, float(node / Width())}; }

    // A point in a free cell keeps its x and z. Otherwise all free cells are compared by their
    // centres, and the first of equally near ones wins.
    Spot NearestWalkable(Vec3 p) const override {
        int x = int(std::lround(p.x)), z = int(std::lround(p.z));
        if (Free(x, z)) return {z * Width() + x, {p.x, 0, p.z}};
        Spot best;
        for (int node = 0; node < NodeCount(); ++node) {
            Vec3 at = PositionOf(node);
            if (Free(int(at.x), int(at.z)) && (best.node < 0 || SqrLength(at - p) < SqrLength(best.point - p)))
                best = {node, at};
        }
        return best;
    }

    size_t StepsFrom(int node, std::span<Step, 8> steps) const override {
        int x = node % Width(), z = node / Width();
        size_t count = 0;
        for (int dz = -1; dz <= 1; ++dz)
            for (int dx = -1; dx <= 1; ++dx) {
                // A diagonal step needs one free cell beside it, so it can't slip between two
                // walls that touch at a corner. Leaving out the centre keeps the count within the
                // eight places of steps.
                bool open = (dx || dz) && Free(x + dx, z + dz) && (Free(x + dx, z) || Free(x, z + dz));
                if (open) steps[count++] = {node + dz * Width() + dx, dx && dz ? 1414 : 1000};
            }
        return count;
    }

    bool Blocked(Vec3 from, Vec3 to) const override { // goes along the line from cell to cell
        Vec3 way = to - from;
        int x = int(std::lround(from.x)), z = int(std::lround(from.z));
        int stepX = way.x < 0 ? -1 : 1, stepZ = way.z < 0 ? -1 : 1;
        while (x != std::lround(to.x) || z != std::lround(to.z)) {
            // The part of the way at which the line reaches the next border in x. From (0, 0) to
            // (2, 1) it is 0.25 against 0.5 in z, so x advances first, then z at 0.5, then x at
            // 0.75.
            float tillX = std::abs((float(x) + 0.5f * float(stepX) - from.x) / way.x); // infinite if x doesn't change
            float tillZ = std::abs((float(z) + 0.5f * float(stepZ) - from.z) / way.z);
            (tillX < tillZ ? x : z) += tillX < tillZ ? stepX : stepZ;
            if (!Free(x, z)) return true;
        }
        return false;
    }

    // The cost without walls: 3 columns and 1 row give 3414, two straight steps and a diagonal
    // one. Walls only lengthen a path, so this never exceeds the real cost.
    int EstimateCost(int from, int to) const override {
        int dx = std::abs(from % Width() - to % Width()), dz = std::abs(from / Width() - to / Width());
        return 1000 * std::max(dx, dz) + 414 * std::min(dx, dz);
    }
};
