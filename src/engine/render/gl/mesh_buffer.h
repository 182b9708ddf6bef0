#pragma once
#include "engine/render/meshes/mesh.h"
#include <epoxy/gl.h>
#include <glm/glm.hpp>
#include <span>

namespace gfx {
// A mesh in the graphics card's memory.
class MeshBuffer {
public:
    explicit MeshBuffer(const Mesh& mesh);
    ~MeshBuffer();
    MeshBuffer(const MeshBuffer&) = delete;
    struct Part {
        GLsizei count;
        size_t offset; // in bytes
    };
    struct Instance {
        glm::vec4 row[3]; // the rows of the instance's world matrix
        glm::vec4 color;
        glm::vec4 uvTransform; // scale and offset of the texture
    };
    std::vector<Part> parts; // one for each sub-mesh

    void Draw(const Part& part, std::span<const Instance> instances) const; // uses the current shader program

private:
    GLuint array_ = 0, vertices_ = 0, indices_ = 0, instances_ = 0;
};
}
