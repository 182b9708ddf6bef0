/*
 * Describes an indexed mesh whose GL objects live as long as it does.
 */
#pragma once
#include <epoxy/gl.h>
#include <glm/glm.hpp>
#include <vector>

namespace gfx {
struct MeshVertex {
    glm::vec3 position, normal;
    glm::vec2 uv;
};

class Mesh {
public:
    Mesh(const std::vector<MeshVertex>& vertices, const std::vector<uint32_t>& indices);
    ~Mesh();
    // The destructor of a copy would delete the same GL objects again.
    Mesh(const Mesh&) = delete;
    GLuint array = 0;
    int count;        // of indices
    float radius = 0; // around the origin
private:
    GLuint vertices_ = 0, indices_ = 0;
};
}
