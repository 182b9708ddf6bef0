#pragma once
#include "engine/render/gl/program.h"
#include <map>

namespace gfx {
// Draws instances of meshes. There is a program for each set of features: what a material doesn't need costs nothing.
class SceneShader {
public:
    enum Feature {
        Pictured = 1,
        Lit = 2,
        Rim = 4,
        Fog = 8,
        Lamps = 16,
        Wind = 32,
        CellMap = 64,
        ClipX = 128,
        Soft = 256,
        Cutoff = 512
    };
    static constexpr size_t MostLamps = 4;

    struct Frame { // values for all that a camera sees, laid out like the shaders' block of this name
        glm::mat4 viewProjection;
        glm::vec4 eye, sunDirection, sun, sky, equator, ground, fogColor;
        glm::vec4 lamps[MostLamps], lampColors[MostLamps]; // lamps: the place, and 1 / range
        glm::vec2 wind;                                    // along x and z
        float tremblingAmplitude, tremblingPhase;
        float fogStart, fogLength, fogDensity;
        int fogMode;
        alignas(16) int lampCount; // the block's size is a multiple of 16
    };
    struct Instance {
        glm::vec4 row[3]; // of the matrix that places it
        glm::vec4 color;
        glm::vec4 picture; // scale and offset
    };
    const Program& With(int features);

private:
    std::map<int, Program> programs_;
};
}
