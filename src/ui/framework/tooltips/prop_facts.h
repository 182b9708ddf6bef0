#pragma once
#include "core/game/instance_id.h"

// What tooltips show about a kind of object in a town. Everything is empty if the tables don't have that type or row.
struct PropFacts {
    std::string title, description;
    int width = 0, height = 0; // in cells; 0: not shown
    int fieldPoint = 0;

    static PropFacts Of(IdentifierType type, int refID);
};
