// Converts the engine's values to records and back. Records have heights in tenths and colours from 0 to 255.
#pragma once
#include "engine/math/vec3.h"
#include "engine/render/color.h"
#include "foundation/math/grid_pos.h"
#include "protocol/names.h"

Ref<Orvo::Vector2f> ToProtocolVector2(Vec2 v);
Ref<Orvo::Vector3f> ToProtocolVector3(Vec3 v);
Vec2 ToEngineVector2(Ref<Orvo::Vector2f> v);
Vec2 ToEngineVector2(GridPos pos);
Vec3 ToEngineVector3(Ref<Orvo::Vector3f> v);
Ref<Orvo::GrPos> ToProtocolPos(GridPos pos);
GridPos ToGridPos(Ref<Orvo::GrPos> pos);
GridPos ToGridPos(Ref<Orvo::GrPos3> pos);
inline float ToHeightFloat(int16_t height) { return float(height) * 0.1f; }
int16_t ToHeightShort(float height);

Color Luminance(Color c); // converts the colour to grey
Ref<Orvo::Color> ToProtocolRGB(Color c);
Ref<Orvo::Color> ToProtocolRGBA(Color c);
Color ToEngineRGB(Ref<Orvo::Color> c);
Color ToEngineRGBA(Ref<Orvo::Color> c);
