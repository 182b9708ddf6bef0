#include "engine/render/gl/glow.h"
#include <algorithm>

namespace gfx {
static const char* const glowVertexShader = R"(
out vec2 vPlace;
void main() { // one triangle around the whole picture
    vPlace = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(vPlace * 2.0 - 1.0, 0.0, 1.0);
})";
static const char* const glowFragmentShader = R"(
uniform sampler2D uSmall;
uniform vec4 uTint;
in vec2 vPlace;
out vec4 oColor;
void main() { oColor = textureLod(uSmall, vPlace, 0.0) * uTint; })";

Glow::Glow() : program_(glowVertexShader, glowFragmentShader) { glGenVertexArrays(1, &emptyVertexArray_); }

void Glow::AddTo(Target& picture, Color tint, float intensity) {
    const int width = std::max(picture.width / 4, 1), height = std::max(picture.height / 4, 1);
    if (!small_ || small_->width != width || small_->height != height) small_.emplace(width, height);
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, small_->framebuffer);
    glBlitFramebuffer(0, 0, picture.width, picture.height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);

    glBindFramebuffer(GL_FRAMEBUFFER, picture.framebuffer);
    glViewport(0, 0, picture.width, picture.height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE);
    program_.Use();
    program_.Set("uSmall", small_->color, 0);
    program_.Set("uTint", glm::vec4(tint.r, tint.g, tint.b, 0) * intensity);
    glBindVertexArray(emptyVertexArray_);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
}
}
