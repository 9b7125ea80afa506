/*
 * Compiles and links a pair of shaders on first use and selects them for drawing. uniform asks
 * about the linked program, so use has to come first.
 */
#include "engine/render/detail/Program.h"

#include "engine/base/Error.h"

#include <GLES3/gl3.h>

namespace eng {

namespace {

// With the default precision of samplers, Mesa's software rasteriser converts to half floats and back.
constexpr const char* PREAMBLE = "#version 300 es\nprecision highp float;\nprecision highp sampler2D;\n";

void attach(GLuint program, GLenum kind, const char* text) {
    const GLuint shader = glCreateShader(kind);
    const char* parts[] = {PREAMBLE, text};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    // This only marks it: the driver keeps the shader for as long as the program has it attached.
    glDeleteShader(shader);
}

GLuint link(const char* vertexShader, const char* fragmentShader) {
    const GLuint program = glCreateProgram();
    attach(program, GL_VERTEX_SHADER, vertexShader);
    attach(program, GL_FRAGMENT_SHADER, fragmentShader);
    glLinkProgram(program);
    GLint linked = GL_FALSE;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    // A shader that failed to compile shows here, as the program then does not link.
    if (linked)
        return program;
    char complaint[512] = "";
    glGetProgramInfoLog(program, sizeof complaint, nullptr, complaint);
    glDeleteProgram(program);
    throw Error(std::string("The graphics driver refuses a shader: ") + complaint);
}

} // namespace

void Program::use() {
    // When link throws, the name stays 0, so the next use tries again.
    if (_name == 0)
        _name = link(_vertexShader, _fragmentShader);
    glUseProgram(_name);
}

int Program::uniform(const char* name) const {
    return glGetUniformLocation(_name, name);
}

} // namespace eng
