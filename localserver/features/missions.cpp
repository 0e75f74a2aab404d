// Missions, the rewards of guide missions and the prizes of chapters.
#include "localserver/Missions.h"

#include "basic/net/NetCCmdType.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "localserver/Feature.h"
#include "localserver/PlayDays.h"
#include "localserver/features/mail.h"

namespace server {

namespace {

using game::rules::keyOf;
using game::rules::Missions;
using game::rules::Roster;
using game::rules::TermKind;
using rt::Key;
using rt::Value;
using Action = game::DoMissionAction;
using Guide = game::DoGuideMissAction;

// Without the two records no term about generals who came or went could hold, not even that nobody did.
void join(Player& player)
{
    for (const char* roster : {Roster::EVER, Roster::TODAY})
        player.main().ensure(roster);
    settleMissions(player);
}

void settleAll(Player& player)
{
    settleMissions(player);
    settleSharedMissions(player);
}

// In each new minute, so that what opens at a full hour is on time.
void second(Player& player)
{
    const std::int64_t minute = player.now() / game::rules::Calendar::minute;
    if (std::exchange(player.minuteOfMissions, minute) != minute) settleAll(player);
}

// The story window stands still until the mission's record changes, so it does, whatever else has come of the request.
void noteCheck(Player& player, const Key& id)
{
    if (!player.realm().content().table("storyConfigMerge")[id].isRecord()) return;
    const auto record = player.main().ensureMission(id);
    record.set("checkTime", std::max(player.realm().clock().blockStamp(), rt::toInt64(record["checkTime"]) + 1));
}

void actOnMission(Player& player, int type, const Key& id, const Value& choices)
{
    const Value row = player.realm().content().table("storyConfigMerge")[id], action = row["actionType"];
    const bool isCompleted = type == Action::TYPE_DO_MISS_COMPLETE || type == Action::TYPE_DO_AREA_MISS_COMPLETE;
    if (isCompleted && action.isNumber() && game::ConMissionBase::isFight(rt::toInt(action)))
        refuse(id.text() + " has to be fought");
    switch (type) {
    case Action::TYPE_DO_MISS_COMPLETE:
        requireOpen(player, id); // its hour may have passed since he opened it
        showGain(player, completeMission(player, id, choices), row["sealed"].truthy());
        break;
    case Action::TYPE_DO_AREA_MISS_COMPLETE: completeMission(player, id); break;
    case Action::TYPE_DO_MISS_ABORT: abortMission(player, id, choices); break;
    case Action::TYPE_CHECK_MISS_TERMLIST: settleMissions(player); break; // by the server's clock, whatever custTs says
    case Action::TYPE_CHECK_AREA_MISS_TERMLIST: settleSharedMissions(player); break;
    default: refuse(rt::textOf("no such request about a mission: ", type));
    }
}

// {type, gpKeyLmt} brings the list up to date; {type, missId, extActPms} completes one, gives it up or checks it.
void act(Player& player, const Value& ask)
{
    const int type = wholeNumber(ask["type"]);
    if (type == Action::TYPE_CHECK_RF_TIME) return settleMissions(player);
    if (type == Action::TYPE_REFRESH_USR_MISSLIST) {
        countTimeOfPlay(player); // he may ask before the first second of a new day has been counted
        return settleMissions(player, keyOf(ask["gpKeyLmt"].orFalsy({})));
    }
    const Key id = keyOf(ask["missId"]);
    answeringRefusal([&] { actOnMission(player, type, id, ask["extActPms"]); },
                     [player, id]() mutable {
                         settleAll(player);
                         noteCheck(player, id);
                     });
    noteCheck(player, id);
}

// {type 0, missId, rwdId}, {type 1, mailId} or {type 2, mailList, missList, missRwdList}: {objArr: [{missId or mailId,
// rwdArr, fly}]}. Of the lists, what can be claimed.
void claim(Player& player, const Value& ask)
{
    const auto asked = [&](int typeOfOne, const Key& one, const Key& list) {
        if (ask["type"] == typeOfOne) return rt::array({ask[one]});
        return ask["type"] == int(Guide::GET_GUIDE_MISS_MAIL_RWD) ? ask[list] : Value();
    };
    const Value ids = asked(Guide::GET_GUIDE_MISS_SMALL_RWD, "missId", "missList");
    const Value rewards = asked(Guide::GET_GUIDE_MISS_SMALL_RWD, "rwdId", "missRwdList");

    settleMissions(player);
    const Value results = rt::array();
    for (const Value id : asked(Guide::GET_GUIDE_MAIL_RWD, "mailId", "mailList").items())
        if (const Value paid = claimGuideMail(player, keyOf(id)); paid.isArray())
            results.push(rt::record({{"mailId", id}, {"rwdArr", paid}, {"fly", 1}}));
    for (int i = 0; i < ids.size(); ++i)
        if (const Value paid = claimGuideReward(player, keyOf(ids[i]), rt::toText(rewards[i])); paid.isArray())
            results.push(rt::record({{"missId", ids[i]}, {"rwdArr", paid}, {"fly", 1}}));
    if (!results.size()) refuse("there is no reward to claim");
    player.signal(game::NetCCmdType::DO_GUIDE_MISS_ACTION, rt::record({{"objArr", results}}));
}

// {index}: the prize of the present chapter.
void prize(Player& player, const Value& ask) { claimChapterPrize(player, wholeNumber(ask["index"])); }

// {uid, key, num}: as if he had done it so often.
void deed(Realm& realm, const Value& ask)
{
    realm.player(rt::toText(ask["uid"])).count(keyOf(ask["key"]), rt::toInt(ask["num"].orElse(1)));
}

// A task closes by itself, so it is closed whether its goal has been reached or not.
void finishAll(Player& player, const Value& ids)
{
    const auto standing = player.standing();
    const Missions missions(standing);
    for (const Value id : ids.items()) {
        if (missions.isComplete(keyOf(id))) continue;
        const auto mission = player.main().ensureMission(keyOf(id));
        mission.run(true);
        if (missions.can(TermKind::FINISH, keyOf(id)) && !missions.can(TermKind::CLOSE, keyOf(id)))
            completeMission(player, keyOf(id));
        else
            mission.close(player.now());
    }
}

// {uid, missIds}: one after the other as if he had played them, fights too, and whether they are due or not.
void finish(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    finishAll(player, ask["missIds"]);
}

// {uid, num}: the same with the first so many chapters of a new player, and he has taken their prizes.
void finishChapters(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    const Value chapters = realm.content().table("chapterMiss")["list"];
    for (int index = 0; index < std::min(chapters.size(), rt::toInt(ask["num"])); ++index) {
        for (const Value row : chapters[index]["missList"].items())
            finishAll(player, row["missKeys"]);
        claimChapterPrize(player, index);
    }
}

} // namespace

extern const Feature missions;
const Feature missions{.name = "missions",
                       .join = &join,
                       .second = &second,
                       .commands = {{game::NetCCmdType::MISSION_ACTION, &act},
                                    {game::NetCCmdType::DO_GUIDE_MISS_ACTION, &claim},
                                    {game::NetCCmdType::DO_CHAPTER_MISS, &prize}},
                       .verbs = {{"deed", &deed}, {"finish", &finish}, {"chapters", &finishChapters}}};

} // namespace server
