/*
 * Makes objects from class names and sets up text fields, falling back to the default font and
 * colour.
 */
#include "world/lib/Pool.h"

#include "utils/Log.h"
#include "world/constant/DefResObj.h"

namespace game::world {

int Pool::FreeObjectPool(const rt::Ref<rt::Object>& object)
{
    if (!object) return 0;
    object->endLife();
    return 1;
}

rt::Ref<rt::CanvasText> Pool::CreateTextField(int style, const std::string& font, double size, std::uint32_t color)
{
    // Higher bits do not count: a style of 6 gives mode 2.
    const int mode = style & 3;
    if (mode == 3) Log::print("Pool", rt::textOf("CreateTextField() 位置的字体模式 ", mode));
    const bool isEmbedded = mode == 2 && DefResObj::instance().fontEmbed[font].truthy();

    const auto field = rt::make<rt::CanvasText>();
    // The named font is kept if mode 2 finds it embedded, and "Tahoma" in every mode; any other
    // becomes the default font.
    field->setFont(isEmbedded || font == "Tahoma" ? font : DefResObj::defaultFont);
    field->setSize(size);
    field->setColor(color == noColor ? DefResObj::defaultTextColor : color);
    return field;
}

const rt::ClassInfo& Pool::GetClassByName(std::string_view name)
{
    const auto* type = rt::Classes::find(name);
    // The result is a reference, so there is no way to answer "none".
    if (!type) throw rt::Error(rt::textOf("there is no class ", name));
    return *type;
}

rt::Ref<rt::Object> Pool::CreateInstanceFromDomain(std::string_view name)
{
    const auto object = GetObjectByName(name);
    if (!object) Log::print("Pool", rt::textOf("Shell/BaseLib/Base.CreateInstanceFromDomain", name, "不是已知类型！"));
    return object;
}

} // namespace game::world
