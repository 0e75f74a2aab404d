/*
 * Shows a general's head and skill name on a ribbon that slides in from the left for the player's
 * side and from the right for the enemy's. Each call of show builds it anew outside the stage, and
 * the frame listener then draws it to its resting place.
 */
#include "sections/fightshowA/ui/SkillAniUi.h"

#include "basic/usrdtsystem/gcondt/ConGenSkillBase.h"

namespace game {

using Ui = UiBaseConfig;

void SkillAniUi::show(rt::Sprite& contain, const rt::Ref<General>& general, const rt::Key& skillId, bool isMine)
{
    hide();
    // The old ribbon is gone by now, even when there is no general to show.
    if (!general) return;
    const double width = Ui::px(520), height = Ui::px(104), side = Ui::px(170);
    const auto ribbon = makeImage(isMine ? "fight_ribbon_own" : "fight_ribbon_foe", NAME, {0, 0, width, height});
    const double headX = isMine ? Ui::px(14) : width - side - Ui::px(14);
    const rt::Rect room{isMine ? side : width * 0.16, 0, width * 0.84 - side, height};
    const auto skill = makeText(QmTFStyle::battle_bigTitle_TF, ConGenSkillBase::instance().getSkillName(skillId), 2);
    const auto name = makeText(QmTFStyle::Fight_genName_TF, general->name());
    skill->setFontSize(Ui::fontSize5());
    centreIn(*skill, room);
    centreIn(*name, {room.x, -Ui::px(34), room.width, Ui::px(34)});
    addChild(ribbon);
    addChild(makeImage(general->iconUrl(), NAME, {headX, height * 0.9 - side, side, side}));
    addChild(skill);
    addChild(name);

    restX_ = isMine ? 0 : Ui::stageW() - width;
    moveTo(restX_ + (isMine ? -width : width), isMine ? Ui::stageH() - Ui::enemySkillY() : Ui::enemySkillY() - height);
    addEventListener(frame, rt::handler(this, &SkillAniUi::slide));
    enter(contain);
}

// Each frame covers 45 percent of what is left: a gap of 100 becomes 55, then about 30.
void SkillAniUi::slide() { setX(std::lerp(x(), restX_, 0.45)); }

} // namespace game
