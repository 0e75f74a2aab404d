// What the player of the campaign does again and again: stories, feasts and fights.
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UMission.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/help/WebWindow.h"
#include "tests/localserver/Placing.h"
#include "tests/play/campaign/Campaign.h"
#include "tests/play/levels/InLevel.h"
#include "utils/events/TouchGuideManager.h"
#include "world/game/MainWorldFun.h"

#include <set>

using namespace game;
using rt::Key;
using rules::Calendar;
using world::InLevel;

namespace {

constexpr int mostTries = 8, twoTeams = 8, fewestGuests = 5;
constexpr int sleepSeconds = 100 * 60; // brings back all stamina

bool isDone(const Key& id) { return UMission::instance().isMissComplete(id); }
bool isOpen(const char* screen) { return Sections::isJumpBackExist(screen); }

std::string joined(const PlayScript::Words& words, std::size_t first)
{
    std::string text;
    for (const std::string& word : std::span(words).subspan(first))
        text += word + " ";
    return std::string(rt::trim(text));
}

} // namespace

void Campaign::enterDeeds()
{
    const auto add = [](const char* name, int words, std::function<void(const Words&)> deed) {
        PlayScript::add(name, words, [deed](auto&, const Words& given) { deed(given); });
    };
    add("at", 1, [this](const Words& words) {
        wait(Calendar().startOf(Calendar::DAY, now()) + PlayScript::whole(words[0]) * Calendar::hour - now());
    });
    add("minutes", 1, [this](const Words& words) { wait(PlayScript::whole(words[0]) * Calendar::minute); });
    add("told", 1, [this](const Words& words) { told(words[0], joined(words, 1)); });
    add("go", 1, [this](const Words& words) { goTo(words[0]); });
    add("prize", 1, [this](const Words& words) { takePrize(PlayScript::whole(words[0])); });
    add("visit", 2, [this](const Words& words) { visit(words[0], words[1]); });
    add("call", 1, [this](const Words& words) { call(words[0]); });
    add("feast", 0, [this](const Words&) { feast(); });
    add("send", 0, [this](const Words&) { send(); });
    add("fight", 0, [this](const Words&) { fight(); });
    add("take", 1, [this](const Words& words) { take(words[0]); });
    add("win", 1, [this](const Words& words) { win(words[0], joined(words, 1)); });
    add("hero", 1, [this](const Words& words) { leadHero(words[0]); });
    add("battle", 1, [this](const Words& words) { winBattle(words[0]); });
    add("seek", 1, [this](const Words& words) { seek(words[0]); });
    add("fair", 0, [this](const Words&) { drawAtTheFair(); });
    add("page", 1, [this](const Words& words) { tapOnPage(joined(words, 0)); });
    add("code", 0, [this](const Words&) { typeCode(); });
    add("unseen", 1, [](const Words& words) {
        if (std::ranges::any_of(play::look(), [&](const play::Seen& one) {
                return one.isReadable() && one.text.find(words[0]) != std::string::npos;
            }))
            throw rt::Error("he sees it");
    });
    add("maybe tap", 1, [this](const Words& words) {
        if (act("rest"), play::whereIs(words[0])) act("tap " + words[0]);
    });
}

// Where a general's card lies depends on the city that the war has left him in.
void Campaign::seek(const std::string& name)
{
    constexpr int mostDrags = 14;
    for (int drags = 0; act("rest"), drags < mostDrags; ++drags) {
        std::string found; // of doubles the first in the list, who is the stronger; targets are named from its end
        for (const auto& one : play::targets())
            if (one.name.find(name) != name.npos) found = one.line;
        if (!found.empty()) return act(found);
        const int x = Sections::nearActSection()->modRightSide() ? 1040 : 640;
        const bool isUpwards = drags < 3; // a list may remember its place
        act(rt::textOf("drag ", x, isUpwards ? " 400 " : " 600 ", x, isUpwards ? " 640 2" : " 380 14"));
    }
    throw rt::Error("there is no such card");
}

// All draws of the day, unless he wins before. Each may also win a prize of the fair, of which everybody is told.
void Campaign::drawAtTheFair()
{
    constexpr int drawsADay = 3, sunday = 6;
    const auto wins = [] {
        return std::ranges::any_of(play::look(), [](const play::Seen& one) {
            return one.text.find(UIdentity::instance().getUsrNickName() + "鸿运当头") != std::string::npos;
        });
    };
    act("tap GBtnList_tehui\ntap GBtnList_liubozhengxiong\nuntil text 三牌各异");
    for (int draws = 0; draws < drawsADay && !hasWonAtTheFair_; ++draws) {
        act("frames 60\ntap 开局\nuntil screen RewardListBox");
        hasWonAtTheFair_ = until(wins, 60);
        act("rest\nback");
    }
    std::cout << "the fair " << (hasWonAtTheFair_ ? "has paid" : "keeps its prizes") << std::endl;
    if (!hasWonAtTheFair_ && Calendar().weekDayIndex(now()) == sunday) throw rt::Error("he has won nothing");
}

// Which is no part of the stage.
void Campaign::tapOnPage(const std::string& words)
{
    std::optional<rt::Point> place;
    const auto isThere = [&] {
        const auto screen = rt::refCast<WebWindow>(Sections::nearActSection());
        return screen && screen->page() && (place = screen->page()->whereIs(words));
    };
    if (!until(isThere)) throw rt::Error("the page does not show it");
    act(rt::textOf("tap ", int(place->x), " ", int(place->y)));
}

void Campaign::typeCode()
{
    std::ifstream lines(terminal());
    std::string code;
    for (std::string line; std::getline(lines, line);)
        if (line.find("security code") != line.npos) code = line.substr(line.rfind(' ') + 1);
    if (code.empty()) throw rt::Error("none has come");
    act("type " + code);
}

// --- Stories

// Closes what has come up, until a story begins by itself.
void Campaign::awaitStory()
{
    for (int turns = 0; act("rest"), !isOpen("AtvStoryPlayer"); ++turns) {
        if (turns == 12) throw rt::Error("no story begins");
        act(screen() == "worldMap" ? "frames 30" : "back");
    }
}

void Campaign::told(const Key& id, std::string_view answer)
{
    for (int stories = 0; stories < 3 && !isDone(id); ++stories) { // the end of a fight may have one of its own
        awaitStory();
        act(rt::textOf("hear ", answer));
    }
    if (!isDone(id)) throw rt::Error("it is not told");
    meetNewcomers();
}

// Whoever joins with a story is shown.
void Campaign::meetNewcomers()
{
    act("frames 30\nrest");
    while (screen() == "RewardListBox")
        act("frames 60\nback\nrest");
}

void Campaign::goTo(const Key& id)
{
    act(rt::textOf("home\ntap GBtnList_juQing\nuntil screen Chapter\nframes 90\ntap Chapter_go_", id.text()));
    act(rt::textOf("tap CirIconBase::GenCIconBtn_", id.text()));
}

void Campaign::takePrize(int chapter)
{
    act("until screen Chapter\nframes 90\nrest\ntap Chapter_prize\nuntil text 获得\nframes 90");
    if (!until([=] { return mainBlock()["chapter"]["list"].size() > chapter; })) throw rt::Error("he has not got it");
}

// The first tap on his own may collect its tax.
void Campaign::visit(const Key& cityKey, const std::string& button)
{
    for (int taps = 0; taps < 2 && !play::whereIs(button); ++taps)
        act(rt::textOf("city ", cityKey.text(), "\nrest"));
    act(rt::textOf("tap ", button, "\nrest"));
}

// --- War

std::vector<rt::Ref<General>> Campaign::strongestFirst()
{
    return UGenList::instance().getGenVecMatchTerm(
        "Test",
        {.area = UserData::getCurAreaKey(), .masterId = UserData::uid(), .sortType = GenSltTerm::SORT_TYPE_POWER});
}

void Campaign::choose(const std::vector<rt::Ref<General>>& generals, int most)
{
    act("until screen GenReadyFightWindow\nrest");
    std::set<std::string> chosen; // a second tap, meant for his double, would take him out again
    for (const auto& general : generals) {
        const auto card = "KivMltUiItem::icon_" + general->id().text();
        if (play::whereIs(card) && std::ssize(chosen) < most && chosen.insert(card).second)
            act("tap " + card + "\nframes 2");
    }
    act("tap 确定");
}

// The best team that a story may ask for. No city is left without a general.
void Campaign::call(const Key& cityKey)
{
    const auto all = strongestFirst();
    const auto cityOf = [](const auto& general) { return rules::keyOf(general->genObj()["cityId"]); };
    std::map<std::string, int> left;
    for (const auto& general : all)
        ++left[cityOf(general).text()];
    std::vector<rt::Ref<General>> called;
    for (int missing = rules::seatsInTeam; const auto& general : all) {
        const bool isThere = cityOf(general) == cityKey;
        if (general->kingSign() || !general->tl() || !missing || (!isThere && left[cityOf(general).text()] < 2))
            continue;
        --missing;
        if (isThere) continue;
        --left[cityOf(general).text()];
        called.push_back(general);
    }
    if (called.empty()) return;
    act("home\ntap KivBottomBar::back1\nrest\ntap DianJiangTai_btn_Move");
    choose(called, rules::seatsInTeam);
    act(rt::textOf("until screen ChoseCity\ncity ", cityKey.text(), "\ntap ChoseCity_confirm\nframes 10\nhome"));
}

void Campaign::feast()
{
    act("home\ntap KivBottomBar::back3\ntap DrugWineEntry::dyqcAniClick\nrest\ntap 酒丹皆备\ntap dyqc_sure");
    choose(strongestFirst(), fewestGuests);
    act("frames 10\nhome");
    wait(sleepSeconds);
}

void Campaign::send()
{
    auto fit = strongestFirst();
    std::erase_if(fit, [](const auto& general) { return general->kingSign() || general->tl() < rules::attackPoints; });
    choose(fit, twoTeams);
    fight();
}

void Campaign::fight()
{
    act("until screen FightShowA\nuntil text 回合");
    for (int turns = 0; screen() != "FightResult"; ++turns) {
        if (turns == 1000) throw rt::Error("the fight does not end");
        const bool isByHand = FightData::storyId() == "chuzhen";
        const bool isLeftToThem = !isByHand && !leadsHimself_;
        if (!isByHand && FightUI::isAutoChosen() != isLeftToThem && play::whereIs("FightUI_auto"))
            act("tap FightUI_auto");
        if (leadsHimself_ && !isByHand) orderRound();
        if (isByHand && TouchGuideManager::pointsAt) act("follow");
        if (isByHand && TouchGuideManager::isSpecial) swapTwo();
        if (isByHand && !TouchGuideManager::isGuide && play::whereIs("FightUI_fight")) act("tap FightUI_fight");
        act("frames 20");
    }
    hasWon_ = FightData::isWin(); // which forgets it when the fight closes
    std::cout << FightData::tongJiId() << (hasWon_ ? " won" : " lost") << ", "
              << FightData::getZhanliByTeam(FightData::myTeamIndex()) << " against "
              << FightData::getZhanliByTeam(rules::otherTeam(FightData::myTeamIndex())) << std::endl;
    leadsHimself_ = false;
    act("tap FightResult_reward_get_SureBtn\nuntil closed FightShowA\nframes 10");
}

// He sees to it who faces whom, and leaves the rest to the adviser.
void Campaign::orderRound()
{
    if (!FightUI::instance().canMyAttack() || FightData::witness()) return;
    rules::FightRules moves(clientTables(), rt::deepCopy(FightData::fightData()), now());
    if (const int place = test::bestChange(moves); place >= 0 && !FightData::roleMove()) {
        int from = rules::openPositions[std::size_t(place)], to = rules::openPositions[std::size_t(place) + 1];
        if (!moves.holds({0, from})) std::swap(from, to);
        FightShowUi::instance().changePos(from, to);
        act("frames 20");
    }
    if (play::whereIs("suggestBtn")) act("tap suggestBtn");
}

// Exactly as the hand shows it: its clip reaches from one figure to the other.
void Campaign::swapTwo()
{
    const auto hand = rt::refCast<Ani>(Sections::getSection("FightShowA")->topSprite()->children().back());
    const auto from = hand->localToStage(0, 0), to = hand->localToStage(hand->realWidth() / hand->scaleX(), 0);
    act(rt::textOf("drag ", int(from.x), " ", int(from.y), " ", int(to.x), " ", int(to.y), " 8"));
}

void Campaign::take(const Key& cityKey)
{
    for (int tries = 0; act("home"), !city(cityKey).isSelfCity(); ++tries) {
        if (tries == mostTries) throw rt::Error("it cannot be taken");
        if (tries) feast();
        leadsHimself_ = tries;
        visit(cityKey, "攻打");
        if (screen() == "ChoseCity") act("city " + mapWar::in(UserData::pveKey()).sourcesFor(cityKey).front().text());
        send();
        if (hasWon_) return;
    }
}

void Campaign::win(const Key& id, const std::string& from)
{
    for (int tries = 0; !isDone(id); ++tries) {
        if (tries == mostTries) throw rt::Error("it cannot be won");
        if (tries) feast();
        leadsHimself_ = tries;
        goTo(id);
        act("hear");
        if (screen() == "FightDetailUi") act("tap FightDetailUi_ok\nrest");
        if (!from.empty()) act(rt::textOf("until screen ChoseCity\ncity ", from, "\nrest"));
        screen() == "GenReadyFightWindow" ? send() : fight();
    }
}

// Against a horde. He leaves the blows to the hero, who may fall; there are five runs a day.
void Campaign::leadHero(const std::string& general)
{
    constexpr int mostRuns = 3;
    for (int runs = 0; runs < mostRuns; ++runs) {
        act("tap HjwsFight_start\nrest");
        seek("icon_" + general);
        act("tap 确定");
        if (playLevel()) return;
    }
    throw rt::Error("he has lost");
}

bool Campaign::playLevel()
{
    constexpr int opening = 110, mostSteps = 12'000;
    if (!until([] { return InLevel::level() && InLevel::level()->initOk(); })) throw rt::Error("no level begins");
    for (int steps = 0; steps < mostSteps && !InLevel::level()->gameOver; ++steps) {
        if (steps > opening && !InLevel::hero()->autoFight() && !InLevel::level()->isInScript) driver.key('F');
        driver.step();
    }
    const rt::Value result = world::MainWorldFun::getFightResult();
    std::cout << rt::json::write(result) << std::endl;
    act("until text 收兵回营\nframes 14\ntap 收兵回营\nframes 30\nrest");
    return result["win"] == 1;
}

void Campaign::winBattle(const Key& batId)
{
    id = batId;
    act("until screen SLGBattle 900\nuntil text 原地待命");
    while (awaitTurn())
        tapPlace(plan());
    expectText("battle_won");
    act("rest\ntap 20 400\nuntil screen SLGBatFinalWindow\nrest\ntap 确定");
}
