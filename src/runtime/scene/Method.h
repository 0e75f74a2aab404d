// Something that a material does to its colours, in the order in which its methods stand. One method may sit on many
// materials.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/scene/Program.h"
#include "runtime/value/ClassInfo.h"

namespace rt::scene {

// Takes the settings of methods: into a program, or only writes them down, to compare them.
class MethodSettings
{
public:
    MethodSettings(Program& program, std::string prefix, int& nextUnit, std::uint32_t sampler)
        : program_(&program),
          prefix_(std::move(prefix)),
          nextUnit_(&nextUnit),
          sampler_(sampler)
    {}
    explicit MethodSettings(std::vector<std::byte>& record) : record_(&record) {}

    template <class T>
    void set(const char* name, const T& value)
    {
        program_ ? program_->set(prefix_ + name, value) : write(value);
    }
    void set(const char* name, const GpuTexture& texture);
    template <class T>
    void write(const T& value) // down
    {
        static_assert(std::is_trivially_copyable_v<T>);
        const auto bytes = std::as_bytes(std::span(&value, 1));
        record_->insert(record_->end(), bytes.begin(), bytes.end());
    }

private:
    Program* program_ = nullptr;
    std::string prefix_;
    int* nextUnit_ = nullptr;
    std::uint32_t sampler_ = 0;
    std::vector<std::byte>* record_ = nullptr;
};

class Method : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    virtual Ref<Method> copy() const = 0;
    virtual void dispose() { endLife(); }

    // A few lines for the GPU. They find and change c, the colour so far, and a, its alpha; and may read n, the normal,
    // v, the way to the eye, far, the distance from it, and at and secondAt, the texture coordinates. A $ stands before
    // the names of the method's own settings.
    virtual std::string_view settings() const { return {}; }
    virtual std::string code() const { return {}; }
    virtual std::string variant() const { return {}; } // tells apart the codes of one class
    virtual int textures() const { return 0; }
    virtual bool isReady() const { return true; } // else it is passed over
    virtual void apply(MethodSettings&) const {}
};

glm::vec3 rgbOf(std::uint32_t color);

} // namespace rt::scene
