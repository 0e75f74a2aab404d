// A program of the GPU and the places of its settings.
#pragma once

#include "runtime/prelude.h"

#include <glm/glm.hpp>

namespace rt::scene {

class Program
{
public:
    Program(const std::string& vertex, const std::string& fragment); // throws with what the compiler says
    ~Program();
    Program(const Program&) = delete;
    Program& operator=(const Program&) = delete;

    void use() const;

    // Settings that the program does not have are passed over.
    void set(const std::string& name, int value);
    void set(const std::string& name, double value);
    void set(const std::string& name, const glm::vec2& value);
    void set(const std::string& name, const glm::vec3& value);
    void set(const std::string& name, const glm::vec4& value);
    void set(const std::string& name, const glm::mat3& value);
    void set(const std::string& name, const glm::mat4& value);
    void set(const std::string& name, std::span<const glm::vec4> values);

private:
    int place(const std::string& name);

    std::uint32_t name_ = 0;
    std::unordered_map<std::string, int> places_;
};

} // namespace rt::scene
