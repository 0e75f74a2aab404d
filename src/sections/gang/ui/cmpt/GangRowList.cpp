#include "sections/gang/ui/cmpt/GangRowList.h"

#include "component/UiBaseConfig.h"

namespace game {

GangRowList::GangRowList(const rt::Key& group, double width, double height, const StyleOf& styleOf)
    : group_(group),
      styleOf_(styleOf)
{
    area_->setStyle(width, height, content_);
    addChild(area_.ref());
}

void GangRowList::scrollTo(double y)
{
    area_->setPosChangeHandler(rt::handler(this, &GangRowList::hideUnseen));
    area_->resetItemHeight(height_, -y);
}

void GangRowList::add(const rt::Ref<CustomSp>& row)
{
    const auto& option = options_.emplace_back(CustomOption::borrow(rt::textOf(group_, options_.size())));
    option->resetCustomSp(row);
    option->tag = int(options_.size()) - 1;
    option->setVisible(false); // until it has its place
    if (styleOf_) option->setGroupName(group_);
    content_->addChild(option.ref());
}

void GangRowList::onSelect()
{
    const auto selected = OptionButton::getSltTags(group_);
    if (selected.size() == 0) return layOut();
    const int index = rt::toInt(selected[0]);
    const auto& option = options_[std::size_t(index)];
    option->setStyle(styleOf_(index));
    layOut();
    scrollTo(std::max(-area_->itemY(), option->y() + option->height() - area_->showHeight()));
}

void GangRowList::layOut()
{
    if (styleOf_ && !options_.empty()) {
        OptionButton::setGroupMulti(group_, true);
        OptionButton::setGroupMaxSltNum(group_, 1);
        OptionButton::addGroupCallBack(group_, rt::handler(this, &GangRowList::onSelect));
    }
    height_ = 0;
    for (const auto& option : options_) {
        option->moveTo((area_->showWidth() - option->width()) / 2, height_);
        height_ += option->height() + UiBaseConfig::verSpace0();
    }
    scrollTo(-area_->itemY());
}

// A list of hundreds draws only the few that are in view.
void GangRowList::hideUnseen()
{
    const double top = -area_->itemY(), bottom = top + area_->showHeight();
    for (const auto& option : options_)
        option->setVisible(option->y() < bottom && option->y() + option->height() > top);
}

} // namespace game
