#pragma once
#include "engine/render/gl/program.h"
#include "engine/render/gl/target.h"
#include <optional>

namespace gfx {
// Adds a picture to itself, tinted and blurred by way of a quarter of its size.
class Glow {
public:
    Glow();
    ~Glow() { glDeleteVertexArrays(1, &nothing_); }
    Glow(const Glow&) = delete;
    void AddTo(Target& picture, Color tint, float intensity);

private:
    Program program_;
    std::optional<Target> small_;
    GLuint nothing_ = 0; // the shader makes its corners itself
};
}
