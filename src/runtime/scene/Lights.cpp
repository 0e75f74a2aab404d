/*
 * Describes the light classes so that their fields can be read and written by name. A description
 * is built at the first call of its classInfo and shared from then on, as info() returns the same
 * reference for every object of the class. The directional light, the point light and the probe
 * pass Light's description as their base and list only what they add to it.
 */
#include "runtime/scene/Lights.h"

#include "runtime/scene/Fields.h"

namespace rt::scene {

const ClassInfo& Light::classInfo()
{
    static const auto info = describe<Light>("Light", Node::classInfo())
                                 .property("color", &Light::color, write<&Light::color>)
                                 .property("ambientColor", &Light::ambientColor, write<&Light::ambientColor>)
                                 .property("ambient", &Light::ambient, write<&Light::ambient>)
                                 .property("diffuse", &Light::diffuse, write<&Light::diffuse>)
                                 .property("specular", &Light::specular, write<&Light::specular>)
                                 .property("castsShadows", &Light::castsShadows, write<&Light::castsShadows>);
    return info;
}

const ClassInfo& DirectionalLight::classInfo()
{
    // The direction is not among the named properties; it is set through the constructor or the
    // field.
    static const auto info = describe<DirectionalLight>("DirectionalLight", Light::classInfo());
    return info;
}

const ClassInfo& PointLight::classInfo()
{
    static const auto info = describe<PointLight>("PointLight", Light::classInfo())
                                 .property("radius", &PointLight::radius, write<&PointLight::radius>)
                                 .property("fallOff", &PointLight::fallOff, write<&PointLight::fallOff>);
    return info;
}

const ClassInfo& LightProbe::classInfo()
{
    static const auto info = describe<LightProbe>("LightProbe", Light::classInfo());
    return info;
}

const ClassInfo& LightPicker::classInfo()
{
    // No base is passed, since a picker is a plain Object and not a node.
    static const auto info = describe<LightPicker>("LightPicker");
    return info;
}

} // namespace rt::scene
