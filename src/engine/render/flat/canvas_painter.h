#pragma once
#include "engine/render/flat/canvas.h"
#include "engine/render/gl/program.h"
#include "engine/render/gl/target.h"
#include <map>

namespace gfx {
class Device;

// Draws canvases on a target.
class CanvasPainter {
public:
    explicit CanvasPainter(Device& device); // `device` must outlive this
    ~CanvasPainter();
    CanvasPainter(const CanvasPainter&) = delete;
    void Paint(const Canvas& canvas, Target& target);

private:
    // The kinds of batches. OnePoint: all corners of the batch show the same point of an image.
    enum Kind { Picture, OnePoint, Finished, Text };
    void WarmUp();
    const Program& For(Kind kind);
    static Kind KindOf(const Canvas& canvas, const Canvas::Batch& batch);
    const Program& UseProgram(const Canvas& canvas, const Canvas::Batch& batch);

    Device& device_;
    std::map<Kind, Program> programs_; // compiled when a batch first needs them
    Texture glyphs_;
    bool glyphsComplete_ = false, isWarmedUp_ = false;
    GLuint array_ = 0, buffer_ = 0;
};
}
