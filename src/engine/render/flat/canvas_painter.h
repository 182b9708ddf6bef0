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
    explicit CanvasPainter(Device& device); // `device` outlives it
    ~CanvasPainter();
    CanvasPainter(const CanvasPainter&) = delete;
    void Paint(const Canvas& canvas, Target& target);

private:
    enum Kind { Picture, OnePoint, Finished, Text }; // of a batch. OnePoint: all its corners show the same of a picture
    void Rehearse();
    const Program& For(Kind kind);
    static Kind KindOf(const Canvas& canvas, const Canvas::Batch& batch);
    const Program& UseProgram(const Canvas& canvas, const Canvas::Batch& batch);

    Device& device_;
    std::map<Kind, Program> programs_; // made when a batch asks for it
    Texture glyphs_;
    bool glyphsComplete_ = false, isRehearsed_ = false;
    GLuint array_ = 0, buffer_ = 0;
};
}
