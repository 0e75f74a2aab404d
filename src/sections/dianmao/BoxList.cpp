#include "sections/dianmao/BoxList.h"

#include "sections/pei/RewardWidgets.h"

namespace game {

using Ui = UiBaseConfig;

void BoxList::showList(const std::vector<Entry>& entries, double viewWidth, double viewHeight, const Tapped& tapped)
{
    tapped_ = tapped;
    content_->addChild(labels_);
    area_->setStyle(viewWidth, viewHeight, content_, ScrollType::HORIZONTAL);
    addChild(area_.ref());
    resetData(entries);
}

void BoxList::resetData(const std::vector<Entry>& entries)
{
    const double top = Ui::verSpace3(); // for the mark of a box that is ready
    double offset = area_->itemX(), width = 0;
    labels_->removeAll();
    boxes_.resize(entries.size());
    for (std::size_t i = 0; i < entries.size(); ++i) {
        auto& box = boxes_[i];
        if (!box) box = QmBoxButton::borrow(rt::textOf("day", i));
        box->resetBtn(entries[i].state);
        box->setTag(rt::textOf(i));
        box->callBackFun(rt::handler(this, &BoxList::onBox));
        box->moveTo(double(i) * (box->width() + Ui::leftGap4()), top);
        content_->addChild(box.ref());
        width = boxOf(*box).right();
        const rt::Rect under{box->x(), boxOf(*box).bottom(), box->width(), Ui::verSpace5()};
        addLine(*labels_, QmTFStyle::Atv_RewardBox, entries[i].text, under);
        height_ = under.bottom();
        if (entries[i].state == QmBoxButton::READY && !std::exchange(hasFoundMark_, true)) offset = -under.x;
    }
    area_->setItemSize(0, 0, width, area_->showHeight());
    area_->setScroll(width > area_->showWidth());
    area_->setItemX(std::clamp(offset, std::min(area_->showWidth() - width, 0.0), 0.0));
}

} // namespace game
