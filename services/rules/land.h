// Where things stand in a town: where players put them, and where the service does when it sets a town up.
#pragma once
#include "services/rules/rule.h"
#include <span>

namespace Rules {
constexpr int MainTownRef = 1;

// ---- what players place
void NeedOpenArea(int townRef); // one of their own town
// To the area, the place and the direction that the request names, or to those of them that it has.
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
// Where the street and the square have room for letters, parcels, roses and gifts, without being in anybody's way.
std::span<const GridCell> StreetPlaces();
// One of them in Town() on which nothing lies. Null: none is free, and what was to come waits for a later time.
Ref<GrPos> FreeStreetPlace();

// ---- the towns that the service sets up

// The things of that kind that every town begins with, from the table Preset.
std::vector<Ref<Blueprint::Preset>> Presets(Blueprint::PresetType type);

// The quarters of a grown town. land.cpp has their lots.
enum class District {
    Fields,     // plots, edge to edge, behind those of a new player
    Orchard,    // trees
    Pasture,    // ranches
    Workshops,  // factories
    HighStreet, // shops and other buildings
    Green,      // facilities and other single things
    Park,       // decorations; its first lot is 16 x 10 cells, for those that are laid out together
};

// The building land of the player's main town, handed out piece by piece with a path between the pieces. Sites that lie
// on a lot are opened with its first piece. What finds no room in its district goes behind the railroad.
class Land {
public:
    // Gives the middle of the piece; of an even side, the cell after the middle. A fault when no room is left.
    Ref<GrPos> Take(int width, int height, District district = District::Green);
    Ref<GrPos> Take(Ref<GrSize> area, District district = District::Green);

    struct Lot {
        int xMin, xMax, yMin, yMax;
        std::vector<int> sites = {}; // rows of the table FieldSlot
    };
    static std::vector<Lot> LotsOf(District district); // in the order in which they are filled

private:
    Ref<GrRect> FindRoom(const Lot& lot, int width, int height, int path) const; // null: there is none
    bool IsFree(const GrRect& piece, int path) const;

    std::vector<Ref<GrRect>> taken_;
};
}
