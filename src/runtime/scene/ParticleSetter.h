// Who gives each particle its own values, once, before it is first seen.
#pragma once

#include "runtime/scene/ColorTransform.h"
#include "runtime/scene/Matrix3D.h"
#include "runtime/value/Counted.h"
#include "runtime/value/Key.h"

#include <variant>

namespace rt::scene {

struct ParticleProperties
{
    using Property = std::variant<std::monostate, double, Vec3, ColorTransform, Matrix3D>;

    int index = 0, total = 0;
    std::unordered_map<Key, Property> values;

    double number(const Key& key) const { return get<double>(key); }
    Vec3 vector(const Key& key) const { return get<Vec3>(key); }
    ColorTransform color(const Key& key) const { return get<ColorTransform>(key); }

private:
    template <class T>
    T get(const Key& key) const // what is missing or of another kind: zero
    {
        const auto found = values.find(key);
        const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : T();
    }
};

class ParticleSetter : public Counted
{
public:
    virtual void startPropsGenerating(ParticleProperties&) {} // before the first particle
    virtual void setProps(ParticleProperties& properties) = 0;
    virtual void finishPropsGenerating(ParticleProperties&) {} // after the last one
};

} // namespace rt::scene
