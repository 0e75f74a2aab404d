#include "sections/atvList/ui/gangboss/GangBoss.h"

#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "sections/atvList/fight/FightTeamPicker.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/worldmap/GoFight.h"

namespace game {

GangBoss::GangBoss() : BossWindow(NAME, Logic96Editor::EVENT) {}

// --- Who it is

rt::Key GangBoss::fightId() const
{
    const UGang& guild = UGang::instance();
    return guild.hasGangBoss() ? textOrEmpty(guild.bossOpen()["fightId"]) : "";
}

rt::Value GangBoss::findFight() const
{
    if (!UGang::instance().hasGangBoss()) GGangList::instance().checkList();
    return ConAtiveFightBase::instance().getOneFightCfg(fightId());
}

std::string GangBoss::title() const
{
    const std::string difficulty = UGang::instance().getGangBossHard();
    return difficulty.empty() ? mission->name() : rt::textOf(mission->name(), "（", difficulty, "）");
}

void GangBoss::doNetTo(int type) const
{
    sendTo(UserData::getCurAreaKey(), NetCCmdType::GANGBOSS_INFO,
           {{"type", type}, {"missionId", mission->id()}, {"fightId", fightId()}});
}

// --- Against it

void GangBoss::onOk()
{
    const int score = ConPart{"basicPub", "gang"}.integer("boss", "score");
    if (score > UGang::instance().myScore())
        return MsgBox::addMsg(say("enterGangBoss_score", rt::record({{"score", score}})), NAME);
    onClose();
    chooseGenerals();
}

void GangBoss::chooseGenerals()
{
    const auto source = UCityList::instance().getCity(UserData::getCurAreaKey(), rules::keyOf(curFight["sourceCity"]));
    if (!source || !source->isUsrMaster() || !source->isPveCity())
        return FlyBox::addFlyMsg(say("trainFight_noSelfCity"), NAME);
    Generals candidates = fightTeam::standingIn(*source, true);
    if (candidates.empty()) return FlyBox::addFlyMsg(say("trainFight_noGen1"), NAME);

    GenSltRequest request = fightTeam::requestFor(curFight, std::move(candidates), source);
    request.confirmClickFun = rt::handler(this, [this, source] { setOff(source); });
    request.cancelClickFun = rt::handler(&GeneralSltWindow::close);
    if (Sections::actSection(GeneralSltWindow::NAME, GeneralSltWindow::createReadyToFightParam(std::move(request)),
                             NAME))
        GeneralSltWindow::instance().setFtTeamTjPow(fightTeam::powerAgainst(curFight));
}

void GangBoss::setOff(const rt::Ref<City>& source) const
{
    const FtMembers team = GeneralSltWindow::instance().getSltFtTeamMembers();
    if (!team.empty() && !GoFight::cheackCanFight(team, *source, source, false, fightTeam::XINGDONGLI)) return;
    fightTeam::send(UserData::getCurAreaKey(), curFight, fightId(), mission->id(), team);
    GeneralSltWindow::close();
}

} // namespace game
