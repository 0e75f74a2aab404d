#include "sections/jiemeiguiyuan/LingquItem.h"

#include "basic/language/Say.h"

namespace game {

using Ui = UiBaseConfig;

void LingquItem::resetJindu(int progress, const std::string& description, const std::string& doneText, ButtonKind kind)
{
    constexpr int full = 100;
    clear();
    putCard({0, 0, width(), height()}, "fk_card4_grid_touying");
    rt::Rect line{Ui::px(36), Ui::px(22), width() - Ui::px(72), Ui::px(88)};
    putLine(description, cut(line, Ui::verSpace4()), {Writing::left});
    if (!doneText.empty()) return void(putLine(doneText, line, {Writing::left, wine}));

    const rt::Rect place{line.right() - Ui::ButtonE_W(), line.y - Ui::verSpace1(), Ui::ButtonE_W(), line.height};
    putButton(QmButtonStyle::BtnE_V2, "LingquItem_jmgy_rwdGet", say("jmgy_rwdGet"), place,
              rt::handler(this, [this] { callBackFun(*this); }))
        ->setClickEnabled(kind == ALWAYS || progress >= full);

    const auto bar = put(QmHaoganBar::borrow());
    bar->setWidth(place.x - Ui::leftGap3() - line.x);
    bar->setMax(full);
    bar->setCur(progress);
    centreIn(*bar, {line.x, place.y + Ui::verSpace1(), bar->width(), place.height - Ui::verSpace1()});
}

void LingquItem::sclear()
{
    clear();
    callBackFun = {};
    PooledSprite::sclear();
}

} // namespace game
