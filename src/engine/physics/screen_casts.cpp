#include "engine/physics/screen_casts.h"
#include "engine/render/screen.h"
#include "engine/ui/touch_box.h"
#include <algorithm>

namespace {
struct Box {
    gfx::Rect area;
    Ptr<SceneObject> object;

    Vec2 Nearest(Vec2 p) const {
        return {std::clamp(p.x, area.x, area.x + area.w), std::clamp(p.y, area.y, area.y + area.h)};
    }
};

std::vector<Box> Boxes(int layers) { // from the lowest to the topmost
    std::vector<Box> boxes;
    for (auto& layer : UIWalk().layers)
        for (auto& [box, place, depth] : layer.boxes) {
            if (!(uint32_t(layers) >> (box->object->layer & 31) & 1)) continue;
            gfx::Rect r = place.Box(box->Box()).Intersection(layer.options.clip);
            boxes.push_back({{r.x, float(Screen->height) - r.y - r.h, r.w, r.h}, box->object});
        }
    return boxes;
}

// Returns how far the circle moves before it touches the box. -1: it never does, or touches it from the start.
float WayTo(const Box& box, Vec2 from, Vec2 direction, float radius, float length) {
    constexpr float close = 0.1f;
    float way = 0;
    for (int steps = 0; steps < 100 && way <= length; ++steps) { // the circle can safely move as far as the gap is wide
        Vec2 p = from + direction * way;
        float gap = Length(box.Nearest(p) - p) - radius;
        if (gap < close) return steps ? way : -1;
        way += gap;
    }
    return -1;
}
}

Ptr<SceneObject> ScreenCasts::At(Vec2 point, int layers) {
    auto boxes = Boxes(layers);
    for (size_t i = boxes.size(); i--;)
        if (boxes[i].area.Has(point.x, point.y)) return boxes[i].object;
    return nullptr;
}

std::optional<ScreenHit> ScreenCasts::CastCircle(Vec2 from, Vec2 direction, float radius, float length, int layers) {
    std::optional<ScreenHit> hit;
    for (auto& box : Boxes(layers))
        if (float way = WayTo(box, from, direction, radius, length); way >= 0 && way <= length) {
            hit = {box.Nearest(from + direction * way), box.object};
            length = way;
        }
    return hit;
}
