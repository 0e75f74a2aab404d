/*
 * Looks up a clip by name; the pointer it gives leads into the sheet and lives as long as that.
 */
#include "runtime/scene/SpriteSheet.h"

namespace rt::scene {

const ClassInfo& SpriteSheet::classInfo()
{
    static const auto info = describe<SpriteSheet>("SpriteSheet");
    return info;
}

const SpriteSheet::Clip* SpriteSheet::clip(std::string_view name) const
{
    const auto clip = std::ranges::find(data_.clips, name, &Clip::name);
    return clip == data_.clips.end() ? nullptr : &*clip;
}

} // namespace rt::scene
