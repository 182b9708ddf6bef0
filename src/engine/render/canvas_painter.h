/*
 * Declares a painter that refers to its Device and holds its own program, glyph texture and GL
 * names.
 */
#pragma once
#include "engine/render/canvas.h"
#include "engine/render/program.h"
#include "engine/render/target.h"

namespace gfx {
class Device;

// Puts canvases on a target.
class CanvasPainter {
public:
    explicit CanvasPainter(Device& device); // which outlives it
    ~CanvasPainter();
    // A copy would hold the same GL names as the original.
    CanvasPainter(const CanvasPainter&) = delete;
    void Paint(const Canvas& canvas, Target& target);

private:
    Device& device_;
    Program program_;
    Texture glyphs_;
    bool glyphsComplete_ = false;
    GLuint array_ = 0, buffer_ = 0;
};
}
