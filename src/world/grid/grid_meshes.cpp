/*
 * Builds the meshes that are drawn over grid cells: arbitrary regions, flat rectangles, boxes and
 * frames. Each function clears the mesh, adds vertices with their uv, connects them with
 * triangles, and ends with FinishMesh. Most shapes consist of sheets, whose vertices are added row
 * by row because AddSquares computes its indices from that order. A cell's centre lies at whole
 * coordinates, and the grid's y becomes the world's z.
 */
#include "world/grid/grid_meshes.h"
#include <array>

namespace {
// A sheet of squares. It is only visible from the side where `across` points to the right and `along` upwards.
struct Sheet {
    Vec3 origin, across, along; // across and along are the sides of one square
    int columns, rows;
    bool seenFromBehind = false;
};
}

static void AddSquare(Mesh& mesh, uint32_t lowLeft, uint32_t lowRight, uint32_t highLeft, uint32_t highRight) {
    // Both triangles run clockwise as seen from the visible side, and the order of the corners
    // decides which side that is.
    mesh.triangles[0].insert(mesh.triangles[0].end(), {lowLeft, highLeft, lowRight, highLeft, highRight, lowRight});
}

// Adds squares between the last (columns + 1) x (rows + 1) vertices of the mesh.
static void AddSquares(Mesh& mesh, int columns, int rows, bool seenFromBehind = false) {
    // With 10 vertices in the mesh, a sheet of 2 x 1 squares owns the last 3 * 2 = 6, so its first
    // is 4. Nothing may be added between its vertices and this call.
    const auto perRow = uint32_t(columns + 1), first = uint32_t(mesh.vertices.size()) - perRow * uint32_t(rows + 1);
    for (uint32_t row = 0; row < uint32_t(rows); ++row)
        for (uint32_t column = 0; column < uint32_t(columns); ++column) {
            uint32_t left = first + row * perRow + column, right = left + 1;
            // Swapping left and right reverses the order of the corners, which turns the visible
            // side around.
            if (seenFromBehind) std::swap(left, right);
            AddSquare(mesh, left, right, left + perRow, right + perRow);
        }
}

static void AddSheet(Mesh& mesh, const Sheet& sheet) {
    for (int row = 0; row <= sheet.rows; ++row)
        for (int column = 0; column <= sheet.columns; ++column) {
            // Sheets share no vertices, even where they touch, so the faces of a box can have
            // separate normals and uv.
            mesh.vertices.push_back(sheet.origin + sheet.across * float(column) + sheet.along * float(row));
            mesh.uv.push_back({float(column), float(row)});
        }
    AddSquares(mesh, sheet.columns, sheet.rows, sheet.seenFromBehind);
}

static void FinishMesh(Mesh& mesh) {
    // Normals depend on the triangles, so this comes after the last square.
    mesh.RecomputeNormals();
    mesh.Apply();
}

static Vec3 LowCorner(GridRect rect, float height) {
    // Cell 3 reaches from 2.5 to 3.5.
    return {float(rect.xMin) - 0.5f, height, float(rect.yMin) - 0.5f};
}

// Adjacent cells share their corners: two covered cells side by side need 6 vertices instead of 8.
// `covers` is asked with grid positions, not with positions relative to the area.
void GridMeshes::Region(Mesh& mesh, GridRect area, const Fn<bool(int, int)>& covers) {
    constexpr uint32_t unused = ~0u;
    // One picture spans two cells, counted from the area's low corner, so it continues across the
    // cells without a seam.
    constexpr float picturesPerCell = 0.5f;
    mesh.Clear();
    const int perRow = area.sizeX() + 1;
    std::vector<uint32_t> corners(size_t(perRow * (area.sizeY() + 1)), unused);
    auto corner = [&](int column, int row) {
        uint32_t& vertex = corners[size_t(row * perRow + column)];
        // A corner gets its vertex when the first covered cell needs it, so uncovered parts add
        // none.
        if (vertex == unused) {
            vertex = uint32_t(mesh.vertices.size());
            mesh.vertices.push_back(LowCorner(area, 0) + Vec3{float(column), 0, float(row)});
            mesh.uv.push_back(Vec2{float(column), float(row)} * picturesPerCell);
        }
        return vertex;
    };
    for (int row = 0; row < area.sizeY(); ++row)
        for (int column = 0; column < area.sizeX(); ++column) {
            if (!covers(area.xMin + column, area.yMin + row)) continue;
            uint32_t lowLeft = corner(column, row), lowRight = corner(column + 1, row);
            uint32_t highLeft = corner(column, row + 1), highRight = corner(column + 1, row + 1);
            AddSquare(mesh, lowLeft, lowRight, highLeft, highRight);
        }
    FinishMesh(mesh);
}

void GridMeshes::Flat(Mesh& mesh, GridRect rect, float height) {
    mesh.Clear();
    AddSheet(mesh, {LowCorner(rect, height), {1, 0, 0}, {0, 0, 1}, rect.sizeX(), rect.sizeY()});
    FinishMesh(mesh);
}

// The cells needn't touch; each gets four vertices of its own.
void GridMeshes::Flat(Mesh& mesh, const std::vector<GridPos>& cells, float height) {
    mesh.Clear();
    for (auto [x, y] : cells) AddSheet(mesh, {LowCorner({x, x, y, y}, height), {1, 0, 0}, {0, 0, 1}, 1, 1});
    FinishMesh(mesh);
}

// `height` is where the bottom lies, and `depth` is how far the box rises from there.
void GridMeshes::Box(Mesh& mesh, GridRect rect, float depth, float height) {
    const int sizeX = rect.sizeX(), sizeY = rect.sizeY();
    const Vec3 low = LowCorner(rect, height), x{1, 0, 0}, up{0, depth, 0}, z{0, 0, 1};
    mesh.Clear();
    // The bottom, the far side and the low x side would face inwards as plain sheets, so they are
    // turned around.
    AddSheet(mesh, {low, x, z, sizeX, sizeY, /*seenFromBehind=*/true});
    AddSheet(mesh, {low + up, x, z, sizeX, sizeY});
    AddSheet(mesh, {low, x, up, sizeX, 1});
    AddSheet(mesh, {low + z * float(sizeY), x, up, sizeX, 1, /*seenFromBehind=*/true});
    AddSheet(mesh, {low, z, up, sizeY, 1, /*seenFromBehind=*/true});
    AddSheet(mesh, {low + x * float(sizeX), z, up, sizeY, 1});
    FinishMesh(mesh);
}

// The frame is centred on the origin. Its corners keep their size, and just the parts between them
// stretch with width and height.
void GridMeshes::Frame(Mesh& mesh, int width, int height) {
    constexpr float border = 0.6f;
    constexpr std::array<float, 4> inPicture{0, 0.2f, 0.8f, 1};
    // A width of 4 gives the lines -2, -1.4, 1.4 and 2. Below 1.2 the inner lines would cross, so
    // both sizes must be at least 2.
    auto lines = [](float half) { return std::array{-half, border - half, half - border, half}; };
    const auto xs = lines(float(width) / 2), zs = lines(float(height) / 2);
    mesh.Clear();
    for (size_t row = 0; row < zs.size(); ++row)
        for (size_t column = 0; column < xs.size(); ++column) {
            mesh.vertices.push_back({xs[column], 0, zs[row]});
            mesh.uv.push_back({inPicture[column], inPicture[row]});
        }
    AddSquares(mesh, 3, 3);
    FinishMesh(mesh);
}
