#include "sections/limitDecimation/ShowLimitIteam.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "component/Placing.h"

namespace game {

using Ui = UiBaseConfig;

void ShowLimitIteam::resetData(int remaining, const rt::Value& prize, double width)
{
    icon_ = ObjIcon::borrow();
    removeAll();
    const rt::Value reward = ConRwdListBase::instance().getPreViewRwdList(keyOf(prize["rwdId"]))[0];
    addChild(makeImage("limitDec_slip", NAME, {0, Ui::verSpace0(), width, height() - Ui::verSpace1()}));
    icon_->resetObjIcon(reward, IconBase::SIZE_TYPE2);
    centreIn(*icon_, {0, 0, height(), height()});
    addChild(icon_.ref());

    const auto add = [&](const rt::Ref<QmTextfield>& text, double x, double y) {
        text->moveTo(x, y * height() - text->height() / 2);
        addChild(text);
    };
    const std::string thing = GRwdCost::getTypeIdName(rt::toInt(reward["type"]), rt::toText(reward["id"]));
    add(makeText(QmTFStyle::Atv_Title, rt::textOf(prize["name"], " ", thing)), height(), 0.34);
    add(makeText(QmTFStyle::Atv_Mainbody, sayNum("limitDec_how", prize["chance"]), 2), height(), 0.7);

    const auto left = makeText(QmTFStyle::Atv_Mainbody,
                               say(remaining > 0 ? "limitDec_left" : "limitDec_gone",
                                   rt::record({{"num", remaining}, {"maxNum", prize["total"]}})),
                               remaining > 0 ? 3 : 4);
    add(left, width - Ui::leftGap2() - left->width(), 0.34);
}

double ShowLimitIteam::height() const { return Ui::px(142); }

void ShowLimitIteam::sclear()
{
    icon_.reset();
    Sprite::sclear();
}

} // namespace game
