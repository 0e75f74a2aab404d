#include "sections/atvList/ui/worldboss/BossWindow.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/AreaMission.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "component/text/KivCDText.h"
#include "sections/atvList/ui/worldboss/WorldBossRank.h"

namespace game {

using rt::Value;
using Ui = UiBaseConfig;

// --- Life. Covered, it goes on hearing the server: the ranking above it is filled from here.

void BossWindow::initEvtFun()
{
    FightWindow::initEvtFun();
    listen(notice_, rt::handler(this, &BossWindow::onReply));
}

void BossWindow::runCurModFun()
{
    if (std::exchange(isDormant_, false)) return topSprite()->setVisible(true);
    refreshUi();
    askAtFirst();
}

void BossWindow::initComplete()
{
    if (!team_) onClose();
}

bool BossWindow::dormant(const rt::Key& nextSecName)
{
    if (!SectionRow::leavesAsIs(nextSecName.text(), Beneath::BOX)) topSprite()->setVisible(false);
    return isDormant_ = true;
}

void BossWindow::stop(bool dispose)
{
    isDormant_ = false;
    FightWindow::stop(dispose);
}

void BossWindow::hideFun()
{
    team_ = nullptr;
    place_ = nullptr;
    FightWindow::hideFun();
}

bool BossWindow::tryDoEscapeEvtFun()
{
    onClose();
    return true;
}

void BossWindow::onCan()
{
    WorldBossRank::instance().setBoss(mission->genIcon());
    Sections::show(WorldBossRank::NAME, asideName());
    doNetTo(ASK_RANKING);
}

// --- What it shows

void BossWindow::refreshUi()
{
    const bool isHidden = isDormant_ && !topSprite()->visible(); // and not merely under an icon's detail
    mission = Mission::ofId(rules::bossMissionOf(missId()));
    curFight = findFight();
    team_ = nullptr;
    if (!curFight["worldBoss"].isRecord()) return;

    const auto sheet = newSheet();
    addCountdown(*sheet);
    enemies_ = makeEnemies();
    team_ = sheet->enemies(mission->name(), enemies_.list);
    sheet->rewards(curFight["worldBoss"]["zsRwd"].orFalsy("worldbossZS"));
    addAttemptsAndPlace(*sheet);
    openFor(true);
    topSprite()->setVisible(!isHidden);
}

// Against a dead one, and in a mission that only shows the ranking, there is no fight.
void BossWindow::openFor(bool isAlive)
{
    const bool isRankOnly = mission->id() != missId();
    open(isAlive ? title() : title() + say("worldboss_dead"),
         {"yanwutai_bangdan", isRankOnly || !isAlive ? nullptr : "trainFight_detail_fight"});
}

void BossWindow::addCountdown(FightSheet& sheet) const
{
    const auto end =
        AreaMissTStamp::getTaskStOrEdTime(mission->areaKey(), missId(), rules::Missions::Search::END, 0, true);
    const auto left = sheet.add(KivCDText::borrow());
    left->init(QmTFStyle::CD_TF0, double(end - now()));
    left->setPrefixText(say("worldboss_left"));
    sheet.put(*left, sheet.width() - Ui::verSpace3() - left->width());
}

void BossWindow::addAttemptsAndPlace(FightSheet& sheet)
{
    const double top = sheet.end += Ui::verSpace1();
    place_ = sheet.label("", 0, top + Ui::verSpace1());
    showPlace(-1);
    const auto used = UAny::instance().getDayAny(fightId());
    if (countsAttempts() && used >= rt::toInt(curFight["times"]))
        sheet.price(curFight["worldBoss"]["cost"]);
    else if (countsAttempts())
        sheet.label(say("worldboss_times", rt::record({{"cur", used}, {"max", curFight["times"]}})), sheet.left(),
                    place_->y());
    sheet.end = std::max(sheet.end, place_->y() + place_->height());
}

void BossWindow::showPlace(int index) const
{
    const Value place = index >= 0 ? Value(index + 1) : Value(say("usr_wu"));
    place_->setText(say("worldboss_rank", rt::record({{"cur", place}})));
    place_->setX(Ui::downPubWin_Width() - Ui::leftGap1() - place_->width());
}

// --- What the server says

void BossWindow::onReply(const rt::Key&, const Value& reply)
{
    if (reply["rank"].isArray()) WorldBossRank::instance().updateFun(WorldBossRank::listOf(reply));
    if (!reply["lifeObj"].isRecord() || !team_) return;
    showLife(reply["lifeObj"]);
    if (const int index = rt::toInt(reply["rankIndex"]); index >= 0) showPlace(index);
}

// It turns to the first who still stands.
void BossWindow::showLife(const Value& lifeObj)
{
    for (const auto& [key, hp] : lifeObj.entries())
        if (enemies_.map.has(key)) enemies_.map[key].set("hp", std::max(rt::finiteOr(hp, 0), 0.0));
    const FtMembers& list = enemies_.list;
    team_->setReadyArr(list);
    team_->showBloodMax(true);
    if (list.size() < 2) return;
    std::size_t seat = 1;
    while (seat + 1 < list.size() && !(list[seat] && list[seat]->hp() > 0))
        ++seat;
    if (list[seat]) team_->setSltGen(list[seat]);
    team_->changeToTarTeam(int(seat - 1) / MEMBER_NUM_PER_TEAM);
    for (const Value enemy : enemies_.map.items())
        if (enemy["hp"].number() > 0) return;
    const bool wasVisible = topSprite()->visible();
    openFor(false);
    topSprite()->setVisible(wasVisible);
}

} // namespace game
