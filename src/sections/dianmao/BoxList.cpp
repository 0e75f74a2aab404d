#include "sections/dianmao/BoxList.h"

#include "component/Taps.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

using Ui = UiBaseConfig;

// No box is cut off where it rests; an arrow beside them tells that there are more.
void BoxList::showList(const std::vector<Entry>& entries, double viewWidth, double viewHeight, const Tapped& tapped)
{
    tapped_ = tapped;
    content_->addChild(labels_);
    boxes_.push_back(QmBoxButton::borrow("day0"));
    boxes_[0]->resetBtn();
    const double gap = Ui::leftGap4(), pitch = boxes_[0]->width() + gap;
    const double whole = std::floor((viewWidth + gap) / pitch) * pitch - gap, margin = (viewWidth - whole) / 2;
    area_->setStyle(whole, viewHeight, content_, ScrollType::HORIZONTAL);
    area_->setX(margin);
    area_->setPosChangeHandler(rt::handler(this, [this](double) { refreshArrows(); }));
    addChild(area_.ref());
    for (const int step : {-1, 1}) {
        const auto& arrow = arrows_[step > 0] = ArrowAni::borrow(step < 0 ? ArrowAni::LEFT : ArrowAni::RIGHT);
        setScale(*arrow, 0.4);
        const rt::Rect beside{step < 0 ? -Ui::leftGap3() : margin + whole, Ui::verSpace3(), margin + Ui::leftGap3(),
                              boxes_[0]->height()};
        centreIn(*arrow, beside);
        addChild(arrow.ref());
        onTap(*arrow, NAME, step < 0 ? "left" : "right", beside,
              [=, this] { scrollTo(area_->itemX() - step * (whole + gap)); });
    }
    resetData(entries);
}

void BoxList::scrollTo(double offset)
{
    area_->setItemX(std::clamp(offset, std::min(area_->showWidth() - area_->itemWidth(), 0.0), 0.0));
    refreshArrows();
}

void BoxList::refreshArrows() const
{
    arrows_[0]->setVisible(area_->itemX() < 0);
    arrows_[1]->setVisible(area_->itemX() + area_->itemWidth() > area_->showWidth());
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
    scrollTo(offset);
}

} // namespace game
