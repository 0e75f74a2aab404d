/*
 * Sets up the gate with its backdrop and three hosts, each of whom opens RecruitBox2 with his own
 * type when tapped. initUiFun gathers the backdrop's animation and the figures in anis_; showFun
 * starts them all from the beginning, and disposeUiFun gives them back to AniManager.
 */
#include "sections/recruit/RecruitEntry.h"

#include "ani2d/AniManager.h"
#include "basic/usrdtsystem/rules/Recruiting.h"
#include "basic/verifying/Verifying.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "component/UiBaseConfig.h"
#include "core/Sections.h"
#include "sections/recruit/RecruitBox2.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Host
{
    const char* figure;
    rules::RecruitKind::Type type;
};
// The order is that on the screen, from left to right.
constexpr Host hosts[] = {{"zhaoxian_3", rules::RecruitKind::VOUCHER},
                          {"zhaoxian_2", rules::RecruitKind::GOLD},
                          {"zhaoxian_1", rules::RecruitKind::COPPER}};

} // namespace

void RecruitEntry::initUiFun()
{
    ModWinBase::initUiFun();
    const rt::Rect whole{0, 0, modStageW(), Ui::stageH()};
    const auto gate =
        keep(rt::make<Backdrop>(Verifying::isZhaoXianBackVerifying() ? "replace_zhaoxian_bg" : "zhaoxian_bg", whole));
    bottomSprite()->addChild(gate);
    TouchObjects::add(gate.get(), NAME, "back", whole);
    anis_ = {rt::Ref(&gate->ani())};

    for (int slot = 0; const auto& [key, type] : hosts) {
        const auto figure = AniManager::playAni(key);
        setScale(*figure, Ui::standardScale());
        // Three figures leave four equal gaps: a stage of 640 and figures of 160 give gaps of 40
        // and places at 40, 240 and 440. Another host would need other numbers here.
        const double width = figure->realWidth(), height = figure->realHeight(), gap = (modStageW() - 3 * width) / 4;
        figure->moveTo((slot + 1) * gap + slot * width, Ui::bottomY1() - Ui::standardGap0() - height);
        bottomSprite()->addChild(figure);
        onTap(*figure, NAME, rt::textOf("animationKeyClick", slot++), {figure->x(), figure->y(), width, height},
              [type] { Sections::show(RecruitBox2::NAME, NAME, RecruitBox2::createParam(type)); });
        anis_.push_back(figure);
    }
}

void RecruitEntry::disposeUiFun()
{
    // The member is emptied before the first animation is disposed of, so it keeps none of them.
    for (const auto& ani : std::exchange(anis_, {}))
        AniManager::disposeAni(ani);
    ModWinBase::disposeUiFun();
}

void RecruitEntry::showFun()
{
    ModWinBase::showFun();
    for (const auto& ani : anis_)
        ani->gotoAndPlay(0);
}

} // namespace game
