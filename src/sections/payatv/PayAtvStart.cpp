#include "sections/payatv/PayAtvStart.h"

#include "basic/component/button/QmBtnList.h"
#include "sections/atvList/AtvIntro.h"
#include "sections/payatv/PayAtv.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

using Ui = UiBaseConfig;

void PayAtvStart::refresh()
{
    PayAtv& window = PayAtv::instance();
    rt::Sprite& sheet = redraw();
    const auto buttons = widgets_.keep(QmBtnList::borrow(), drawn);
    const auto guilds = window.isHasGangRank()
                            ? QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, say("payAtv_btn_gangRank"), "guilds")
                            : rt::Value();
    buttons->resetQmBtnList(
        QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("payAtv_btn_rank"), "players"), guilds),
        rt::handler(&window, [&window](ButtonBase& button) {
            button.label() == "guilds" ? window.showPayAtvGangRank() : window.showPayAtvRank();
        }));
    buttons->moveTo((size_.x - buttons->width()) / 2, size_.y - Ui::verSpace2() - buttons->height());
    sheet.addChild(buttons);

    const auto best = RewardStrip::ofId(window.config()["prizeId"][0], IconBase::SIZE_TYPE2);
    const rt::Rect label{Ui::leftGap3(), buttons->y() - Ui::standardGap2() - best->height(), Ui::px(170),
                         best->height()};
    addLeftLine(sheet, QmTFStyle::Atv_Title, say("payAtv_best"), label, OnPaper::WINE);
    best->moveTo(label.right() + Ui::leftGap3(), label.y);
    sheet.addChild(best);

    const std::string rules = say(window.isPrizeTime() ? "payAtv_rules_prize" : "payAtv_rules");
    sheet.addChild(rt::make<AtvIntro>(say("payAtv_rules_title"),
                                      window.isHasGangRank() ? rules + say("payAtv_rules_gang") : rules,
                                      rt::Rect{0, 0, size_.x, label.y - Ui::standardGap2()}));
}

} // namespace game
