// The lattice's triangles are cut along the edges of roads, sand and banks, so that these are crisp and nothing is
// drawn twice.
#include "world/terrain/terrain_surface.h"
#include "engine/animation/smoothing.h"
#include "engine/render/library.h"
#include "world/terrain/map_plan.h"
#include <map>
#include <span>

namespace TerrainCovers {
using enum MapFeature;
using Point = const MapPoint&;

// The values are indices into MaterialOfPart and the mesh's triangles, so both must keep this
// order. VertexOf takes WavesPart and everything after it for water.
enum Part : size_t { GrassPart, SoilPart, CobblesPart, WavesPart, FoamPart };
constexpr const char* MaterialOfPart[] = {"Grass", "Soil", "Cobbles", "Waves", "Foam"};

// A kind of ground or water, with the rule for where it lies. SurfaceBuilder evaluates both
// functions only at the corners of polygons, and values between them are interpolated.
struct Cover {
    Part part;
    float (*edge)(Point); // below 0: the cover lies here
    Color (*color)(Point);
};

// The share of the way from `from` to `to`, smoothed. `from` may be the larger one: with 3 and 0,
// a distance of 3 gives 0, 1.5 gives 0.5 and 0 gives 1.
static float Within(float value, float from, float to) { return SmoothStep(0, 1, (value - from) / (to - from)); }

static Color PatchyColor(Point p, uint32_t dark, uint32_t light) {
    return Lerp(Color::Of(dark), Color::Of(light), Within(p.patches, -0.8f, 0.8f));
}

static Color GrassColor(Point p) {
    // Each step paints over the ones before it, so the colours of great heights have to come last
    // to cover those of woods and meadows.
    Color color = PatchyColor(p, 0x7EC458, 0xAEDD6D);
    color = Lerp(color, Color::Of(0x6CB850), 0.7f * Within(p.DistanceTo(Flowers), 0.8f, -0.5f));
    // The slope of a terrace is darker.
    color = Lerp(color, Color::Of(0x62A84C), Within(p.DistanceTo(Terrace), 0, 1) * Within(p.DistanceTo(Terrace), 4, 2));
    color = Lerp(color, Color::Of(0xBCDD74), 0.6f * Within(p.DistanceTo(Sand), 3, 0));
    color = Lerp(color, PatchyColor(p, 0x55A04E, 0x6BB452), Within(p.DistanceTo(Wood), 1.5f, -2));
    color = Lerp(color, PatchyColor(p, 0x62AE58, 0x8EC866), Within(p.position.y, 3, 10));
    color = Lerp(color, PatchyColor(p, 0x8A9C98, 0xA8B2A8), Within(p.position.y, 20, 30));
    // The patches make the lower limit of the white uneven: it starts at a height of 42 where
    // `patches` is 0, but at 40 where it is 0.4.
    return Lerp(color, Color::Of(0xFFFFFF), Within(p.position.y + 5 * p.patches, 42, 48));
}

// The colour of sand, and of the soil of banks and beds, which turns into sand near a beach.
static Color ShoreColor(Point p) {
    float sand = Within(p.DistanceTo(Sand), 3, 0);
    Color dry = Lerp(Color::Of(0xD2B27C), PatchyColor(p, 0xF4DFA8, 0xFBECC0), sand);
    Color wet = Lerp(Color::Of(0xB0946A), Color::Of(0xE2C890), sand);
    // The ground already turns wet a little above the waterline, where the depth is still
    // negative.
    Color color = Lerp(dry, wet, Within(p.WaterDepth(), -0.4f, -0.05f));
    return Lerp(color, Color::Of(0x4C9CB4), Within(p.WaterDepth(), 0, 1.6f));
}

static Color WaterColor(Point p) {
    Color color = Lerp(Color::Of(0x8CF0F0), Color::Of(0x4FBDF5), Within(p.WaterDepth(), 0, 1.5f));
    // The opacity is 0.5 at the shore, 0.75 at a depth of 1.2 and 1 from a depth of 2, where the
    // ground below can't be seen any more.
    color.a = std::lerp(0.5f, 0.75f, Within(p.WaterDepth(), 0, 1.2f)) + 0.25f * Within(p.WaterDepth(), 1.4f, 2);
    return color;
}

// Used both for the edge of the waves and for the foam's colour, so that the two meet without a
// visible seam. It has to stay above 0, because FoamColor divides by it.
static float DepthBelowFoam(Point p) { return 0.16f + 0.06f * p.patches; }

// White at the land, turning into the water's colour where the waves begin.
static Color FoamColor(Point p) {
    const float outwards = Within(p.WaterDepth(), 0, DepthBelowFoam(p));
    return Lerp(Color{1, 1, 1, 0.45f + 0.3f * p.patches}, WaterColor(p), outwards);
}

// Each cover takes its part of the area that the covers before it have left.
constexpr Cover OfLand[] = {
    {SoilPart, [](Point p) { return p.DistanceTo(Sand); }, ShoreColor},
    {SoilPart, [](Point p) { return p.DistanceTo(River) - 0.85f - 0.2f * p.patches; }, ShoreColor},
    {SoilPart, [](Point p) { return p.DistanceTo(Sea) - 3; }, ShoreColor},
    {CobblesPart, [](Point p) { return p.DistanceTo(Paving) + 0.25f; },
        [](Point p) { return PatchyColor(p, 0xE8D9C0, 0xF3E8D4); }},
    {SoilPart, [](Point p) { return p.DistanceTo(Paving); }, [](Point) { return Color::Of(0xC4B8A6); }},
    {SoilPart, [](Point p) { return p.DistanceTo(Road) + 0.2f; },
        [](Point p) { return PatchyColor(p, 0xE2C48C, 0xEED5A2); }},
    {SoilPart, [](Point p) { return p.DistanceTo(Rails) + 0.3f; },
        [](Point p) { return PatchyColor(p, 0xB4ACA0, 0xC4BCB0); }},
    {GrassPart, [](Point p) { return p.DistanceTo(Road); }, [](Point) { return Color::Of(0xC2CC78); }},
    {GrassPart, [](Point) { return -1.f; }, GrassColor},
};

// The waves take everything deeper than the foam, and the foam takes the rest down to a depth of
// 0. What is left is dry and gets no water.
constexpr Cover OfWater[] = {
    {WavesPart, [](Point p) { return DepthBelowFoam(p) - p.WaterDepth(); }, WaterColor},
    {FoamPart, [](Point p) { return -p.WaterDepth(); }, FoamColor},
};
}

namespace {
using TerrainCovers::Cover;
using Polygon = std::vector<MapPoint>;

// Collects the triangles of one surface. Add offers a polygon to the covers in turn, CutOff splits
// it at each cover's edge, and VertexOf reuses vertices within the same cover.
class SurfaceBuilder {
public:
    SurfaceBuilder() {
        // One list of triangles for each material, at the same index.
        mesh->triangles.resize(std::size(TerrainCovers::MaterialOfPart));
        for (auto* name : TerrainCovers::MaterialOfPart) mesh->materials.push_back(Library::MaterialNamed(name));
    }

    // Takes a copy of the polygon, because CutOff leaves only the rest of it for the next cover.
    void Add(Polygon polygon, std::span<const Cover> covers) {
        for (const Cover& cover : covers) {
            // Only the corners are tested, so a cover that passes between them without reaching
            // one isn't drawn. Once nothing is left of the polygon, this skips the remaining
            // covers.
            if (std::ranges::none_of(polygon, [&](auto& point) { return cover.edge(point) < 0; })) continue;
            Polygon covered = CutOff(polygon, cover);
            // Makes a fan around the first corner: five corners become three triangles. Fewer than
            // three corners add nothing.
            for (size_t i = 2; i < covered.size(); ++i)
                for (size_t corner : {size_t(0), i - 1, i})
                    mesh->triangles[cover.part].push_back(VertexOf(covered[corner], cover));
        }
    }

    const Ref<Mesh> mesh = New<Mesh>();

private:
    // Cuts off the part of the polygon that the cover lies on, and returns it.
    static Polygon CutOff(Polygon& polygon, const Cover& cover) {
        // If the corners A, B and C have the edge values -1, 3 and 1, the cuts are a quarter of
        // the way from A to B and halfway from A to C. The covered part is then a triangle at A,
        // and the rest has four corners.
        Polygon covered, rest;
        for (size_t i = 0; i < polygon.size(); ++i) {
            const MapPoint &from = polygon[i], &to = polygon[(i + 1) % polygon.size()];
            float here = cover.edge(from), there = cover.edge(to);
            (here < 0 ? covered : rest).push_back(from);
            // Past this line one value is below 0 and the other isn't, so the divisions can't be
            // by 0.
            if ((here < 0) == (there < 0)) continue;
            // Always calculated from the inside, so that the neighbouring polygon gets exactly the same point.
            MapPoint onEdge = here < 0 ? Lerp(from, to, here / (here - there)) : Lerp(to, from, there / (there - here));
            // Both parts get the new point, so there is neither a gap nor an overlap between them.
            covered.push_back(onEdge);
            rest.push_back(onEdge);
        }
        // Only after the loop, which still refers to the old corners.
        polygon = std::move(rest);
        return covered;
    }

    uint32_t VertexOf(const MapPoint& point, const Cover& cover) {
        constexpr float cellsPerPicture = 4;
        constexpr Vec3 up{0, 1, 0};
        auto [x, y, z] = point.position;
        // The cover is part of the key because two covers have different colours at the same
        // point, which keeps their edge crisp. The positions must match exactly. The new index is
        // the current number of vertices, so each new entry has to add exactly one vertex, normal,
        // uv and colour below.
        auto [known, isNew] = vertices.try_emplace({&cover, x, z}, uint32_t(mesh->vertices.size()));
        if (!isNew) return known->second;
        bool isWater = cover.part >= TerrainCovers::WavesPart;
        mesh->vertices.push_back({x, isWater ? MapPoint::WaterLevel : y, z});
        mesh->normals.push_back(isWater ? up : Normalized(point.normal + up)); // otherwise sunny banks would glare
        // Calculated from the position in the world, so the picture continues from one patch to
        // the next.
        mesh->uv.push_back(Vec2{x, z} / cellsPerPicture);
        mesh->colors.push_back(cover.color(point));
        return known->second;
    }

    std::map<std::tuple<const Cover*, float, float>, uint32_t> vertices;
};
}

// The limits of `squares` are inclusive, and the points one step beyond them are read too.
Ref<Mesh> TerrainSurface(const MapPlan& plan, GridRect squares) {
    SurfaceBuilder builder;
    for (int row = squares.yMin; row <= squares.yMax; ++row)
        for (int column = squares.xMin; column <= squares.xMax; ++column) {
            // Both triangles share the diagonal from `up` to `right`. AddQuad in the colliders
            // divides a square in the same way, so sloping land has the same shape for rays as on
            // the screen.
            const MapPoint &right = plan.Point(column + 1, row), &up = plan.Point(column, row + 1);
            for (const Polygon& triangle :
                {Polygon{plan.Point(column, row), up, right}, Polygon{up, plan.Point(column + 1, row + 1), right}}) {
                // Land and water each start from the whole triangle, so the ground is also drawn
                // below the water.
                builder.Add(triangle, TerrainCovers::OfLand);
                builder.Add(triangle, TerrainCovers::OfWater);
            }
        }
    builder.mesh->Apply();
    return builder.mesh;
}
