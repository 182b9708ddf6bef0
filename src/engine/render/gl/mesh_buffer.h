#pragma once
#include "engine/render/meshes/mesh.h"
#include <epoxy/gl.h>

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
    static constexpr GLuint VertexValues = 4, InstanceValues = 5; // the scene shader's inputs, in this order
    GLuint array = 0;
    std::vector<Part> parts; // one for each sub-mesh

private:
    GLuint vertices_ = 0, indices_ = 0;
};
}
