#include "sections/atvList/fight/FightTeamPicker.h"

#include "basic/language/Say.h"
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConFtAttr.h"
#include "basic/usrdtsystem/rules/War.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "sections/worldmap/GoFight.h"
#include "sections/worldmap/MapWar.h"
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

namespace {

// Conquests scatter them, so he is told where the others are who can come: first where most of them stand.
std::string whereTheyStand(const City& source)
{
    constexpr std::size_t mostNamed = 2; // more would not fit beside the settings
    std::vector<std::pair<int, rt::Key>> others;
    const auto cities = mapWar::in(source.area()).ownCities();
    const Generals free = mapWar::freeGenerals(source.area(), cities);
    for (const rt::Key& key : cities) {
        const auto ready = std::ranges::count(free, key, [](const auto& one) { return one->cityKey(); });
        const int spare = UCityList::instance().getCacheAreaCityGenNum(source.area(), key) - 1; // one has to stay
        if (const int count = std::min(int(ready), spare); count > 0 && key != source.cityKey())
            others.emplace_back(-count, key);
    }
    std::ranges::stable_sort(others, {}, &std::pair<int, rt::Key>::first);
    std::string places;
    for (const auto& [count, key] : std::span(others).first(std::min(others.size(), mostNamed)))
        places += (places.empty() ? "" : "、") +
                  say("genSelect_elsewhere",
                      rt::record({{"city", UCityList::instance().getCityName(source.area(), key)}, {"num", -count}}));
    return places.empty()
               ? say("genSelect_fightTip", rt::record({{"city", source.name()}}))
               : say("genSelect_fightTipElsewhere", rt::record({{"city", source.name()}, {"others", places}}));
}

} // namespace

int powerAgainst(const rt::Value& entry)
{
    const rt::Value roles = rt::array();
    for (const rt::Value member : entry["enemy0"]["member"].items())
        roles.push(rules::roleOfFighter(ConFtAttr::instance().createOneObj(rules::keyOf(member["id"]),
                                                                           member["basicRatio"].orElse(1).number(),
                                                                           member["hpRatio"].orElse(1).number())));
    return rules::powerToMatch(roles);
}

GenSltRequest requestFor(const rt::Value& entry, Generals candidates, const rt::Ref<City>& priced)
{
    GeneralSltWindow& picker = GeneralSltWindow::instance();
    const auto showCost = [&picker, priced] {
        picker.resetDownText(GoFight::getCostText(picker.getSltFtTeamMembers(), *priced));
    };
    const auto source = candidates.front()->city();
    const rt::Point seen = SLGDraw::getInstance().getCitySprXY(candidates.front()->cityKey()).value_or(rt::Point());
    return {.genVec = std::move(candidates),
            .maxSltNum = rules::mostGenerals(entry),
            .downTxt = whereTheyStand(*source),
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
