#include "sections/general/detail/GenMainSkillBtnView.h"

#include "basic/language/Say.h"

namespace game {

using Ui = UiBaseConfig;

GenMainSkillBtnView::GenMainSkillBtnView(double stageWidth)
    : Sheet(stageWidth ? stageWidth : Ui::stageW(), Ui::leftGap2())
{
    const double length = right() - left(), side = Ui::px(46), apart = side + Ui::SkillSmallIconVerSpace();
    const double active = 0.45 * length - Ui::SkillRefreshBtnVerSpace() - side,
                 passive = 0.55 * length + Ui::SkillRefreshBtnVerSpace();
    const std::pair<double, const char*> titles[] = {{active - apart, "genDetain_zhuTitle"},
                                                     {active, "genDetain_zhuTitle2"},
                                                     {passive, "genDetain_beiTitle"},
                                                     {passive + apart, "genDetain_beiTitle2"}};
    end = side;
    back("line_cut_sign2", {left(), side / 2 - Ui::px(2), length, Ui::px(4)});
    for (const auto& [x, textKey] : titles) {
        const auto disc = add(makeImage("iconbk_skill_sign1", NAME, {left() + x, 0, side, side}));
        centreIn(*label(say(textKey), 0, 0, 0, QmTFStyle::ServerType_TF), boxOf(*disc));
    }
}

} // namespace game
