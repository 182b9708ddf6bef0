#pragma once
#include "engine/math/vec2.h"
#include <vector>

class SettingsLine;

// A piece of a shape in a map's plan, simple enough to tell its distance from any point.
struct MapShape {
    enum Kind { Stroke, Box, Oval } kind;
    Vec2 a, b;        // a stroke's ends; of the others the middle, and half the size
    float radius = 0; // half a stroke's width, or of a box's corners

    float DistanceTo(Vec2 point) const; // below 0: within it
    Vec2 Min() const;
    Vec2 Max() const;

    static std::vector<MapShape> Read(SettingsLine& line); // its way, box or oval; throws without any
    static std::vector<Vec2> ReadWay(SettingsLine& line);  // in short straight steps; may be empty
    static std::vector<Vec2> ReadPoints(SettingsLine& line, const char* key); // x,z,x,z ...
};
