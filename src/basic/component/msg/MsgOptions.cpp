/*
 * Makes one button for each text, joins them in a group and lays them out in rows. A button's tag
 * is its index in optionVec_, and selected() reads these tags back. The group's settings come
 * before the preselection, and the handler for taps comes last.
 */
#include "basic/component/msg/MsgOptions.h"

#include "component/AutoTypeSet.h"
#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

MsgOptions::MsgOptions(const std::vector<std::string>& texts, const Look& look, const std::vector<int>& selected,
                       const OptionButton::GroupCallBack& tapped)
    : flows_(look.flows)
{
    AutoTypeSet rows(rt::Ref<rt::Sprite>(this), {0, 0, rowWidth(), 0});
    rows.verSpace = rows.horSpace = Ui::verSpace2();
    // One rule serves both looks: a button as wide as the row fills it, so the next starts a new
    // line, while buttons that fit their text share a line until it is full.
    rows.lineFeedType = AutoTypeSet::WHEN_FULL;
    for (const std::string& text : texts) {
        const auto index = optionVec_.size();
        const auto& option = optionVec_.emplace_back(OptionButtonQMR::borrow(rt::textOf(look.name.text(), index)));
        option->resetOptButton(text, 1);
        option->setGroupName(look.group);
        option->tag = index;
        option->setMultiline(!look.flows);
        option->setAutoSize(look.flows);
        if (!look.flows) option->setWidth(rowWidth());
        option->setSelected(false);
        rows.add(option.ref());
    }
    OptionButton::setGroupMulti(look.group, look.isMulti);
    OptionButton::setGroupMaxSltNum(look.group, look.most);
    // Indexes outside the list are skipped: with three options, -1 and 3 select nothing.
    for (const int index : selected)
        if (index >= 0 && index < std::ssize(optionVec_)) optionVec_[std::size_t(index)]->setSelected(true);
    // Added after the preselection, so the handler is not yet known to the group while the first
    // options are set.
    OptionButton::addGroupCallBack(look.group, tapped);
}

double MsgOptions::rowWidth() { return Ui::standardWidth0(); }

std::vector<int> MsgOptions::selected() const
{
    std::vector<int> indexes;
    // The buttons are visited in the order of their making, which keeps the indexes ascending
    // without a sort.
    for (const auto& option : optionVec_)
        if (option->selected()) indexes.push_back(rt::toInt(option->tag));
    return indexes;
}

} // namespace game
