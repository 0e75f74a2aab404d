// The other players: those who live in a realm from its beginning, and what anybody may know of anybody.
#include "localserver/features/people.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "localserver/Feature.h"
#include "localserver/PlayDays.h"
#include "localserver/features/cities.h"
#include "localserver/features/generals.h"
#include "runtime/value/Sort.h"
#include "utils/data/Base64.h"

#include <set>

namespace server {

namespace {

namespace rules = game::rules;
using rt::Key;
using rt::Value;

constexpr std::int64_t hour = 3600, day = 24 * hour;

// --- Who lives there

struct Resident
{
    const char* name;
    int head, vip;
    int progress;  // of a hundred
    int hoursAway; // at the beginning, and each time that he has been here; 0: he is hardly ever away
    Voice voice = Voice::beginner;
};
using enum Voice;
// clang-format off
constexpr Resident residents[] = {
    {"长风万里", 1010, 12, 100, 0, oldHand}, {"一剑霜寒", 1021, 10, 94, 2, braggart},
    {"青衫司马", 1011, 8, 88, 0, scholar}, {"洛水惊鸿", 1012, 9, 84, 5, scholar},
    {"铁马冰河", 1016, 6, 79, 0, braggart}, {"醉里挑灯", 1004, 7, 73, 1, drinker},
    {"北地枪王", 1001, 5, 68, 20, braggart}, {"小桥流水", 1015, 6, 63, 0, scholar},
    {"燕山夜话", 1023, 3, 59, 9, oldHand}, {"独钓寒江", 1007, 0, 55, 3, drinker},
    {"红袖添香", 1003, 5, 51, 0, scholar}, {"老骥伏枥", 1019, 2, 47, 30, oldHand},
    {"塞上牛羊", 1013, 4, 43, 6, drinker}, {"云中锦书", 1022, 3, 40, 12, scholar},
    {"不服来战", 1008, 1, 37, 0, braggart}, {"南山种豆", 1014, 0, 34, 50, oldHand},
    {"半盏清茶", 1009, 2, 31, 4, scholar}, {"虎啸山林", 1018, 1, 28, 0, braggart},
    {"夜雨十年", 1005, 0, 25, 75, oldHand}, {"城南旧客", 1017, 1, 22, 8, drinker},
    {"桃花岛主", 1006, 3, 19, 0, drinker}, {"粮草先行", 1004, 0, 17, 26},
    {"纸上谈兵", 1002, 0, 14, 1}, {"卖炭翁", 1007, 0, 12, 140},
    {"阿狸不吃鱼", 1020, 1, 10, 0}, {"三更灯火", 1000, 0, 8, 15},
    {"初出茅庐", 1005, 0, 6, 0}, {"路过的书生", 1002, 0, 4, 260},
    {"今天不加班", 1017, 0, 2, 7}, {"小卒过河", 1008, 0, 0, 0},
};
// clang-format on
constexpr std::size_t withOwnPicture = 4, withOddName = 27;
constexpr auto oddName = "<b>#$@uid@"; // for tests, because names reach pages and markup

const Resident& rowOf(const Player& resident)
{
    return residents[std::size_t(Realm::residentIndex(resident.uid())) % std::size(residents)];
}

// --- Making them

// Those who can be won, the least first.
std::vector<Key> generalsToWin(const rules::Tables& tables)
{
    std::vector<Key> ids;
    for (const auto& [id, row] : tables.table("genCon").entries())
        if (row.isRecord() && !row["kingSign"].truthy() && !row["inNoPool"].truthy()) ids.push_back(id);
    rt::sortBy(ids, [&](const Key& id) { return tables.general(id)["quality"].number(); }, rt::Order::rising);
    return ids;
}

// Care: how much of what is possible his lord has done for him, 0 to 1.
void train(Player& player, const Value& general, double care)
{
    const auto& tables = player.tables();
    const Value row = rules::configOf(tables, general), settings = tables.table("basicPub");
    const int level = int(care * 24), post = int(care * 7);
    general.set("exp", rules::atLevel(settings["general"]["genTotalExpArr"], level));
    general.set("grade", (level + 1) / rules::levelsPerGrade(tables));
    general.set("govPst", post * rules::postsPerLevel);
    general.set("srvPt", rules::atLevel(settings["govLvTotalSrvPtArr"], post));
    general.set("hp", rules::healthCap(tables, post));
    for (const Key attribute : {"cmd", "frc", "iq", "agi"})
        general.set(attribute, int(rules::bornLimit(row, attribute) * (0.25 + 0.7 * care)));
    for (const Value skill : general["skillList"][0].items())
        if (skill.truthy()) general.ensure("skillDtList", skill.text()).set("lv", 1 + int(care * 7));
    const int quality = std::min(int(care * 4.6), rt::toInt(row["quality"]) + 1);
    for (std::size_t cell = 0; cell < 2 + std::size_t(care * 3.9); ++cell)
        equip(player, general, rules::equipmentCells[cell], quality, int(care * (4 + 2 * quality)));
}

// His best ones first, and the first three last: whoever needs a team of his takes them from the front.
void raiseArmy(Player& player, const std::vector<Key>& toWin, double progress, std::size_t seed)
{
    const Value army = player.generals(), firstOnes = rt::deepCopy(army);
    const int count = 2 + int(progress * 15);
    army.clear();
    std::size_t next = std::size_t(double(toWin.size()) * (0.3 + 0.7 * progress)) - 1 - seed % 4;
    for (int i = 0; i < count; ++i, next -= 1 + (seed + std::size_t(i)) % 3)
        recruit(player, toWin[next % toWin.size()]);
    for (const auto& [key, general] : firstOnes.entries())
        army.set(key, general);

    std::vector<Key> cities;
    for (const auto& [key, city] : player.cities().entries())
        if (game::rules::CityRecord(city).isOf(player.uid())) cities.push_back(key);
    for (std::size_t rank = 0; const Value general : army.items()) {
        general.set("cityId", cities[rank / 4 % cities.size()]);
        train(player, general, progress * (1 - 0.035 * double(rank++)));
    }
}

// He stays for some hours, and then away for as long as he likes. A realm begins in the middle of that.
void noteVisit(const Player& player, const Resident& resident)
{
    constexpr std::int64_t stay = 2 * hour, shortBreak = 10 * 60;
    const std::int64_t begun = player.realm().begun(), away = resident.hoursAway * hour;
    const std::int64_t rhythm = stay + (away ? 2 * away : shortBreak);
    const std::int64_t since = (player.now() - begun + (away ? stay + away : 60 * resident.progress)) % rhythm;
    const std::int64_t login = player.now() - since, logout = since < stay ? login - rhythm + stay : login + stay;
    const auto play = playOf(player);
    play.setLastLogin(login);
    play.setLastLogout(logout);
    play.set("lastPlayTimeStamp", since < stay ? player.now() : logout);
}

void noteVisits(const Player& player, const Resident& resident)
{
    const auto play = playOf(player);
    const std::int64_t days = 1 + resident.progress / 3;
    play.set("regTimeStamp", player.now() - resident.hoursAway * hour - days * day);
    play.set("playDays", days);
    play.set("playDuration", days * 2 * hour);
    play.set("contLoginDays", resident.hoursAway < 24 ? days / 2 : 0);
    noteVisit(player, resident);
}

void settle(Realm& realm, std::size_t index, const std::vector<Key>& toWin)
{
    const Resident& resident = residents[index];
    const auto& tables = realm.content().tables();
    Player player = realm.addResident(int(index));
    for (const auto* feature : allFeatures())
        if (feature->join) feature->join(player);

    const Value main = player.main();
    main.set("nickName",
             game::Base64::encodeString(index == withOddName && realm.isForTests ? oddName : resident.name));
    main.set("iconId", rt::textOf(resident.head));
    main.set("vipIntegral", rules::atLevel(tables.table("vipInfo")["vipIntegral"]["data"], resident.vip));
    main.set("showVip", resident.vip > 0 && index % 5 != 3);
    if (index == withOwnPicture)
        if (const auto picture = realm.content().asset("textures/userIcon/own.jpg"))
            main.set("iconData", game::Base64::encodeByteArray(*picture));
    noteVisits(player, resident);
    conquer(player, tables.settings("city")["attackList"].size() * resident.progress / 108);
    raiseArmy(player, toWin, resident.progress / 100.0, index);
}

void begin(Realm& realm)
{
    const auto toWin = generalsToWin(realm.content().tables());
    if (toWin.empty()) return;
    for (std::size_t i = 0; i < std::size(residents); ++i)
        settle(realm, i, toWin);
}

// Every quarter of an hour they come and go.
void second(Player& player)
{
    Realm& realm = player.realm();
    const std::int64_t quarter = player.now() / (hour / 4);
    if (realm.peek("hiddenall")["visitsNoted"] == quarter) return;
    realm.hidden().set("visitsNoted", quarter);
    for (const Player& one : realm.players())
        if (Realm::isResident(one.uid())) noteVisit(one, rowOf(one));
}

// --- What anybody may know

Value publicRecord(const Player& player)
{
    Realm& realm = player.realm();
    const Value blocks = realm.peek(player.personalKey());
    const auto world = realm.peek(player.worldKey());
    const auto main = player.seenMain();
    const Value play = blocks["4"]["play"], shared = blocks["4"]["pvpData"];
    const game::rules::GuildRecord guild = realm.peek(realm.serverKey())["gang"][main.guildId()];
    int cities = 0;
    for (const game::rules::CityRecord city : world.cities().items())
        cities += city.isOf(player.uid());
    return rt::record({{"uid", player.uid()},
                       {"nickName", player.name()},
                       {"vipLv", player.vipLevel()},
                       {"showVip", main["showVip"]},
                       {"iconId", main["iconId"]},
                       {"iconData", main["iconData"]},
                       {"ownCityNum", cities},
                       {"ownGenNum", world.generalsOf(player.uid()).size()},
                       {"ownPvpCityNum", shared["cityNum"]},
                       {"ownPvpGenNum", shared["genNum"]},
                       {"gangId", main.guildId()},
                       {"gangName", guild.name()},
                       {"gangLv", guild.level()},
                       {"loginTs", play["lastLoginTimeStamp"]},
                       {"logoutTs", play["lastLogoutTimeStamp"]}});
}

// {uidArr}
void lookUp(Player& player, const Value& ask)
{
    const Value found = rt::array();
    std::set<std::string> seen; // a record may hold a large picture
    for (const Value uid : ask["uidArr"].items())
        if (player.realm().has(rt::toText(uid)) && seen.insert(rt::toText(uid)).second)
            found.push(publicRecord(player.realm().player(rt::toText(uid))));
    player.signal(game::NetCCmdType::DISPATCH_USR_INFO_FROM_UID, found);
}

// {name, value}: a setting that follows him to his other devices.
void keepSetting(Player& player, const Value& ask)
{
    constexpr std::string_view known[] = {"autoFight"};
    if (!std::ranges::count(known, ask["name"].text())) refuse(rt::textOf("no such setting: ", ask["name"]));
    player.hidden().ensure("custom").set(ask["name"].text(), rt::toInt(ask["value"]));
}

// {mark} or {time}: a step on a newcomer's way. The log of commands is all the statistics that there are.
void noteStep(Player&, const Value&) {}

} // namespace

Voice voiceOf(const Player& resident) { return rowOf(resident).voice; }

bool isThere(const Player& player) { return seenPlayOf(player).isThere(); }

extern const Feature people;
const Feature people{.name = "people",
                     .begin = &begin,
                     .second = &second,
                     .commands = {{game::NetCCmdType::USR_INFO, &lookUp},
                                  {game::NetCCmdType::DO_PLAYER_CUSTOM, &keepSetting},
                                  {game::NetCCmdType::DO_PLAYER_ACTION, &noteStep}}};

} // namespace server
