#include "sections/atvList/ui/gangboss/OpenGangBoss.h"

#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "sections/atvList/fight/FightEnemy.h"
#include "sections/message/MsgBox.h"

namespace game {

using rt::Value;

namespace {

constexpr ConPart settings{"basicPub", "gang", "boss"}; // "lv" and "fightId" have one entry for each difficulty
constexpr int namesInMessages = 5;

} // namespace

// --- What it shows

void OpenGangBoss::refreshUi()
{
    const int difficulties = settings("lv").size();
    if (hardLevel_ >= difficulties) hardLevel_ = 0;
    const Value entry = curFight();
    const auto sheet = newSheet();
    sheet->intro(entry);
    sheet->term(FightSheet::placeOf(*mission(), entry));
    sheet->generals(entry);
    sheet->difficulties(NAME, difficulties, hardLevel_, rt::handler(this, &OpenGangBoss::pick));
    sheet->rewards(entry["worldBoss"]["zsRwd"]);
    const auto price = sheet->price("openGangBoss");
    price->setX(sheet->right() - price->width());
    open(mission()->name(), {"trainFight_detail_difang", "openGangBoss"});
}

void OpenGangBoss::disposeUiFun()
{
    hardLevel_ = 0;
    FightWindow::disposeUiFun();
}

rt::Borrowed<Mission> OpenGangBoss::mission() const { return Mission::ofId(textOrEmpty(sectionSwitch()["missId"])); }

Value OpenGangBoss::curFight() const
{
    return ConAtiveFightBase::instance().getOneFightCfg(settings.text("fightId", hardLevel_));
}

void OpenGangBoss::pick(int index)
{
    hardLevel_ = index;
    refreshSoon(rt::handler(this, &OpenGangBoss::refreshUi));
}

// --- What the player does

void OpenGangBoss::onCan() { Sections::show(FightEnemy::NAME, NAME, FightEnemy::createParam(*mission(), curFight())); }

// Levels are counted from 0 and shown from 1.
void OpenGangBoss::onOk()
{
    const int level = UGang::instance().gangLv();
    int reached = 0;
    while (reached < settings("lv").size() && settings.integer("lv", reached) <= level)
        ++reached;
    const Value words = rt::record({{"hardLevel", FightSheet::difficultyName(namesInMessages, hardLevel_)},
                                    {"level", settings.integer("lv", hardLevel_) + 1},
                                    {"curLevel", level + 1}});
    if (hardLevel_ >= reached) return MsgBox::addMsg(say("openGangBoss_lv_tip", words), NAME);
    MsgBox::showConfirmMsg(NAME, say("openGangBoss_open_sure", words), {rt::handler(this, &OpenGangBoss::send)});
}

void OpenGangBoss::send()
{
    constexpr int openIt = 2;
    sendTo(UserData::getCurAreaKey(), NetCCmdType::GANGBOSS_INFO, {{"type", openIt}, {"hardLevel", hardLevel_}});
    onClose();
}

} // namespace game
