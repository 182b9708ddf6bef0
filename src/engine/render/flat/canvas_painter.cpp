#include "engine/render/flat/canvas_painter.h"
#include "engine/render/gl/device.h"
#include <algorithm>
#include <cstddef>
#include <span>
#include <string>

namespace gfx {
static const char* const canvasVertexShader = R"(
layout(location = 0) in vec2 aPos;
layout(location = 1) in vec2 aUv;
layout(location = 2) in vec4 aColor;
layout(location = 3) in vec2 aKind; // is it text, is it grey
uniform vec4 uScreen;
out vec2 vUv, vPos; out vec4 vColor; flat out vec2 vKind;
void main() {
    vKind = aKind; vUv = aUv; vPos = aPos; vColor = aColor;
    gl_Position = vec4(aPos * uScreen.xy * 2.0 - 1.0, 0.0, 1.0) * vec4(1.0, -1.0, 1.0, 1.0);
})";
static const char* const canvasFragmentShader = R"(
in vec2 vUv, vPos; in vec4 vColor; flat in vec2 vKind;
uniform sampler2D uMain, uGlyphs; uniform vec4 uClip; uniform vec4 uSharp;
out vec4 oColor;
float Letter() { return textureLod(uGlyphs, vUv, 0.0).r; }
#ifdef FINISH
uniform sampler2D uMask; uniform float uBlur, uMasks; uniform vec4 uRed, uGreen, uBlue;
vec4 Beside(float x, float y) { return textureLod(uMain, vUv + vec2(x, y) * uBlur, 0.0); }
vec4 Picture() {
    vec4 c = (Beside(1.0, 0.4) + Beside(-0.4, 1.0) + Beside(-1.0, -0.4) + Beside(0.4, -1.0)) / 4.0;
    vec4 mask = textureLod(uMask, vUv, 0.0);
    return vec4(c.r * uRed.rgb + c.g * uGreen.rgb + c.b * uBlue.rgb, c.a * mix(1.0, mask.r * mask.a, uMasks));
}
#else
vec4 Picture() { return textureLod(uMain, vUv, 0.0); }
#endif
void main() {
    vec2 d = min(vPos - uClip.xy, uClip.zw - vPos);
    oColor = vColor;
#ifndef PICTURES
    oColor.a *= Letter();
#elif !defined(TEXT)
    oColor *= Picture();
#else
    if (vKind.x > 0.5) oColor.a *= Letter();
    else oColor *= Picture();
#endif
    oColor.rgb = mix(oColor.rgb, vec3(dot(oColor.rgb, vec3(0.299, 0.587, 0.114))), vKind.y);
    oColor.a *= clamp(d.x * uSharp.x, 0.0, 1.0) * clamp(d.y * uSharp.y, 0.0, 1.0);
})";

CanvasPainter::CanvasPainter(Device& device)
    : device_(device), glyphs_(Fonts::AtlasSize, Fonts::AtlasSize, GL_R8, GL_RED, nullptr) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &buffer_);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    using V = Canvas::Vertex;

    const struct {
        GLuint at;
        GLint count;
        size_t offset;
    } members[] = {
        {0, 2, offsetof(V, x)},
        {1, 2, offsetof(V, u)},
        {2, 4, offsetof(V, color)},
        {3, 2, offsetof(V, text)},
    };

    for (auto& m : members) {
        glEnableVertexAttribArray(m.at);
        glVertexAttribPointer(m.at, m.count, GL_FLOAT, GL_FALSE, sizeof(V), reinterpret_cast<void*>(m.offset));
    }
    glBindVertexArray(0);
}

CanvasPainter::~CanvasPainter() {
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &buffer_);
}

const Program& CanvasPainter::With(int features) {
    auto known = programs_.find(features);
    if (known != programs_.end()) return known->second;
    std::string head;
    for (auto [feature, name] :
        {std::pair(Pictures, "PICTURES"), std::pair(Text, "TEXT"), std::pair(Finished, "FINISH")})
        if (features & feature) head += std::string("#define ") + name + "\n";
    return programs_.try_emplace(features, canvasVertexShader, (head + canvasFragmentShader).c_str()).first->second;
}

static bool HasText(const Canvas& canvas, const Canvas::Batch& batch) {
    return std::ranges::any_of(std::span(canvas.vertices).subspan(size_t(batch.first), size_t(batch.count)),
        [](auto& vertex) { return vertex.text != Canvas::NoText; });
}

// Without a graphics card it is the reading of pictures that takes time: each batch reads only those that it shows.
const Program& CanvasPainter::UseProgram(const Canvas& canvas, const Canvas::Batch& batch) {
    const Finish& finish = batch.finish;
    bool hasText = HasText(canvas, batch), isFinished = batch.image && finish != Finish();
    const Program& program = With((batch.image ? Pictures : 0) | (hasText ? Text : 0) | (isFinished ? Finished : 0));
    program.Use();
    if (hasText) program.Set("uGlyphs", glyphs_, 1);
    if (batch.image) program.Set("uMain", device_.TextureOf(*batch.image), 0);
    if (!isFinished) return program;
    program.Set("uBlur", finish.blur);
    program.Set("uMasks", finish.mask ? 1.f : 0.f);
    program.Set("uMask", finish.mask ? device_.TextureOf(*finish.mask) : glyphs_, 2);
    for (size_t i = 0; const char* name : {"uRed", "uGreen", "uBlue"}) {
        Color c = finish.channels[i++];
        program.Set(name, glm::vec4(c.r, c.g, c.b, c.a));
    }
    return program;
}

void CanvasPainter::Paint(const Canvas& canvas, Target& target) {
    auto& fonts = *UIFonts;
    if (!std::exchange(glyphsComplete_, true)) {
        fonts.changedFrom = 0;
        fonts.changedTo = Fonts::AtlasSize;
    }
    int from = fonts.changedFrom, rows = fonts.changedTo - from;
    if (rows) {
        glBindTexture(GL_TEXTURE_2D, glyphs_.id);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, Fonts::AtlasSize, rows, GL_RED, GL_UNSIGNED_BYTE,
            &fonts.atlas[size_t(from) * Fonts::AtlasSize]);
        fonts.changedFrom = fonts.changedTo = 0;
    }
    float width = float(target.width), height = float(target.height);
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glViewport(0, 0, target.width, target.height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(canvas.vertices.size() * sizeof(Canvas::Vertex)), canvas.vertices.data(),
        GL_STREAM_DRAW);

    for (auto& b : canvas.batches) {
        auto& panel = canvas.panels[size_t(b.panel)];
        Rect visible = panel.clip.Cut({0, 0, width, height});
        glScissor(int(visible.x), int(height - visible.y - visible.h), int(visible.w) + 1, int(visible.h) + 1);
        const Program& program = UseProgram(canvas, b);
        program.Set("uScreen", glm::vec4(1 / width, 1 / height, 0, 0));
        program.Set(
            "uClip", glm::vec4(panel.clip.x, panel.clip.y, panel.clip.x + panel.clip.w, panel.clip.y + panel.clip.h));
        program.Set("uSharp", glm::vec4(1 / std::max(panel.soft.x, 1e-3f), 1 / std::max(panel.soft.y, 1e-3f), 0, 0));
        glDrawArrays(GL_TRIANGLES, b.first, b.count);
    }
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}
}
