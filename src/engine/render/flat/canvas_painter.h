#pragma once
#include "engine/render/flat/canvas.h"
#include "engine/render/gl/program.h"
#include "engine/render/gl/target.h"
#include <optional>

namespace gfx {
class Device;

// Puts canvases on a target.
class CanvasPainter {
public:
    explicit CanvasPainter(Device& device); // which outlives it
    ~CanvasPainter();
    CanvasPainter(const CanvasPainter&) = delete;
    void Paint(const Canvas& canvas, Target& target);

private:
    const Program& UseProgram(const Finish& finish);

    Device& device_;
    Program plain_;
    std::optional<Program> finishing_; // several times as costly: made when a picture asks for it
    Texture glyphs_;
    bool glyphsComplete_ = false;
    GLuint array_ = 0, buffer_ = 0;
};
}
