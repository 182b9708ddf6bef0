/*
 * Blends camera options towards those of another setting and reads them from text. A blend starts
 * from the option's present value, so repeated calls with a growing t move it on step by step.
 */
#include "world/camera/camera_options.h"
#include "engine/animation/smoothing.h"
#include "engine/object/loader.h"

void CameraOptionFloat::Lerp(const CameraOptionFloat& source, float t) {
    if (t >= 1) enable = source.enable;
    value = SmoothStep(value, source.value, t);
}

void CameraOptionFloat::LerpAngle(const CameraOptionFloat& source, float t) {
    if (t >= 1) enable = source.enable;
    // The global function needs the ::, since the member of the same name hides it. From 350 to 10
    // degrees, it turns by 20.
    value = ::LerpAngle(value, source.value, t);
}

void CameraOptionMinMax::Lerp(const CameraOptionMinMax& source, float t) {
    if (t >= 1) enable = source.enable;
    min = SmoothStep(min, source.min, t);
    max = SmoothStep(max, source.max, t);
}

void CameraOptionMinMax::LerpAngle(const CameraOptionMinMax& source, float t) {
    if (t >= 1) { // copied exactly, because a limit that is off by a whole turn would allow other angles
        *this = source;
        return;
    }
    min = ::LerpAngle(min, source.min, t);
    max = ::LerpAngle(max, source.max, t);
}

void CameraOptionVector2::Lerp(const CameraOptionVector2& source, float t) {
    if (t >= 1) enable = source.enable;
    // A disabled option may hold an old value; starting at 0, 0 keeps that from showing up when an
    // offset is blended in.
    Vec2 from = enable ? value : Vec2{}, to = source.enable ? source.value : Vec2{};
    value = {SmoothStep(from.x, to.x, t), SmoothStep(from.y, to.y, t)};
}

void ReadField(CameraOptionFloat& v, std::string_view s, Loader& l) {
    ReadField(v.value, s, l);
    v.enable = true;
}

void ReadField(CameraOptionMinMax& v, std::string_view s, Loader& l) {
    Vec2 range;
    ReadField(range, s, l);
    v = {true, range.x, range.y};
}

void ReadField(CameraOptionVector2& v, std::string_view s, Loader& l) {
    ReadField(v.value, s, l);
    v.enable = true;
}
