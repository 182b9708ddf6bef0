/*
 * Draws a line as flat cards, each turned towards the camera and stretched from one point to the
 * next.
 */
#include "engine/render/line_renderer.h"
#include "engine/object/component_type.h"
#include "engine/render/camera.h"
#include "engine/render/meshes/shapes.h"

COMPONENT(LineRenderer, Renderer, (startWidth, endWidth, startColor, endColor))

Bounds LineRenderer::WorldBounds() const {
    Bounds all;
    for (Vec3 p : points) all.Include(p);
    // Uses the full larger width on every side, which covers the line however it is turned.
    Vec3 edge = Vec3{1, 1, 1} * std::max(startWidth, endWidth);
    return all.Empty() ? all : Bounds{all.min - edge, all.max + edge};
}

void LineRenderer::Collect(const Camera& camera, std::vector<DrawItem>& items) const { // one rectangle per segment
    if (points.size() < 2 || materials.empty() || !materials[0]) return;
    Vec3 eye = camera.object->WorldPosition();
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        Vec3 along = points[i + 1] - points[i], side = Normalized(Cross(points[i] - eye, along));
        // A segment takes the width and colour of its start: with 5 points, the four segments use
        // 0, 0.25, 0.5 and 0.75.
        float at = float(i) / float(points.size() - 1);
        Matrix place{side * std::lerp(startWidth, endWidth, at), along, Normalized(Cross(side, along)), points[i]};
        items.push_back({&Shapes::Card(), 0, materials[0].get(), place, Lerp(startColor, endColor, at), sortingOrder});
    }
}
