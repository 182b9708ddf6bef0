#pragma once
#include "engine/math/vec2.h"
#include "engine/object/enum_type.h"
#include "engine/object/per_game.h"
#include "engine/render/color.h"

NAMED_ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3)

// The light that comes from everywhere, and the fog.
struct AtmosphereState : Obj {
    Color sky{0.66f, 0.7f, 0.76f};      // from above
    Color equator{0.62f, 0.62f, 0.62f}; // from the sides
    Color ground{0.44f, 0.43f, 0.38f};  // from below
    Vec2 shadowFall{0.35f, 0.25f};      // how far shadows reach along x and z, for each unit of their things' height
    float snow = 0;                     // how white it makes all that looks up
    bool fog = false;
    FogMode fogMode = FogMode::Linear;
    float fogDensity = 0.01f, fogStart = 0, fogEnd = 300;
    float clearSight = 1; // so many times as far one sees through fog that has a density
    Color fogColor{0.62f, 0.82f, 0.93f};
};
inline PerGame<AtmosphereState> Atmosphere;
