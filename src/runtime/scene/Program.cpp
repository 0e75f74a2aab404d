#include "runtime/scene/Program.h"

#include "runtime/value/Error.h"

#include <GLES3/gl3.h>
#include <glm/gtc/type_ptr.hpp>

namespace rt::scene {

namespace {

GLuint compile(GLenum kind, const std::string& text)
{
    const GLuint shader = glCreateShader(kind);
    const char* start = text.c_str();
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint isDone = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &isDone);
    if (isDone) return shader;
    std::string log(2000, '\0');
    GLsizei length = 0;
    glGetShaderInfoLog(shader, GLsizei(log.size()), &length, log.data());
    log.resize(std::size_t(length));
    glDeleteShader(shader);
    throw Error("shader: " + log + "\n" + text);
}

} // namespace

Program::Program(const std::string& vertex, const std::string& fragment)
{
    const GLuint shaders[] = {compile(GL_VERTEX_SHADER, vertex), compile(GL_FRAGMENT_SHADER, fragment)};
    name_ = glCreateProgram();
    for (const GLuint shader : shaders) {
        glAttachShader(name_, shader);
        glDeleteShader(shader); // goes with the program
    }
    glLinkProgram(name_);
    GLint isDone = 0;
    glGetProgramiv(name_, GL_LINK_STATUS, &isDone);
    if (!isDone) {
        glDeleteProgram(name_);
        throw Error("the GPU program does not fit together");
    }
    if (const GLuint block = glGetUniformBlockIndex(name_, "Joints"); block != GL_INVALID_INDEX)
        glUniformBlockBinding(name_, block, 0);
}

Program::~Program() { glDeleteProgram(name_); }

void Program::use() const { glUseProgram(name_); }

int Program::place(const std::string& name)
{
    const auto [known, isNew] = places_.try_emplace(name, -1);
    if (isNew) known->second = glGetUniformLocation(name_, name.c_str());
    return known->second;
}

void Program::set(const std::string& name, int value) { glUniform1i(place(name), value); }
void Program::set(const std::string& name, double value) { glUniform1f(place(name), float(value)); }
void Program::set(const std::string& name, const glm::vec2& value)
{
    glUniform2fv(place(name), 1, glm::value_ptr(value));
}
void Program::set(const std::string& name, const glm::vec3& value)
{
    glUniform3fv(place(name), 1, glm::value_ptr(value));
}
void Program::set(const std::string& name, const glm::vec4& value)
{
    glUniform4fv(place(name), 1, glm::value_ptr(value));
}
void Program::set(const std::string& name, std::span<const glm::vec4> values)
{
    if (!values.empty()) glUniform4fv(place(name), GLsizei(values.size()), glm::value_ptr(values[0]));
}
void Program::set(const std::string& name, const glm::mat3& value)
{
    glUniformMatrix3fv(place(name), 1, GL_FALSE, glm::value_ptr(value));
}
void Program::set(const std::string& name, const glm::mat4& value)
{
    glUniformMatrix4fv(place(name), 1, GL_FALSE, glm::value_ptr(value));
}

} // namespace rt::scene
