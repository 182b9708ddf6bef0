#include "engine/render/shader.h"
#include <stdexcept>

namespace gfx {
static void Check(GLint fine, void (*getLog)(GLuint, GLsizei, GLsizei*, GLchar*), GLuint id) {
    if (fine) return;
    char log[2048];
    getLog(id, sizeof log, nullptr, log);
    throw std::runtime_error(log);
}

Shader::Shader(const char* vertex, const char* fragment) : id(glCreateProgram()) {
    GLint fine, count;
    for (auto [kind, source] : {std::pair(GL_VERTEX_SHADER, vertex), std::pair(GL_FRAGMENT_SHADER, fragment)}) {
        GLuint part = glCreateShader(GLenum(kind));
        const char* text[] = {"#version 330 core\n", source};
        glShaderSource(part, 2, text, nullptr);
        glCompileShader(part);
        glGetShaderiv(part, GL_COMPILE_STATUS, &fine);
        Check(
            fine, [](GLuint i, GLsizei n, GLsizei* l, GLchar* t) { glGetShaderInfoLog(i, n, l, t); }, part);
        glAttachShader(id, part);
        glDeleteShader(part);
    }
    GLuint at = 0;
    for (auto name : {"aPos", "aNormal", "aUv", "iRow0", "iRow1", "iRow2", "iColor"})
        glBindAttribLocation(id, at++, name);
    glLinkProgram(id);
    glGetProgramiv(id, GL_LINK_STATUS, &fine);
    Check(
        fine, [](GLuint i, GLsizei n, GLsizei* l, GLchar* t) { glGetProgramInfoLog(i, n, l, t); }, id);
    if (GLuint block = glGetUniformBlockIndex(id, "Frame"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(id, block, 0);
    glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
        char name[128];
        GLint size;
        GLenum type;
        glGetActiveUniform(id, GLuint(i), sizeof name, nullptr, &size, &type, name);
        if (GLint place = glGetUniformLocation(id, name); place >= 0) uniforms.push_back({name, place});
    }
}

void Material::Apply() const {
    glUseProgram(shader->id);
    int unit = 0;
    for (auto& u : shader->uniforms) {
        auto it = values.find(u.name);
        if (it == values.end()) continue;
        if (auto* f = std::get_if<float>(&it->second))
            glUniform1f(u.at, *f);
        else if (auto* v = std::get_if<glm::vec4>(&it->second))
            glUniform4fv(u.at, 1, &v->x);
        else {
            glActiveTexture(GLenum(GL_TEXTURE0 + unit));
            glBindTexture(GL_TEXTURE_2D, std::get<const Texture*>(it->second)->id);
            glUniform1i(u.at, unit++);
        }
    }
    (blend ? glEnable : glDisable)(GL_BLEND);
    (cull ? glEnable : glDisable)(GL_CULL_FACE);
    glDepthMask(depthWrite);
}
}
