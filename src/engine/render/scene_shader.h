#pragma once
#include "engine/render/program.h"
#include <map>

namespace gfx {
// Draws instances of meshes. There is a program for each set of features: what a material doesn't need costs nothing.
class SceneShader {
public:
    enum Feature { Pictured = 1, Lit = 2, Rim = 4, Fog = 8, Lamps = 16, Wind = 32 };
    static constexpr size_t MostLamps = 4;

    struct Frame { // values for all that a camera sees
        glm::mat4 viewProjection;
        glm::vec4 eye, sunDirection, sun, sky, equator, ground;
        glm::vec4 fogColor; // its alpha is the mode
        glm::vec4 fog;      // start, 1 / length, density, and the number of lamps
        glm::vec4 wind;     // along x and z, and how far it trembles now and how fast that runs through the trees
        glm::vec4 lamps[MostLamps], lampColors[MostLamps];
    };
    struct Instance {
        glm::vec4 row[3], color;
        glm::vec4 picture; // scale and offset
    };
    const Program& With(int features);

private:
    std::map<int, Program> programs_;
};
}
