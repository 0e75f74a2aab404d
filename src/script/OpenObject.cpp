/*
 * Walks up from the object's own class to the first one for scripts; running out of bases throws.
 */
#include "script/OpenObject.h"

namespace game::script {

OpenObject::OpenObject(const rt::Value& value) : object_(*value.as<rt::Object>()), part_(&object_.info())
{
    while (part_ && !part_->isForScripts())
        part_ = part_->base();
    if (!part_) throw rt::Error(object_.info().name() + " is not open to scripts");
    isWhole_ = part_ == &object_.info();
}

} // namespace game::script
