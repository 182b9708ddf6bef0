// A town's map, as described by a file in assets/maps/. The shipped cells, the colliders and the graphics are all
// generated from this plan, so they always match. After the size, each line places a feature in a shape:
//   Size     cells=141                        along each side, odd, around 0, 0
//   River    way=23,-14,23,12,26,36 width=6   a smooth line along points x,z; `straight`: with corners
//   Paving   box=-42,-10,-6,0 round=2         from x to x, from z to z
//   Wood     oval=0,6,4,3 wobble=1            its centre and radii; wobble: how much its edge may vary
//   Hill     oval=0,-90,40,20 height=12 slope=16       slope: within how many cells it rises
//   Thing    model=Lamp at=-20,1,-30,1 solid  a model at each point; solid: blocks its cell; turn= scale= lift=
//   Thing    model=Rails way=-64,-28,64,-28 every=4    or a row of them, each facing along the line
// A Thing with `night` shines as brightly as the lamps do. One without a model only blocks its cells.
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
    Sand, Road, Paving,        // walkable
    Flowers, Lawn,             // grass that can't be built on
    Rails, Wood, Hill,         // obstacles
    Terrace,                   // higher ground, with a slope around it
    Bridge,                    // walkable, whatever else is there; its model is in the ground's template
    Estate,                    // things can be built wherever it is flat, open grass
    Count)
// clang-format on

// The map at one point.
struct MapPoint {
    static constexpr float WaterLevel = -0.9f, TerraceHeight = 2;
    static constexpr float Far = 14; // distances are only calculated up to this value

    Vec3 position; // the point on the ground, even under water
    Vec3 normal;
    float patches = 0; // -1 to 1, changing within a few cells; makes meadows and edges uneven
    std::array<float, size_t(MapFeature::Count)> distances{};

    float DistanceTo(MapFeature feature) const { return distances[size_t(feature)]; } // below 0: the point is inside
    bool In(MapFeature feature) const { return DistanceTo(feature) < 0; }
    float WaterDepth() const { return WaterLevel - position.y; } // below 0: dry
    friend MapPoint Lerp(const MapPoint& a, const MapPoint& b, float t);
};

// A model that the plan places on the map.
struct MapThing {
    std::string model;
    Vec2 at;
    float turn = 0, scale = 1, lift = 0;
    bool solid = false, night = false;
};

// The properties of one of the town's cells. They depend on the point at its centre.
struct MapCell {
    MapFiles::Material material = MapFiles::Grass;
    bool walkable = false, droppable = false, estate = false, estate2 = false;
    bool obstacle = false; // not walkable, for a reason other than water or its bank
};

class MapPlan final : public Obj {
public:
    explicit MapPlan(std::vector<SettingsLine> entries); // throws an error that names the faulty line
    static Ref<MapPlan> Read(const std::string& name);   // takes a name such as "Map01"

    int LastCell() const { return lastCell; } // cells go from -LastCell() to LastCell() along both axes
    MapCell CellAt(int x, int z) const;       // outside the map: an obstacle
    MapFiles Files() const;

    // The points form a square lattice, with one point on each cell. From the map's edge to the horizon, they are
    // farther and farther apart.
    int LatticeSize() const { return int(lines.size()); }
    int LatticeIndexOf(int coordinate) const { return coordinate + LatticeSize() / 2; } // takes a cell's coordinate
    const MapPoint& Point(int column, int row) const { return points[size_t(row * LatticeSize() + column)]; }
    MapPoint SurfaceAt(Vec2 at) const; // interpolated between the points of the lattice

    const std::vector<MapThing>& Things() const { return things; }

private:
    void LayOutLattice();
    void AddFeature(SettingsLine& line);
    void AddThings(SettingsLine& line);
    void ShapeTheLand();
    int LastLatticeLineUpTo(float coordinate) const; // index of the last line that isn't beyond `coordinate`

    int lastCell = 0;
    std::vector<float> lines; // the lattice's coordinates, the same along x and z
    std::vector<MapPoint> points;
    std::vector<MapThing> things;
    std::vector<bool> underSolidThing; // in the order of `points`
};

// Returns a number from 0 to 1 that looks random, but is always the same for the same arguments.
float StableRandom(int x, int z, int purpose);
