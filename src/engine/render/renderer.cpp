#include "engine/render/renderer.h"
#include <algorithm>
#include <bit>
#include <glm/gtc/matrix_access.hpp>

namespace gfx {
using glm::mat4, glm::vec3, glm::vec4;

namespace {
struct FrameBlock { // as the shaders' block "Frame"
    mat4 viewProjection;
    vec4 cameraPosition, cameraRight, cameraUp, sunDirection, sun, ambient, fog, fogRange, points[4], pointColors[4];
};
}

Renderer::Renderer() {
    glGenBuffers(1, &frame_);
    glGenBuffers(1, &instanceBuffer_);
}

Renderer::~Renderer() {
    glDeleteBuffers(1, &frame_);
    glDeleteBuffers(1, &instanceBuffer_);
}

// Only what the camera sees, by queue; opaque things by material and mesh, transparent ones from back to front.
void Renderer::Sort(const Camera& camera, const std::vector<Item>& items) {
    const mat4 viewProjection = camera.projection * camera.view;
    vec4 planes[6];
    for (int i = 0; i < 6; ++i) {
        planes[i] = glm::row(viewProjection, 3) + (i & 1 ? -1.f : 1.f) * glm::row(viewProjection, i / 2);
        planes[i] /= glm::length(vec3(planes[i]));
    }
    order_.clear();
    for (uint32_t i = 0; i < items.size(); ++i) {
        const Item& item = items[i];
        const vec3 at(item.world[3]);
        const float scale = std::max(
            {glm::length(vec3(item.world[0])), glm::length(vec3(item.world[1])), glm::length(vec3(item.world[2]))});
        bool seen = item.layer & camera.layers;
        for (auto& p : planes) seen = seen && glm::dot(vec3(p), at) + p.w > -item.mesh->radius * scale;
        if (!seen) continue;
        uint64_t key = uint64_t(item.material->queue) << 48;
        if (item.material->queue >= 3000)
            key |= uint64_t(~std::bit_cast<uint32_t>(glm::length(vec3(camera.view * vec4(at, 1))))) << 16;
        else
            key |= (uint64_t(reinterpret_cast<uintptr_t>(item.material)) >> 4 & 0xffffff) << 24 |
                   (uint64_t(item.mesh->array) & 0xffffff);
        order_.push_back({key, i});
    }
    std::ranges::sort(order_, {}, [](auto& s) { return std::pair(s.key, s.index); });
}

void Renderer::Render(const Camera& camera, const Lighting& light, const std::vector<Item>& items, Target& target) {
    const mat4 eye = glm::inverse(camera.view);
    FrameBlock frame{camera.projection * camera.view, eye[3], eye[0], eye[1], vec4(light.sunDirection, 0),
        vec4(light.sun, 0), vec4(light.ambient, 0), vec4(light.fog, 0),
        vec4(light.fogNear, 1 / (light.fogFar - light.fogNear), 0, 0), {}, {}};
    for (size_t i = 0; i < std::min<size_t>(4, light.points.size()); ++i) {
        frame.points[i] = vec4(light.points[i].position, 1 / light.points[i].range);
        frame.pointColors[i] = vec4(light.points[i].color, 0);
    }
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, frame_);
    glBufferData(GL_UNIFORM_BUFFER, sizeof frame, &frame, GL_STREAM_DRAW);

    Sort(camera, items);
    instances_.clear();
    for (auto& o : order_) {
        const mat4 rows = glm::transpose(items[o.index].world);
        instances_.push_back({{rows[0], rows[1], rows[2]}, items[o.index].color});
    }
    glBindBuffer(GL_ARRAY_BUFFER, instanceBuffer_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances_.size() * sizeof(Instance)), instances_.data(), GL_STREAM_DRAW);

    glBindFramebuffer(GL_FRAMEBUFFER, target.drawn);
    glViewport(0, 0, target.width, target.height);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);

    drawCalls = 0;
    drawn = int(order_.size());
    const Material* material = nullptr;
    for (size_t i = 0, next; i < order_.size(); i = next) {
        const Item& item = items[order_[i].index];
        auto same = [&](const Item& o) { return o.material == item.material && o.mesh == item.mesh; };
        for (next = i + 1; next < order_.size() && same(items[order_[next].index]);) ++next;
        if (std::exchange(material, item.material) != item.material) item.material->Apply();
        glBindVertexArray(item.mesh->array);
        for (GLuint k = 0; k < 4; ++k) // GL 3.3 has no first instance: move the pointers
            glVertexAttribPointer(3 + k, 4, GL_FLOAT, GL_FALSE, sizeof(Instance),
                reinterpret_cast<void*>(i * sizeof(Instance) + k * sizeof(vec4)));
        glDrawElementsInstanced(GL_TRIANGLES, item.mesh->count, GL_UNSIGNED_INT, nullptr, GLsizei(next - i));
        ++drawCalls;
    }
    glBindVertexArray(0);
}

#define FRAME_BLOCK                                                                                                    \
    "layout(std140) uniform Frame { mat4 viewProj; vec4 camPos, camRight, camUp, sunDir, sun, ambient, fog, fogRange;" \
    " vec4 ptPos[4]; vec4 ptColor[4]; };\n"
const char* const litVertexShader = FRAME_BLOCK R"(
in vec3 aPos; in vec3 aNormal; in vec2 aUv;
in vec4 iRow0; in vec4 iRow1; in vec4 iRow2; in vec4 iColor;
out vec2 vUv; out vec4 vColor; out vec3 vLight; out float vFog;
void main() {
    vec4 p = vec4(aPos, 1.0);
    vec3 w = vec3(dot(iRow0, p), dot(iRow1, p), dot(iRow2, p));
    vec3 n = normalize(vec3(dot(iRow0.xyz, aNormal), dot(iRow1.xyz, aNormal), dot(iRow2.xyz, aNormal)));
    vLight = ambient.rgb + sun.rgb * max(dot(n, sunDir.xyz), 0.0);
    for (int i = 0; i < 4; i++) {
        vec3 d = ptPos[i].xyz - w;
        float a = max(1.0 - length(d) * ptPos[i].w, 0.0);
        vLight += ptColor[i].rgb * a * a * max(dot(n, normalize(d)), 0.0);
    }
    gl_Position = viewProj * vec4(w, 1.0);
    vFog = clamp((gl_Position.w - fogRange.x) * fogRange.y, 0.0, 1.0);
    vUv = aUv;
    vColor = iColor;
})";
const char* const litFragmentShader = FRAME_BLOCK R"(
in vec2 vUv; in vec4 vColor; in vec3 vLight; in float vFog;
uniform sampler2D uMain; uniform float uCutoff;
out vec4 oColor;
void main() {
    vec4 c = texture(uMain, vUv) * vColor;
    if (c.a < uCutoff) discard;
    oColor = vec4(mix(c.rgb * vLight, fog.rgb, vFog), c.a);
})";
const char* const billboardVertexShader = FRAME_BLOCK R"(
in vec3 aPos; in vec3 aNormal; in vec2 aUv;
in vec4 iRow0; in vec4 iRow1; in vec4 iRow2; in vec4 iColor;
out vec2 vUv; out vec4 vColor; out vec3 vLight; out float vFog;
void main() {
    vec3 w = vec3(iRow0.w, iRow1.w, iRow2.w) + camRight.xyz * aPos.x * iRow0.x + camUp.xyz * aPos.y * iRow1.y;
    gl_Position = viewProj * vec4(w, 1.0);
    vFog = clamp((gl_Position.w - fogRange.x) * fogRange.y, 0.0, 1.0);
    vLight = vec3(1.0); vUv = aUv; vColor = iColor;
})";
}
