// What a piece of equipment gives, in two columns, as wide as the content of a window.
//
//     const auto list = keep(EquStatusList::borrow());
//     list->resetEquStatusList(*prop);
//     list->resetEquStatusList(*prop, {}, rules::HOUJIA);        and how far that treatment has come: "12/40"
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"
#include "component/base/PooledDisplay.h"

namespace game {

class EquStatusList final : public PooledDisplay<EquStatusList>
{
public:
    static constexpr auto NAME = "EquStatusList";

    // To the general of that id; without one to its wearer, if it has one.
    void resetEquStatusList(const Prop& prop, const rt::Key& genId = {}, std::optional<rules::Treatment> kind = {});

private:
    void addRow(int place, const std::string& name, const std::string& value);
};

} // namespace game
