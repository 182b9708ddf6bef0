#pragma once
#include "engine/render/gl/program.h"
#include "engine/render/gl/target.h"
#include <optional>

namespace gfx {
// Adds a tinted, blurred copy of an image to that image. The copy is blurred by scaling it to a quarter and back.
class Glow {
public:
    Glow();
    ~Glow() { glDeleteVertexArrays(1, &emptyVertexArray_); }
    Glow(const Glow&) = delete;
    void AddTo(Target& image, Color tint, float intensity);

private:
    Program program_;
    std::optional<Target> small_;
    GLuint emptyVertexArray_ = 0; // a vertex array without data, because the shader computes the corners
};
}
