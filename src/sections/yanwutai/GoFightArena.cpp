#include "sections/yanwutai/GoFightArena.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/rules/War.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/general/slt/SltFtTeams.h"
#include "sections/message/MsgBox.h"
#include "sections/yanwutai/model/YwtModelListManager.h"

namespace game {

namespace {

// Of those from that place on.
std::vector<rt::Key> idsOf(const Generals& generals, std::size_t first = 0)
{
    std::vector<rt::Key> ids;
    for (std::size_t i = first; i < generals.size(); ++i)
        if (generals[i]) ids.push_back(generals[i]->id());
    return ids;
}

} // namespace

void GoFightArena::chooseGeneralForFight(const std::string& cityKey, const rules::Ladder& ladder, const Chosen& chosen)
{
    const auto name = rt::record({{"rankName", YwtModelListManager::instance().nameOf(ladder)}});
    choose(cityKey, say("ywt_team_title", name), ladder, chosen);
}

// The war takes a team as the group ladder does.
void GoFightArena::chooseGeneralForFight(const std::string& cityKey, const Chosen& chosen)
{
    choose(cityKey, say("fenghou_team_title"), {rules::Ladder::MULTI}, chosen);
}

void GoFightArena::choose(const std::string& cityKey, const std::string& title, const rules::Ladder& ladder,
                          const Chosen& chosen)
{
    ladder_ = ladder;
    chosen_ = chosen;
    GenSltTerm term = GenSltTerm::getPveUsrKingdom();
    if (!ladder.isGroup()) term.genIdObj = ladder.generals(clientTables());
    const Generals candidates = UGenList::instance().getGenVecMatchTerm(NAME, term);
    if (candidates.empty() || !ladder.admits(clientTables(), idsOf(candidates)))
        return tellWhoIsNeeded(ladder.isGroup() ? "map_fight_noGen" : "ywt_team_needs", ladder.isSingle());

    const int seats = int(rules::seatsInTeam) * ladder.teams();
    const bool isOpen = Sections::actSection(
        GeneralSltWindow::NAME,
        GeneralSltWindow::createReadyToFightParam({.genVec = candidates,
                                                   .maxSltNum = seats,
                                                   .upTxt = title,
                                                   .downTxt = say("ywt_team_free"),
                                                   .confirmClickFun = rt::handler(this, &GoFightArena::confirm),
                                                   .cancelClickFun = rt::handler(&GeneralSltWindow::close),
                                                   .teamNum = ladder.teams(),
                                                   .oneKeyToFight = seats,
                                                   .startCity = cityKey}),
        NAME);
    if (isOpen && !ladder.isGroup()) GeneralSltWindow::instance().lockStarGenPst(say("ywt_team_noLeader"));
}

void GoFightArena::confirm()
{
    const FtMembers members = GeneralSltWindow::instance().getSltFtTeamMembers();
    const int power = GeneralSltWindow::instance().getFtTeamTotalPow();
    if (!SltFtTeams::instance().isSltFtTeamMembersLegal(true)) return;
    if (!ladder_.admits(clientTables(), idsOf(members, 1))) return tellWhoIsNeeded("ywt_team_mustFight", true);
    GeneralSltWindow::close();
    std::exchange(chosen_, {})(members, power);
}

void GoFightArena::tellWhoIsNeeded(const rt::Key& textKey, bool onlyTheFirst) const
{
    std::string names;
    for (const rt::Key& id : ladder_.generals(clientTables()))
        if (names.empty() || !onlyTheFirst)
            names += (names.empty() ? "" : "、") + ConGenBase::instance().getGenName(id);
    MsgBox::showMsg(NAME, say(textKey, rt::record({{"names", names}})));
}

} // namespace game
