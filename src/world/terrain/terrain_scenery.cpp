/*
 * Places the plants and things of one part of a map. Within goes through the species in All and
 * lets ScatterPlants try one plant in each square of that species' own grid, then adds the things
 * that the plan lists. SceneryOf makes the model's placement and bounds for both. The random
 * numbers depend only on the square, the species and their purpose, so a plant doesn't change with
 * the area that is asked for.
 */
#include "world/terrain/terrain_scenery.h"
#include "engine/render/library.h"
#include "world/terrain/map_plan.h"

namespace TerrainPlants {
using enum MapFeature;
using Point = const MapPoint&;

// A species that grows wild, with at most one plant in each square of `spacing` cells.
struct Species {
    // Compared with a random number, so it needs no limits: at 0 or less nothing grows.
    float (*chance)(Point);
    TerrainScenery::Kind kind;
    float spacing;
    Vec2 scales; // minimum and maximum
    // A name that is repeated is chosen more often.
    std::vector<const char*> models;
};

static bool IsBareLand(Point p) {
    return p.DistanceTo(River) > 1.2f && p.DistanceTo(Sea) > 4 &&
           std::min({p.DistanceTo(Road), p.DistanceTo(Paving), p.DistanceTo(Rails), p.DistanceTo(Bridge)}) > 0.3f;
}

static bool IsMeadow(Point p) { return IsBareLand(p) && p.DistanceTo(Sand) > 0.3f; }

// Distances are negative inside a feature, so a point 2 cells inside a wood is deeper than 0.8.
static bool IsInWoods(Point p, float deeperThan) { return p.DistanceTo(Wood) < -deeperThan && IsMeadow(p); }

// 1: pines grow here; 0: broadleaved trees. They never mix, because otherwise one would grow inside the other.
static float PineShare(Point p) { return 0.35f + 1.5f * p.patches + p.position.y / 12 > 0.5f ? 1 : 0; }

// ---- how likely each species is at a point

static float Broadleaves(Point p) { return IsInWoods(p, 0.8f) ? 1 - PineShare(p) : 0; }

// The counterpart of Broadleaves. Where `patches` is 0, PineShare compares 0.35 + height / 12 with
// 0.5, so pines take over above a height of 1.8.
static float Pines(Point p) { return IsInWoods(p, 0.8f) ? PineShare(p) : 0; }

// A belt along the wood's edge. It overlaps the trees, which start at a depth of 0.8: at 0.5 there
// are only bushes, at 1 both, and at 2 only trees.
static float Undergrowth(Point p) { return IsInWoods(p, 0.1f) && !IsInWoods(p, 1.3f) ? 0.8f : 0; }

static float HillTrees(Point p) {
    constexpr float treeLine = 22;
    return p.In(Hill) && !p.In(Wood) && IsMeadow(p) && p.position.y < treeLine ? 0.3f + p.patches : 0;
}

// Woods on sand. The other trees can't grow there, because IsMeadow excludes sand.
static float Palms(Point p) { return p.In(Wood) && p.In(Sand) && IsBareLand(p) ? 0.8f : 0; }

static float Reeds(Point p) {
    // From 0.25 inside the river to 0.65 outside it.
    bool atWaterline = std::abs(p.DistanceTo(River) - 0.2f) < 0.45f;
    bool underBridge = std::min(p.DistanceTo(Bridge), p.DistanceTo(Rails)) < 1.5f;
    return atWaterline && !underBridge && p.DistanceTo(Sand) > 1 ? 0.2f + p.patches : 0;
}

static float Lilies(Point p) {
    // From 0.8 to 1.8 inside the river, so lilies never meet the reeds at its edge.
    bool inShallows = std::abs(p.DistanceTo(River) + 1.3f) < 0.5f;
    return inShallows && p.DistanceTo(Sand) > 3 ? -p.patches : 0;
}

static float BedFlowers(Point p) { return p.DistanceTo(Flowers) < -0.15f && IsMeadow(p) ? 0.85f : 0; }

static float Tufts(Point p) { return IsMeadow(p) && !p.In(Wood) && !p.In(Hill) ? 0.2f - 0.45f * p.patches : 0; }

static float BeachStones(Point p) { return p.In(Sand) && p.WaterDepth() < 0 ? 0.3f : 0; }

using enum TerrainScenery::Kind;
// The order matters: a species' position in the list is its seed, so inserting or moving one
// rearranges the plants of others. The spacing also decides in Within how far beyond the map a
// species grows.
static const Species All[] = {
    {Broadleaves, Tree, 3, {1.1f, 1.6f}, {"Oak", "Oak", "Oak", "Oak", "Birch", "Birch", "Maple", "Blossom"}},
    {Pines, Tree, 2.7f, {1.2f, 1.9f}, {"Pine"}},
    {HillTrees, Tree, 7, {1.8f, 2.8f}, {"Pine", "Pine", "Oak"}},
    {Palms, Tree, 2.2f, {0.9f, 1.4f}, {"Palm", "Palm", "Rock"}},
    {Undergrowth, Tree, 1.3f, {0.8f, 1.3f}, {"Bush", "Bush", "Bush", "Bush", "Berry Bush", "Rock"}},
    {Reeds, Grass, 1.1f, {0.8f, 1.3f}, {"Reeds", "Reeds", "Pebbles"}},
    {Lilies, Grass, 2, {0.8f, 1.3f}, {"Lily Pads"}},
    {BedFlowers, Grass, 0.6f, {0.9f, 1.3f}, {"Daisies", "Poppies", "Bluebells", "Buttercups"}},
    {Tufts, Grass, 1.5f, {0.7f, 1.1f}, {"Tuft", "Tuft", "Tuft", "Tuft", "Tuft", "Daisies", "Buttercups"}},
    {BeachStones, Grass, 4, {0.5f, 0.9f}, {"Pebbles"}},
};
}

static TerrainScenery SceneryOf(std::string_view model, Vec3 at, float heading, float scale) {
    TerrainScenery scenery;
    Loader none;
    ReadField(scenery.mesh, model, none);
    scenery.place = {Turned({scale, 0, 0}, heading), {0, scale, 0}, Turned({0, 0, scale}, heading), at};
    // Both are in world space and start out equal. Within replaces the obstacle of a light.
    scenery.bounds = scenery.obstacle = scenery.place * scenery.mesh->LocalBounds();
    return scenery;
}

static void ScatterPlants(const MapPlan& plan, gfx::Rect area, const TerrainPlants::Species& species, int seed,
    std::vector<TerrainScenery>& all) {
    enum Purpose { AlongX, AlongZ, Grows, Model, Heading, Scale, Shade, Purposes };
    auto squareOf = [&](float coordinate) { return int(std::floor(coordinate / species.spacing)); };
    for (int row = squareOf(area.y); row <= squareOf(area.y + area.h); ++row)
        for (int column = squareOf(area.x); column <= squareOf(area.x + area.w); ++column) {
            // Gives each species and purpose a number of its own: seed 1 uses 7 to 13, seed 2 uses
            // 14 to 20. Another purpose would change these numbers, and with them the plants of
            // all maps.
            auto chance = [&](Purpose purpose) { return StableRandom(column, row, seed * Purposes + purpose); };
            auto inSquare = [&](int square, Purpose axis) {
                // Using only 0.8 of the square keeps neighbours apart. With a spacing of 3, square
                // 2 has its plant between 6 and 8.4, and the next square starts at 9.
                return (float(square) + 0.8f * chance(axis)) * species.spacing;
            };
            Vec2 at{inSquare(column, AlongX), inSquare(row, AlongZ)};
            // A square on the border of two areas is tried for both, and its point decides which
            // one gets the plant.
            if (!area.Has(at.x, at.y)) continue;
            MapPoint point = plan.SurfaceAt(at);
            if (chance(Grows) >= species.chance(point)) continue;

            // Only after the species has judged the point at its real height. Plants in the water
            // are lifted to its surface.
            point.position.y = std::max(point.position.y, MapPoint::WaterLevel);
            auto& plant = all.emplace_back(
                SceneryOf(species.models[size_t(chance(Model) * float(species.models.size()))], point.position,
                    360 * chance(Heading), std::lerp(species.scales.x, species.scales.y, chance(Scale))));
            plant.tint = Lerp(Color{0.88f, 0.94f, 0.96f}, Color{1.06f, 1.03f, 0.96f}, chance(Shade));
            plant.kind = species.kind;
        }
}

std::vector<TerrainScenery> TerrainScenery::Within(const MapPlan& plan, gfx::Rect area) {
    constexpr float rimWithSmallPlants = 8, rimWithTrees = 75; // cells beyond the map
    std::vector<TerrainScenery> all;
    int seed = 0;
    for (auto& species : TerrainPlants::All) {
        float reach = float(plan.LastCell()) + (species.spacing < 2.5f ? rimWithSmallPlants : rimWithTrees);
        gfx::Rect sown = area.Intersection({-reach, -reach, 2 * reach, 2 * reach});
        // Counts species that are skipped here too, so that each has the same seed in every area.
        ++seed;
        if (sown.w > 0 && sown.h > 0) ScatterPlants(plan, sown, species, seed, all);
    }
    for (const MapThing& thing : plan.Things()) {
        if (!area.Has(thing.at.x, thing.at.y)) continue;
        MapPoint point = plan.SurfaceAt(thing.at);
        bool onEmbankment = point.In(MapFeature::Rails) && point.position.y < 0;
        float height = onEmbankment ? 0 : std::max(point.position.y, MapPoint::WaterLevel);
        all.push_back(SceneryOf(thing.model, {thing.at.x, height + thing.lift, thing.at.y}, thing.turn, thing.scale));
        if (!thing.night) continue;
        // The origins must be exactly equal, including the lift, and the lamp must come before its
        // light in the plan. The search always succeeds, because the light itself is already in
        // the list. With the lamp's obstacle, Terrain fades both alike.
        all.back().kind = Shine;
        // The light belongs to the first thing at the same place, its lamp. If there is none, it is its own obstacle.
        auto originOf = [](const TerrainScenery& one) { return one.place.origin; };
        all.back().obstacle = std::ranges::find(all, originOf(all.back()), originOf)->bounds;
    }
    return all;
}
