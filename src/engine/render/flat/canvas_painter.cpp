/*
 * Uploads a canvas's triangles to one vertex buffer and draws its batches in order, clipped to
 * their panels. The contents of a batch decide which of four shader variants draws it, and a
 * variant is compiled when a batch first needs it. The glyph atlas lives in a texture that follows
 * the atlas in UIFonts: before drawing, Paint copies the rows that changed since the last upload.
 * The first Paint also runs the warm-up, which calls Paint again with small canvases of its own.
 */
#include "engine/render/flat/canvas_painter.h"
#include "engine/render/gl/device.h"
#include <algorithm>
#include <cstddef>
#include <span>
#include <string>

namespace gfx {
// Positions arrive in pixels with y down. Multiplying by uPixelSize (1 / width, 1 / height) and
// then by 2, minus 1, gives OpenGL's range from -1 to 1, and the last factor turns y up: on a
// target 200 wide, x = 50 becomes -0.5. With ONE_POINT the image is read here, once per vertex,
// and reaches the pixels as part of the colour.
static const char* const canvasVertexShader = R"(
layout(location = 0) in vec2 aPosition;
layout(location = 1) in vec2 aUv;
layout(location = 2) in vec4 aColor;
layout(location = 3) in float aGray;
uniform vec4 uPixelSize;
out vec2 vUv, vPosition; out vec4 vColor; flat out float vGray;
#ifdef ONE_POINT
uniform sampler2D uImage;
#endif
void main() {
    vGray = aGray; vUv = aUv; vPosition = aPosition; vColor = aColor;
#ifdef ONE_POINT
    vColor *= textureLod(uImage, aUv, 0.0);
#endif
    gl_Position = vec4(aPosition * uPixelSize.xy * 2.0 - 1.0, 0.0, 1.0) * vec4(1.0, -1.0, 1.0, 1.0);
})";
// uClip holds the left, top, right and bottom edges in pixels. Alpha rises from 0 at an edge to 1
// at the distance 1 / uSharpness inside it, and is 0 outside. For text, the atlas supplies
// coverage in its red channel and the vertices supply the colour. With uBlur = 0, the four blur
// samples fall on the same point, so the image stays sharp.
static const char* const canvasFragmentShader = R"(
in vec2 vUv, vPosition; in vec4 vColor; flat in float vGray;
uniform sampler2D uImage; uniform vec4 uClip; uniform vec4 uSharpness;
out vec4 oColor;
#if defined(ONE_POINT)
vec4 ImageColor() { return vec4(1.0); }
#elif defined(TEXT)
vec4 ImageColor() { return vec4(1.0, 1.0, 1.0, textureLod(uImage, vUv, 0.0).r); }
#elif defined(FINISH)
uniform sampler2D uMask; uniform float uBlur, uHasMask; uniform vec4 uRed, uGreen, uBlue;
vec4 BlurSample(float x, float y) { return textureLod(uImage, vUv + vec2(x, y) * uBlur, 0.0); }
vec4 ImageColor() {
    vec4 c = (BlurSample(1.0, 0.4) + BlurSample(-0.4, 1.0) + BlurSample(-1.0, -0.4) + BlurSample(0.4, -1.0)) / 4.0;
    vec4 mask = textureLod(uMask, vUv, 0.0);
    return vec4(c.r * uRed.rgb + c.g * uGreen.rgb + c.b * uBlue.rgb, c.a * mix(1.0, mask.r * mask.a, uHasMask));
}
#else
vec4 ImageColor() { return textureLod(uImage, vUv, 0.0); }
#endif
void main() {
    vec2 fromEdge = min(vPosition - uClip.xy, uClip.zw - vPosition);
    oColor = vColor * ImageColor();
    oColor.rgb = mix(oColor.rgb, vec3(dot(oColor.rgb, vec3(0.299, 0.587, 0.114))), vGray);
    oColor.a *= clamp(fromEdge.x * uSharpness.x, 0.0, 1.0) * clamp(fromEdge.y * uSharpness.y, 0.0, 1.0);
})";

CanvasPainter::CanvasPainter(Device& device)
    : device_(device), glyphs_(Fonts::AtlasSize, Fonts::AtlasSize, GL_R8, GL_RED, nullptr) {
    glGenVertexArrays(1, &array_);
    glGenBuffers(1, &buffer_);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    using V = Canvas::Vertex;

    // The numbers in `at` must match the locations in the vertex shader. Color is read as four
    // floats in a row. isLetter isn't passed on, because the shaders don't use it.
    const struct {
        GLuint at;
        GLint count;
        size_t offset;
    } members[] = {
        {0, 2, offsetof(V, x)},
        {1, 2, offsetof(V, u)},
        {2, 4, offsetof(V, color)},
        {3, 1, offsetof(V, gray)},
    };

    for (auto& m : members) {
        glEnableVertexAttribArray(m.at);
        // This call stores the buffer bound to GL_ARRAY_BUFFER in the vertex array, so both must
        // be bound before the loop. The last argument is an offset into that buffer, although its
        // type is a pointer.
        glVertexAttribPointer(m.at, m.count, GL_FLOAT, GL_FALSE, sizeof(V), reinterpret_cast<void*>(m.offset));
    }
    glBindVertexArray(0);
}

CanvasPainter::~CanvasPainter() {
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &buffer_);
}

// Compiles on first use. `names` must be in the order of Kind, since the kind is the index. The
// #define goes in front of both shaders, so that they agree on the variant. PICTURE isn't tested
// in the shaders and selects their #else branch. The returned reference stays valid when other
// programs are added, because a map doesn't move its elements.
const Program& CanvasPainter::For(Kind kind) {
    auto known = programs_.find(kind);
    if (known != programs_.end()) return known->second;
    const char* const names[] = {"PICTURE", "ONE_POINT", "FINISH", "TEXT"};
    std::string head = std::string("#define ") + names[kind] + "\n";
    return programs_.try_emplace(kind, (head + canvasVertexShader).c_str(), (head + canvasFragmentShader).c_str())
        .first->second;
}

// Returns whether all corners show the same point of the image, as in areas of one colour. The image then doesn't have
// to be sampled for each pixel.
static bool ShowsOnePoint(std::span<const Canvas::Vertex> vertices) {
    return std::ranges::all_of(
        vertices, [&](auto& vertex) { return vertex.u == vertices[0].u && vertex.v == vertices[0].v; });
}

// The order of the tests matters. Text has no image to compare, and its finish is ignored. A
// finish must be found before OnePoint is considered, because that variant applies neither blur,
// mask nor channels.
CanvasPainter::Kind CanvasPainter::KindOf(const Canvas& canvas, const Canvas::Batch& batch) {
    if (!batch.image) return Text;
    if (batch.finish != Finish()) return Finished;
    auto vertices = std::span(canvas.vertices).subspan(size_t(batch.first), size_t(batch.count));
    return ShowsOnePoint(vertices) ? OnePoint : Picture;
}

// Chooses the program, makes it current and sets what depends on the batch's image and finish.
// Paint adds the values that depend on the panel and the target.
const Program& CanvasPainter::UseProgram(const Canvas& canvas, const Canvas::Batch& batch) {
    const Kind kind = KindOf(canvas, batch);
    const Program& program = For(kind);
    program.Use();
    program.Set("uImage", batch.image ? device_.TextureOf(*batch.image) : glyphs_, 0);
    if (kind != Finished) return program;
    const Finish& finish = batch.finish;
    program.Set("uBlur", finish.blur);
    program.Set("uHasMask", finish.mask ? 1.f : 0.f);
    // Without a mask, the glyph texture is bound so that the sampler has a texture to read.
    // uHasMask = 0 then cancels its effect in the shader.
    program.Set("uMask", finish.mask ? device_.TextureOf(*finish.mask) : glyphs_, 1);
    for (size_t i = 0; const char* name : {"uRed", "uGreen", "uBlue"}) {
        Color c = finish.channels[i++];
        program.Set(name, glm::vec4(c.r, c.g, c.b, c.a));
    }
    return program;
}

// Without a graphics card, the driver compiles a program when it is first used, and again for images whose sides are
// powers of two. Each time takes longer than a frame. Therefore everything that most widgets use is drawn once before
// the first frame.
void CanvasPainter::WarmUp() {
    // In `wholePicture` the uv differ between corners, which leads to Picture. In `onePoint` they
    // are equal, which leads to OnePoint. Without an image, the same corners lead to Text.
    // Finished isn't drawn here, so it is compiled when a batch first needs it.
    constexpr Canvas::Corner wholePicture[] = {
        {{0, 0}, {0, 0}, {}}, {{1, 0}, {1, 0}, {}}, {{1, 1}, {1, 1}, {}}, {{0, 1}, {0, 1}, {}}};
    constexpr Canvas::Corner onePoint[] = {{{0, 0}, {}, {}}, {{1, 0}, {}, {}}, {{1, 1}, {}, {}}, {{0, 1}, {}, {}}};
    Target unseen(4, 4);
    // The four sizes combine sides that are powers of two (4) with sides that aren't (3), in both
    // directions.
    for (auto [width, height] : {std::pair(3, 3), {3, 4}, {4, 3}, {4, 4}}) {
        auto image = New<Image>(width, height);
        Canvas canvas;
        canvas.Quad(image.get(), wholePicture);
        canvas.Quad(nullptr, wholePicture);
        canvas.Quad(image.get(), onePoint);
        Paint(canvas, unseen);
    }
    auto tiled = New<Image>(3, 3);
    tiled->tiled = true;
    Canvas canvas;
    canvas.Quad(tiled.get(), wholePicture);
    Paint(canvas, unseen);
}

void CanvasPainter::Paint(const Canvas& canvas, Target& target) {
    // The flag is set before WarmUp runs. Otherwise the calls of Paint in WarmUp would start
    // another warm-up, without end.
    if (!std::exchange(isWarmedUp_, true)) WarmUp();
    auto& fonts = *UIFonts;
    // The texture was created without pixels. The first upload therefore has to cover all rows,
    // whatever the fonts have marked as changed.
    if (!std::exchange(glyphsComplete_, true)) {
        fonts.changedFrom = 0;
        fonts.changedTo = Fonts::AtlasSize;
    }
    // Whole rows are uploaded, even if only one glyph in them is new. This comes before the
    // batches are drawn, because text samples this texture. Resetting both numbers to 0 tells
    // Fonts::Place that nothing is waiting.
    int from = fonts.changedFrom, rows = fonts.changedTo - from;
    if (rows) {
        glBindTexture(GL_TEXTURE_2D, glyphs_.id);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, from, Fonts::AtlasSize, rows, GL_RED, GL_UNSIGNED_BYTE,
            &fonts.atlas[size_t(from) * Fonts::AtlasSize]);
        fonts.changedFrom = fonts.changedTo = 0;
    }
    float width = float(target.width), height = float(target.height);
    glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
    glViewport(0, 0, target.width, target.height);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    // Alpha has its own factors so that it adds up in the target: 0.5 drawn over 0.5 gives 0.5 +
    // 0.5 * 0.5 = 0.75. With GL_SRC_ALPHA it would be 0.5 again.
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(canvas.vertices.size() * sizeof(Canvas::Vertex)), canvas.vertices.data(),
        GL_STREAM_DRAW);

    for (auto& b : canvas.batches) {
        auto& panel = canvas.panels[size_t(b.panel)];
        Rect visible = panel.clip.Intersection({0, 0, width, height});
        // OpenGL measures the scissor box from the lower edge: with a height of 100, a clip with y
        // = 10 and h = 30 starts at 60. The extra pixel makes up for rounding down; the exact edge
        // comes from uClip.
        glScissor(int(visible.x), int(height - visible.y - visible.h), int(visible.w) + 1, int(visible.h) + 1);
        const Program& program = UseProgram(canvas, b);
        program.Set("uPixelSize", glm::vec4(1 / width, 1 / height, 0, 0));
        // These are the edges of the panel's clip and not of `visible`. Otherwise a panel that
        // extends beyond the target would also fade out along the target's border.
        program.Set(
            "uClip", glm::vec4(panel.clip.x, panel.clip.y, panel.clip.x + panel.clip.w, panel.clip.y + panel.clip.h));
        // A softness of 20 gives 0.05, so a pixel 5 inside the edge has a quarter of its alpha.
        // The minimum avoids dividing by 0 and makes an edge without softness practically hard.
        program.Set(
            "uSharpness", glm::vec4(1 / std::max(panel.soft.x, 1e-3f), 1 / std::max(panel.soft.y, 1e-3f), 0, 0));
        glDrawArrays(GL_TRIANGLES, b.first, b.count);
    }
    // Left enabled, the last panel's box would also limit whatever is drawn or cleared next.
    glDisable(GL_SCISSOR_TEST);
    glBindVertexArray(0);
}
}
