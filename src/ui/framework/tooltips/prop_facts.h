#pragma once
#include "core/game/instance_id.h"

// What tooltips tell of a kind of thing that stands in a town. All is empty for a kind or a row that the tables lack.
struct PropFacts {
    std::string title, description;
    int width = 0, height = 0; // in cells; 0: not worth telling
    int fieldPoint = 0;

    static PropFacts Of(IdentifierType type, int refID);
};
