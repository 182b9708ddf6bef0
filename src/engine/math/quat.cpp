/*
 * Implements lengths, directions and rotations, partly by converting to glm and back. Normalized
 * turns very short vectors into exactly zero, and Looking compares with that to detect directions
 * it can't use. Of and Angles share one order of rotation, so a change to one needs the same
 * change in the other.
 */
#include "engine/math/quat.h"
#include "engine/math/to_glm.h"
#include <algorithm>
#include <cmath>

float Length(Vec3 v) { return std::sqrt(SqrLength(v)); }

Vec3 Normalized(Vec3 v) {
    float length = Length(v);
    return length > 1e-5f ? v / length : Vec3();
}

Vec3 MoveTowards(Vec3 from, Vec3 to, float distance) {
    float length = Length(to - from);
    // The length can be 0 here only if `distance` is negative, and the second check then prevents
    // a division by 0.
    return length <= distance || length == 0 ? to : Lerp(from, to, distance / length);
}

Quat Quat::About(Vec3 axis, float degrees) {
    axis = Normalized(axis);
    return FromGlm(glm::angleAxis(glm::radians(degrees), ToGlm(axis)));
}

Quat Quat::Of(Vec3 a) { return About({0, 1, 0}, a.y) * About({1, 0, 0}, a.x) * About({0, 0, 1}, a.z); }

Quat Quat::Between(Vec3 from, Vec3 to) {
    from = Normalized(from);
    to = Normalized(to);
    float cosine = Dot(from, to);
    if (cosine < -0.999999f) { // opposite directions: any perpendicular axis will do
        // This is about 0 if `from` lies along the x axis, and then the y axis is perpendicular to
        // it.
        Vec3 across = Cross({1, 0, 0}, from);
        return About(SqrLength(across) > 1e-6f ? across : Vec3{0, 1, 0}, 180);
    }
    Vec3 axis = Cross(from, to);
    // Normalizing this gives half the angle without trigonometry. At 90 degrees, w is 1 and the
    // axis has length 1, so w becomes 0.707, the cosine of 45 degrees. A zero vector gives no
    // rotation.
    return FromGlm(glm::normalize(glm::quat(1 + cosine, axis.x, axis.y, axis.z)));
}

Quat Quat::Looking(Vec3 forward, Vec3 up) {
    Vec3 z = Normalized(forward), x = Normalized(Cross(up, z));
    if (z == Vec3()) return {};
    if (x == Vec3()) return Between({0, 0, 1}, z); // `forward` is parallel to `up`
    // `up` needn't be perpendicular to `forward`: the real upward axis is derived from the other
    // two.
    Vec3 y = Cross(z, x);
    return FromGlm(glm::quat_cast(glm::mat3(ToGlm(x), ToGlm(y), ToGlm(z))));
}

static float PositiveDegrees(float radians) {
    float degrees = glm::degrees(radians);
    if (degrees < 0) degrees += 360;
    // Adding 360 to a tiny negative angle can round to exactly 360, which becomes 0.
    return degrees < 360 ? degrees : 0;
}

Vec3 Quat::Angles() const {
    glm::mat3 m = glm::mat3_cast(glm::normalize(ToGlm(*this)));
    // glm's first index is the column. This length is the cosine of x, so it approaches 0 when
    // looking straight up or down.
    float level = std::hypot(m[0][1], m[1][1]);
    float x = std::atan2(-m[2][1], level);
    // When looking straight up or down, y and z rotate about the same axis.
    if (level < 1e-4f) return {PositiveDegrees(x), PositiveDegrees(std::atan2(-m[0][2], m[0][0])), 0};
    return {PositiveDegrees(x), PositiveDegrees(std::atan2(m[2][0], m[2][2])),
        PositiveDegrees(std::atan2(m[0][1], m[1][1]))};
}

Quat operator*(Quat a, Quat b) { return FromGlm(ToGlm(a) * ToGlm(b)); }

Vec3 operator*(Quat q, Vec3 v) {
    Vec3 axis{q.x, q.y, q.z}, t = 2 * Cross(axis, v);
    // Gives the same result as q * v * Inverse(q) with less work, but only for a quaternion of
    // length 1.
    return v + q.w * t + Cross(axis, t);
}

// Negating the axis inverts only quaternions of length 1.
Quat Inverse(Quat q) { return {-q.x, -q.y, -q.z, q.w}; }

Quat Slerp(Quat a, Quat b, float t) { return FromGlm(glm::slerp(ToGlm(a), ToGlm(b), t)); }

float AngleBetween(Quat a, Quat b) {
    Quat d = Inverse(a) * b;
    // A quaternion and its negative are the same rotation. Without abs, the angle could exceed 180
    // degrees.
    return glm::degrees(2 * std::atan2(Length({d.x, d.y, d.z}), std::abs(d.w)));
}

float WrapAngle(float a) {
    a = std::fmod(a, 360.f);
    // fmod keeps the sign, so both sides need a correction: 270 becomes -90, and -180 becomes 180.
    return a > 180 ? a - 360 : a <= -180 ? a + 360 : a;
}

// Going from 350 to 10 turns by 20, not -340. Halfway gives 360, because the result itself isn't
// wrapped.
float LerpAngle(float from, float to, float t) { return from + WrapAngle(to - from) * std::clamp(t, 0.f, 1.f); }

Vec3 Turned(Vec3 v, float heading) { return Quat::About({0, 1, 0}, heading) * v; }
