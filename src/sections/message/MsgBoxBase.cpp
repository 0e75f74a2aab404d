#include "sections/message/MsgBoxBase.h"

#include "basic/component/cost/CostCmpt.h"
#include "basic/component/general/GenIcon.h"
#include "basic/component/msg/MsgFigure.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/usrdtsystem/GTimer.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// Scripts find them as "MsgBox_0" and so on, unless they have keys of their own.
rt::Value numbered(const rt::Value& row)
{
    const rt::Value copy = QmBtnPm::copyBtnArrPm(row), buttons = copy["btnPmObjVec"];
    for (int i = 0; i < buttons.size(); ++i)
        if (!buttons[i]["extKey"].truthy()) buttons[i].set("extKey", rt::textOf("MsgBox_", i));
    return copy;
}

} // namespace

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
    giveBackAll("def");
    param_ = nullptr;
}

bool MsgBoxBase::dormant(const rt::Key& nextSecName)
{
    return SectionRow::leavesAsIs(nextSecName.text(), Beneath::BOX) && mark_.put(param_);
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

// --- The head

bool MsgBoxBase::hasFigure() const
{
    const auto& gen = *param_->speaker;
    return gen.showType == MsgPm::GEN_AUTO_CHOSE_BEST && gen.general && MsgFigure::exists(*gen.general);
}

rt::Ref<rt::Node2D> MsgBoxBase::makeIcon()
{
    const auto& gen = *param_->speaker;
    const bool isPicture = gen.showType == MsgPm::GEN_FORCE_ICON_URL;
    if (hasFigure() || !(gen.general || isPicture)) return {};
    const auto icon = keep(GenIcon::borrow());
    icon->resetGenIcon(gen.general, 1);
    if (gen.showType == MsgPm::GEN_FORCE_ICON) icon->unsetGrade();
    if (isPicture) icon->setIconImg(gen.iconUrl.text());
    return icon;
}

// --- The content

FrameContents MsgBoxBase::frameContents(const Look& look)
{
    const MsgParam& asked = *param_;
    const auto content = keep(rt::make<rt::Sprite>());
    double bottom = Ui::topGap1() - Ui::verSpace2();
    const auto add = [&](const rt::Ref<rt::Node2D>& part, std::optional<double> x = {}) { // else in the middle
        part->moveTo(x.value_or((Ui::downPubWin_Width() - part->width()) / 2), bottom + Ui::verSpace2());
        content->addChild(part);
        bottom = part->y() + part->height();
    };

    MsgText::Look textLook = look.text;
    textLook.isBig = !asked.options && !asked.reward && !asked.cost;
    const auto text = keep(rt::make<MsgText>(asked.text, textLook));
    if (!asked.text.empty()) add(text, Ui::leftGap1());
    endsWithScrollingText_ = text->scrolls() && textLook.isBig;

    const auto addTitle = [&](const std::string& words) {
        const auto title = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
        title->setText(words);
        add(title);
    };
    if (const auto options = makeOptions()) {
        if (look.titlesOptions) addTitle(asked.options->title);
        add(options, (Ui::downPubWin_Width() - (asked.options->autoWrap ? options->width() : options->rowWidth())) / 2);
    }
    if (asked.reward) addTitle(asked.reward->title);
    const bool hasReward = asked.reward && !asked.reward->custRwdArr.isNothing();
    if (hasReward) {
        const auto row = keep(RwdCmpt::borrow());
        row->resetRwdCmpt(RwdCmpt::LINE, asked.reward->custRwdArr);
        add(row);
    }
    const bool hasCost = asked.cost && !asked.cost->custCostArr.isNothing();
    if (hasCost) {
        const auto row = keep(CostCmpt::borrow());
        row->resetItems(asked.cost->custCostArr);
        row->setShowTitle(true);
        row->setCostTitle(asked.cost->title);
        add(row, Ui::leftGap1());
    }
    return {.title = asked.headline(),
            .icon = makeIcon(),
            .content = content,
            .buttons = numbered(asked.buttons),
            .click = rt::handler(this, [this](ButtonBase& button) { clickKeyBtnEvent(rt::toText(button.label())); }),
            .showLine = hasReward || hasCost};
}

// --- Options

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
    const auto options = keep(rt::make<MsgOptions>(choice.options, look, selected, tapped));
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
