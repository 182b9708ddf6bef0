// An image drawn as the triangles inside its outline, so that the transparent area around it costs nothing.
#pragma once
#include "engine/ui/element.h"

struct TightSprite final : Obj {
    Ref<gfx::Image> image;
    Vec2 rectSize; // the size of its rectangle, in pixels
    float pixelsPerUnit = 100;
    bool isPackedTightly = true;
    std::vector<Vec2> vertices; // in world units, relative to its pivot
    std::vector<Vec2> uvs;      // for each vertex: 0 to 1, from the upper left of the image
    std::vector<uint16_t> triangles;
};

class UI2DSpriteTight final : public Element {
public:
    Ref<TightSprite> sprite; // null: draws nothing
    gfx::Flip flip = gfx::Flip::Nothing;
    bool fixedAspect = false; // keeps its aspect ratio within the box
    bool gradient = false;
    Color gradientTop, gradientBottom;

    Vec2 FlipScalar() const;
    void Awake() override;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;

private:
    Vec2 Scale(gfx::Rect box) const;
};
