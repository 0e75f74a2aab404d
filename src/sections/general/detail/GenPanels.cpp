#include "sections/general/detail/GenPanels.h"

#include "basic/LocalResPath.h"
#include "basic/component/button/QmButton.h"
#include "basic/component/button/QmButtonStyle.h"
#include "basic/language/Say.h"
#include "core/Sections.h"
#include "sections/general/GenMainDetailWindow2.h"
#include "sections/general/GenSkillDetail.h"
#include "sections/general/detail/GenEquipListView.h"
#include "sections/general/detail/GenViceListView.h"
#include "sections/message/MsgBox.h"

namespace game {

using rt::Key;
using Ui = UiBaseConfig;
using Screen = GenMainDetailWindow2;

namespace {

rt::Ref<QmTextfield> brownText(Sheet& sheet, std::string_view words)
{
    const auto field = sheet.text(words, 2);
    field->setColor(Ui::fontColor5());
    return field;
}

} // namespace

void addSlot(Sheet& row, rt::Node2D& slot, int place, double gap, const std::string& name)
{
    slot.setX(place * (slot.width() + gap));
    const auto caption = row.label(name, 0, 0);
    caption->setColor(Ui::fontColor5());
    caption->setFontSize(Ui::fontSize0());
    centreIn(*caption, {slot.x(), slot.height() + Ui::verSpace0(), slot.width(), caption->height()});
    row.end = caption->y() + caption->height();
}

// The bubble points at the cell of the main weapon.
rt::Ref<Sheet> makeEquipPanel(const rt::Ref<General>& general, double width)
{
    const auto panel = rt::make<Sheet>(width);
    const auto cells = panel->add(rt::make<GenEquipListView>(general, Ui::EquipIconWH(), Ui::px(5)));
    panel->centre(*cells);
    const auto tip = panel->image("gen_bubble_tip");
    tip->setScaleY(-1);
    const double top = panel->end + Ui::verSpace1() + Ui::px(15), rim = Ui::verSpace2();
    tip->moveCornerTo(cells->x() + (Ui::EquipIconWH() - tip->width()) / 2, panel->end + Ui::verSpace1());
    const auto words =
        panel->label(say("genDetain_equipTitle") + Screen::getEquNameStr(general->id(), true, false, false, general),
                     cells->x() + rim, top + rim, 2, QmTFStyle::Intro_TF);
    words->setMultiLine(false);
    words->setColor(Ui::fontColor5());
    panel->end = top + words->height() + 2 * rim;
    panel->back("skill_unselected", {cells->x(), top, words->width() + 2 * rim, panel->end - top});
    return panel;
}

rt::Ref<Sheet> makeVicePanel(const rt::Ref<General>& general, double width)
{
    const auto panel = rt::make<Sheet>(width, Ui::modBottomGap() + Ui::leftGap2());
    panel->centre(*panel->add(rt::make<GenViceListView>(general, Ui::EquipIconWH(), Ui::px(5))));
    panel->end += Ui::verSpace2();
    brownText(*panel, say("genDetain_shuXiaDes"));
    return panel;
}

rt::Ref<Sheet> makeKmSkillPanel(const rt::Ref<General>& general, double width)
{
    const auto panel = rt::make<Sheet>(width);
    const Key skillId = keyOf(general->genObj()["mh"]["skillId"]);
    if (!skillId.text().empty()) {
        const auto icon = panel->image(LocalResPath::getSkillIconPath(skillId.text()));
        icon->setWidth(0.8 * icon->width());
        icon->setHeight(0.8 * icon->height());
        panel->centre(*icon);
    }
    const auto level = panel->label(rt::textOf("等级：", general->mhSkillLv() + 1), 0, 0, 0, QmTFStyle::Title_TF2);
    level->setColor(Ui::fontColor5());
    panel->centre(*level);
    const auto raise = panel->add(QmButton::borrow(QmButtonStyle::BtnC_V2, "GenMainDetailWindow2_kmLevelUp"));
    raise->setText("升级");
    raise->setMouseEvtFun(rt::handler(panel.get(), [general, skillId] {
        if (skillId.text().empty()) return MsgBox::addMsg("当前技能不存在", Screen::NAME);
        const auto skill = rt::make<FightSkill>();
        skill->resetFightSkill(skillId, rt::record({{"lv", general->mhSkillLv()}}));
        Sections::actSection(GenSkillDetail::NAME, GenSkillDetail::createParam(general, skill, true, true),
                             Screen::NAME);
    }));
    panel->centre(*raise, Ui::verSpace2());
    return panel;
}

} // namespace game
