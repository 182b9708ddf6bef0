#include "engine/render/gl/smoother.h"

namespace gfx {
static const char* const smoothingVertexShader = R"(
void main() { // one triangle around the whole picture
    vec2 corner = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
})";
// Determines the direction of an edge from the brightness around a pixel, and mixes the pixels along it. Only reads
// whole pixels, because without a graphics card, reading between pixels takes four times as long.
static const char* const smoothingFragmentShader = R"(
uniform sampler2D uPicture;
uniform vec4 uLast; // column and row
out vec4 oColor;

vec3 Pixel(vec2 at) { return texelFetch(uPicture, ivec2(at), 0).rgb; }

float Brightness(vec3 c) { return dot(c.rg, vec2(0.33, 0.67)); }

void main() {
    vec2 at = clamp(gl_FragCoord.xy, vec2(1.5), uLast.xy - 0.5); // so that each has neighbours
    vec3 color = Pixel(at);
    float here = Brightness(color);
    float nw = Brightness(Pixel(at + vec2(-1.0, 1.0))), ne = Brightness(Pixel(at + vec2(1.0, 1.0)));
    float sw = Brightness(Pixel(at + vec2(-1.0, -1.0))), se = Brightness(Pixel(at + vec2(1.0, -1.0)));
    float darkest = min(here, min(min(nw, ne), min(sw, se))), brightest = max(here, max(max(nw, ne), max(sw, se)));

    vec2 way = vec2(sw + se - nw - ne, nw + sw - ne - se);
    float scale = 1.0 / (min(abs(way.x), abs(way.y)) + max((nw + ne + sw + se) * 0.03, 0.008));
    way = clamp(way * scale, -8.0, 8.0);
    float reach = max(abs(way.x), abs(way.y));
    vec2 next = way / max(reach, 0.001);
    vec3 near = mix(color, 0.5 * (Pixel(at - next) + Pixel(at + next)), min(reach * 0.1667, 1.0));
    vec2 before = clamp(at - 0.5 * way, vec2(0.0), uLast.xy), after = clamp(at + 0.5 * way, vec2(0.0), uLast.xy);
    vec3 far = 0.5 * near + 0.25 * (Pixel(before) + Pixel(after));
    float light = Brightness(far);
    oColor = vec4(light < darkest || light > brightest ? near : far, 1.0);
})";

Smoother::Smoother() : program_(smoothingVertexShader, smoothingFragmentShader) {
    glGenVertexArrays(1, &emptyVertexArray_);
}

void Smoother::Copy(const Target& from, Target& to) {
    glBindFramebuffer(GL_FRAMEBUFFER, to.framebuffer);
    glViewport(0, 0, to.width, to.height);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    program_.Use();
    program_.Set("uPicture", from.color, 0);
    program_.Set("uLast", glm::vec4(from.width - 1, from.height - 1, 0, 0));
    glBindVertexArray(emptyVertexArray_);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
}
}
