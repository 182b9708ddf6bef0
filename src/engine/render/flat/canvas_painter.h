#pragma once
#include "engine/render/flat/canvas.h"
#include "engine/render/gl/program.h"
#include "engine/render/gl/target.h"
#include <map>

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
    enum Feature { Pictures = 1, Text = 2, Finished = 4 }; // of a batch
    const Program& With(int features);
    const Program& UseProgram(const Canvas& canvas, const Canvas::Batch& batch);

    Device& device_;
    std::map<int, Program> programs_; // for each set of features: made when a picture asks for it
    Texture glyphs_;
    bool glyphsComplete_ = false;
    GLuint array_ = 0, buffer_ = 0;
};
}
