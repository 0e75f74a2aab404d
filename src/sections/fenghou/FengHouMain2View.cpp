#include "sections/fenghou/FengHouMain2View.h"

#include "basic/component/otherclass/AniMovie.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "sections/fenghou/FengHouBoxes.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/progressBar/ProgressBar.h"

namespace game {

using Side = FengHouZhanLiView;
using Ui = UiBaseConfig;
using War = FengHouDataMananger;

namespace {

constexpr int standingsTab = 1;
constexpr double powerUntilKnown = 1002332;

void askForTeam(const std::string& uid)
{
    if (!uid.empty()) War::getRankInfoToShow(uid);
}

void showPrize(int rank, bool canClaim)
{
    Sections::show(FengHouRewardShowView::NAME, FengHouMain2View::NAME,
                   FengHouRewardShowView::createParam(rank, canClaim));
}

void onRank(KivChildItem& cell) { showPrize(cell.extraUiObj<FengHouJFListItemer>().index, false); }
bool showFight() { return War::showFight(ProgressBar::PROCESSBAR_IMG4); }

} // namespace

// --- The player's own record

int FengHouMain2View::getRounds() { return rt::toInt(War::record()["rounds"]); }
double FengHouMain2View::getFightPowerScale() { return rules::warPowerScale(clientTables(), getRounds()); }
int FengHouMain2View::getRoundIndex()
{
    return rt::toInt(War::record()["roundIndex"]) % rules::warOpponents(clientTables());
}
bool FengHouMain2View::isAlive() { return rules::isWarTeamAlive(War::record()); }

bool FengHouMain2View::isRewardedFun()
{
    const rt::Value claimedAt = War::record()["rewardTs"];
    return War::record()["reward"] == 1 &&
           (claimedAt.isNothing() || GTimer::instance().isTmsSameWeek(rt::toInt64(claimedAt), GTimer::NOW));
}

int FengHouMain2View::opponentIndex()
{
    return std::min(getRoundIndex(), int(War::instance().fenghouSelectToAttackModelVec.size()) - 1);
}

// --- Life

void FengHouMain2View::initUiFun()
{
    addGround(WAR_GROUND);
    const auto tabs =
        addTabs({say("fenghou_c_tabFH"), say("fenghou_c_tabBD")}, rt::handler(this, &FengHouMain2View::selectTab));
    const rt::Rect room = below(tabs->y() + tabs->height());
    addWarPage(room.y);
    addList(room, RankRow::usualHeight());
    tabs->resetTabEvent(bottomSprite().get(), room.x, room.y, room.width, room.height);
    standings_ = {};
    selectTab(0);
}

void FengHouMain2View::addWarPage(double top)
{
    page_ = {keep(rt::make<rt::Sprite>()), keep(rt::make<FengHouContent2View>(modStageW())),
             keep(rt::make<Side>(rt::handler(&askForTeam))), keep(rt::make<Side>(rt::handler(&askForTeam))),
             keep(QmButton::borrow(QmButtonStyle::BtnB_V2, "FengHouMain2View_main"))};
    const auto& [all, rounds, own, other, button] = page_;
    rounds->setY(top);
    button->setText(say("fenghou_c_czBtn"));
    button->setMouseEvtFun(rt::handler(&onButton));
    button->moveTo((modStageW() - button->width()) / 2, Ui::bottomY1() - button->height() - Ui::verSpace2());

    const double from = top + rounds->height() + Ui::verSpace2(), to = button->y() - Ui::verSpace2();
    const double spare = std::max(to - from - Ui::px(480), 0.0) / 2;
    own->refresh(Side::SIDE_LEFT, UserData::uid(), UserData::uid(), powerUntilKnown);
    own->moveTo(0, to - spare - own->height());
    other->refresh(Side::SIDE_RIGHT, UserData::uid(), "", powerUntilKnown);
    other->moveTo(modStageW() - other->width(), from + spare);

    const auto versus = keep(AniMovie::borrow());
    versus->resetAniMovie("fh_vs");
    setScale(*versus, Ui::px(1));
    versus->moveTo((modStageW() - Ui::px(versus->realWidth())) / 2, (from + to - Ui::px(versus->realHeight())) / 2);
    for (const auto& part : std::initializer_list<rt::Ref<rt::Node2D>>{rounds, versus, own, other, button})
        all->addChild(part);
    bottomSprite()->addChild(all);
}

void FengHouMain2View::disposeUiFun()
{
    page_ = {};
    SidePanel::disposeUiFun();
}

void FengHouMain2View::initEvtFun()
{
    SidePanel::initEvtFun();
    follow(War::instance(), rt::handler(this, &FengHouMain2View::onNotice));
}

void FengHouMain2View::runCurModFun() { War::getSelectToFightList(); }
void FengHouMain2View::stopCurModFun() { DelayCall::dlt(std::exchange(retry_, 0)); }

// --- What it shows

void FengHouMain2View::selectTab(int index)
{
    tab_ = index;
    page_.all->setVisible(tab_ != standingsTab);
    refreshStandings();
    if (tab_ == standingsTab) War::getFengHouJF();
}

void FengHouMain2View::onNotice(const std::string& notice)
{
    const War& war = War::instance();
    if (war.state == War::FENGHOU_STATE_REWARD)
        page_.button->setText(say(isRewardedFun() ? "fenghou_c_yljBtn" : "fenghou_c_ljBtn"));
    if (war.state == War::FENGHOU_STATE_BATTLE) page_.button->setText(say("fenghou_c_czBtn"));

    if (notice == War::FENGHOU_SELCTEDTOATTACKLIST) refreshSides();
    if (notice == War::FENGHOU_STARTFIGHT) startFight();
    if (notice == War::FENGHOU_JFLIST) {
        standings_ = war.fenghouJFObj["list"];
        refreshStandings();
    }
}

void FengHouMain2View::refreshSides()
{
    War& war = War::instance();
    const int index = opponentIndex();
    if (index < 0) return;
    war.fengHouAttackModel = war.fengHouSelfModel;
    war.fengHouDefenceModel = war.fenghouSelectToAttackModelVec[std::size_t(index)];
    page_.rounds->refreshView(getRounds());
    page_.other->refresh(Side::SIDE_RIGHT, *war.fengHouDefenceModel);
    if (war.fengHouSelfModel) page_.own->refresh(Side::SIDE_LEFT, *war.fengHouSelfModel);
}

void FengHouMain2View::refreshStandings()
{
    showRows(standings_, rt::handler(&RankRow::fill<FengHouJFListItemer>), rt::handler(&onRank));
    if (tab_ == standingsTab) return signIfEmpty();
    list()->setVisible(false);
    unsetNullSign();
}

// --- What the player does

void FengHouMain2View::onButton()
{
    const War& war = War::instance();
    if (war.state == War::FENGHOU_STATE_REWARD) return showPrize(war.rankIndex, true);
    if (war.state != War::FENGHOU_STATE_BATTLE) return;
    if (!isAlive()) {
        const auto price = rt::record({{"num", ConBasicPubBase::instance().getBasicPubKeyVal("fenghou")["aliveCost"]}});
        return MsgBoxV1::ask(
            NAME, {.text = say("fenghou_c_dousile", price), .confirm = {rt::handler(&War::aliveFengHouGen)}});
    }
    opponentIndex() < 0 ? War::getSelectToFightList() : War::startFight(opponentIndex());
}

void FengHouMain2View::startFight()
{
    if (showFight()) return;
    const auto tryAgain = [this] {
        retry_ = 0;
        showFight();
    };
    DelayCall::dlt(retry_);
    retry_ = DelayCall::addTimeEvtFun(NAME, rt::handler(this, tryAgain), 1, War::RECORD_WAIT);
}

} // namespace game
