/*
 * Uploads a mesh once into GL buffers and records their layout in a vertex array. Attributes 0 to
 * 2 come from these buffers; 3 to 6 are only enabled here, so drawing code must point them at its
 * instance data. Construction and destruction need a current GL context.
 */
#include "engine/render/mesh.h"
#include <algorithm>
#include <cstddef>

namespace gfx {
Mesh::Mesh(const std::vector<MeshVertex>& vertices, const std::vector<uint32_t>& indices) : count(int(indices.size())) {
    for (auto& v : vertices) radius = std::max(radius, glm::length(v.position));
    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(MeshVertex)), vertices.data(), GL_STATIC_DRAW);
    // The vertex array remembers this binding, so it must already be bound.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
    const size_t offsets[] = {offsetof(MeshVertex, position), offsetof(MeshVertex, normal), offsetof(MeshVertex, uv)};
    for (GLuint i = 0; i < 3; ++i) {
        glEnableVertexAttribArray(i);
        glVertexAttribPointer(
            i, i == 2 ? 2 : 3, GL_FLOAT, GL_FALSE, sizeof(MeshVertex), reinterpret_cast<void*>(offsets[i]));
    }
    for (GLuint i = 3; i < 7; ++i) { // of each instance
        glEnableVertexAttribArray(i);
        // Advances once per instance instead of once per vertex.
        glVertexAttribDivisor(i, 1);
    }
}

Mesh::~Mesh() {
    glDeleteVertexArrays(1, &array);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
}
}
