#include "sections/atvList/fight/FightDetailUi.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "sections/atvList/fight/FightEnemy.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"

namespace game {

using rt::Value;

namespace {

std::string victoryOf(const Value& entry)
{
    if (!entry["maxTrun"].truthy()) return say("trainFight_detail_win0");
    const bool isToHoldOut = entry["maxTrunType"].truthy();
    return sayNum(isToHoldOut ? "trainFight_detail_win1" : "trainFight_detail_win2", entry["maxTrun"]);
}

} // namespace

// --- Life

bool FightDetailUi::reset(const Value& actPar)
{
    param_ = actPar.as<Param>();
    return param_ && FightWindow::reset(actPar);
}

bool FightDetailUi::dormant(const rt::Key& nextSecName)
{
    if (!SectionRow::leavesAsIs(nextSecName.text(), Beneath::BOX)) topSprite()->setVisible(false);
    return true;
}

bool FightDetailUi::tryDoEscapeEvtFun()
{
    onClose();
    return true;
}

// --- What it shows

void FightDetailUi::refreshUi()
{
    const Value entry = param_->fightData, tips = param_->extPar;
    const auto sheet = newSheet();
    sheet->intro(entry);
    if (entry["times"].truthy())
        sheet->text(say("trainFight_detail_times", rt::record({{"cur", attemptsToday()}, {"max", entry["times"]}})));
    sheet->term(tips.has("cityTip") ? textOrEmpty(tips["cityTip"]) : FightSheet::placeOf(*param_->mission, entry));
    sheet->generals(entry);
    const std::string victory = tips.has("winTip") ? textOrEmpty(tips["winTip"]) : victoryOf(entry);
    if (!victory.empty()) sheet->term(say("trainFight_detail_win") + victory);
    sheet->difficulties(NAME, param_->dataArr.size(), option(), rt::handler(this, &FightDetailUi::pick));
    sheet->rewards(entry["rewardId"]);
    if (entry["cost"].truthy()) {
        sheet->line();
        sheet->price(entry["cost"]);
        sheet->line();
    }
    open(param_->mission->name(), {"trainFight_detail_difang", "trainFight_detail_fight"});
}

int FightDetailUi::attemptsToday() const
{
    const auto ids = rules::fightIdsOf(param_->mission->actionData());
    return ids.empty() ? 0 : int(UAny::instance().getDayAny(ids.front()));
}

// Two difficulties may have equal entries, so it goes by which record it is.
int FightDetailUi::option() const
{
    for (int i = 0; i < param_->dataArr.size(); ++i)
        if (param_->dataArr[i].identity() == param_->fightData.identity()) return i;
    return 0;
}

void FightDetailUi::pick(int index)
{
    param_->fightData = param_->dataArr[index];
    refreshSoon(rt::handler(this, &FightDetailUi::refreshUi));
}

// --- What the player does

void FightDetailUi::onCan()
{
    Sections::show(FightEnemy::NAME, NAME, FightEnemy::createParam(*param_->mission, param_->fightData));
}

void FightDetailUi::onOk()
{
    const int times = rt::toInt(param_->fightData["times"]), difficulties = param_->dataArr.size();
    if (times && attemptsToday() >= times) return FlyBox::addFlyMsg(say("trainFight_detail_useover"), NAME);
    if (difficulties < 2) return answer(1);
    const Value words = rt::record(
        {{"fightName", param_->mission->name()}, {"hardLevel", FightSheet::difficultyName(difficulties, option())}});
    MsgBox::showConfirmMsg(NAME, say("trainFight_detail_fightsure", words), {rt::handler(this, [this] { answer(1); })});
}

void FightDetailUi::onClose()
{
    if (param_->isCanEscClose) answer(0);
}

void FightDetailUi::answer(int button)
{
    const auto callBack = param_->callBack;
    const int chosen = option();
    if (Sections::clearSection(NAME)) callBack(button, chosen);
}

} // namespace game
