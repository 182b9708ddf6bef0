#pragma once
#include <epoxy/gl.h>
#include <glm/glm.hpp>

namespace gfx {
class Texture;

// A compiled pair of shaders. `Set` passes values to them, and must be called while the program is in use.
class Program {
public:
    Program(const char* vertex, const char* fragment); // throws with the compiler's message
    ~Program() { glDeleteProgram(id_); }
    Program(const Program&) = delete;
    void Use() const { glUseProgram(id_); }
    void Set(const char* name, float v) const { glUniform1f(At(name), v); }
    void Set(const char* name, const glm::vec4& v) const { glUniform4fv(At(name), 1, &v.x); }
    void Set(const char* name, const Texture& t, int unit) const;

private:
    GLint At(const char* name) const { return glGetUniformLocation(id_, name); }
    GLuint id_;
};
}
