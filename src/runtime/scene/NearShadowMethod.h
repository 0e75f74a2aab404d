// Lets the shadows of one light fall on a material, as far as they matter: near the eye.
#pragma once

#include "runtime/scene/Lights.h"
#include "runtime/scene/Method.h"

namespace rt::scene {

class NearShadowMethod final : public Method
{
public:
    static const ClassInfo& classInfo();
    const ClassInfo& info() const override { return classInfo(); }
    explicit NearShadowMethod(const Ref<DirectionalLight>& light = {}, double epsilon = 0.1, double coverage = 0.1)
        : light(light),
          epsilon(epsilon),
          coverage(coverage)
    {}

    Ref<DirectionalLight> light;
    double epsilon;  // scene units: how far behind a surface its own shadow begins
    double coverage; // how much of the camera's "far" has shadows

    Ref<Method> copy() const override { return make<NearShadowMethod>(light, epsilon, coverage); }
};

} // namespace rt::scene
