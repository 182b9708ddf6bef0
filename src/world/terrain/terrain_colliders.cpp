/*
 * Builds the meshes of a plan's land, water and walls from quads. Land and Water go through the
 * lattice row by row in MeshOfSquares, which passes each square to their `adjust` and stretches
 * one quad over level neighbours. Walls first lets Border find the obstacles beside walkable
 * cells, then joins those that are neighbours with vertical quads.
 */
#include "world/terrain/terrain_colliders.h"
#include "world/terrain/map_plan.h"

using Corners = std::array<Vec3, 4>; // lower left, lower right, upper left, upper right

// Each quad gets four vertices of its own at the end of the list, in the order of Corners.
// MeshOfSquares relies on this when it stretches the last quad.
static void AddQuad(Mesh& mesh, const Corners& corners) {
    auto first = uint32_t(mesh.vertices.size());
    mesh.vertices.insert(mesh.vertices.end(), corners.begin(), corners.end());
    for (uint32_t corner : {0, 2, 1, 2, 3, 1}) mesh.triangles[0].push_back(first + corner);
}

static bool IsLevelAt(const Corners& corners, float height) {
    return std::ranges::all_of(corners, [=](Vec3 corner) { return corner.y == height; });
}

// Makes a mesh of the lattice's squares below the cells. `adjust` can change a square, or return false to omit it.
// Neighbouring level squares in a row are merged.
template<class F> static Ref<Mesh> MeshOfSquares(const MapPlan& plan, F adjust) {
    auto mesh = New<Mesh>();
    const int first = plan.LatticeIndexOf(-plan.LastCell() - 1), last = plan.LatticeIndexOf(plan.LastCell());
    for (int row = first; row <= last; ++row) {
        bool lastWasLevel = false;
        for (int column = first; column <= last; ++column) {
            Corners corners{plan.Point(column, row).position, plan.Point(column + 1, row).position,
                plan.Point(column, row + 1).position, plan.Point(column + 1, row + 1).position};
            bool wanted = adjust(corners), isLevel = wanted && IsLevelAt(corners, corners[0].y);
            // Two level squares side by side share two points, so their heights are equal and it
            // is enough to move the last quad's right corners. Level squares from x = 0 to 3
            // become one quad. A sloping or omitted square ends the run, and so does the end of
            // the row.
            if (isLevel && lastWasLevel)
                mesh->vertices.end()[-3].x = mesh->vertices.end()[-1].x = corners[1].x;
            else if (wanted)
                AddQuad(*mesh, corners);
            lastWasLevel = isLevel;
        }
    }
    mesh->Apply();
    return mesh;
}

Ref<Mesh> TerrainColliders::Land(const MapPlan& plan) {
    return MeshOfSquares(plan, [](Corners&) { return true; });
}

Ref<Mesh> TerrainColliders::Water(const MapPlan& plan) {
    return MeshOfSquares(plan, [](Corners& corners) {
        // Has to be found out before the loop levels the corners. One corner below the water is
        // enough, so the water's mesh reaches into the banks.
        bool isWet = std::ranges::any_of(corners, [](Vec3 corner) { return corner.y < MapPoint::WaterLevel; });
        for (Vec3& corner : corners) corner.y = MapPoint::WaterLevel;
        return isWet;
    });
}

namespace {
// Knows which obstacles have a walkable cell among their eight neighbours. Includes the ring of cells around the map.
class Border {
public:
    // If LastCell() is 2, `reach` is 3, `side` is 7 and there are 49 cells, from index 0 at (-3,
    // -3) to 48 at (3, 3).
    explicit Border(const MapPlan& plan) : reach(plan.LastCell() + 1), side(2 * reach + 1), has(size_t(side * side)) {
        std::vector<bool> isObstacle(has.size()), besideWalkable(has.size());
        for (int z = -reach; z <= reach; ++z)
            for (int x = -reach; x <= reach; ++x) {
                MapCell cell = plan.CellAt(x, z);
                isObstacle[IndexOf(x, z)] = cell.obstacle;
                // Goes through the 3 by 3 cells around this one: 5 is (x + 1, z), for example. The
                // outermost ring must not be walkable, because its neighbours have no index.
                for (int around = 0; cell.walkable && around < 9; ++around)
                    besideWalkable[IndexOf(x - 1 + around % 3, z - 1 + around / 3)] = true;
            }
        for (size_t i = 0; i < has.size(); ++i) has[i] = isObstacle[i] && besideWalkable[i];
    }
    // Walls also asks for cells one step beyond the reach. Without the check, IndexOf would give
    // them the index of a cell in another row, or none that exists.
    bool Has(int x, int z) const { return std::max(std::abs(x), std::abs(z)) <= reach && has[IndexOf(x, z)]; }

    // Must be declared before `side` and `has`, because members are initialised in the order of
    // their declaration.
    const int reach;

private:
    size_t IndexOf(int x, int z) const { return size_t((z + reach) * side + x + reach); }
    const int side;
    std::vector<bool> has;
};
}

Ref<Mesh> TerrainColliders::Walls(const MapPlan& plan) {
    constexpr float top = MapPoint::TerraceHeight + 2.5f, halfPost = 0.05f;
    auto mesh = New<Mesh>();
    auto addWall = [&](Vec2 from, Vec2 to) {
        AddQuad(*mesh, {Vec3{from.x, MapPoint::WaterLevel, from.y}, Vec3{to.x, MapPoint::WaterLevel, to.y},
                           Vec3{from.x, top, from.y}, Vec3{to.x, top, to.y}});
    };
    const Border border(plan);
    for (int z = -border.reach; z <= border.reach; ++z)
        for (int x = -border.reach; x <= border.reach; ++x) {
            if (!border.Has(x, z)) continue;
            Vec2 here{float(x), float(z)};
            addWall(here - Vec2{halfPost, halfPost}, here + Vec2{halfPost, halfPost}); // for an isolated obstacle
            // Four of the eight directions are enough, because the cell at the other end covers
            // the opposite ones.
            for (auto [stepX, stepZ] : {std::pair(1, 0), {0, 1}, {1, 1}, {-1, 1}}) {
                // If (0, 0), (1, 0) and (1, 1) are all in the border, two straight walls already
                // join the first to the last, so the diagonal one is left out.
                bool joinedRoundTheCorner = stepX && stepZ && (border.Has(x + stepX, z) || border.Has(x, z + stepZ));
                if (border.Has(x + stepX, z + stepZ) && !joinedRoundTheCorner)
                    addWall(here, here + Vec2{float(stepX), float(stepZ)});
            }
        }
    mesh->Apply();
    return mesh;
}
