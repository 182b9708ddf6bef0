#include "engine/render/gl/smoother.h"

namespace gfx {
static const char* const smoothingVertexShader = R"(
void main() { // one triangle that covers the whole image
    vec2 corner = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
})";
// A variant of FXAA: determines the direction of an edge from the brightness around a pixel and mixes the pixels along
// it. It reads only whole pixels, because interpolating takes four times as long without a graphics card.
static const char* const smoothingFragmentShader = R"(
uniform sampler2D uImage;
uniform vec4 uLastPixel; // the indices of the last column and row
out vec4 oColor;

vec3 Pixel(vec2 at) { return texelFetch(uImage, ivec2(at), 0).rgb; }

float Brightness(vec3 c) { return dot(c.rg, vec2(0.33, 0.67)); }

void main() {
    vec2 at = clamp(gl_FragCoord.xy, vec2(1.5), uLastPixel.xy - 0.5); // pixels at the border copy their inner neighbour
    vec3 color = Pixel(at);
    float here = Brightness(color);
    float nw = Brightness(Pixel(at + vec2(-1.0, 1.0))), ne = Brightness(Pixel(at + vec2(1.0, 1.0)));
    float sw = Brightness(Pixel(at + vec2(-1.0, -1.0))), se = Brightness(Pixel(at + vec2(1.0, -1.0)));
    float darkest = min(here, min(min(nw, ne), min(sw, se))), brightest = max(here, max(max(nw, ne), max(sw, se)));

    // This points along horizontal and vertical edges, but across diagonal ones. Mixing whole pixels along a diagonal
    // wouldn't smooth it, because they all have the same colour.
    vec2 direction = vec2(sw + se - nw - ne, nw + sw - ne - se);
    float scale = 1.0 / (min(abs(direction.x), abs(direction.y)) + max((nw + ne + sw + se) * 0.03, 0.008));
    direction = clamp(direction * scale, -8.0, 8.0);
    float reach = max(abs(direction.x), abs(direction.y));
    vec2 next = direction / max(reach, 0.001);
    vec3 narrow = mix(color, 0.5 * (Pixel(at - next) + Pixel(at + next)), min(reach * 0.1667, 1.0));
    vec2 before = clamp(at - 0.5 * direction, vec2(0.0), uLastPixel.xy);
    vec2 after = clamp(at + 0.5 * direction, vec2(0.0), uLastPixel.xy);
    vec3 wide = 0.5 * narrow + 0.25 * (Pixel(before) + Pixel(after));
    // If the wide mix is darker or brighter than everything around this pixel, it contains something beyond the edge.
    float mixed = Brightness(wide);
    oColor = vec4(mixed < darkest || mixed > brightest ? narrow : wide, 1.0);
})";

// Softens the steps in edges. The pixel at the corner of a step differs from one horizontal and one vertical neighbour,
// but not from the other two. It is mixed with those that differ. Comparing only their green is precise enough.
static const char* const quickFragmentShader = R"(
uniform sampler2D uImage;
uniform vec4 uLastPixel;
out vec4 oColor;

vec3 Pixel(ivec2 at) { return texelFetch(uImage, at, 0).rgb; }

void main() {
    ivec2 at = clamp(ivec2(gl_FragCoord.xy), ivec2(1), ivec2(uLastPixel.xy) - 1);
    vec3 color = Pixel(at);
    vec3 n = Pixel(at + ivec2(0, 1)), s = Pixel(at - ivec2(0, 1)), e = Pixel(at + ivec2(1, 0)), w = Pixel(at - ivec2(1, 0));
    vec4 contrast = abs(vec4(n.g, s.g, e.g, w.g) - color.g);
    vec2 larger = max(contrast.xz, contrast.yw), smaller = min(contrast.xz, contrast.yw);
    float corner = min(larger.x, larger.y) - 2.0 * max(smaller.x, smaller.y);
    vec3 beyond = 0.5 * ((contrast.x > contrast.y ? n : s) + (contrast.z > contrast.w ? e : w));
    oColor = vec4(mix(color, beyond, clamp(3.0 * corner, 0.0, 0.3)), 1.0);
})";

Smoother::Smoother()
    : program_(smoothingVertexShader, smoothingFragmentShader),
      quickProgram_(smoothingVertexShader, quickFragmentShader) {
    glGenVertexArrays(1, &emptyVertexArray_);
}

void Smoother::Copy(const Target& from, Target& to) { Draw(program_, from, to); }

void Smoother::CopyQuickly(const Target& from, Target& to) { Draw(quickProgram_, from, to); }

void Smoother::Draw(const Program& program, const Target& from, Target& to) {
    glBindFramebuffer(GL_FRAMEBUFFER, to.framebuffer);
    glViewport(0, 0, to.width, to.height);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    program.Use();
    program.Set("uImage", from.color, 0);
    program.Set("uLastPixel", glm::vec4(from.width - 1, from.height - 1, 0, 0));
    glBindVertexArray(emptyVertexArray_);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
}
}
