#pragma once
#include "engine/render/color.h"
#include "engine/render/render_texture.h"
#include "engine/render/texture.h"

namespace gfx {
// A picture to draw on.
class Target {
public:
    Target(int width, int height); // transparent
    explicit Target(const RenderTexture& t) : Target(t.width, t.height) {}
    ~Target();
    Target(const Target&) = delete;
    void Clear(Color c);                 // not its depth: each camera does that
    std::vector<uint8_t> Pixels() const; // from the bottom up. This and Read wait until all is drawn
    Ref<Image> Read() const;             // of a picture that was drawn for the screen: opaque, and from the top down

    const int width, height;
    Texture color;
    GLuint frame = 0;

private:
    GLuint depth_ = 0;
};
}
