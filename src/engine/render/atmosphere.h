#pragma once
#include "engine/math/vec2.h"
#include "engine/object/enum_type.h"
#include "engine/object/per_game.h"
#include "engine/render/color.h"

NAMED_ENUM(FogMode, Linear = 1, Exponential = 2, ExponentialSquared = 3)

// The scene's ambient light, shadows, snow and fog.
struct AtmosphereState : Obj {
    Color sky{0.66f, 0.7f, 0.76f};      // from above
    Color equator{0.62f, 0.62f, 0.62f}; // from the sides
    Color ground{0.44f, 0.43f, 0.38f};  // from below
    Vec2 shadowFall{0.35f, 0.25f};      // how far shadows extend along x and z, per unit of the object's height
    float snow = 0;                     // how white upward-facing surfaces become, from 0 to 1
    bool fog = false;
    FogMode fogMode = FogMode::Linear;
    float fogDensity = 0.01f, fogStart = 0, fogEnd = 300;
    float viewDistanceFactor = 1; // multiplies the viewing distance in exponential fog
    Color fogColor{0.62f, 0.82f, 0.93f};
};
inline PerGame<AtmosphereState> Atmosphere;
