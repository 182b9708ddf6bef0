#pragma once
#include "engine/render/mesh.h"
#include "engine/render/shader.h"
#include "engine/render/target.h"

namespace gfx {
struct Camera {
    glm::mat4 view{1}, projection{1};
    uint32_t layers = ~0u;
};
struct PointLight {
    glm::vec3 position;
    float range;
    glm::vec3 color;
};
struct Lighting {
    glm::vec3 sunDirection{0, 1, 0}, sun{1}, ambient{0.3f}, fog{0.7f};
    float fogNear = 1e6f, fogFar = 2e6f;
    std::vector<PointLight> points; // the first 4 count
};
struct Item {
    const Mesh* mesh;
    const Material* material;
    glm::mat4 world;
    glm::vec4 color{1};
    uint32_t layer = 1;
};

// Draws the items that a camera sees; those that share mesh and material in one call.
class Renderer {
public:
    Renderer();
    ~Renderer();
    Renderer(const Renderer&) = delete;
    void Render(const Camera& camera, const Lighting& light, const std::vector<Item>& items, Target& target);
    int drawCalls = 0, drawn = 0; // of the last picture
private:
    struct Instance {
        glm::vec4 row[3], color;
    };
    struct Sorted {
        uint64_t key;
        uint32_t index;
    };
    void Sort(const Camera& camera, const std::vector<Item>& items);
    GLuint frame_ = 0, instanceBuffer_ = 0;
    std::vector<Instance> instances_;
    std::vector<Sorted> order_;
};

extern const char* const litVertexShader;
extern const char* const litFragmentShader;
extern const char* const billboardVertexShader; // faces the camera, stands upright
}
