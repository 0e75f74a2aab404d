/*
 * Rebuilds a whole row from a role record on each reset, while the selection and the click handler
 * live in fields and carry over. Touches come in through one area and go out as a click that
 * carries the row itself.
 */
#include "basic/component/player/UidIconItem.h"

#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

void UidIconItem::resetUseIcon(const rt::Value& role)
{
    role_ = role;
    show();
    removeAll();
    const double row = Ui::px(Ui::cirStandardWH());
    const auto box = QmImage::getQmImage("fk_card8", NAME);
    box->setY(std::trunc((row - box->height()) / 2));
    tick_ = QmImage::getQmImage("icon_gou", NAME);
    // The new tick takes over the stored selection, which may have been set before the first
    // reset.
    tick_->setVisible(isSelected_);
    centreIn(*tick_, boxOf(*box));
    head_->resetUseIcon(role, CirIconBase::SIZE_TYPE1);
    // The head gives up its own touch, leaving the row's area to answer.
    head_->removeTouch();
    head_->setX(box->width() + Ui::leftGap3());

    const std::string uid = rt::toText(role["uid"].orElse("")), nick = rt::toText(role["nick"].orElse(""));
    const auto name = makeText(QmTFStyle::ServerStatus_TF, rt::cutToUnits(nick, UidIcon::longestName), 1);
    const auto id = makeText(QmTFStyle::ServerStatus_TF, "ID:" + uid, 1);
    // With a row of 100 and an id 20 high, the name starts at 30 and the id at 50, so the id
    // begins at the row's middle.
    name->moveTo(head_->x() + head_->width() + Ui::leftGap3(), std::trunc(row / 2 - id->height()));
    id->moveTo(name->x(), name->y() + id->height());
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{box, tick_, head_.ref(), name, id})
        addChild(part);
    // The longer of the two texts decides how far the area reaches.
    const rt::Rect area{0, 0, id->x() + std::max(id->width(), name->width()), id->y() + id->height()};
    TouchObjects::add(box.get(), NAME, "_quad" + uid, area, rt::handler(this, &UidIconItem::onTouch));
}

void UidIconItem::setSelected(bool isSelected)
{
    isSelected_ = isSelected;
    // Before the first reset there is no tick, and only the flag is kept.
    if (tick_) tick_->setVisible(isSelected);
}

void UidIconItem::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type == TouchType::CLICK) click_(*this);
}

} // namespace game
