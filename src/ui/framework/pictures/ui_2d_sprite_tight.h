// A picture that is drawn as the triangles of its outline, so that what is transparent around it costs nothing.
#pragma once
#include "engine/ui/element.h"

struct TightSprite final : Obj {
    Ref<gfx::Image> image;
    Vec2 rectSize; // of its rectangle, in pixels
    float pixelsPerUnit = 100;
    bool isPackedTightly = true;
    std::vector<Vec2> vertices; // in units of the world, around its pivot
    std::vector<Vec2> uvs;      // of each vertex: 0..1 of the image, from its upper left
    std::vector<uint16_t> triangles;
};

class UI2DSpriteTight final : public Element {
public:
    Ref<TightSprite> sprite; // none: nothing is drawn
    gfx::Flip flip = gfx::Flip::Nothing;
    bool fixedAspect = false; // it keeps its shape within the box
    bool gradient = false;
    Color gradientTop, gradientBottom;

    Vec2 FlipScalar() const;
    void Awake() override;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;

private:
    Vec2 Scale(gfx::Rect box) const;
};
