#include "tests/localserver/StoryPlayer.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Kings.h"
#include "basic/usrdtsystem/rules/Strength.h"
#include "basic/usrdtsystem/rules/Training.h"
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "content/make/FightRows.h"
#include "localserver/Arena.h"
#include "localserver/Campaign.h"
#include "localserver/Commands.h"
#include "localserver/Control.h"
#include "localserver/Missions.h"
#include "localserver/features/cities.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "runtime/value/Text.h"
#include "tests/localserver/Placing.h"

using namespace server;
using game::NetCCmdType;
using rt::Key;
using rt::Value;
namespace rules = game::rules;

namespace test {

namespace {

// The cities that a task of the story asks for, and what else one does, in verbs of localserver/Control.h.
constexpr std::pair<std::string_view, const char*> conquests[]{
    {"m1002", "cC4_6"}, {"m1004", "cC5_5"}, {"m1102", "cC5_6 cC3_5"}, {"m1104", "cC2_5 cC3_6"}, {"m1305", "cC5_4"},
    {"m1405", "cC5_3"}, {"m1804", "cC6_4"}, {"m1605", "cC7_4"},       {"m1704", "cC7_5"}};
constexpr std::pair<std::string_view, const char*> errands[]{
    {"m1106", R"({"deed": {"uid": "@", "key": "drinkWine"}})"},
    {"m1202",
     R"({"deed": {"uid": "@", "key": "recruit"}, "give": {"uid": "@", "rewards": [{"type": 301, "id": "g1009", "num": 1}]}})"},
    {"m1302", R"({"deed": {"uid": "@", "key": "niangjiu"}})"},
    {"m1602", R"({"deed": {"uid": "@", "key": "trialWin"}})"},
    {"m1802", R"({"guild": {"uid": "@"}})"}};

constexpr const char* eventFights[]{"hubiao0",   "hubiao1",    "hubiao2",    "jieliang0",  "jieliang1",
                                    "jieliang2", "jiaochang0", "jiaochang1", "jiaochang2", "shanxiao",
                                    "tongmian",  "chifa0",     "chifa1",     "chifa2"};

constexpr auto home = "cC4_5";
constexpr std::int64_t aMorning = 2'065'132'800; // a Monday's, so that no calendar makes a difference
constexpr int mostTries = 6;

// --- Orders

double troopsOf(const Value& team)
{
    double troops = 0;
    for (const Value role : team["member"].items())
        troops += role["hp"].number();
    return troops;
}

// The adviser chooses the skills, and he sees to it who faces whom. One change of places a round.
void playPlanned(const Value& fight, const rules::Tables& tables, std::int64_t now)
{
    rules::FightRules moves(tables, fight, now);
    if (const int place = bestChange(moves); place >= 0)
        moves.swapPositions(0, rules::openPositions[std::size_t(place)], rules::openPositions[std::size_t(place) + 1]);
    moves.playTurn(rules::chooseInputs(moves, 0));
}

void playOut(const Value& fight, const rules::Tables& tables, std::int64_t now, bool isPlanned)
{
    while (!(fight["status"] == "over")) {
        rules::FightRules moves(tables, fight, now);
        if (isPlanned && moves.turn() == 0)
            playPlanned(fight, tables, now);
        else
            moves.playTurn(rules::chooseInputs(moves, moves.turn()));
    }
}

void healed(Player& he, const Value& key)
{
    const Value general = he.generals()[key];
    general.set("hp",
                std::max(general["hp"].number(), double(rules::healthCap(he.tables(), rules::postLevelOf(general)))));
}

int powerOf(const Value& fight, int team)
{
    int sum = 0;
    for (const Value role : fight["startTeam"][team]["member"].items())
        sum += rt::toInt(role["zhanli"]);
    return sum;
}

// As the wizard draws him, for somebody who takes whatever comes.
rules::KingRequest drawnKing(const rules::Tables& tables)
{
    constexpr double isFilled[rules::skillSlots] = {1, 0.9, 0.55, 0.9, 0.7, 0.45}, isMastered = 0.25;
    const auto oneOf = [](const Value& list) { return list[rt::randomIndex(list.size())]; };
    const Value table = tables.table("createGen");
    const int sex = rt::randomIndex(2), roleType = rt::randomIndex(2);
    const Value looks = table[roleType ? "wen" : "wu"][sex ? "nv" : "nan"], head = looks["head"][0];

    const Value lists = rt::array(), lit = rt::record();
    for (int i = 0; i < rules::kingSkillLists; ++i) {
        lists.push(rt::array());
        for (int slot = 0; slot < rules::skillSlots; ++slot)
            lists[i].push(rt::random() < isFilled[slot] ? oneOf(table["skills"][sex ? "nv" : "nan"][slot]) : Value(""));
    }
    for (Value id = lists[0][0]; lit.size() < rt::toInt(table["litSkillNum"]); id = oneOf(oneOf(lists)))
        if (id.truthy() && !lit[id].isRecord())
            lit.set(rules::keyOf(id), rt::record({{"lv", rt::random() < isMastered ? table["litSkillLv"] : Value(1)}}));

    const Value cfg = rt::record({{"xing", "甲"},
                                  {"ming", ""},
                                  {"zi", ""},
                                  {"sex", sex},
                                  {"roleType", roleType},
                                  {"ageType", table["head"][head]["ageType"]},
                                  {"quality", rules::kingQuality},
                                  {"iconId", head},
                                  {"modelId", table["head"][head]["modle"]},
                                  {"intro", ""},
                                  {"w0TypeList", looks["wuqi"].slice(0, rules::kingWeaponKinds)},
                                  {"skillLmtList", rt::deepCopy(lists)}});
    const Value general = rt::record({{"cfg", cfg}, {"skillList", lists}, {"skillDtList", lit}, {"skillSltIndex", 0}});
    const int least = rt::toInt(table["pointMin"]), most = rt::toInt(table["pointMax"]);
    const int extra = rt::toInt(table["randomNum"]) / int(rules::kingAttributes.size());
    int sum = 0;
    while (!rules::isWithin(sum, rt::toInt(table["sumPointMin"]), rt::toInt(table["sumPointMax"]))) {
        sum = 0;
        for (const char* attribute : rules::kingAttributes) {
            const int limit = least + rt::randomIndex(most - least + 1);
            cfg.set(rt::textOf(attribute, "Lmt"), limit + extra);
            general.set(attribute, rules::kingStart + extra);
            sum += limit;
        }
    }
    const std::pair<const char*, Value> offers[]{{"mainWpn", table["wuqi"][oneOf(cfg["w0TypeList"])]},
                                                 {"extWpn", table["gongnu"][roleType]},
                                                 {"cloth", table["kaijia"][roleType]},
                                                 {"horse", table["zuoqi"][0]}};
    const auto& [cell, pieces] = offers[rt::randomIndex(int(std::size(offers)))];
    return {general, 0, rt::record({{cell, rt::record({{"id", oneOf(pieces)}, {"lv", 0}})}}),
            rules::kingCheckValue(sum, {extra, extra, extra, extra})};
}

} // namespace

// --- The player

Novice::Novice(int seed)
{
    rt::seedRandom(std::uint64_t(seed));
    rt::File::setRoots(std::filesystem::canonical("/proc/self/exe").parent_path() / "../release/data", path);
    world_.emplace(allFeatures(), true, aMorning - std::time(nullptr));
    world_->clock.stop();
    realm_ = world_->realms.front().get();
    uid_ = join();
    const auto king = drawnKing(realm_->content().tables());
    send(NetCCmdType::DO_CREATE_CUST_GENERAL, rt::record({{"general", king.general},
                                                          {"yeWang", king.yeWang},
                                                          {"equip", king.equip},
                                                          {"xiaoYan", king.xiaoYan},
                                                          {"extNum", king.extNum}}));
}

std::string Novice::join()
{
    std::string uid;
    world_->act(*realm_, "joining", [&] {
        Player he = realm_->addPlayer();
        uid = he.uid();
        for (const Feature* feature : allFeatures())
            if (feature->join) feature->join(he);
    });
    return uid;
}

Player Novice::player() const { return realm_->player(uid_); }
bool Novice::owns(const Key& city) const { return player().cities()[city]["masterId"] == uid_; }

void Novice::act(const std::function<void(Player&)>& deed)
{
    Player he = player();
    if (!world_->act(*realm_, "story", [&] { deed(he); }))
        ADD_FAILURE() << rt::json::write(world_->journal.entries().slice(-1)[0]);
}

void Novice::send(int command, const Value& ask)
{
    act([&](Player& he) { obey(allFeatures(), he, command, he.worldKey(), ask); });
}

void Novice::compose(const Key& genId)
{
    send(NetCCmdType::DO_COMPOSE_ACTION, rt::record({{"pieces", rt::record({{genId, 1}})}}));
}

void Novice::runErrand(std::string_view task)
{
    if (task == "m1402") compose(piper);
    for (const auto& [id, errand] : errands)
        if (id == task) control(*world_, rt::json::parse(rt::replaceAll(errand, "@", uid_)));
}

void Novice::letTimePass(int seconds)
{
    world_->clock.advance(seconds);
    act([](Player& he) {
        for (const Feature* feature : allFeatures())
            if (feature->second) feature->second(he);
    });
}

// --- What he does

StoryPlayer::StoryPlayer(const Habit& habit, int seed) : Novice(seed), habit_(habit), seed_(std::uint64_t(seed))
{
    changeEnemies();
}

// {garrisons: {city: [times as strong, times as many troops]}, militias and fights: {city or fight: [[fighter of the
// first wave, ...], ...]}}
void StoryPlayer::changeEnemies() const
{
    for (const auto& [side, generals] : player().world()["roles"].entries())
        for (const Value general : generals.items())
            if (const Value factors = habit_.changes["garrisons"][general["cityId"]]; factors.isArray())
                for (const Key attribute : {"cmd", "frc", "iq", "agi", "hp"})
                    general.set(attribute,
                                std::round(general[attribute].number() * factors[attribute == Key("hp")].number()));
    const auto groupOf = [](const Value& waves) {
        content::Waves all;
        for (const Value wave : waves.items()) {
            all.emplace_back();
            for (const Value fighter : wave.items()) { // "kou1_0*2" has twice the troops
                const auto parts = rt::split(fighter.text(), "*");
                all.back().emplace_back(parts[0], parts.size() > 1 ? std::stod(parts[1]) : 1);
            }
        }
        return content::enemyGroup(all);
    };
    for (const auto& [city, waves] : habit_.changes["militias"].entries())
        realm_->content().table("cityCon")[player().cities()[city]["id"]].set("militia", groupOf(waves));
    for (const auto& [fight, waves] : habit_.changes["fights"].entries()) {
        const Value entry = realm_->content().table("activefight")[fight], wall = entry["enemy0"]["wall"];
        entry.set("enemy0", groupOf(waves));
        if (wall.isRecord()) entry["enemy0"].set("wall", wall);
    }
}

bool StoryPlayer::play()
{
    const Value chapters = realm_->content().table("chapterMiss")["list"];
    for (chapter_ = 0; chapter_ < chapters.size(); ++chapter_) {
        if (habit_.meetsEvents) meetEvents();
        for (const Value row : chapters[chapter_]["missList"].items())
            for (const Value id : row["missKeys"].items())
                if (!playMission(std::string(id.text()))) return false;
        act([&](Player& he) { claimChapterPrize(he, chapter_); });
        if (habit_.meetsLords) meetLords();
    }
    if (habit_.meetsEvents) meetEvents();
    return true;
}

// A task closes by itself.
bool StoryPlayer::playMission(const std::string& id)
{
    const Value config = realm_->content().table("storyConfigMerge")[id];
    if (game::ConMissionBase::isFight(rt::toInt(config["actionType"])) && !winFight(config["actionData"].text()))
        return false;
    for (const auto& [task, cities] : conquests)
        for (const std::string& city : task == id ? rt::split(cities, " ") : std::vector<std::string>())
            if (!take(city)) return false;
    runErrand(id);
    act([&](Player& he) {
        if (id == "m1702") he.cities()[home].set("lv", 1);
        settleMissions(he);
        if (he.block(9)["mission"][id]["running"].truthy()) completeMission(he, id);
    });
    return true;
}

void StoryPlayer::meetEvents()
{
    for (const char* id : eventFights) {
        const Value team = teamOf(rules::mostGenerals(realm_->content().table("activefight")[id])); // all called home
        const auto open = [&](Player& he, const Value& sent) {
            return openStoryFight(he, id, sent, {.area = he.worldKey()});
        };
        events.push_back(tryOut(id, open, {team, team, team}));
    }
}

// With the strongest whom he may send into the shared world.
void StoryPlayer::meetLords()
{
    const std::string area = player().pvpKey();
    const rules::War war = warOf(player(), area);
    const Value keys = rt::array(), team = rt::record({{"roleArr", keys}});
    for (const Key& key : strongestFirst())
        if (keys.size() < rules::seatsInTeam * rules::teamsInAttack &&
            !rules::GeneralRecord(player().generals()[key]).isA(rules::customKingId))
            keys.push(key);
    for (const auto& [city, record] : war.area.cities().entries()) {
        const auto near = rules::roadsFrom(war.row(city));
        if (!realm_->has(war.ownerOf(city)) ||
            std::ranges::none_of(near, [&](const Key& key) { return war.isStartCity(key); }))
            continue;
        const auto open = [&, city = city](Player& he, const Value& sent) {
            return openFight(*realm_, {.area = area, .city = city, .feature = "conquest"},
                             sideOfGenerals(*realm_, he.worldKey(), uid_, sent), defendersOf(*realm_, area, city));
        };
        lords.push_back(tryOut(city.text(), open, {team, team, team}));
    }
}

// --- Whom he sends

std::vector<Key> StoryPlayer::strongestFirst(const Value& city) const
{
    const Value own = player().generals();
    std::vector<std::pair<int, Key>> all;
    for (const auto& [key, general] : own.entries())
        if (city.isNothing() || general["cityId"] == city)
            all.emplace_back(-rules::fightPower(realm_->content().tables(), general, own, player().now()), key);
    std::ranges::sort(all, {}, &std::pair<int, Key>::first);
    std::vector<Key> keys;
    for (const auto& [power, key] : all)
        keys.push_back(key);
    return keys;
}

void StoryPlayer::prepare()
{
    constexpr int fewestGuests = 5, sleepSeconds = 100 * 60;
    if (prepared_++ % habit_.fightsToAFeast) return;
    auto guests = strongestFirst();
    guests.resize(std::min<std::size_t>(guests.size(), fewestGuests));
    send(NetCCmdType::DO_DYQC_WINE,
         rt::record({{"gids", rt::array({guests.begin(), guests.end()})}, {"cmdType", int(habit_.fare)}}));
    letTimePass(sleepSeconds);
}

Value StoryPlayer::teamOf(int most, const Value& city, const Value& needed) const
{
    const Value keys = rt::array();
    const auto isNeeded = [&](const Key& key) {
        return needed.isArray() && needed.indexOf(player().generals()[key]["id"]) >= 0;
    };
    auto all = strongestFirst(city);
    std::ranges::stable_partition(all, isNeeded);
    for (const Key& key : std::span(all).first(std::min(all.size(), std::size_t(most))))
        keys.push(key);
    return rt::record({{"roleArr", keys}});
}

// Whoever has a star leads the others, if there are two of them.
Value StoryPlayer::teamOfOneKey() const
{
    constexpr std::size_t seats = rules::seatsInTeam * rules::teamsInAttack;
    auto all = strongestFirst();
    const auto hasStar = [&](const Key& key) {
        return rules::configOf(realm_->content().tables(), player().generals()[key])["kingSign"].truthy();
    };
    const auto leader = all.size() > 2 ? std::ranges::find_if(all, hasStar) : all.end();
    const Value team = rt::record();
    if (leader != all.end()) {
        team.set("masterId", leader->text());
        all.erase(leader);
    }
    all.resize(std::min(all.size(), seats));
    team.set("roleArr", rt::array({all.begin(), all.end()}));
    return team;
}

// --- Fights

// They all set out from one city: where he may choose it, from that with the best.
Value StoryPlayer::teamFor(const Key& fightId, int most) const
{
    const Value entry = realm_->content().table("activefight")[fightId];
    std::vector<Key> cities{rules::keyOf(entry["sourceCity"])};
    if (rules::stepOf(entry, "chooseCity").isRecord())
        std::ranges::copy(rules::roadsFrom(warOf(player(), player().worldKey()).row(cities[0])),
                          std::back_inserter(cities));
    Value best;
    for (const Key& city : cities) {
        const Value team = teamOf(most, Value(city.text()), entry["fixedGen"]);
        if (team["roleArr"].size() && (best.isNothing() || powerOfTeam(player(), team) > powerOfTeam(player(), best)))
            best = team;
    }
    return best;
}

bool StoryPlayer::winFight(const Key& id)
{
    const Value entry = realm_->content().table("activefight")[id];
    const int most = rules::mostGenerals(entry);
    const auto open = [&](Player& he, const Value& team) {
        return openStoryFight(he, id, team, {.area = he.worldKey()});
    };
    prepare();
    const Value team = teamFor(id, most);
    const bool hasTime = !rules::stepOf(entry, "chooseGen")["autoChooseGen"].truthy(); // to call the best
    ordeals.push_back(tryOut(id.text(), open, {team, team, hasTime ? teamOf(most, {}, entry["fixedGen"]) : team}));
    fight(open, team);
    return true;
}

bool StoryPlayer::take(const Key& city)
{
    const auto open = [&](Player& he, const Value& team) {
        const Value fight =
            openFight(*realm_,
                      {.area = he.worldKey(),
                       .city = city,
                       .feature = "conquest",
                       .notes = rt::record({{"team", team["roleArr"]}})},
                      sideOfGenerals(*realm_, he.worldKey(), uid_, team), defendersOf(*realm_, he.worldKey(), city));
        meetAttack(*realm_, he.worldKey(), city, fight);
        return fight;
    };
    for (int tries = 0; tries < mostTries && !owns(city); ++tries) {
        prepare();
        const Value all = teamOf(rules::seatsInTeam * rules::teamsInAttack);
        letTimePass(60);
        if (!tries) ordeals.push_back(tryOut(city.text(), open, {teamOfOneKey(), all, all}));
        fight(open, all, tries > 0); // after a defeat he knows what to do
    }
    if (!owns(city) && habit_.goesOn) { // the measure wants to see the rest too
        std::cout << city.text() << " cannot be taken" << std::endl;
        act([&](Player& he) {
            takeCity(he, city);
            for (const Value key : teamOf(rules::seatsInTeam)["roleArr"].items())
                he.generals()[key].set("cityId", city.text());
        });
    }
    return owns(city);
}

Ordeal StoryPlayer::tryOut(const std::string& name, const Opening& open, const std::array<Value, leads>& teams)
{
    Player he = player();
    const auto& tables = realm_->content().tables();
    const bool isAwaited = realm_->content().table("cityCon")[he.cities()[name]["id"]]["expected"].truthy();
    Ordeal ordeal{name, chapter_, 0, {}};
    for (std::size_t lead = 0; lead < leads; ++lead) {
        for (const Value key : teams[lead]["roleArr"].items())
            healed(he, key); // or the wounds of an earlier fight would decide this one
        const int times = habit_.times;
        const Value begun = rt::deepCopy(open(he, teams[lead]));
        realm_->revert();
        Course& course = ordeal.courses[lead];
        course.power = powerOf(begun, 0);
        ordeal.enemysPower = powerOf(begun, 1);
        int won = 0;
        for (int i = 0; i < times; ++i) {
            const Value copy = rt::deepCopy(begun);
            const rt::OwnChance chance(rt::nthNumber(seed_, ++triedOut_));
            if (!isAwaited) copy.set("turn", i % 2); // without leaders it is a toss-up
            playOut(copy, tables, he.now(), Lead(lead) == Lead::planned);
            course.rounds += copy["nowTeam"][0]["attackCount"].number() / times;
            course.felled += (1 - troopsOf(copy["nowTeam"][1]) / troopsOf(begun["startTeam"][1])) / times;
            if (!(copy["winner"] == 0)) continue;
            ++won;
            course.lost += 1 - troopsOf(copy["nowTeam"][0]) / troopsOf(begun["startTeam"][0]);
        }
        course.won = double(won) / std::max(times, 1);
        course.lost /= std::max(won, 1);
    }
    return ordeal;
}

void StoryPlayer::fight(const Opening& open, const Value& team, bool isPlanned)
{
    act([&](Player& he) {
        const Value id = open(he, team)["id"];
        for (Fight real(*realm_, he.worldKey(), id); !real.isOver();) {
            const int place = isPlanned && !real.turn() ? bestChange(real) : -1;
            if (place >= 0)
                real.swapPositions(0, rules::openPositions[std::size_t(place)],
                                   rules::openPositions[std::size_t(place) + 1]);
            real.playAlone();
        }
    });
}

} // namespace test
