#pragma once

namespace eng {

/// A pair of shaders, compiled when it is first used. It goes with its context.
class Program {
public:
    /// Both texts lack the version line, and must outlive the program.
    Program(const char* vertexShader, const char* fragmentShader)
        : _vertexShader(vertexShader), _fragmentShader(fragmentShader) {}

    /// Throws when the driver refuses the shaders.
    void use();
    int uniform(const char* name) const;

private:
    const char* _vertexShader;
    const char* _fragmentShader;
    unsigned _name = 0;
};

} // namespace eng
