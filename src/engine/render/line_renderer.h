#pragma once
#include "engine/render/renderer.h"

// A line through points of the world, such as a fishing line. It always shows its broad side.
class LineRenderer : public Renderer {
public:
    std::vector<Vec3> points;
    float startWidth = 0.05f, endWidth = 0.05f;
    Color startColor, endColor;
    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;
};
