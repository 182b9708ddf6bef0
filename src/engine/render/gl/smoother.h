#pragma once
#include "engine/render/gl/program.h"
#include "engine/render/gl/target.h"

namespace gfx {
// Copies a picture and softens its jagged edges. Drawing each pixel several times would look no better, and take twice as
// long without a graphics card.
class Smoother {
public:
    Smoother();
    ~Smoother() { glDeleteVertexArrays(1, &nothing_); }
    Smoother(const Smoother&) = delete;
    void Copy(const Target& from, Target& to);

private:
    Program program_;
    GLuint nothing_ = 0; // the shader makes its corners itself
};
}
