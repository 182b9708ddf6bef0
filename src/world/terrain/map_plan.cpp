/*
 * Turns the lines of a map description into a lattice of points, and derives the town's cells from
 * it. The constructor lays out the lattice, then lets each line lower distances, raise land or
 * place things, and finally cuts the water into the result. Features combine by smallest distance
 * and greatest height, so their order in the file doesn't matter. CellAt, SurfaceAt and Files only
 * read the finished points.
 */
#include "world/terrain/map_plan.h"
#include "engine/animation/smoothing.h"
#include "engine/assets/presets.h"
#include "protocol/town.h"
#include "world/terrain/map_shape.h"
#include <algorithm>
#include <numbers>
#include <span>

// How steeply the land slopes down to the water: the height per cell.
static constexpr float BankSlope = 0.7f, BeachSlope = 0.15f;
// With BankSlope, the bed is reached 2 cells inside the river's edge: -0.9 - 2 * 0.7 = -2.3.
static constexpr float RiverBed = -2.3f;

// Mixes the arguments in unsigned arithmetic, where overflow wraps around and negative coordinates
// are well defined. The top 24 bits are kept because a float holds them exactly, so the result
// stays below 1.
float StableRandom(int x, int z, int purpose) {
    uint32_t bits = uint32_t(x) * 0x9E3779B1u + uint32_t(z) * 0x85EBCA77u + uint32_t(purpose) * 0xC2B2AE3Du;
    bits = (bits ^ bits >> 15) * 0x2C1B3C6Du;
    bits = (bits ^ bits >> 12) * 0x297A2D39u;
    return float((bits ^ bits >> 15) >> 8) / float(1 << 24);
}

// Returns -1 to 1, with a peak or hollow about every `size` cells.
static float HeightNoise(float x, float z, float size) {
    // Rounds down, not towards zero, so the pattern continues across 0: x = -3 with size 4 lies in
    // column -1, at 0.25 of its width.
    float column = std::floor(x / size), row = std::floor(z / size);
    auto alongRow = [&](int z) {
        // `size` also serves as the purpose, which gives the two sizes used for `patches`
        // different random values.
        return SmoothStep(
            StableRandom(int(column), z, int(size)), StableRandom(int(column) + 1, z, int(size)), x / size - column);
    };
    return 2 * SmoothStep(alongRow(int(row)), alongRow(int(row) + 1), z / size - row) - 1;
}

// Blends the distance to each feature too, so In and WaterDepth also work between lattice points.
MapPoint Lerp(const MapPoint& a, const MapPoint& b, float t) {
    MapPoint between{Lerp(a.position, b.position, t), Lerp(a.normal, b.normal, t), std::lerp(a.patches, b.patches, t)};
    for (size_t i = 0; i < a.distances.size(); ++i)
        between.distances[i] = a.distances[i] + (b.distances[i] - a.distances[i]) * t;
    return between;
}

// ---- reading

Ref<MapPlan> MapPlan::Read(const std::string& name) { return New<MapPlan>(ReadSettings("maps/" + name + ".txt")); }

MapPlan::MapPlan(std::vector<SettingsLine> entries) {
    // The size has to be known first, because the other lines write into the lattice that it
    // determines.
    if (entries.empty() || entries[0].name != "Size") throw std::runtime_error("a map must begin with its Size");
    int cells = 0;
    entries[0].Read("cells", cells);
    if (cells < 1 || cells > MapFiles::LongestSide || cells % 2 == 0)
        entries[0].Fail("cells must be an odd number up to 255");
    // An odd number puts cell 0 in the middle: 141 cells go from -70 to 70.
    lastCell = cells / 2;
    LayOutLattice();
    for (auto& line : std::span(entries).subspan(1)) {
        if (line.name == "Thing")
            AddThings(line);
        else
            AddFeature(line);
        line.CheckAllRead();
    }
    // Has to come last, as it needs the final distances and heights of all features.
    ShapeTheLand();
}

void MapPlan::LayOutLattice() {
    constexpr float evenRim = 6, growth = 1.16f, horizon = 250;
    std::vector<float> outwards;
    for (float at = 1, step = 1; at < horizon; at += step) {
        outwards.push_back(at);
        // Lines are 1 apart up to 6 cells beyond the map, then each step is 16% longer. With
        // lastCell 70, 76 is followed by 77.16 and about 78.51.
        if (at >= float(lastCell) + evenRim) step *= growth;
    }
    for (auto at = outwards.rbegin(); at != outwards.rend(); ++at) lines.push_back(-*at);
    // The mirrored lines around this 0 make the count odd and put 0 at index LatticeSize() / 2,
    // which LatticeIndexOf relies on.
    lines.push_back(0);
    lines.insert(lines.end(), outwards.begin(), outwards.end());

    points.reserve(lines.size() * lines.size());
    for (float z : lines)
        for (float x : lines) {
            // The weights add up to 1, which keeps `patches` within -1 to 1.
            MapPoint point{{x, 0, z}, {0, 1, 0}, 0.65f * HeightNoise(x, z, 9) + 0.35f * HeightNoise(x, z, 4)};
            point.distances.fill(MapPoint::Far);
            points.push_back(point);
        }
    underSolidThing.resize(points.size());
}

int MapPlan::LastLatticeLineUpTo(float coordinate) const {
    // Stops at the second to last line, so callers can use the next index too. Coordinates outside
    // the lattice get its outermost square.
    return std::clamp(int(std::ranges::upper_bound(lines, coordinate) - lines.begin()) - 1, 0, LatticeSize() - 2);
}

void MapPlan::AddFeature(SettingsLine& line) {
    MapFeature feature;
    // `Count` can be parsed as a name, but it is the number of features, not one of them.
    if (!Parse(line.name, feature) || feature == MapFeature::Count) line.Fail("unknown map feature");
    float wobble = 0, height = 0, slope = 4;
    READ_SETTINGS(line, wobble, height, slope)

    // Water shapes the land up to MapPoint::Far from its edge, other features only within `slope`.
    const bool isWater = feature == MapFeature::Sea || feature == MapFeature::River;
    // Wobble can bring a point closer by its full value. With slope 4 and wobble 1, a point 5
    // cells away may count as 4 away, so it must be visited.
    const float margin = (isWater ? MapPoint::Far : slope) + wobble;
    auto lay = [&](MapPoint& point, float distance) {
        float& known = point.distances[size_t(feature)];
        // Keeps the smallest distance when several shapes of a feature overlap, but not less than
        // -Far.
        known = std::clamp(distance, -MapPoint::Far, known);
        float raised = 0;
        // A hill rises inwards from its edge. With height 12 and slope 16, it is 6 high 8 cells
        // inside, where `patches` is 0.
        if (feature == MapFeature::Hill)
            raised = SmoothStep(0, height * (1 + 0.15f * point.patches), -distance / slope);
        // A terrace slopes outwards instead, so its inside is flat at exactly TerraceHeight.
        // CellAt depends on that.
        if (feature == MapFeature::Terrace) raised = SmoothStep(MapPoint::TerraceHeight, 0, distance / slope);
        point.position.y = std::max(point.position.y, raised);
    };
    for (const MapShape& shape : MapShape::Read(line)) {
        const int firstColumn = LastLatticeLineUpTo(shape.Min().x - margin),
                  lastColumn = LastLatticeLineUpTo(shape.Max().x + margin) + 1;
        const int firstRow = LastLatticeLineUpTo(shape.Min().y - margin),
                  lastRow = LastLatticeLineUpTo(shape.Max().y + margin) + 1;
        for (int row = firstRow; row <= lastRow; ++row)
            for (int column = firstColumn; column <= lastColumn; ++column) {
                MapPoint& point = points[size_t(row * LatticeSize() + column)];
                lay(point, shape.SignedDistanceTo({point.position.x, point.position.z}) + wobble * point.patches);
            }
    }
}

void MapPlan::AddThings(SettingsLine& line) {
    std::string model;
    float turn = 0, scale = 1, lift = 0, every = 1;
    bool solid = false, night = false;
    READ_SETTINGS(line, model, turn, scale, lift, every, solid, night)
    if (every <= 0) line.Fail("every must be greater than 0");
    // Places one thing and, if it is solid, blocks the nearest cell. Adding 0.5 before rounding
    // down does this: 2.6 becomes 3.1 and blocks cell 3. A thing without a model still blocks.
    auto add = [&](Vec2 at, float heading) {
        if (!model.empty()) things.push_back({model, at, turn + heading, scale, lift, solid, night});
        if (solid)
            underSolidThing[size_t(
                LastLatticeLineUpTo(at.y + 0.5f) * LatticeSize() + LastLatticeLineUpTo(at.x + 0.5f))] = true;
    };

    for (Vec2 at : MapShape::ReadPoints(line, "at")) add(at, 0);
    const auto way = MapShape::ReadWay(line);
    // The row starts half a gap in, and the rest of a gap carries over corners. With every=4 and a
    // first leg of 9, things stand at 2 and 6, then 1 into the next leg.
    float toNext = every / 2;
    for (size_t i = 1; i < way.size(); ++i) {
        Vec2 step = way[i] - way[i - 1];
        // Takes x before z, so 0 degrees faces along z and 90 along x.
        float heading = std::atan2(step.x, step.y) * 180 / std::numbers::pi_v<float>;
        for (; toNext <= Length(step); toNext += every) add(way[i - 1] + Normalized(step) * toNext, heading);
        // Stays above 0, so a repeated point in the way adds nothing and its zero step is never
        // normalized.
        toNext -= Length(step);
    }
}

// Water cuts into raised land: hills slope down towards it, and its banks continue down to its bed.
void MapPlan::ShapeTheLand() {
    for (MapPoint& point : points) {
        float toRiver = point.DistanceTo(MapFeature::River), toSea = point.DistanceTo(MapFeature::Sea);
        // The river's bed is flat, while the sea goes on sinking until its distance is cut off at
        // -Far.
        float bank = std::max(MapPoint::WaterLevel + BankSlope * toRiver, RiverBed);
        float lowest = std::min(bank, MapPoint::WaterLevel + BeachSlope * toSea);
        // Scales raised land from nothing at 1.5 cells from a river or 6 from the sea to its full
        // height at 13.5 or 14. Points without water nearby have the distance Far, 14, which must
        // give 1 here or hills and terraces would shrink everywhere.
        float valley = SmoothStep(0, 1, std::min((toRiver - 1.5f) / 12, (toSea - 6) / 8));
        point.position.y = lowest < 0 ? lowest : point.position.y * valley;
    }
    // A second pass, because a normal needs the final heights of its neighbours. The outermost
    // points lack some neighbours and keep the upright normal from LayOutLattice.
    for (int row = 1; row < LatticeSize() - 1; ++row)
        for (int column = 1; column < LatticeSize() - 1; ++column) {
            Vec3 alongX = Point(column + 1, row).position - Point(column - 1, row).position;
            Vec3 alongZ = Point(column, row + 1).position - Point(column, row - 1).position;
            // The order of the factors makes the normal point up: z cross x is y.
            points[size_t(row * LatticeSize() + column)].normal = Normalized(Cross(alongZ, alongX));
        }
}

// Interpolates between the corners of a triangle. Each square of the lattice consists of two triangles. Their common
// edge runs from the corner with the lowest x and highest z to the opposite corner.
MapPoint MapPlan::SurfaceAt(Vec2 at) const {
    const int column = LastLatticeLineUpTo(at.x), row = LastLatticeLineUpTo(at.y);
    const MapPoint &low = Point(column, row), &high = Point(column + 1, row + 1);
    float right = (at.x - low.position.x) / (high.position.x - low.position.x);
    float up = (at.y - low.position.z) / (high.position.z - low.position.z);
    bool inLowTriangle = right + up <= 1;
    // Goes from 0 at the triangle's own corner to 1 on the common edge. At right = up = 0.25 it is
    // 0.5 and `onDiagonal` is 0.5, so the low corner counts for half and the two others for a
    // quarter each.
    float fromCorner = inLowTriangle ? right + up : 2 - right - up;
    // Also prevents a division by zero in the next step.
    if (fromCorner <= 0) return inLowTriangle ? low : high;
    float onDiagonal = (inLowTriangle ? right : 1 - up) / fromCorner;
    return Lerp(
        inLowTriangle ? low : high, Lerp(Point(column, row + 1), Point(column + 1, row), onDiagonal), fromCorner);
}

// ---- cells

static MapFiles::Material MaterialAt(const MapPoint& point) {
    using enum MapFeature;
    // The order decides where features overlap: a bridge hides the water below it, and water hides
    // paving, roads and sand. Where river and sea meet, it is sea.
    if (point.In(Bridge)) return MapFiles::Concrete;
    if (point.WaterDepth() > 0) return point.In(River) && !point.In(Sea) ? MapFiles::River : MapFiles::Sea;
    if (point.In(Paving)) return MapFiles::Concrete;
    if (point.In(Road) || point.In(Rails)) return MapFiles::Ground;
    return point.In(Sand) ? MapFiles::Sand : MapFiles::Grass;
}

MapCell MapPlan::CellAt(int x, int z) const {
    using enum MapFeature;
    constexpr float topOfBank = 0.9f, lowestDryGround = MapPoint::WaterLevel + 0.1f, halfCell = 0.5f;
    if (std::max(std::abs(x), std::abs(z)) > lastCell) return {.obstacle = true};
    const int column = LatticeIndexOf(x), row = LatticeIndexOf(z);
    const MapPoint& point = Point(column, row);

    MapCell cell{MaterialAt(point)};
    // Returns early, so nothing can be dropped or built on a bridge, and things or rails there
    // don't block it.
    if (point.In(Bridge)) {
        cell.walkable = true;
        return cell;
    }
    // A river's bank is cut off by distance, because it is steep. At the sea the height decides,
    // which allows walking from about 0.67 cells away.
    bool isLand = point.position.y > lowestDryGround && point.DistanceTo(River) > topOfBank;
    bool isTaken =
        point.In(Rails) || point.In(Wood) || point.In(Hill) || underSolidThing[size_t(row * LatticeSize() + column)];
    cell.obstacle = isLand && isTaken;
    cell.walkable = isLand && !isTaken;
    // Leaves out the slopes to the water, which lie below 0.
    cell.droppable = cell.walkable && point.position.y >= 0;

    // The distance is measured from the cell's centre, so half a cell keeps these features from
    // reaching into it along an axis.
    bool isOpenGrass = std::ranges::all_of(std::array{Sand, Road, Paving, Flowers, Lawn, Rails, Wood, Bridge},
        [&](MapFeature feature) { return point.DistanceTo(feature) >= halfCell; });
    if (cell.walkable && point.In(Estate) && isOpenGrass && point.DistanceTo(River) > topOfBank + 2 * halfCell) {
        // Exact comparisons pick out flat ground, and cells on a slope get neither flag. A terrace
        // has to be far enough from water for ShapeTheLand to leave its height unchanged.
        cell.estate = point.position.y == 0;
        cell.estate2 = point.position.y == MapPoint::TerraceHeight;
    }
    return cell;
}

MapFiles MapPlan::Files() const {
    const int side = 2 * lastCell + 1;
    MapFiles files{New<CData::GridByteData>(), {}, {}, {}, {}};
    files.materials->Initialize(side, side);
    for (auto* bits : {&files.walkable, &files.estate, &files.estate2, &files.droppable}) {
        *bits = New<CData::GridBitData>();
        (*bits)->Initialize(side, side);
    }
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column) {
            // The grids count from 0, the cells from -lastCell: with 141 cells, column 0 is x =
            // -70.
            MapCell cell = CellAt(column - lastCell, row - lastCell);
            files.materials->Set(column, row, cell.material);
            files.walkable->Set(column, row, cell.walkable);
            files.estate->Set(column, row, cell.estate);
            files.estate2->Set(column, row, cell.estate2);
            files.droppable->Set(column, row, cell.droppable);
        }
    return files;
}
