#include "basic/component/opt/OptionsSheet.h"

#include "component/AutoTypeSet.h"
#include "component/Taps.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double frameArr[]{0.1, 0.4, 0.9, 1.1, 1};
constexpr double BLACK_MASK_ALPHA = 0.6;
constexpr rt::Point pointerSize{22, 18}; // in pixels of the design
constexpr double pointerOverlap = 2;

std::string nextKey()
{
    static int count = 0;
    return rt::textOf(OptionsSheet::NAME, count++);
}

} // namespace

// --- What it offers

OptionsSheet::Group OptionsSheet::getMultyOptions(std::string title, int maxSltNum, std::vector<std::string> options)
{
    return {std::move(title), maxSltNum, true, std::move(options)};
}

OptionsSheet::Group OptionsSheet::getSglOptions(std::string title, int defIndex, std::vector<std::string> options)
{
    return {std::move(title), 1, false, std::move(options), defIndex};
}

OptionsSheet::OptionsSheet() : sheetKey_(nextKey()) {}

void OptionsSheet::setOptionSheetCallBack(const rt::Handler<void(int)>& change, const rt::Handler<void()>& close)
{
    optionChangeCallBack_ = change;
    closeCallBack_ = close;
}

void OptionsSheet::resetOptions(std::vector<Group> groups)
{
    if (groups.empty()) return;
    groups_ = std::move(groups);
    const bool opens = !showing();
    show();
    layOut();
    if (opens) forcePlayAni();
}

// --- The choices

rt::Ref<OptionButtonQMR> OptionsSheet::optionAt(int groupIndex, int optionIndex) const
{
    const auto group = std::size_t(groupIndex), option = std::size_t(optionIndex);
    return group < options_.size() && option < options_[group].size() ? options_[group][option].ref() : nullptr;
}

int OptionsSheet::getGpSltIndex(int groupIndex) const
{
    return rt::toInt(OptionButton::getSltTags(groupKey(groupIndex))[0].orElse(-1));
}

bool OptionsSheet::getSelected(int groupIndex, int optionIndex) const
{
    const auto option = optionAt(groupIndex, optionIndex);
    return option && option->selected();
}

void OptionsSheet::setSelected(int groupIndex, int optionIndex, bool isSelected)
{
    if (options_.empty()) return;
    Group& group = groups_.at(std::size_t(groupIndex));
    if (const auto option = optionAt(groupIndex, optionIndex)) option->setSelected(isSelected);
    if (group.maxSltNum == 1) group.selectIndex = optionIndex;
}

// --- Layout

void OptionsSheet::initUiFun()
{
    mask_ = rt::make<rt::Quad>(Ui::stageW(), Ui::stageH(), 0);
    setMaskQuadVisible(maskVisible_);
    addChild(mask_);
    frame_ = QmImage::borrow("popup_frame", NAME);
    triImg_ = QmImage::borrow("popup_frame_tri", NAME);
    triImg_->setWidth(Ui::px(pointerSize.x));
    triImg_->setHeight(Ui::px(pointerSize.y));
    sheetCtn_ = rt::make<rt::Sprite>();
    sheetMainSpr_ = rt::make<rt::Sprite>();
    sheetMainSpr_->addChild(frame_.ref());
    sheetMainSpr_->addChild(triImg_.ref());
    sheetMainSpr_->addChild(sheetCtn_);
    addChild(sheetMainSpr_);
    placeMask();
}

void OptionsSheet::makeGroup(int groupIndex)
{
    const Group& group = groups_[std::size_t(groupIndex)];
    const rt::Key key = groupKey(groupIndex);
    auto& options = options_.emplace_back();
    for (const auto& text : group.options) {
        const int index = int(options.size());
        const auto& option =
            options.emplace_back(OptionButtonQMR::borrow(rt::textOf(NAME, extKey, "_", groupIndex, "_", index)));
        option->resetOptButton(text, 1);
        option->setGroupName(key);
        option->tag = index;
        option->setSelected(!group.isMulty && index == group.selectIndex);
    }
    if (options.empty()) return;
    OptionButton::addGroupCallBack(
        key, rt::handler(this, [this, groupIndex] { rt::Handler{optionChangeCallBack_}(groupIndex); }));
    OptionButton::setGroupMulti(key, group.isMulty);
    if (group.isMulty) OptionButton::setGroupMaxSltNum(key, group.maxSltNum);
}

void OptionsSheet::layOut()
{
    options_.clear();
    sheetCtn_->removeAll();
    double width = 0;
    for (std::size_t i = 0; i < groups_.size(); ++i) {
        if (i == splitVec_.size()) splitVec_.push_back(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
        splitVec_[i]->setText(groups_[i].title);
        width = std::max(width, splitVec_[i]->width());
        makeGroup(int(i));
    }
    AutoTypeSet lines(sheetCtn_, {0, 0, width, 0}, AutoTypeSet::MIDDLE);
    double optionWidth = 0; // of the first, so that all begin at one edge
    for (std::size_t i = 0; i < groups_.size(); ++i) {
        lines.verSpace = Ui::verSpace2();
        lines.add(splitVec_[i].ref());
        lines.verSpace = Ui::verSpace1();
        for (const auto& option : options_[i]) {
            if (optionWidth == 0) optionWidth = option->width();
            lines.add(option.ref(), optionWidth);
        }
    }
    frameContent();
}

void OptionsSheet::frameContent()
{
    const rt::Rect content = sheetCtn_->contentBounds();
    frame_->setWidth(content.width + 2 * Ui::leftGap2());
    frame_->setHeight(content.height + 2 * Ui::topGap2());
    sheetCtn_->moveTo(Ui::leftGap2() - content.x, Ui::topGap2() - content.y);
    triImg_->moveTo(width() / 10, Ui::px(pointerOverlap) - triImg_->height());
    sheetMainSpr_->moveTo(-(triImg_->x() + triImg_->width() / 2), triImg_->height());
    TouchObjects::add(frame_.ref().get(), NAME, "sheet", {0, 0, width(), height()});
}

void OptionsSheet::forcePlayAni()
{
    if (showing()) opening_.play(NAME, sheetMainSpr_, frameArr);
}

// --- What lies beside it

void OptionsSheet::setX(double x)
{
    Sprite::setX(x);
    placeMask();
}

void OptionsSheet::setY(double y)
{
    Sprite::setY(y);
    placeMask();
}

void OptionsSheet::placeMask()
{
    if (!showing()) return;
    mask_->moveTo(-x(), -y());
    onTap(*mask_, NAME, "maskQuad", {-x(), -y() - Ui::topH1(), mask_->width(), mask_->height()},
          [this] { rt::guarded(NAME, rt::Handler{closeCallBack_}); });
}

void OptionsSheet::setMaskQuadVisible(bool isVisible)
{
    maskVisible_ = isVisible;
    if (mask_) mask_->setAlpha(isVisible ? BLACK_MASK_ALPHA : 0);
}

// --- Its end

void OptionsSheet::disposeEvtFun()
{
    opening_.stop();
    optionChangeCallBack_ = {};
    closeCallBack_ = {};
    PooledDisplay::disposeEvtFun();
}

void OptionsSheet::disposeUiFun()
{
    options_.clear();
    splitVec_.clear();
    groups_.clear();
    triImg_.reset();
    frame_.reset();
    removeAll();
    sheetMainSpr_ = sheetCtn_ = nullptr;
    mask_ = nullptr;
    maskVisible_ = false;
}

} // namespace game
