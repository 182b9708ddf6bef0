#pragma once
#include "engine/render/renderer.h"

// Draws a line through points in the world, such as a fishing line. Its broad side always faces the camera.
class LineRenderer : public Renderer {
public:
    std::vector<Vec3> points;
    float startWidth = 0.05f, endWidth = 0.05f;
    Color startColor, endColor;
    Bounds WorldBounds() const override;
    void Collect(const Camera& camera, std::vector<DrawItem>& items) const override;
};
