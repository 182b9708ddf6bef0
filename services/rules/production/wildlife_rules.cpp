// The wild animals of a town. The client chooses their positions, and hides them if the owner's level is too low.
#include "protocol/ranch.h"
#include "protocol/town.h"
#include "services/rules/player.h"

namespace Rules {
ON(NewPlayer) {
    auto& town = MyTown();
    for (auto [id, kind] : Table<Blueprint::Animal>())
        Add(town.AnimalList, Make<Animal>(NextNo(town.AnimalList, &Animal::AnimalNo), id, JustNow()));
}
}
