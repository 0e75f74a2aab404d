/*
 * Publishes epsilon and coverage as properties that can be read and written by name, added to
 * those of Method; the light is not among them.
 */
#include "runtime/scene/NearShadowMethod.h"

#include "runtime/scene/Fields.h"

namespace rt::scene {

const ClassInfo& NearShadowMethod::classInfo()
{
    static const auto info = describe<NearShadowMethod>("NearShadowMethod", Method::classInfo())
                                 .property("epsilon", &NearShadowMethod::epsilon, write<&NearShadowMethod::epsilon>)
                                 .property("coverage", &NearShadowMethod::coverage, write<&NearShadowMethod::coverage>);
    return info;
}

} // namespace rt::scene
