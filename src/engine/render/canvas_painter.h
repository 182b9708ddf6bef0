#pragma once
#include "engine/render/canvas.h"
#include "engine/render/shader.h"
#include "engine/render/target.h"
#include <map>
#include <memory>

namespace gfx {
// Puts canvases on a target. Lives no longer than the device.
class CanvasPainter {
public:
    CanvasPainter();
    ~CanvasPainter();
    CanvasPainter(const CanvasPainter&) = delete;
    void Paint(const Canvas& canvas, Target& target);

private:
    const Texture* TextureOf(const Image* image);
    struct Held {
        Ref<const Image> image;
        std::unique_ptr<Texture> texture;
    };
    std::map<const Image*, Held> textures_;
    Shader shader_;
    Texture glyphs_;
    bool glyphsComplete_ = false;
    GLuint array_ = 0, buffer_ = 0;
};
}
