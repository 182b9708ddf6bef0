#pragma once
#include "engine/render/gl/program.h"
#include "engine/render/gl/target.h"

namespace gfx {
// Copies an image and smooths its jagged edges. Taking several samples per pixel would look no better, but would take
// twice as long without a graphics card.
class Smoother {
public:
    Smoother();
    ~Smoother() { glDeleteVertexArrays(1, &emptyVertexArray_); }
    Smoother(const Smoother&) = delete;
    void Copy(const Target& from, Target& to);
    // Copies an image for enlarging: only softens the steps in edges, because Copy would blur faces and thin objects.
    void CopyQuickly(const Target& from, Target& to);

private:
    void Draw(const Program& program, const Target& from, Target& to);
    Program program_, quickProgram_;
    GLuint emptyVertexArray_ = 0; // a vertex array without data, because the shader computes the corners
};
}
