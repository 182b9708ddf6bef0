#pragma once
#include "engine/render/color.h"
#include "engine/render/render_texture.h"
#include "engine/render/texture.h"

namespace gfx {
// A picture to draw on. With samples it is drawn multisampled, and Resolve fills the texture.
class Target {
public:
    Target(int width, int height, int samples = 0);
    explicit Target(const RenderTexture& t) : Target(t.width, t.height) { Clear({0, 0, 0, 0}); }
    ~Target();
    Target(const Target&) = delete;
    void Clear(Color c);
    void Resolve();
    Ref<Image> Read() const; // waits for the frame

    const int width, height;
    Texture color;
    GLuint drawn = 0, resolved = 0; // framebuffers; the same without samples
private:
    GLuint samples_ = 0, depth_ = 0;
};
}
