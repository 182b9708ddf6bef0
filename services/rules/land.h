// Where objects stand in a town: those that players place, and those that the service places when it sets up a town.
#pragma once
#include "services/rules/rule.h"
#include <span>

namespace Rules {
constexpr int MainTownRef = 1;

// ---- what players place
void NeedOpenArea(int townRef); // refuses unless the player has opened this area of their own town
// Sets the area, position and direction of `thing` to those in the request. Keeps any that the request lacks.
template<class Thing, class Request> void Place(Thing& thing, const Request& req) {
    if constexpr (requires { req.TownRef; }) {
        NeedOpenArea(req.TownRef);
        thing.TownRef = req.TownRef;
    }
    thing.Pos = req.Pos;
    if constexpr (requires { req.Direction; }) thing.Direction = req.Direction;
}

// ---- what others leave for a player

struct GridCell {
    int x, y;
};
// Returns the cells on the street and the square where letters, parcels, roses and gifts can lie out of the way.
std::span<const GridCell> PlacesOnStreet();
// Returns one of the PlacesOnStreet() where nothing lies in Town(). Null: none is free, so the sender must
// try again later.
Ref<GrPos> FindFreePlaceOnStreet();

// ---- the towns that the service sets up

// Returns the rows of the Preset table for the objects of this type that every town begins with.
std::vector<Ref<Blueprint::Preset>> Presets(Blueprint::PresetType type);

// The quarters of a grown town. land.cpp has their lots.
enum class District {
    Fields,     // plots, edge to edge, south of those of a new player
    Orchard,    // trees
    Pasture,    // ranches
    Workshops,  // factories
    HighStreet, // shops and other buildings
    Green,      // facilities and other single objects
    Park,       // decorations; its first lot is 16 x 10 cells, for decorations that belong together
};

// The building land of the player's main town. Take allocates it piece by piece, with a path between the pieces except
// in the Fields. The first piece on a lot opens the sites that lie there. If a district is full, its next piece goes
// behind the railroad.
class LandAllocator {
public:
    // Returns the middle cell of the piece, or the cell after the middle if a side is even. Throws if no room is left.
    Ref<GrPos> Take(int width, int height, District district = District::Green);
    Ref<GrPos> Take(Ref<GrSize> area, District district = District::Green);

    struct Lot {
        int xMin, xMax, yMin, yMax;
        std::vector<int> sites = {}; // rows of the FieldSlot table
    };
    static std::vector<Lot> LotsOf(District district); // in the order in which they are filled

private:
    Ref<GrRect> FindSpace(const Lot& lot, int width, int height, int path) const; // null: there is none
    bool IsFree(const GrRect& piece, int path) const;

    std::vector<Ref<GrRect>> taken_;
};
}
