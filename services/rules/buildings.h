// What the rules of all kinds of buildings share.
#pragma once
#include "services/rules/player.h"

namespace Rules {
// The highest row that the player's level allows; null when there is none.
template<class R> Ref<R> BestRow() {
    Ref<R> best;
    for (auto [id, row] : Table<R>())
        if (row->LevLimit <= MyLevel()) best = row;
    return best;
}

// To the area, place and direction that the request names.
template<class Building, class Request> void MoveBuilding(Building& building, const Request& req) {
    if (!std::ranges::count(MyTown().TownRefList, req.TownRef)) throw Refusal{{"NotAddedTownRef"}};
    building.TownRef = req.TownRef;
    building.Pos = req.Pos;
    building.Direction = req.Direction;
}
}
