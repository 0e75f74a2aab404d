#include "sections/message/MsgBoxBase.h"

#include "basic/usrdtsystem/GTimer.h"
#include "utils/sound/SoundManager.h"

namespace game {

// --- Coming and going

void MsgBoxBase::runCurModFun()
{
    param_ = MsgParam::of(sectionSwitch());
    refreshUi();
    SoundManager::instance().PlaySound("guangshu");
}

void MsgBoxBase::stopCurModFun()
{
    topSprite()->removeAll();
    unsetUi();
    giveBackAll("def");
    param_ = nullptr;
}

bool MsgBoxBase::dormant(const rt::Key& nextSecName)
{
    return SectionRow::leavesAsIs(nextSecName.text(), Beneath::BOX) && mark_.put(sectionSwitch());
}

// Beneath the detail of an item it has kept its choice and its place in the text.
void MsgBoxBase::doSecAutoStart()
{
    if (!mark_.isOn(sectionSwitch())) resetCurModule();
}

bool MsgBoxBase::tryDoEscapeEvtFun()
{
    clickKeyBtnEvent(BTN_CANCEL);
    return true;
}

void MsgBoxBase::resetCostPm(const MsgPm::Cost& costPm)
{
    if (!param_) return;
    param_->cost = costPm;
    resetCurModule();
}

void MsgBoxBase::resetRwdPm(const MsgPm::Rwd& rwdPm)
{
    if (!param_) return;
    param_->reward = rwdPm;
    resetCurModule();
}

// --- The parts

bool MsgBoxBase::hasTextOnly() const { return !param_->options && !param_->reward && !param_->cost; }

rt::Value MsgBoxBase::numberedButtons() const
{
    const rt::Value row = QmBtnPm::copyBtnArrPm(param_->buttons), buttons = row["btnPmObjVec"];
    for (int i = 0; i < buttons.size(); ++i)
        if (!buttons[i]["extKey"].truthy()) buttons[i].set("extKey", rt::textOf("MsgBox_", i));
    return row;
}

rt::Ref<MsgOptions> MsgBoxBase::makeOptions()
{
    if (!param_->options || param_->options->options.empty()) return {};
    auto& choice = *param_->options;
    const auto isNone = [&](int index) { return index < 0 || index >= std::ssize(choice.options); };
    std::erase_if(choice.multiSltIndexs, isNone);
    if (isNone(choice.selectIndex)) choice.selectIndex = 0;
    const std::vector selected = choice.multi
                                     ? std::vector(choice.multiSltIndexs.rbegin(), choice.multiSltIndexs.rend())
                                     : std::vector{choice.selectIndex};
    const MsgOptions::Look look{name(), MSG_OPTION_GROUP_NAME, choice.multi, choice.maxSltNum, choice.autoWrap};
    const OptionButton::GroupCallBack tapped = rt::handler(this, &MsgBoxBase::onSelectedOption);
    const auto options = rt::make<MsgOptions>(choice.options, look, selected, tapped);
    options_ = options;
    return options;
}

void MsgBoxBase::onSelectedOption()
{
    std::vector<int> selected;
    if (const auto options = options_.lock())
        selected = options->selected(); // and let go: who is told may have the box drawn anew
    else
        return;
    const MsgPm::Option choice = param_->options;
    if (choice->multi) return choice->multiChangeFun(choice->multiSltIndexs = selected);
    const int index = selected.empty() ? -1 : selected.front();
    if (std::exchange(choice->selectIndex, index) != index) choice->optionChangeFun(index);
}

} // namespace game
