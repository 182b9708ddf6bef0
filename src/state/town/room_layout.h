#pragma once
#include "protocol/names.h"
#include <algorithm>
#include <cmath>
#include <vector>

// The slots of a house's room, numbered in the same way by the client and the server. The room is a square with an odd
// number of cells on each side, and cell (0, 0) is in its middle. Slot n is entry n - 1 in its list.
//   floor        row by row from the back, each from the left (+x)
//   walls        along the left wall to the back, across, and along the right wall to the front
//   partitions   those that run across the room, then those that run along it
struct RoomLayout {
    using Direction = Blueprint::Direction;
    struct Slot {
        int x = 0; // x and y: the slot's cell
        int y = 0;
        // For a partition, the side of the cell that it is on. For a wall, the direction from the wall into the room.
        Direction facing = Direction::South;
        bool operator==(const Slot&) const = default;
    };
    using Slots = std::vector<Slot>;

    template<class HouseRow> static RoomLayout Of(const HouseRow& house) {
        return {int(std::lround(std::sqrt(house.LinoleumSlotCount))) / 2};
    }
    static int NumberOf(const Slots& slots, Slot wanted) { // 0: there is no such slot
        auto found = std::ranges::find(slots, wanted);
        return found == slots.end() ? 0 : int(found - slots.begin()) + 1;
    }

    int lastCell = 0; // cells go from -lastCell to lastCell along both axes

    bool Contains(int x, int y) const { return std::abs(x) <= lastCell && std::abs(y) <= lastCell; }
    int ClampToRoom(int coordinate) const { return std::clamp(coordinate, -lastCell, lastCell); }

    Slots Floor() const {
        Slots slots;
        for (int y = -lastCell; y <= lastCell; ++y)
            for (int x = lastCell; x >= -lastCell; --x) slots.push_back({x, y});
        return slots;
    }

    Slots Walls() const {
        Slots slots;
        for (int y = lastCell; y >= -lastCell; --y) slots.push_back({lastCell, y, Direction::East});
        for (int x = lastCell; x >= -lastCell; --x) slots.push_back({x, -lastCell, Direction::South});
        for (int y = -lastCell; y <= lastCell; ++y) slots.push_back({-lastCell, y, Direction::West});
        return slots;
    }

    Slots Partitions() const {
        Slots slots;
        for (auto cell : Floor())
            if (cell.y < lastCell) slots.push_back({cell.x, cell.y, Direction::South});
        for (auto cell : Floor())
            if (cell.x > -lastCell) slots.push_back({cell.x, cell.y, Direction::East});
        return slots;
    }
};
