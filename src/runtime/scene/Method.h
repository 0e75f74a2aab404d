// Something that a material does to its colours, in the order in which its methods stand. One method may sit on many
// materials.
#pragma once

#include "runtime/display/Texture.h"
#include "runtime/scene/Program.h"
#include "runtime/value/ClassInfo.h"

namespace rt::scene {

// Writes the settings of one method into a program.
class MethodSettings
{
public:
    MethodSettings(Program& program, std::string prefix, int& nextUnit, std::uint32_t sampler)
        : program_(program),
          prefix_(std::move(prefix)),
          nextUnit_(nextUnit),
          sampler_(sampler)
    {}
    template <class T>
    void set(const char* name, const T& value)
    {
        program_.set(prefix_ + name, value);
    }
    void set(const char* name, const GpuTexture& texture);

private:
    Program& program_;
    std::string prefix_;
    int& nextUnit_;
    std::uint32_t sampler_;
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
