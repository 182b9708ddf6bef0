#pragma once
#include "engine/math/vec2.h"
#include <vector>

class SettingsLine;

// A part of a shape in a map's plan, simple enough to calculate its distance from any point.
struct MapShape {
    enum Kind { Stroke, Box, Oval } kind;
    Vec2 a, b;        // a stroke's ends; for a box or oval, its centre and half its size
    float radius = 0; // half of a stroke's width, or the radius of a box's corners

    float SignedDistanceTo(Vec2 point) const; // below 0: the point is inside
    Vec2 Min() const;
    Vec2 Max() const;

    // Reads the line's way, box or oval. Throws if it has none.
    static std::vector<MapShape> Read(SettingsLine& line);
    static std::vector<Vec2> ReadWay(SettingsLine& line); // rounds its corners, unless the line says `straight`
    static std::vector<Vec2> ReadPoints(SettingsLine& line, const char* key); // x,z,x,z ...
};
