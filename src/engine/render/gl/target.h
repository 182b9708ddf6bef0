#pragma once
#include "engine/render/color.h"
#include "engine/render/render_texture.h"
#include "engine/render/texture.h"

namespace gfx {
// An image to draw on.
class Target {
public:
    Target(int width, int height); // initially transparent
    explicit Target(const RenderTexture& t) : Target(t.width, t.height) {}
    ~Target();
    Target(const Target&) = delete;
    void Clear(Color c);            // keeps the depth, which each camera clears itself
    void ScaleTo(Target& to) const; // copies the colours, and interpolates them if the sizes differ
    // Waits until everything is drawn. The bottom row comes first or, for a RenderTexture, the top row.
    std::vector<uint8_t> ReadPixels() const;
    Ref<Image> Read() const; // only for targets drawn for the screen; returns an opaque image, top row first

    const int width, height;
    Texture color;
    GLuint framebuffer = 0;

private:
    GLuint depth_ = 0;
};
}
