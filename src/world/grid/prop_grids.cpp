/*
 * Reads the footprints of models and converts between three kinds of position: the column and row
 * in the drawing, the cell counted from the footprint's middle, and the point in the model or the
 * world. PropGrids works in whole cells. PropSubGrids doubles distances to count in half cells,
 * and halves them again for its results.
 */
#include "world/grid/prop_grids.h"
#include "engine/object/component_type.h"
#include <algorithm>

COMPONENT(PropGrids, Component, (cells, offset, gridOccupant))
COMPONENT(PropSubGrids, Component, (cells, offset, gridOccupant))

template<class Flags>
static Flags ReadFlags(std::string_view list, std::initializer_list<std::pair<std::string_view, Flags>> known) {
    // An empty list gives None. The order of names doesn't matter, and an unknown name throws
    // instead of being skipped.
    Flags all = Flags::None;
    while (!list.empty()) {
        std::string_view name = Loader::Next(list);
        auto flag = std::ranges::find(known, name, &std::pair<std::string_view, Flags>::first);
        if (flag == known.end()) Loader::ThrowExpected(name, "flag of a cell");
        all |= flag->second;
    }
    return all;
}

void ReadField(GridOccupants& v, std::string_view s, Loader&) {
    using enum GridOccupants;
    v = ReadFlags<GridOccupants>(
        s, {{"None", None}, {"Site", Site}, {"Farm", Farm}, {"Ranch", Ranch}, {"Building", Building}, {"Prop", Prop},
               {"Tree", Tree}, {"Rock", Rock}, {"Relic", Relic}, {"Letter", Letter}, {"FloorTile", FloorTile},
               {"Fence", Fence}, {"WaterWay", WaterWay}, {"Block", Block}, {"PathObstacle", PathObstacle}});
}

void ReadField(GridAttributes& v, std::string_view s, Loader&) {
    using enum GridAttributes;
    // The material flags aren't in this list, so naming one of them here throws.
    v = ReadFlags<GridAttributes>(s, {{"Walkable", Walkable}, {"Movable", Movable}, {"Estate", Estate},
                                         {"Estate2", Estate2}, {"Droppable", Droppable}});
}

// Shared by both kinds of footprint, each of which supplies its own conversion. Points come row by
// row, without the empty cells.
template<class Footprint> static std::vector<Vec3> OccupiedPointsOf(const Footprint& footprint) {
    std::vector<Vec3> points;
    for (int y = 0; y < footprint.cells.Height(); ++y)
        for (int x = 0; x < footprint.cells.Width(); ++x)
            if (footprint.cells.IsSet(x, y)) points.push_back(footprint.IndexPosToLocalPhysicPos(x, y));
    return points;
}

// Keeps the middle on a whole cell: a dimension of 3 gives 1, and 4 gives 2.
static Vec2 HalfOf(Vec2 dimension) { return {std::trunc(dimension.x / 2), std::trunc(dimension.y / 2)}; }

// In the default rounding mode, halves go to the even neighbour: 0.5 becomes 0 and 1.5 becomes 2.
static Vec2 RoundedToEven(Vec2 v) { return {std::nearbyint(v.x), std::nearbyint(v.y)}; }

static Vec2 FlatOffset(const SceneObject& from, Vec3 to) {
    // Measured along the world's axes: height is dropped, and the object's rotation isn't taken
    // into account.
    Vec3 way = to - from.WorldPosition();
    return {way.x, way.z};
}

std::vector<Vec3> PropGrids::OccupiedLocalPoints() const { return OccupiedPointsOf(*this); }

Vec3 PropGrids::IndexPosToLocalPhysicPos(int x, int y) const {
    Vec2 half = HalfOf(Dimension());
    // With 3 columns and no offset, columns 0 to 2 lie at x = -1, 0 and 1.
    return GridPosToLocalPhysicPos(x - int(half.x), y - int(half.y));
}

Vec2 PropGrids::GridPosToIndexPos(int gridX, int gridY) const {
    // The result isn't checked: for a cell outside the footprint it can be negative or past the
    // last column.
    return Vec2{float(gridX), float(gridY)} + HalfOf(Dimension());
}

Vec3 PropGrids::GridPosToLocalPhysicPos(int gridX, int gridY) const {
    return {float(gridX) + offset.x, 0, float(gridY) + offset.y};
}

// With offset 0.5, a point 2.2 from the object gives 1.7, which rounds to cell 2.
Vec2 PropGrids::PhysicToGridPos(Vec3 position) const { return RoundedToEven(FlatOffset(*object, position) - offset); }

std::vector<Vec3> PropSubGrids::OccupiedLocalPoints() const { return OccupiedPointsOf(*this); }

Vec3 PropSubGrids::IndexPosToLocalPhysicPos(int x, int y) const {
    // For 4 half cells and offset 0.5, half is 1, so column 0 lies at 0.25 - 1 = -0.75 and column
    // 3 at 0.75.
    Vec2 at = (offset + Vec2{float(x), float(y)}) / 2 - HalfOf(Dimension());
    return {at.x, 0, at.y};
}

Vec2 PropSubGrids::SubGridPosToIndexPos(float gridX, float gridY) const {
    return RoundedToEven(Vec2{gridX, gridY} * 2) + Dimension();
}

Vec2 PropSubGrids::PhysicToSubGridPos(Vec3 position) const {
    // The offset is in half cells, so it is subtracted after doubling. At 0.75 with offset 0.5,
    // this gives 1.5 - 0.5 = 1, and so 0.5.
    return RoundedToEven(FlatOffset(*object, position) * 2 - offset) / 2;
}
