#include "sections/yanwutai/SidePanel.h"

#include "sections/yanwutai/view/RankRow.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

constexpr std::uint32_t behindRows = 0x484848; // or what is painted at its foot would peep out between them

// --- Life

bool SidePanel::dormant(const rt::Key&)
{
    if (list_) keptItemY_ = list_->itemY();
    return true;
}

void SidePanel::disposeUiFun()
{
    ground_ = nullptr;
    list_ = nullptr;
    ModWinBase::disposeUiFun();
}

// --- Parts

void SidePanel::addGround(const rt::Key& picture)
{
    const rt::Rect all{0, 0, modStageW(), Ui::stageH()};
    ground_ = keep(makeImage(picture, name(), all));
    bottomSprite()->insertChild(ground_, 0);
    TouchObjects::add(ground_.get(), name(), "bkGroundMask", all);
}

rt::Ref<TabTFOptions> SidePanel::addTabs(std::vector<std::string> titles, const rt::Handler<void(int)>& chosen)
{
    const auto tabs = keep(TabTFOptions::borrow());
    tabs->setTabSltChgCallBack(chosen);
    tabs->resetTabItems(std::move(titles), 0, name().text());
    tabs->moveTo((modStageW() - tabs->width()) / 2, Ui::topY1());
    bottomSprite()->addChild(tabs);
    return tabs;
}

void SidePanel::addList(const rt::Rect& box, double rowHeight)
{
    list_ = keep(ScrollItemList::borrow());
    list_->setLayout(RankRow::layoutIn(box, rowHeight));
    visibleRows_ = int(box.height / rowHeight);
    list_->setLockDirection(true);
    list_->moveTo(box.x, box.y);
    bottomSprite()->addChild(list_);
}

void SidePanel::showRows(const rt::Value& rows, const ScrollItemList::CellHook& fill, const RowClick& click)
{
    const auto onTouch = [this, click](const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell) {
        keptItemY_ = list_->itemY();
        if (type == TouchType::CLICK) click(cell);
    };
    list_->resetItemDtAndDyExtCallFun(rows.isArray() ? rows : rt::array(), fill, {}, rt::handler(this, onTouch));
    list_->setItemY(keptItemY_);
    if (ground_) ground_->setColor(list_->itemDtLen() > visibleRows_ ? behindRows : Ui::WHITE());
}

void SidePanel::signIfEmpty()
{
    list_->setVisible(list_->itemDtLen() > 0);
    list_->visible() ? unsetNullSign() : setNullSign(0, boxOf(*list_));
}

} // namespace game
