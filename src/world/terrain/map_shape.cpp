/*
 * Turns a line of a map's settings into strokes, boxes and ovals, and measures how far a point is
 * from such a shape. Read gets the points of a way through ReadWay and ReadPoints, joins
 * neighbouring points with strokes, and adds the box and the oval if they have a size. The
 * distance and the limits are then calculated from `a`, `b` and `radius` alone, whose meaning
 * depends on `kind`.
 */
#include "world/terrain/map_shape.h"
#include "engine/assets/settings_file.h"
#include "engine/math/vec4.h"
#include <algorithm>

float MapShape::SignedDistanceTo(Vec2 point) const {
    Vec2 off = point - a;
    if (kind == Stroke) {
        Vec2 way = b - a;
        // The lower limit avoids a division by 0 if both ends are the same; the stroke is then a
        // disc around `a`.
        float along = std::clamp(Dot(off, way) / std::max(SqrLength(way), 1e-6f), 0.f, 1.f);
        return Length(off - way * along) - radius;
    }
    if (kind == Box) {
        // Measures from a box that is smaller by the corner radius, which is subtracted at the
        // end. With half size (4, 2) and radius 1, the offset (4, 2) gives beyond = (1, 1) and
        // 1.41 - 1 = 0.41, so the sharp corner is outside.
        Vec2 beyond{std::abs(off.x) - b.x + radius, std::abs(off.y) - b.y + radius};
        float outside = Length(Vec2{std::max(beyond.x, 0.f), std::max(beyond.y, 0.f)});
        return outside + std::min(std::max(beyond.x, beyond.y), 0.f) - radius;
    }
    float radii = Length(Vec2{off.x / b.x, off.y / b.y}); // 1 on the oval's edge
    float steepness = Length(Vec2{off.x / (b.x * b.x), off.y / (b.y * b.y)});
    // Exact on the axes, an estimate elsewhere: with b = (4, 2), the offset (6, 0) gives 1.5 * 0.5
    // / 0.375 = 2. At the centre the steepness is 0, so the shorter half is used.
    return steepness > 0 ? radii * (radii - 1) / steepness : -std::min(b.x, b.y);
}

Vec2 MapShape::Min() const {
    return kind == Stroke ? Vec2{std::min(a.x, b.x) - radius, std::min(a.y, b.y) - radius} : a - b;
}

Vec2 MapShape::Max() const {
    return kind == Stroke ? Vec2{std::max(a.x, b.x) + radius, std::max(a.y, b.y) + radius} : a + b;
}

std::vector<Vec2> MapShape::ReadPoints(SettingsLine& line, const char* key) {
    std::vector<float> numbers;
    line.Read(key, numbers);
    // Fail has to throw, because the loop would read past the end of an odd count.
    if (numbers.size() % 2 != 0) line.Fail(std::string(key) + ": a point needs two numbers");
    std::vector<Vec2> points;
    for (size_t i = 0; i < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
    return points;
}

// Each round cuts off every corner, a quarter of the way along both of its sides. The ends stay in place.
static std::vector<Vec2> WithRoundedCorners(std::vector<Vec2> points) {
    constexpr int rounds = 2;
    for (int round = 0; round < rounds; ++round) {
        std::vector<Vec2> rounder{points.front()};
        for (size_t i = 1; i + 1 < points.size(); ++i) {
            rounder.push_back(Lerp(points[i], points[i - 1], 0.25f));
            rounder.push_back(Lerp(points[i], points[i + 1], 0.25f));
        }
        rounder.push_back(points.back());
        points = std::move(rounder);
    }
    return points;
}

std::vector<Vec2> MapShape::ReadWay(SettingsLine& line) {
    bool straight = false;
    line.Read("straight", straight);
    auto points = ReadPoints(line, "way");
    // Rounding needs a first point, so an empty way is returned as it is.
    return straight || points.empty() ? points : WithRoundedCorners(points);
}

std::vector<MapShape> MapShape::Read(SettingsLine& line) {
    float width = 1, round = 0;
    Vec4 box, oval;
    line.Read("width", width);
    line.Read("round", round);
    line.Read("box", box);
    line.Read("oval", oval);

    std::vector<MapShape> shapes;
    auto way = ReadWay(line);
    for (size_t i = 1; i < way.size(); ++i) shapes.push_back({Stroke, way[i - 1], way[i], width / 2});
    if (box.y > box.x && box.w > box.z)
        shapes.push_back({Box, Vec2{box.x + box.y, box.z + box.w} / 2, Vec2{box.y - box.x, box.w - box.z} / 2, round});
    // Sizes above 0 also keep SignedDistanceTo from dividing by 0.
    if (oval.z > 0 && oval.w > 0) shapes.push_back({Oval, {oval.x, oval.y}, {oval.z, oval.w}});
    if (shapes.empty()) line.Fail("it has no way, box or oval of any size");
    return shapes;
}
