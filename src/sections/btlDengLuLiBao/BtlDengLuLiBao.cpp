#include "sections/btlDengLuLiBao/BtlDengLuLiBao.h"

#include "basic/component/button/QmBtnList.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "runtime/display/Quad.h"
#include "sections/batianle/BaTianLeContineDayView.h"
#include "sections/message/FlyBox.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int days = 9;
constexpr auto page = "page";

int playDays() { return ULogin::instance().getPlayDays(); }
int giftDay() { return std::clamp(playDays(), 1, days); }

rt::Key missionOf(int day, const rt::Key& withoutList = {})
{
    const rt::Value list = ConBasicPubBase::instance().getBasicPubKeyVal("btlDengLuLiBaoList");
    return list.isNothing() ? withoutList : rules::keyOf(list[day - 1]);
}

std::string fieldOf(int day, const rt::Key& field)
{
    return textOrEmpty(ConMissionBase::instance().getMissCfgKeyVal(missionOf(day, "denglu1"), field));
}

double lineHeight() { return Ui::px(70); }
double rowHeight() { return Ui::getIconHeight(IconBase::SIZE_TYPE4) + 2 * Ui::getIconDis(IconBase::SIZE_TYPE4); }

} // namespace

// --- What the main screen asks too

int BtlDengLuLiBao::getMissionState()
{
    const rt::Key id = missionOf(giftDay());
    if (playDays() > days || !id) return BTL_NO_MISSION;
    if (UMission::instance().isMissComplete(id)) return playDays() >= days ? BTL_NO_MISSION : BTL_MISSION_COMPLETE;
    return UMission::instance().isMissStart(id) ? BTL_MISSION_RUNNING : BTL_NO_MISSION;
}

int BtlDengLuLiBao::getMissTimeLeft()
{
    if (getMissionState() != BTL_MISSION_RUNNING) return 0;
    const GTimer& timer = GTimer::instance();
    const std::int64_t end = UMission::instance().getTaskStOrEdTime(
        missionOf(giftDay()), UMission::END, timer.getCustTimeStamp(GTimer::TSTYPE_DAY_START), true, true);
    return int(std::max<std::int64_t>(end - timer.getTimeStamp(), 0));
}

// --- The window

void BtlDengLuLiBao::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom(5);
    const auto buttons = keep(QmBtnList::borrow());
    buttons->resetQmBtnList(
        QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("batianle_title_lingqu"), "meirilibao_lingqu")),
        rt::handler(this, &BtlDengLuLiBao::onClaim));
    const double buttonsTop = lineHeight() + rowHeight() + Ui::verSpace2();
    window_ =
        keep(rt::make<BannerWindow>(BannerWindow::Plan{.module = NAME,
                                                       .animation = "btl_liupinbaojian_bg",
                                                       .foot = buttonsTop + buttons->height() + Ui::verSpace2(),
                                                       .spare = Ui::px(20),
                                                       .close = rt::handler(this, [] { Sections::backSection(true); }),
                                                       .isBehindStrip = true}));
    centreIn(*buttons, window_->below(buttonsTop, buttons->height()));
    bottomSprite()->addChild(window_);
    bottomSprite()->addChild(buttons);
}

void BtlDengLuLiBao::disposeUiFun()
{
    window_ = nullptr;
    CoverableWin::disposeUiFun();
}

void BtlDengLuLiBao::initEvtFun()
{
    CoverableWin::initEvtFun();
    watchUserData(rt::handler(this, &BtlDengLuLiBao::onData));
}

void BtlDengLuLiBao::onData(const DataChange& change)
{
    if (changesMainBlock(change)) refreshUi();
}

void BtlDengLuLiBao::refreshUi()
{
    giveBackAll(page);
    window_->setTitle(fieldOf(giftDay(), "genName"));
    addDayMarks();
    if (getMissionState() == BTL_NO_MISSION) return;

    const bool isToday = getMissionState() == BTL_MISSION_RUNNING;
    const auto line = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE), page);
    line->setText(isToday ? say("batianle_title_meiriTian", rt::record({{"day", giftDay()}})) : "明日奖励");
    centreIn(*line, window_->below(0, lineHeight()));
    const auto rewards = keep(RwdCmpt::borrow(), page);
    rewards->resetRwdCmpt(RwdCmpt::LINE);
    rewards->resetItemsById(fieldOf(isToday ? giftDay() : giftDay() + 1, "rewardId"));
    centreIn(*rewards, window_->below(lineHeight(), rowHeight()));
    bottomSprite()->addChild(line);
    bottomSprite()->addChild(rewards);
}

void BtlDengLuLiBao::addDayMarks()
{
    const auto marks = keep(rt::make<BaTianLeContineDayView>(days), page);
    marks->refreshDay(giftDay() - 1);
    const rt::Rect box = window_->below(-2 * marks->height(), 2 * marks->height());
    const auto band = keep(rt::make<rt::Quad>(box.width, box.height, Ui::BLACK()), page);
    band->setAlpha(0.5);
    band->moveTo(box.x, box.y);
    centreIn(*marks, box);
    bottomSprite()->addChild(band);
    bottomSprite()->addChild(marks);
}

// No time is left one second before the mission can be finished, so its terms decide.
void BtlDengLuLiBao::onClaim(ButtonBase&)
{
    const int state = getMissionState();
    if (state != BTL_MISSION_RUNNING)
        return FlyBox::addFlyMsg(state == BTL_NO_MISSION ? "没有相应的任务" : "明日再来领取", NAME);
    const rt::Key id = missionOf(giftDay());
    if (!UMission::instance().canMissFinish(id)) {
        const int left = std::max(getMissTimeLeft(), 1);
        return FlyBox::addFlyMsg(left >= 60 ? say("balDengluliBao_time0", rt::record({{"time", left / 60}}))
                                            : say("balDengluliBao_time1", rt::record({{"time", left}})),
                                 NAME);
    }
    DoMissionAction::dispatchMissCompleteCmd(id);
    Sections::backSection(true);
}

} // namespace game
