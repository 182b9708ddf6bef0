#pragma once
#include "protocol/names.h"
#include <algorithm>
#include <cmath>
#include <vector>

// The slots of a house's room, as client and service number them. The room is a square with an odd number of cells on
// each side, and cell (0, 0) is in its middle. Slot n is entry n - 1 in its list.
//   floor        row by row from the back, each from the left (+x)
//   walls        along the left wall to the back, across, and along the right wall to the front
//   partitions   those that run across the room, then those that run along it
struct RoomLayout {
    using Direction = Blueprint::Direction;
    struct Slot {
        int x = 0; // its cell
        int y = 0;
        // A wall is behind its cell and faces into the room. A partition is on this side of its cell.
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

    int reach = 0; // from the middle to the outermost cells

    bool Contains(int x, int y) const { return std::abs(x) <= reach && std::abs(y) <= reach; }
    int Inside(int coordinate) const { return std::clamp(coordinate, -reach, reach); }

    Slots Floor() const {
        Slots slots;
        for (int y = -reach; y <= reach; ++y)
            for (int x = reach; x >= -reach; --x) slots.push_back({x, y});
        return slots;
    }

    Slots Walls() const {
        Slots slots;
        for (int y = reach; y >= -reach; --y) slots.push_back({reach, y, Direction::East});
        for (int x = reach; x >= -reach; --x) slots.push_back({x, -reach, Direction::South});
        for (int y = -reach; y <= reach; ++y) slots.push_back({-reach, y, Direction::West});
        return slots;
    }

    Slots Partitions() const {
        Slots slots;
        for (auto cell : Floor())
            if (cell.y < reach) slots.push_back({cell.x, cell.y, Direction::South});
        for (auto cell : Floor())
            if (cell.x > -reach) slots.push_back({cell.x, cell.y, Direction::East});
        return slots;
    }
};
