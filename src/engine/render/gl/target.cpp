/*
 * Wraps a framebuffer that has a colour texture and a depth buffer, and copies its pixels to other
 * targets or to memory. The constructor restores the framebuffer that was bound for drawing, but
 * the other methods leave their own bindings behind, so callers must bind what they need
 * afterwards.
 */
#include "engine/render/gl/target.h"
#include <algorithm>
#include <stdexcept>

namespace gfx {
Target::Target(int width, int height) : width(width), height(height), color(width, height, GL_RGBA8, GL_RGBA, nullptr) {
    GLint before; // the current target; restored at the end, because a painter may be drawing on it
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
    glGenFramebuffers(1, &framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, color.id, 0);
    glGenRenderbuffers(1, &depth_);
    glBindRenderbuffer(GL_RENDERBUFFER, depth_);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_DEPTH_COMPONENT32F, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw std::runtime_error("cannot create a framebuffer");
    // The texture was created without data, so its content is undefined until this.
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
    glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
}

Target::~Target() {
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteRenderbuffers(1, &depth_);
}

void Target::Clear(Color c) {
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    // glClear only affects the scissor rectangle while the scissor test is on.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(c.r, c.g, c.b, c.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Target::ScaleTo(Target& to) const {
    // The scissor test would also limit what is copied.
    glDisable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.framebuffer);
    glBlitFramebuffer(0, 0, width, height, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
}

std::vector<uint8_t> Target::ReadPixels() const {
    std::vector<uint8_t> pixels(size_t(width) * size_t(height) * 4);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer);
    // With an alignment of 8, for example, rows of 3 pixels would be padded from 12 to 16 bytes
    // and wouldn't fit into `pixels`.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

Ref<Image> Target::Read() const {
    auto image = New<Image>(width, height);
    image->pixels = ReadPixels();
    // Swaps rows from the outside in. With a height of 5, rows 0 and 1 change places with 4 and 3,
    // and row 2 stays.
    for (int y = 0; y < height / 2; ++y)
        std::swap_ranges(image->At(0, y), image->At(0, y) + width * 4, image->At(0, height - 1 - y));
    for (size_t i = 3; i < image->pixels.size(); i += 4) image->pixels[i] = 255;
    return image;
}
}
