#include "sections/worldmap/MoveTo.h"

#include "basic/GameShell.h"
#include "basic/language/Say.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "core/Sections.h"
#include "sections/general/slt/GeneralSltWindow.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/effect/Runs.h"
#include "sections/worldmap/slg/road/RoadFun.h"

namespace game {

using mapWar::allows;
using mapWar::keysOf;
using rt::Key;

namespace {

SLGDraw& draw() { return SLGDraw::getInstance(); }
const Key& shownArea() { return SLGMain::getInstance().nowArea; }

std::vector<Key> citiesOf(const MoveTo::Generals& generals)
{
    std::vector<Key> cities;
    for (const auto& general : generals)
        if (!std::ranges::count(cities, general->cityKey())) cities.push_back(general->cityKey());
    return cities;
}

rules::Why whyNotTogether(const MoveTo::Generals& generals)
{
    if (generals.empty()) return "genSelect_none";
    const auto isElsewhere = [&](const auto& general) { return general->area() != generals.front()->area(); };
    return std::ranges::any_of(generals, isElsewhere) ? "map_move_areas" : rules::Why();
}

// None when one of the cities takes them. Full cities are worth a word of their own.
rules::Why whyNowhere(const std::vector<Key>& cities, const std::function<rules::Why(const Key&)>& whyNot)
{
    rules::Why reason = "map_move_nowhere";
    for (const Key& city : cities) {
        const rules::Why why = whyNot(city);
        if (!why) return {};
        if (why.kind == rules::Why::NO_ROOM) reason = why;
    }
    return reason;
}

} // namespace

// --- Within an area

bool MoveTo::cheak(const Generals& generals) const
{
    if (!allows(whyNotTogether(generals))) return false;
    const rules::War war = mapWar::in(generals.front()->area());
    const int points = rules::marchPoints(war.tables);
    return allows(war.whyNotTeam(keysOf(generals), generals.front()->cityKey(), points)) &&
           allows(
               whyNowhere(war.ownCities(), [&](const Key& city) { return war.whyNotMarch(keysOf(generals), city); }));
}

bool MoveTo::checkMove(const Generals& generals, const Key& cityKey) const
{
    if (!allows(whyNotTogether(generals))) return false;
    const rules::War war = mapWar::in(generals.front()->area());
    return allows(war.whyNotMarch(keysOf(generals), cityKey));
}

void MoveTo::move(const Generals& generals)
{
    if (!generals.empty()) onTheMap(generals.front()->area(), [this, generals] { choose(generals); });
}

void MoveTo::moveGenArrToCity(const Generals& generals, const Key& cityKey)
{
    if (generals.empty()) return;
    const Key area = generals.front()->area();
    onTheMap(area, [=] {
        bool isFirst = true;
        for (const Key& from : citiesOf(generals))
            if (from != cityKey) HorseRunManager::instance().run(from, cityKey, {}, std::exchange(isFirst, false));
        FightCmd::goMapFight(area, rt::record({{"cityKey", cityKey}, {"gids", mapWar::listOf(keysOf(generals))}}));
    });
}

void MoveTo::disList()
{
    DelayCall::dlt(std::exchange(waiting_, 0));
    generals_.clear();
}

// The work runs in the next frame event, when the screen that asked has closed, and before anything is drawn. If the
// area must be downloaded first, the work is dropped.
void MoveTo::onTheMap(const Key& area, std::function<void()> work)
{
    if (shownArea() != area || !Sections::getSectionFromSecList(WorldMap::NAME)) WorldMap::goArea(area);
    disList();
    const auto go = [area, work = std::move(work)] {
        if (shownArea() == area) work();
    };
    waiting_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, go), 1, 1);
}

// --- Choosing the city

void MoveTo::choose(const Generals& generals)
{
    generals_ = generals;
    candidates_.clear();
    for (const auto& [key, sprite] : draw().getAllCitySpr())
        candidates_.push_back(key);
    if (!allows(whyNowhere(candidates_, [this](const Key& city) { return whyNot(city); }))) return candidates_.clear();
    std::erase_if(candidates_, [this](const Key& city) { return bool(whyNot(city)); });

    Sections::show(ChoseCity::NAME, NAME,
                   ChoseCity::createParam({.type = ChoseCity::MOVE,
                                           .callBack = rt::handler(this, &MoveTo::onChosen),
                                           .genList = generals,
                                           .stateCall = rt::handler(this, &MoveTo::onChoosing)}));
}

rules::Why MoveTo::whyNot(const Key& cityKey) const
{
    if (generals_.empty()) return "map_fight_noGen";
    const rules::War war = mapWar::in(shownArea());
    return generals_.front()->area() == shownArea() ? war.whyNotMarch(keysOf(generals_), cityKey)
                                                    : war.whyNotSendIn(int(generals_.size()), cityKey);
}

void MoveTo::onChoosing(ChoseCity::State state, const Key& cityKey, bool showsMessage)
{
    showRoadsTo({});
    if (state == ChoseCity::HIDEOK) return draw().hideArrChose(candidates_);
    if (state == ChoseCity::SHOWOK) {
        const bool areHere = generals_.front()->area() == shownArea();
        draw().resetAotuCityXY(areHere ? generals_.front()->cityKey() : std::ranges::min(candidates_, {}, &Key::text),
                               true);
        return draw().showArrChose(candidates_);
    }

    const rules::Why why = whyNot(cityKey);
    if (showsMessage) allows(why);
    ChoseCity& overlay = ChoseCity::instance();
    overlay.setChoseCityId(why ? Key() : cityKey);
    const rt::Value city = rt::record({{"city", UCityList::instance().getCityName(shownArea(), cityKey)}});
    overlay.setBottomText(say(why ? "map_chose_null" : "map_chose_moveTo", city));
    if (!why && generals_.front()->area() == shownArea()) showRoadsTo(cityKey);
}

void MoveTo::showRoadsTo(const Key& cityKey)
{
    RoadLineManager& roads = RoadLineManager::instance();
    for (const std::string& line : std::exchange(lines_, {}))
        roads.clear(line);
    for (const Key& from : citiesOf(generals_))
        if (const auto way = RoadFun::pointsBetween(shownArea(), from, cityKey); !way.empty())
            lines_.push_back(roads.showRoad(way.front(), way.back(), way, *draw().container()));
}

void MoveTo::onChosen(bool isAccepted, const Key& cityKey)
{
    const Generals generals = std::exchange(generals_, {});
    ChoseCity::close();
    if (!isAccepted || generals.empty()) return;
    if (generals.front()->area() == shownArea()) return moveGenArrToCity(generals, cityKey);
    DoPvpAction::sendIn(cityKey, mapWar::listOf(keysOf(generals)));
}

// --- Between the areas

void MoveTo::changeArea()
{
    const rules::War war = mapWar::in(UserData::pvpKey());
    if (UCityList::instance().pvpCanFightIn()) {
        const auto worth = [&](const Key& key) {
            const std::string owner = war.ownerOf(key);
            return war.isUnderTruce(owner) ? 0 : war.isLastOfOwner(key) ? 1 : owner.empty() ? 3 : 2;
        };
        Key best;
        for (const auto& [key, city] : war.area.cities().entries())
            if (war.isStartCity(key) && (!best || worth(key) > worth(best))) best = key;
        if (allows(war.whyNotDuringTruce(war.ownerOf(best)))) WorldMap::instance().forceToCity(best);
        return;
    }

    if (war.isNewcomer()) return pick(UserData::pveKey());
    const auto sendIn = [this] {
        if (UPvpArea::instance().canMoveGen()) pick(UserData::pveKey());
    };
    GameShell::showChoiceMsg(say("map_pvp_which"), NAME, {"map_pvp_in", rt::handler(this, sendIn)},
                             {"map_pvp_out", rt::handler(this, [this] { pick(UserData::pvpKey()); })});
}

void MoveTo::pick(const Key& from)
{
    const bool areSentIn = from == UserData::pveKey();
    const Generals generals = mapWar::freeToLeave(from);
    const int most =
        std::min(int(generals.size()), areSentIn ? mapWar::in(from).generalsAtHome() - 1 : int(generals.size()));
    if (most <= 0) return void(allows(generals.empty() ? "map_fight_noGen" : "map_pvp_lastGen"));
    const char* title = areSentIn ? "map_pvp_inTitle" : "map_pvp_outTitle";
    Sections::actSection(GeneralSltWindow::NAME,
                         GeneralSltWindow::createParam({.genVec = generals,
                                                        .maxSltNum = most,
                                                        .upTxt = say(title),
                                                        .confirmClickFun = rt::handler(this, &MoveTo::onPicked),
                                                        .cancelClickFun = rt::handler(&GeneralSltWindow::close),
                                                        .canSltAll = true}),
                         NAME);
}

void MoveTo::onPicked()
{
    const Generals generals = GeneralSltWindow::instance().selectVec();
    if (!allows(whyNotTogether(generals))) return;
    const Key from = generals.front()->area();
    if (!allows(mapWar::in(from).whyNotLeave(keysOf(generals)))) return;

    const auto bringHome = [generals] { DoPvpAction::bringHome(mapWar::listOf(keysOf(generals))); };
    GeneralSltWindow::close();
    if (mapWar::in(from).isLastToLeave(keysOf(generals)))
        return GameShell::showConfirmMsg(say("map_pvp_lastOut"), NAME, {.chosen = rt::handler(this, bringHome)});
    if (from == UserData::pvpKey()) return bringHome();
    onTheMap(UserData::pvpKey(), [this, generals] { choose(generals); });
}

} // namespace game
