#pragma once
#include "engine/render/gl/program.h"
#include <map>

class Material;

namespace gfx {
// The shader for instances of meshes. There is one program for each combination of features, so that features that a
// material doesn't need cost nothing. Fog, wind and lamps aren't features, because they change during the day, and
// compiling a program takes a long time.
class SceneShader {
public:
    enum Feature {
        Textured = 1,
        Lit = 2,
        Rim = 4,
        Sways = 8,
        CellMap = 16,
        ClipX = 32,
        Soft = 64,
        Cutoff = 128,
        Shadow = 256
    };
    static constexpr size_t MostLamps = 8;

    // The values that apply to everything a camera sees, laid out like the uniform block `Frame` in the shaders.
    struct Frame {
        alignas(16) glm::mat4 viewProjection; // the size must be a multiple of 16, like the block's
        glm::vec4 eye, sunDirection, sun, sky, equator, ground, fogColor;
        struct Lamp {
            glm::vec4 position, color; // position.w: 1 / range
        } lamps[MostLamps];
        glm::vec2 wind, shadowFall; // along x and z
        float tremblingAmplitude, tremblingPhase;
        float fogStart, fogLength, fogDensity;
        int fogMode; // 0: none
        int lampCount;
    };
    static int FeaturesOf(const Material& material);
    const Program& With(int features);

private:
    std::map<int, Program> programs_;
};
}
