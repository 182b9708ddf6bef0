/*
 * Copies a mesh into one vertex buffer and one index buffer, and draws its parts with many
 * instances per call. The constructor records the layout of the inputs in a vertex array: 0 to 3
 * come from Vertex, 4 to 8 from Instance. Draw then only refills the instance buffer and picks a
 * range of indices.
 */
#include "engine/render/gl/mesh_buffer.h"
#include <cstddef>

namespace gfx {
namespace {
struct Vertex {
    Vec3 position, normal;
    Vec2 uv;
    uint8_t color[4];
};

// The number of inputs of the scene's shader: first the inputs for each vertex, then those for each instance.
constexpr GLuint VertexValues = 4, InstanceValues = sizeof(MeshBuffer::Instance) / sizeof(glm::vec4);

// Colours, normals and uv may be shorter than the positions, or empty; vertices past their end get
// the default.
template<class T> T EntryOr(const std::vector<T>& all, size_t i, T missing) {
    return i < all.size() ? all[i] : missing;
}

std::vector<Vertex> Vertices(const Mesh& mesh) {
    std::vector<Vertex> out;
    out.reserve(mesh.vertices.size());
    // Adding 0.5 makes the cast round to the nearest value: 0.5 becomes 128.
    auto byte = [](float v) { return uint8_t(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); };
    for (size_t i = 0; i < mesh.vertices.size(); ++i) {
        Color c = EntryOr(mesh.colors, i, {});
        out.push_back({mesh.vertices[i], EntryOr(mesh.normals, i, {0, 1, 0}), EntryOr(mesh.uv, i, {}),
            {byte(c.r), byte(c.g), byte(c.b), byte(c.a)}});
    }
    return out;
}
}

MeshBuffer::MeshBuffer(const Mesh& mesh) {
    auto vertices = Vertices(mesh);
    std::vector<uint32_t> indices;
    for (auto& part : mesh.triangles) {
        // The offset is taken before the part's indices are appended: parts of 6 and 3 indices
        // start at bytes 0 and 24.
        parts.push_back({GLsizei(part.size()), indices.size() * sizeof(uint32_t)});
        indices.insert(indices.end(), part.begin(), part.end());
    }
    glGenVertexArrays(1, &array_);
    glBindVertexArray(array_);
    glGenBuffers(1, &vertices_);
    glGenBuffers(1, &indices_);
    glBindBuffer(GL_ARRAY_BUFFER, vertices_);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(Vertex)), vertices.data(), GL_STATIC_DRAW);
    // The vertex array remembers this binding, so it must be bound first; Draw doesn't bind the
    // indices again.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
    glBufferData(
        GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(), GL_STATIC_DRAW);

    const struct {
        GLint count;
        GLenum type;
        size_t offset;
    } members[] = {
        {3, GL_FLOAT, offsetof(Vertex, position)},
        {3, GL_FLOAT, offsetof(Vertex, normal)},
        {2, GL_FLOAT, offsetof(Vertex, uv)},
        {4, GL_UNSIGNED_BYTE, offsetof(Vertex, color)},
    };

    for (GLuint i = 0; i < VertexValues; ++i) {
        glEnableVertexAttribArray(i);
        // Each pointer refers to the buffer bound to GL_ARRAY_BUFFER at this moment, so vertices_
        // must still be bound. Bytes are normalized: 255 reaches the shader as 1.0.
        glVertexAttribPointer(i, members[i].count, members[i].type, members[i].type == GL_UNSIGNED_BYTE, sizeof(Vertex),
            reinterpret_cast<void*>(members[i].offset));
    }
    glGenBuffers(1, &instances_);
    glBindBuffer(GL_ARRAY_BUFFER, instances_);
    for (GLuint i = 0; i < InstanceValues; ++i) {
        glEnableVertexAttribArray(VertexValues + i);
        // Advances this input once per instance instead of once per vertex.
        glVertexAttribDivisor(VertexValues + i, 1);
        glVertexAttribPointer(
            VertexValues + i, 4, GL_FLOAT, GL_FALSE, sizeof(Instance), reinterpret_cast<void*>(i * sizeof(glm::vec4)));
    }
}

MeshBuffer::~MeshBuffer() {
    glDeleteVertexArrays(1, &array_);
    glDeleteBuffers(1, &vertices_);
    glDeleteBuffers(1, &indices_);
    glDeleteBuffers(1, &instances_);
}

// The instances are always at the start of their own buffer. Changing the pointers into the buffer instead would make
// the driver recompile programs in the middle of the game, at least without a graphics card.
void MeshBuffer::Draw(const Part& part, std::span<const Instance> instances) const {
    glBindVertexArray(array_);
    glBindBuffer(GL_ARRAY_BUFFER, instances_);
    // Replaces the whole contents, so draws issued earlier still use their own data.
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(instances.size_bytes()), instances.data(), GL_STREAM_DRAW);
    glDrawElementsInstanced(
        GL_TRIANGLES, part.count, GL_UNSIGNED_INT, reinterpret_cast<void*>(part.offset), GLsizei(instances.size()));
}
}
