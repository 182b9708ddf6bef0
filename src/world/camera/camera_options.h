// Values that a camera preset can set or leave unset. Writing one in a preset or a template enables it:
//   yaw=150  distanceRange=12,28  lookAtPos=0,-2
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/scene_object.h"

struct Loader;

// Lerp moves the value towards that of `source`, easing in and out. Once t reaches 1, it also copies `enable`.
struct CameraOptionFloat {
    bool enable = false;
    float value = 0;

    void Lerp(const CameraOptionFloat& source, float t);
    void LerpAngle(const CameraOptionFloat& source, float t); // turns the shorter way round
};

struct CameraOptionMinMax {
    bool enable = false;
    float min = 0, max = 0;

    void Lerp(const CameraOptionMinMax& source, float t);
    void LerpAngle(const CameraOptionMinMax& source, float t);
    float Clamp(float v) const { return v < min ? min : v > max ? max : v; }
};

struct CameraOptionVector2 {
    bool enable = false;
    Vec2 value;

    void Lerp(const CameraOptionVector2& source, float t); // a disabled value counts as 0, 0
};

struct CameraOptionTransform { // this option is never blended
    bool enable = false;
    Ptr<SceneObject> value;
};

void ReadField(CameraOptionFloat& v, std::string_view s, Loader& l);
void ReadField(CameraOptionMinMax& v, std::string_view s, Loader& l);
void ReadField(CameraOptionVector2& v, std::string_view s, Loader& l);
