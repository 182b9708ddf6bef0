#pragma once
#include "engine/math/vec3.h"
#include "engine/object/enum_type.h"

NAMED_ENUM(Pivot, TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight)
// Returns a position in the unit square: 0, 0 for the bottom left, 1, 1 for the top right.
inline Vec3 PivotOffset(Pivot p) {
    int i = int(p);
    return {float(i % 3) / 2, 1 - float(i / 3) / 2, 0};
}
