#pragma once
#include "engine/render/texture.h"
#include <glm/glm.hpp>
#include <unordered_map>
#include <variant>

namespace gfx {
class Shader {
public:
    Shader(const char* vertex, const char* fragment); // throws with the compiler's message
    ~Shader() { glDeleteProgram(id); }
    Shader(const Shader&) = delete;
    struct Uniform {
        std::string name;
        GLint at;
    };
    GLuint id;
    std::vector<Uniform> uniforms;
};

// How something is drawn: a shader, its values and the state of the pipeline.
struct Material {
    using Value = std::variant<float, glm::vec4, const Texture*>;
    const Shader* shader = nullptr;
    int queue = 2000; // 3000 and above: transparent, drawn back to front
    bool blend = false, depthWrite = true, cull = true;
    std::unordered_map<std::string, Value> values;
    void Apply() const;
};
}
