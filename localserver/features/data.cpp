// The player's own data: how a new one begins, and the requests by which a client brings its copy up to date.
#include "basic/net/NetCCmdType.h"
#include "localserver/Feature.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Text.h"
#include "utils/data/Base64.h"

#include <set>

namespace server {

namespace {

using enum game::NetCCmdType::Number;
using rt::Key;
using rt::Value;

const Key timeStamp{"timeStamp"};

// --- A new player

// What screens expect to be there, by block.
constexpr std::pair<int, std::string_view> emptyRecords[] = {
    {3, "props genPieces"},
    {4, "play pvpData pvpNewData"},
    {7, "battlesV1 biographyV1 manual"},
    {9, "masterGen social gang mission guideMiss chapter any anyPrd ims shop atvList"},
    {11, "pvpData"},
};
constexpr const char* zeros[] = {"userMoneyReal", "vipIntegral", "cofferLv", "barnLv"};

void join(Player& player)
{
    for (const auto& [block, names] : emptyRecords)
        for (const auto& name : rt::split(names, " "))
            player.block(block).ensure(name);
    const Value main = player.main();
    const auto name = "主公" + player.uid().substr(player.uid().size() - 4);
    main.set("nickName", game::Base64::encodeString(name));
    main.set("iconId", "1000");
    for (const char* zero : zeros)
        main.set(zero, 0);
    for (const char* zero : {"playDuration", "lastLogoutTimeStamp"})
        player.block(4)["play"].set(zero, 0);
}

// --- Requests

// {indexArr, timeStampArr}: the personal blocks that differ from the client's, whole. The first time in a session also
// what has changed in his world since it began, and all of the shared one. Whoever was cut off gets every block: he may
// have missed one change and have the stamp of the next. Whoever asks for a single one lacks a change of it, and gets
// it too: he stamps his own changes by the clock, so his stamp may be that of the very change that he has refused.
void blocks(Player& player, const Value& ask)
{
    std::set<int> unasked = {3, 4, 7, 9, 11};
    Realm& realm = player.realm();
    const bool wasCutOff = std::exchange(player.wasCutOff, false);
    if (std::exchange(player.isEntering, false))
        for (const std::string& area : {player.worldKey(), player.pvpKey()})
            for (auto& push : realm.everythingStamped(area)) {
                push.uid = player.uid();
                realm.add(std::move(push));
            }

    Push answer{.number = GET_USR_DATA, .area = player.personalKey(), .uid = player.uid()};
    const Value indexes = ask["indexArr"], stamps = ask["timeStampArr"];
    const bool lacksOne = indexes.size() == 1;
    for (int i = 0; i < indexes.size(); ++i) {
        const int index = rt::toInt(indexes[i]);
        if (!unasked.erase(index)) continue;
        const Key root(rt::textOf(index));
        const bool differs = realm.settle(answer.area, root, rt::finiteOr(stamps[i], 0));
        if (differs || wasCutOff || lacksOne) answer.add(root.text(), player.block(index));
    }
    realm.add(std::move(answer)); // also when it is empty: it brings the time
}

// {areaKey, dtKeys, timeStamps}: public roots of an area.
void areaRoots(Player& player, const Value& ask)
{
    const std::string area = rt::toText(ask["areaKey"]);
    if (!player.sees(area)) refuse("not his area: " + area);
    Push answer{.number = GET_AREA_PUB_DTS, .area = area, .uid = player.uid()};
    const Key root("missionsDtIndex"); // the only one so far
    const int place = ask["dtKeys"].isArray() ? ask["dtKeys"].indexOf(root.text()) : -1;
    const double asked = rt::finiteOr(ask["timeStamps"][place], 0);
    // A stamp from the future is outdone for him alone: others go by that of a shared area too.
    const bool isAhead = area != player.worldKey() && asked > player.realm().peek(area)[root][timeStamp].number();
    if (place >= 0 && player.realm().settle(area, root, isAhead ? -1 : asked)) {
        const Value whole = rt::deepCopy(player.realm().area(area)[root]);
        if (isAhead) whole.set(timeStamp, asked + 1);
        answer.add(root.text(), whole);
    }
    player.realm().add(std::move(answer));
}

// {} asks for every city of the area, else the keys name some.
void cities(Player& player, const Value& ask)
{
    const Value all = player.realm().area(player.area).cities();
    Push answer{.number = AREA_CITYS, .area = player.area, .uid = player.uid()};
    for (const auto& [key, ignored] : (ask.size() ? ask : all).entries())
        if (key != Key("uid")) answer.add(key.text(), all[key].orElse(nullptr));
    player.realm().add(std::move(answer));
}

// {uid: {general: {timeStamp}}}: what is newer of their generals in the area, and null for those that are gone.
void generals(Player& player, const Value& ask)
{
    Push answer{.number = DISPATCH_AREA_GENERAL_CHANGE, .area = player.area, .uid = player.uid()};
    for (const auto& [uid, held] : ask.entries()) {
        const std::string owner = game::ConKingdomKey::getGenURKey(uid.text()).text();
        const Value all = player.realm().area(player.area).generalsOf(uid.text());
        for (const auto& [key, general] : all.entries())
            if (!held.has(key) || !rt::looseEquals(held[key][timeStamp], general[timeStamp]))
                answer.add(owner + "." + key.text(), general);
        for (const auto& [key, stamp] : held.entries())
            if (!all.has(key)) answer.add(owner + "." + key.text(), nullptr);
    }
    player.realm().add(std::move(answer));
}

void time(Player& player, const Value&)
{
    player.realm().add(
        {.number = REFRESH_LOCAL_TIME, .area = player.worldKey(), .uid = player.uid()}); // every push brings it
}

// {missId}: how often the whole server has completed it.
void completions(Player& player, const Value& ask)
{
    const std::string mission = rt::toText(ask["missId"]);
    const int times = rt::toInt(player.realm().hidden()["missCmpNum"][mission]);
    player.signal(DO_SRV_ANY_ACTION, rt::record({{"type", 0}, {"anyType", 0}, {"missId", mission}, {"num", times}}));
}

} // namespace

extern const Feature data;
const Feature data{.name = "data",
                   .join = &join,
                   .commands = {{GET_USR_DATA, &blocks},
                                {GET_AREA_PUB_DTS, &areaRoots},
                                {AREA_CITYS, &cities},
                                {AREA_GENERALS, &generals},
                                {REFRESH_LOCAL_TIME, &time},
                                {DO_SRV_ANY_ACTION, &completions}}};

} // namespace server
