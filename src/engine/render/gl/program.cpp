/*
 * Compiles and links a vertex and a fragment shader, and passes values to them by name. A failure
 * at either stage throws the driver's log, cut to 2047 characters.
 */
#include "engine/render/gl/program.h"
#include "engine/render/texture.h"
#include <stdexcept>

namespace gfx {
static void Check(GLint fine, void (*getLog)(GLuint, GLsizei, GLsizei*, GLchar*), GLuint id) {
    if (fine) return;
    char log[2048];
    getLog(id, sizeof log, nullptr, log);
    throw std::runtime_error(log);
}

// With these lines, the same shaders work for desktop OpenGL and ES, as long as they write 1.0 for a float.
static const char* ShaderPreamble() {
    return epoxy_is_desktop_gl() ? "#version 330 core\n"
                                 : "#version 300 es\nprecision highp float;\nprecision highp int;\n"
                                   "precision highp sampler2D;\n";
}

Program::Program(const char* vertex, const char* fragment) : id_(glCreateProgram()) {
    GLint fine;
    for (auto [kind, source] : {std::pair(GL_VERTEX_SHADER, vertex), std::pair(GL_FRAGMENT_SHADER, fragment)}) {
        GLuint part = glCreateShader(GLenum(kind));
        // The preamble goes first because #version must precede everything else in a shader.
        const char* text[] = {ShaderPreamble(), source};
        glShaderSource(part, 2, text, nullptr);
        glCompileShader(part);
        glGetShaderiv(part, GL_COMPILE_STATUS, &fine);
        Check(fine, [](GLuint i, GLsizei n, GLsizei* l, GLchar* t) { glGetShaderInfoLog(i, n, l, t); }, part);
        glAttachShader(id_, part);
        // Only marks the shader for deletion; it lives on while attached to the program.
        glDeleteShader(part);
    }
    glLinkProgram(id_);
    glGetProgramiv(id_, GL_LINK_STATUS, &fine);
    Check(fine, [](GLuint i, GLsizei n, GLsizei* l, GLchar* t) { glGetProgramInfoLog(i, n, l, t); }, id_);
    // Programs with a Frame block read it from binding point 0, where ScenePainter binds its
    // buffer; others, such as Glow's, skip this.
    if (GLuint block = glGetUniformBlockIndex(id_, "Frame"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(id_, block, 0);
}

// The sampler receives the unit's number, not the texture's id. A name that the program lacks
// gives location -1, which glUniform ignores.
void Program::Set(const char* name, const Texture& t, int unit) const {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    glBindTexture(GL_TEXTURE_2D, t.id);
    glUniform1i(At(name), unit);
}
}
