// Objects by the name of their class, places in lists of reusable records, and the text fields that draw labels.
#pragma once

#include "runtime/display/CanvasText.h"

namespace game::world {

class Pool
{
public:
    // The first record of the list that is not in use, marked as in use; the list grows when there is none.
    template <class Record>
    static std::size_t AllocIndexClass(std::vector<Record>& list)
    {
        const auto index = std::size_t(std::ranges::find(list, false, &Record::isUsing) - list.begin());
        if (index == list.size()) list.emplace_back();
        list[index].isUsing = true;
        return index;
    }

    // --- As in all pools, what is given back is not handed out again.
    static rt::Ref<rt::Object> AllocByClass(const rt::ClassInfo* type) { return type ? type->create() : nullptr; }
    static int FreeObjectPool(const rt::Ref<rt::Object>& object); // 0 for none

    // The two lowest bits of the style: 2 takes the font if it is embedded, 0 and 1 the device's.
    static rt::Ref<rt::CanvasText> CreateTextField(int style = 0, const std::string& font = {}, double size = 22,
                                                   std::uint32_t color = noColor);
    static void ReleaseTextField(const rt::Ref<rt::CanvasText>& field) { FreeObjectPool(field); }
    static constexpr std::uint32_t noColor = 233808919;

    // --- By name. Unknown ones give none, but GetClassByName throws.
    static const rt::ClassInfo* CreateClassFromDomain(std::string_view name) { return rt::Classes::find(name); }
    static const rt::ClassInfo& GetClassByName(std::string_view name);
    static rt::Ref<rt::Object> GetObjectByName(std::string_view name) { return AllocByClass(rt::Classes::find(name)); }
    static rt::Ref<rt::Object> CreateInstanceFromDomain(std::string_view name);
};

} // namespace game::world
