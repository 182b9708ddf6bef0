// Converts between the engine's math types and those of glm.
#pragma once
#include "engine/math/matrix.h"
#include "engine/math/quat.h"
#include <glm/gtc/quaternion.hpp>
#include <glm/mat4x4.hpp>

inline glm::vec3 ToGlm(Vec3 v) { return {v.x, v.y, v.z}; }
// glm's constructor takes w first, whereas Quat has it last.
inline glm::quat ToGlm(Quat q) { return {q.w, q.x, q.y, q.z}; }
inline glm::mat4 ToGlm(const Matrix& m) {
    // Each vec4 is a column. The 0 keeps the origin from shifting directions, and the 1 lets it
    // shift points.
    return {
        glm::vec4(ToGlm(m.x), 0), glm::vec4(ToGlm(m.y), 0), glm::vec4(ToGlm(m.z), 0), glm::vec4(ToGlm(m.origin), 1)};
}
inline Vec3 FromGlm(const glm::vec3& v) { return {v.x, v.y, v.z}; }
inline Quat FromGlm(const glm::quat& q) { return {q.x, q.y, q.z, q.w}; }
