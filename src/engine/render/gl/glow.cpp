/*
 * Shrinks the image into small_, then draws that copy back over the same image with additive
 * blending.
 */
#include "engine/render/gl/glow.h"
#include <algorithm>

namespace gfx {
// Vertices 0, 1 and 2 get vUv (0,0), (2,0) and (0,2), so the corners lie at (-1,-1), (3,-1) and
// (-1,3).
static const char* const glowVertexShader = R"(
out vec2 vUv;
void main() { // one triangle that covers the whole image
    vUv = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(vUv * 2.0 - 1.0, 0.0, 1.0);
})";
static const char* const glowFragmentShader = R"(
uniform sampler2D uSmallCopy;
uniform vec4 uTint;
in vec2 vUv;
out vec4 oColor;
void main() { oColor = textureLod(uSmallCopy, vUv, 0.0) * uTint; })";

Glow::Glow() : program_(glowVertexShader, glowFragmentShader) { glGenVertexArrays(1, &emptyVertexArray_); }

void Glow::AddTo(Target& image, Color tint, float intensity) {
    const int width = std::max(image.width / 4, 1), height = std::max(image.height / 4, 1);
    // The small target is kept between calls and remade only when its size changes; 1280 by 720
    // gives 320 by 180.
    if (!small_ || small_->width != width || small_->height != height) small_.emplace(width, height);
    image.ScaleTo(*small_);

    glBindFramebuffer(GL_FRAMEBUFFER, image.framebuffer);
    glViewport(0, 0, image.width, image.height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE);
    program_.Use();
    program_.Set("uSmallCopy", small_->color, 0);
    // With alpha 0, the addition leaves the image's own alpha unchanged.
    program_.Set("uTint", glm::vec4(tint.r, tint.g, tint.b, 0) * intensity);
    glBindVertexArray(emptyVertexArray_);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
}
}
