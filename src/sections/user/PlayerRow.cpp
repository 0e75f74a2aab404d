#include "sections/user/PlayerRow.h"

#include "component/Placing.h"

namespace game {

using Ui = UiBaseConfig;

ListLayout PlayerRow::layoutIn(const rt::Rect& box)
{
    return {.view = {box.width, box.height},
            .cell = {Ui::standardWidth2(), Ui::cirIconWH2() + Ui::verSpace2()},
            .gap = {0, Ui::verSpace1()},
            .margin = {(box.width - Ui::standardWidth2()) / 2, Ui::verSpace1()}};
}

PlayerRow::PlayerRow(KivMltUiItem& cell) : cell_(cell)
{
    cell.addChild(makeImage("fk_card4_grid", "PlayerRow", {0, 0, cell.width(), cell.height()}));
    cell.addChild(name_.ref());
}

void PlayerRow::show(const std::string& uid, const rt::Handler<void()>& onHead, double lift)
{
    head_ = PlayerHead::borrow(uid, CirIconBase::SIZE_TYPE0);
    head_->setMouseEvtFun(rt::handler(&cell_, [onHead] { onHead(); }));
    centreIn(*head_, {Ui::verSpace2(), 0, head_->width(), cell_.height()});
    cell_.addChild(head_.ref());
    name_->resetPlayerName(uid, PName::STYLE_RANK_LIST_BAR_NAME);
    name_->moveTo(head_->x() + head_->width() + Ui::verSpace1(), (cell_.height() - name_->height()) / 2 - lift);
}

} // namespace game
