#pragma once
#include "engine/render/gl/program.h"
#include <map>

class Material;

namespace gfx {
// Draws instances of meshes. There is a program for each set of features: what a material doesn't need costs nothing.
// Fog, wind and lamps are no features: they come and go with the day, and a program takes long to make.
class SceneShader {
public:
    enum Feature {
        Pictured = 1,
        Lit = 2,
        Rim = 4,
        Sways = 8,
        CellMap = 16,
        ClipX = 32,
        Soft = 64,
        Cutoff = 128,
        Falls = 256
    };
    static constexpr size_t MostLamps = 8;

    struct Frame { // values for all that a camera sees, laid out like the shaders' block of this name
        alignas(16) glm::mat4 viewProjection; // the block's size is a multiple of 16
        glm::vec4 eye, sunDirection, sun, sky, equator, ground, fogColor;
        struct Lamp {
            glm::vec4 place, color; // place.w: 1 / range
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
