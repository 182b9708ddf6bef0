#include "engine/ui/layer_panel.h"
#include "engine/object/component_type.h"
#include <algorithm>
#include <cmath>

COMPONENT(LayerPanel, Component, (depth, alpha, size, clips))
COMPONENT(PanelSpring, Component)

static float Back(float min, float max, float low, float high) {
    if (max - min <= high - low) return high - max; // it fits: to the far edge
    return min > low ? low - min : max < high ? high - max : 0;
}

Vec3 LayerPanel::ShiftIntoView(Vec3 min, Vec3 max) const {
    Vec3 half = size * 0.5f;
    return {Back(min.x, max.x, clipShift.x - half.x, clipShift.x + half.x),
        Back(min.y, max.y, clipShift.y - half.y, clipShift.y + half.y), 0};
}

void PanelSpring::Update() {
    Vec3 old = object->position, now = old + (target - old) * std::min(1.f, Time::delta * strength);
    now.z = old.z;
    if (std::abs(now.x - target.x) + std::abs(now.y - target.y) < 0.5f) {
        now = target;
        SetEnabled(false);
    }
    object->position = now;
    auto panel = Get<LayerPanel>();
    panel->clipShift = panel->clipShift - (now - old);
}
