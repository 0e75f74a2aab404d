#include "sections/atvList/fight/FightTeamPicker.h"

#include "basic/language/Say.h"
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "sections/worldmap/GoFight.h"
#include "sections/worldmap/slg/SLGDraw.h"

namespace game::fightTeam {

static_assert(XINGDONGLI == rules::attackPoints, "the server takes as many");

Generals standingIn(const City& city, bool mustBeFree)
{
    GenSltTerm term{.area = city.area(),
                    .masterId = UserData::uid(),
                    .cityKey = city.cityKey(),
                    .sortType = GenSltTerm::SORT_TYPE_NORMAL};
    if (mustBeFree) term.extSltCallFun = &UGenList::canFightMove;
    return UGenList::instance().getGenVecMatchTerm("FightTeamPicker", term);
}

GenSltRequest requestFor(const rt::Value& entry, Generals candidates, const rt::Ref<City>& priced)
{
    GeneralSltWindow& picker = GeneralSltWindow::instance();
    const auto showCost = [&picker, priced] {
        picker.resetDownText(GoFight::getCostText(picker.getSltFtTeamMembers(), *priced));
    };
    const rt::Point seen = SLGDraw::getInstance().getCitySprXY(candidates.front()->cityKey()).value_or(rt::Point());
    return {.genVec = std::move(candidates),
            .maxSltNum = rules::mostGenerals(entry),
            .downTxt = say("genSelect_fightTip"),
            .sltChangeFun = rt::handler(&picker, showCost),
            .extLmts = {GenExtLmt::getMinXdlLmt(XINGDONGLI), GenExtLmt::getCityMinGenLmt(0)},
            .teamNum = rules::teamsInAttack,
            .gx = seen.x,
            .gy = seen.y};
}

void send(const rt::Key& area, const rt::Value& entry, const rt::Key& fightId, const rt::Key& missId,
          const FtMembers& team)
{
    const rt::Value command = rt::record(
        {{"targetCity", entry["city"]}, {"type", entry["type"]}, {"fightId", fightId}, {"missionId", missId}});
    FightCmd::goTrainFight(area, GoFight::getGoFightPar(team, command));
}

} // namespace game::fightTeam
