// Lights, and the list of them that a material looks at.
#pragma once

#include "runtime/scene/Node.h"

namespace rt::scene {

class Light : public Node
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }

    std::uint32_t color = 0xFFFFFF, ambientColor = 0xFFFFFF;
    double ambient = 0, diffuse = 1, specular = 1;
    bool castsShadows = false;
};

class DirectionalLight final : public Light
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit DirectionalLight(const Vec3& direction = {0, -1, 1}) : direction(direction) {}
    Vec3 direction; // the way the light travels
};

class PointLight final : public Light
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    double radius = 90000, fallOff = 100000; // full inside the first, nothing from the second on
};

class LightProbe final : public Light // ambient light only
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
};

class LightPicker final : public Object
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit LightPicker(std::vector<Ref<Light>> lights = {}) : lights(std::move(lights)) {}

    static constexpr std::size_t mostLights = 8; // the others are left out
    std::vector<Ref<Light>> lights;              // written anew it reaches all its materials
    void dispose() { lights.clear(); }
};

} // namespace rt::scene
