/*
 * Stateless conversions between engine values and protocol records. Each function towards the
 * protocol allocates a new record, so no two results share one. Colour parts are floats in the
 * engine, with 1 as full strength, and integers in the records, so a round trip can lose
 * precision.
 */
#include "foundation/math/protocol_extensions.h"
#include "protocol/login.h"
#include "protocol/town.h"

// Cuts off the fraction instead of rounding: 0.5 gives 127.5 and so 127. Nothing is clamped.
static int16_t ToByte(float part) { return int16_t(part * 255); }

static float FromByte(int16_t part) { return float(part) / 255; }

Ref<Orvo::Vector2f> ToProtocolVector2(Vec2 v) {
    auto record = New<Orvo::Vector2f>();
    record->X = v.x;
    record->Y = v.y;
    return record;
}

Ref<Orvo::Vector3f> ToProtocolVector3(Vec3 v) {
    auto record = New<Orvo::Vector3f>();
    record->X = v.x;
    record->Y = v.y;
    record->Z = v.z;
    return record;
}

Vec2 ToEngineVector2(Ref<Orvo::Vector2f> v) { return {v->X, v->Y}; }

Vec2 ToEngineVector2(GridPos pos) { return {float(pos.gridX), float(pos.gridY)}; }

Vec3 ToEngineVector3(Ref<Orvo::Vector3f> v) { return {v->X, v->Y, v->Z}; }

Ref<Orvo::GrPos> ToProtocolPos(GridPos pos) {
    auto record = New<Orvo::GrPos>();
    record->X = int16_t(pos.gridX);
    record->Y = int16_t(pos.gridY);
    return record;
}

GridPos ToGridPos(Ref<Orvo::GrPos> pos) { return {pos->X, pos->Y}; }

GridPos ToGridPos(Ref<Orvo::GrPos3> pos) { return {pos->X, pos->Y}; }

// Cuts off towards zero: 1.27 becomes 12, which ToHeightFloat turns into 1.2.
int16_t ToHeightShort(float height) { return int16_t(height * 10); }

Color Luminance(Color c) {
    // The weights add up to 1, so a grey input keeps its brightness.
    float grey = c.r * 0.299f + c.g * 0.587f + c.b * 0.114f;
    return {grey, grey, grey, c.a};
}

Ref<Orvo::Color> ToProtocolRGB(Color c) { return ToProtocolRGBA({c.r, c.g, c.b, 1}); }

Ref<Orvo::Color> ToProtocolRGBA(Color c) {
    auto record = New<Orvo::Color>();
    record->R = ToByte(c.r);
    record->G = ToByte(c.g);
    record->B = ToByte(c.b);
    record->A = ToByte(c.a);
    return record;
}

// Ignores the record's A; the result is opaque.
Color ToEngineRGB(Ref<Orvo::Color> c) { return {FromByte(c->R), FromByte(c->G), FromByte(c->B), 1}; }

Color ToEngineRGBA(Ref<Orvo::Color> c) { return {FromByte(c->R), FromByte(c->G), FromByte(c->B), FromByte(c->A)}; }
