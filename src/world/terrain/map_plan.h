// A town's map as it is drawn in assets/maps/. The cells that are shipped, the colliders and the picture are all made
// of this, so they cannot disagree. A line lays a feature down in a shape; their order does not matter:
//   Size     cells=141                        along each side, odd, around 0, 0
//   River    way=23,-14,23,12,26,36 width=6   a smooth line through points x,z; `straight`: with corners
//   Paving   box=-42,-10,-6,0 round=2         from x to x, from z to z
//   Wood     oval=0,6,4,3 wobble=1            its middle and its radii; wobble: how far its edge may stray
//   Hill     oval=0,-90,40,20 height=12 slope=16       slope: within how many cells it rises
//   Thing    model=Lamp at=-20,1,-30,1 solid  a model at each point; solid: its cell is in the way; turn= scale= lift=
//   Thing    model=Rails way=-64,-28,64,-28 every=4    or a row of them, each looking along the way
// A Thing with `night` shines as brightly as the lamps do; one without a model only takes its cells.
#pragma once
#include "engine/math/vec2.h"
#include "engine/math/vec3.h"
#include "engine/object/enum_type.h"
#include "world/grid/map_files.h"
#include <array>
#include <vector>

class SettingsLine;

// clang-format off
NAMED_ENUM(MapFeature,
    Sea, River,                // water; the land slopes down to it
    Sand, Road, Paving,        // walked on
    Flowers, Lawn,             // grass that is never built on
    Rails, Wood, Hill,         // in the way
    Terrace,                   // higher ground, with a slope around it
    Bridge,                    // walked on whatever else is there; the ground's template has its model
    Estate,                    // built on wherever it is flat, open grass
    Count)
// clang-format on

// The map at one place.
struct MapPoint {
    static constexpr float WaterLevel = -0.9f, TerraceHeight = 2;
    static constexpr float Far = 14; // distances are known up to this

    Vec3 position; // of the ground, also under water
    Vec3 normal;
    float patches = 0; // from -1 to 1, changing within a few cells: what makes meadows and edges uneven
    std::array<float, size_t(MapFeature::Count)> distances{};

    float To(MapFeature feature) const { return distances[size_t(feature)]; } // below 0: within it
    bool In(MapFeature feature) const { return To(feature) < 0; }
    float WaterDepth() const { return WaterLevel - position.y; } // below 0: dry
    friend MapPoint Lerp(const MapPoint& a, const MapPoint& b, float t);
};

// A model that the plan puts somewhere.
struct MapThing {
    std::string model;
    Vec2 at;
    float turn = 0, scale = 1, lift = 0;
    bool solid = false, night = false;
};

// What a cell of the town is, by the point at its middle.
struct MapCell {
    MapFiles::Material material = MapFiles::Grass;
    bool walkable = false, droppable = false, estate = false, estate2 = false;
    bool obstacle = false; // not walkable for another reason than water or its bank
};

class MapPlan final : public Obj {
public:
    explicit MapPlan(std::vector<SettingsLine> entries); // throws with the line that is wrong
    static Ref<MapPlan> Read(const std::string& name);   // "Map01"

    int Reach() const { return reach; } // cells go from -Reach to Reach along both axes
    MapCell CellAt(int x, int z) const; // beyond them an obstacle
    MapFiles Files() const;

    // The points stand in a square lattice: one on each cell, and ever wider apart from there to the horizon.
    int LatticeSize() const { return int(lines.size()); }
    int LatticeIndexOf(int coordinate) const { return coordinate + LatticeSize() / 2; } // of a cell
    const MapPoint& Point(int column, int row) const { return points[size_t(row * LatticeSize() + column)]; }
    MapPoint PointAt(Vec2 at) const; // on the surface between them

    const std::vector<MapThing>& Things() const { return things; }

private:
    void LayOutLattice();
    void AddFeature(SettingsLine& line);
    void AddThings(SettingsLine& line);
    void ShapeTheLand();
    int LineAt(float coordinate) const; // the last one that is not beyond it

    int reach = 0;
    std::vector<float> lines; // the lattice's coordinates, the same along x and z
    std::vector<MapPoint> points;
    std::vector<MapThing> things;
    std::vector<bool> underSolidThing; // as the points
};

// A number from 0 to 1 that looks like chance, and is the same for the same three numbers in every run.
float FixedChance(int x, int z, int purpose);
