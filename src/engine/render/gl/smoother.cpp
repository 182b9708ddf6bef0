#include "engine/render/gl/smoother.h"

namespace gfx {
static const char* const smoothingVertexShader = R"(
void main() { // one triangle around the whole picture
    vec2 corner = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2);
    gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
})";
// Finds the direction of the edge from the brightness around a pixel, and mixes what lies along it. Without a graphics
// card a place between pixels costs four times as much as a whole pixel, so only the two near places are read that way.
static const char* const smoothingFragmentShader = R"(
uniform sampler2D uPicture;
uniform vec4 uPixel; // its size as a part of the picture; the last column and row
out vec4 oColor;

vec3 Pixel(vec2 away) { return texelFetch(uPicture, ivec2(clamp(gl_FragCoord.xy + away, vec2(0.0), uPixel.zw)), 0).rgb; }

vec3 Between(vec2 away) { return textureLod(uPicture, (gl_FragCoord.xy + away) * uPixel.xy, 0.0).rgb; }

float Brightness(vec3 c) { return dot(c, vec3(0.3, 0.6, 0.1)); }

float Near(int x, int y) { return Brightness(Pixel(vec2(x, y))); }

void main() {
    float here = Near(0, 0), nw = Near(-1, 1), ne = Near(1, 1), sw = Near(-1, -1), se = Near(1, -1);
    float darkest = min(here, min(min(nw, ne), min(sw, se))), brightest = max(here, max(max(nw, ne), max(sw, se)));
    vec2 way = vec2(sw + se - nw - ne, nw + sw - ne - se);
    float scale = 1.0 / (min(abs(way.x), abs(way.y)) + max((nw + ne + sw + se) * 0.03, 0.008));
    way = clamp(way * scale, -8.0, 8.0);
    vec3 near = 0.5 * (Between(way * -0.1667) + Between(way * 0.1667));
    vec3 far = 0.5 * near + 0.25 * (Pixel(way * -0.5) + Pixel(way * 0.5));
    float light = Brightness(far);
    oColor = vec4(light < darkest || light > brightest ? near : far, 1.0);
})";

Smoother::Smoother() : program_(smoothingVertexShader, smoothingFragmentShader) { glGenVertexArrays(1, &nothing_); }

void Smoother::Copy(const Target& from, Target& to) {
    glBindFramebuffer(GL_FRAMEBUFFER, to.frame);
    glViewport(0, 0, to.width, to.height);
    glDisable(GL_SCISSOR_TEST);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_BLEND);
    glDisable(GL_CULL_FACE);
    program_.Use();
    program_.Set("uPicture", from.color, 0);
    program_.Set(
        "uPixel", glm::vec4(1.f / float(from.width), 1.f / float(from.height), from.width - 1, from.height - 1));
    glBindVertexArray(nothing_);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glBindVertexArray(0);
}
}
