// What a term may ask by name, after "fun". Each row says how it reads the term's two parameters, and what it measures.
#include "basic/ApplicationConfigure.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/gcondt/ConServerBase.h"
#include "basic/usrdtsystem/rules/Arena.h"
#include "basic/usrdtsystem/rules/DailyRewards.h"
#include "basic/usrdtsystem/rules/Edicts.h"
#include "basic/usrdtsystem/rules/Holdings.h"
#include "basic/usrdtsystem/rules/Missions.h"
#include "basic/usrdtsystem/rules/Quiz.h"
#include "basic/usrdtsystem/rules/Season.h"
#include "basic/usrdtsystem/rules/fight/MissionFights.h"
#include "basic/usrdtsystem/rules/records/GuildRecord.h"
#include "basic/usrdtsystem/rules/records/PlayRecord.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

// One term, with the forms in which its parameters can be read.
struct Question
{
    // Both are borrowed. functionHolds builds a Question for a single call, so a row must not keep
    // it or anything that refers to it.
    const Standing& player;
    const Term& term;

    int number() const { return rt::toInt(term.mainPar); }
    int extra() const { return rt::toInt(term.extPar); }
    std::string subject() const { return rt::toText(term.mainPar); }

    // --- mainPar is the target, extPar the sign
    bool is(double measure) const { return compare(measure, term.extPar.text(), number()); }
    // Days are counted at term.moment, which may differ from player.now when a term is asked about
    // another time.
    bool isDaysSince(std::int64_t ts) const { return is(player.calendar.daysBetween(term.moment, ts)); }

    // --- mainPar is "subject:target" or "subject:subject:target", extPar the sign
    std::string piece(int index) const;
    // One colon parts two pieces, so "a:b:c" counts as 3 and a text without a colon as 1. Rows
    // with two subjects ask this first, as their target is only the third piece.
    bool hasPieces(int count) const { return std::ranges::count(subject(), ':') + 1 >= count; }
    int pieceNumber(int index) const { return rt::toInt(Value(piece(index))); }
    // The target is the index of the piece that holds the number: 1 after one subject, 2 after
    // two. For "7:3" and a measure of 4, the sign in extPar compares 4 with 3.
    bool packedIs(double measure, int target = 1) const
    {
        return compare(measure, term.extPar.text(), pieceNumber(target));
    }

    // --- extPar is 1 for yes and 0 for no; nothing else ever holds
    bool answer(bool isSo) const { return extra() == int(isSo); }

    // --- extPar is a span that must have passed since a time of the mission in mainPar
    bool secondsSince(std::int64_t ts) const { return ts && term.moment - ts >= extra(); }
    // A time of 0 fails whatever the span. The term can hold only on the day of that time: with
    // extPar 5 it comes true five minutes after it and turns false again when the day changes.
    bool minutesSinceToday(std::int64_t ts) const
    {
        return ts && player.isToday(ts) && term.moment - ts >= extra() * Calendar::minute;
    }

    // --- Where to look
    Holdings has() const { return Holdings(player); }
    Missions missions() const { return Missions(player); }
    PlayRecord play() const { return PlayRecord::of(player.block(4)); }
    Value guild() const { return player.server["gang"][player.main().guildId().orElse("")]; }
    int ofMembership(const char* field) const;
    std::int64_t started() const { return missions().startTime(subject()); }
    std::int64_t finished() const { return missions().finishTime(subject()); }
    std::int64_t closed() const { return missions().closeTime(subject()); }
    // The later of the two times counts, so the span starts anew if a mission is closed after it
    // was finished.
    std::int64_t ended() const { return std::max(finished(), closed()); }
    // Counts for the mission in term.missId, to which the term belongs; otherCounter is the way to
    // ask about a mission named in mainPar.
    double ownCounter() const { return double(player.deeds().ofMission(term.missId)); }
};
using Q = const Question&;

std::string Question::piece(int index) const
{
    // A missing mainPar throws instead of answering false, and functionHolds lets the error
    // through to its caller.
    if (term.mainPar.isNothing()) throw rt::Error("a term lacks its subject");
    // The piece becomes a string of its own because the text that subject() returns is gone after
    // this statement.
    return std::string(pieceOf(subject(), index));
}

// One who is not a member is measured as -1. The sign still applies to it, so a term asking for a
// score below 10 can hold for a player without a guild, while one for at least 0 cannot.
int Question::ofMembership(const char* field) const
{
    const Value member = GuildRecord(guild()).member(player.uid);
    return member.isRecord() ? rt::toInt(member[field]) : -1;
}

// Stops at the first entry that passes; an empty list gives false.
template <class Test>
bool anyOf(const Value& list, Test test)
{
    for (const Value entry : listIn(list).items())
        if (test(entry)) return true;
    return false;
}

// --- The rows that take more than a line

bool weekInCycle(Q q)
{
    // mainPar is the length of the cycle in weeks and extPar the week within it, from 0. With 4
    // and 1 the term holds in week 9, as 9 % 4 is 1. A length of 0 fails before it could divide.
    return q.number() && q.player.calendar.weeksBetween(q.term.moment, 0) % q.number() == q.extra();
}

bool clientVersion(Q q)
{
    // Both sides go through versionCode, so versions are not compared as plain texts. The client's
    // stands to the left of the sign, and it is a constant of the running program, not part of the
    // Standing.
    return compare(versionCode(ApplicationConfigure::CLIENT_VER), q.term.extPar.text(), versionCode(q.subject()));
}

bool listsPlayed(Q q, const char* field)
{
    const Value own = q.play()[field];
    // With "==" the player's own value must be in the list; with any other sign it must be absent
    // from it. The sign is not passed to compare here.
    return anyOf(q.term.mainPar, [&](const Value& entry) { return entry == own; }) == (q.term.extPar == "==");
}

bool onServer(Q q)
{
    const auto& home = q.player.home;
    // A single number is held against the first world of the shared entry, a list against the
    // world's own id. On world 12, whose entry begins with 10, a mainPar of 10 matches, but the
    // list [10] does not.
    if (!q.term.mainPar.isArray()) return q.answer(q.number() == home.firstId);
    return q.answer(anyOf(q.term.mainPar, [&](const Value& id) { return rt::toInt(id) == home.id; }));
}

bool fromServers(Q q)
{
    // Goes by the player's uid and the groups of "allServer", not by home as onServer does. The
    // groups are read once for all ids of the term.
    const Value groups = q.player.tables.table("allServer")["servers"];
    return q.answer(anyOf(q.term.mainPar, [&](const Value& id) {
        return ConServerBase::isUidFromServer(groups, q.player.uid, rt::toText(id));
    }));
}

bool minutesFromLogin(Q q)
{
    const std::int64_t login = q.play().lastLogin();
    // If the last login was on another day, the term fails under any sign. The minutes keep their
    // fraction here, so 90 seconds compare as 1.5.
    return q.player.calendar.isSameDay(login, q.term.moment) && q.is(double(q.term.moment - login) / Calendar::minute);
}

// These two read a record of block 9 that has the name of the one in block 4.
bool minutesPlayed(Q q)
{
    const Value seconds = q.player.main()["play"]["playDuration"];
    // A missing duration fails under any sign; read as 0 it would pass a term that asks for less
    // than some number of minutes. Begun minutes are cut off, so 119 seconds count as 1.
    return !seconds.isNothing() && q.is(rt::toInt(rt::toNumber(seconds) / Calendar::minute));
}
bool daysPlayed(Q q)
{
    const Value registered = q.player.main()["play"]["regTimeStamp"];
    // Without a registration time the term fails, rather than counting the days from time 0.
    return !registered.isNothing() && q.isDaysSince(rt::toInt64(registered));
}

bool missionInOwnCity(Q q)
{
    const Key city = q.missions().cityKey(q.subject());
    // A mission without a city, or with the key that needNotStartCityKey names, fails for both
    // values of extPar. Only for another city does extPar choose between owned and not owned.
    if (!city || ConMissionBase::needNotStartCityKey(q.player.tables.settings("mission")) == city.text()) return false;
    return q.answer(q.has().ownsCity(city.text()));
}

bool daysSinceStart(Q q)
{
    const std::int64_t start = q.missions().startTime(q.term.missId);
    // Before the mission has a start time the term holds, unlike secondsSince, where a missing
    // time fails. A limit on the days since its start therefore does not stand in the way of a
    // mission that has not begun.
    return !start || q.isDaysSince(start);
}
bool minutesSinceStart(Q q)
{
    const std::int64_t start = q.missions().startTime(q.term.missId);
    // Holds before the start, as in daysSinceStart. The division is one of whole numbers, so 119
    // seconds after the start compare as 1 minute and not as almost 2.
    return !start || q.is(double((q.term.moment - start) / Calendar::minute));
}

bool ownGroupHas(Q q, int (Missions::*count)(std::string_view) const)
{
    const Missions missions = q.missions();
    const Value group = missions.config(q.term.missId)["group"];
    // A mission that belongs to no group has nothing to count, and the term then holds under any
    // sign. The member function passed in decides whether running or complete missions are
    // counted.
    return !group.truthy() || q.is((missions.*count)(group.text()));
}

// extPar: [sign, target]
bool otherCounter(Q q)
{
    const Value test = listIn(q.term.extPar);
    // mainPar names the mission here, so the target moves to extPar beside its sign: [">=", 5]
    // compares that mission's counter with 5.
    return compare(double(q.player.deeds().ofMission(q.subject())), test[0].text(), rt::toInt(test[1]));
}

// mainPar: [mission, part of its story, target, sign]; extPar: the option
bool timesChosen(Q q)
{
    const Value about = listIn(q.term.mainPar);
    const int times = q.missions().timesChosen(rt::toText(about[0]), about[1], q.term.extPar);
    // The target stands before the sign here, the reverse of otherCounter: the third entry of
    // mainPar is the number and the fourth the sign, as extPar is taken up by the option.
    return compare(times, about[3].text(), rt::toInt(about[2]));
}

bool cityLevel(Q q)
{
    const CityRecord city = q.has().city(q.piece(0));
    // A city that he does not have fails under any sign, so a term asking for a level below 5 is
    // not met by lacking the city.
    return city.isRecord() && q.packedIs(city.level());
}

bool targetTaken(Q q)
{
    const Value target = q.player.main()["attackCityObj"]["cityId"];
    // Having no target counts as not taken: the term then holds for extPar 0 and fails for 1.
    return q.answer(target.truthy() && q.has().ownsCity(rt::toText(target)));
}

// The row passes the measure as a member function of Holdings, and mainPar is "general:target".
// Without that general the term fails whatever the sign.
bool keyGeneralHas(Q q, int (Holdings::*measure)(const Value&) const)
{
    const Value general = q.has().keyGeneral(q.piece(0));
    return general.isRecord() && q.packedIs((q.has().*measure)(general));
}
// Here a missing general counts as one who cannot, so unlike in keyGeneralHas the term holds with
// extPar 0.
bool keyGeneralCan(Q q, bool (Holdings::*can)(const Value&) const)
{
    const Value general = q.has().keyGeneral(q.piece(0));
    return q.answer(general.isRecord() && (q.has().*can)(general));
}

bool kingSex(Q q)
{
    const Value king = q.has().king();
    // Without a king the sex counts as 0, so a mainPar of 0 can ask for that case. extPar is not
    // read.
    return q.number() == (king.isRecord() ? q.has().sexOf(king) : 0);
}

bool coolDown(Q q, const char* building)
{
    const std::int64_t end = rt::toInt64(q.player.main()[building]["cdEndNewTime"]);
    // Measures the seconds still to wait, held at 0 once the end has passed: an end of 1000 gives
    // 60 at 940 and 0 at 1100. A term can thus ask for 0 to learn that the workshop is free.
    return q.is(double(std::max<std::int64_t>(end - q.term.moment, 0)));
}

// The season is built for term.moment, not for player.now. Before its start, or without one, both
// rows that use it measure -1, and the sign is applied to that number.
Season seasonOf(Q q)
{
    return {q.player.tables.settings("pvp"), q.player.pvp["basic"]["pvpPeriodObj"], q.term.moment, q.player.calendar};
}

// clang-format off
constexpr struct
{
    // Terms in the configurations carry these names, and they are matched letter for letter. A
    // changed name makes the terms that use it fail without an error.
    std::string_view name;
    // A plain function pointer, so a lambda in a row may capture nothing and has to reach
    // everything through the Question. Rows differ in what they read: hasOwnCityIdArrFun and
    // noHasOwnCityFun, for one, are a pair because neither looks at extPar. missionCanStart passes
    // on term.depth + 1, so that start terms which ask about other missions count how deep they
    // are nested.
    bool (*holds)(Q);
} functions[] = {
    // --- Time, and the age of the server
    {"curMonthWeekIndexFun", [](Q q) { return q.is(q.player.calendar.monthWeekIndex(q.term.moment)); }},
    {"intervalRemainderWeekFun", &weekInCycle},
    {"weekUseFun", [](Q q) { return q.is(q.player.calendar.weeksBetween(q.term.moment, q.player.home.realCreateTime)); }},
    {"runDayFun", [](Q q) { return q.isDaysSince(q.player.home.createTime); }},
    {"realRunDayFun", [](Q q) { return q.isDaysSince(q.player.home.realCreateTime); }},
    {"closeServerFun", [](Q q) { return q.isDaysSince(q.player.home.closeTime); }},
    {"curTimeStamp", [](Q q) { return q.is(double(q.term.moment)); }},
    {"curLocalTimeStamp", [](Q q) { return q.is(double(q.term.moment + q.player.calendar.offset)); }},
    {"getPvpPeriodIndex", [](Q q) { return q.is(seasonOf(q).periodIndex()); }},
    {"getPvpCurPeriodDayIndex", [](Q q) { return q.is(seasonOf(q).dayIndex()); }},

    // --- Account, client and login
    {"accountPhoneTypeFun", [](Q q) { return q.is(int(q.player.phoneType)); }},
    {"vipLevelFun", [](Q q) { return q.is(q.has().vipLevel()); }},
    {"appClientFun", &clientVersion},
    {"getClientSource", [](Q q) { return listsPlayed(q, "clientSource"); }},
    {"getClientSystem", [](Q q) { return listsPlayed(q, "clientSystem"); }},
    {"getClientType", [](Q q) { return q.is(rt::toInt(q.play()["clientType"])); }},
    {"getClientShareEnable", [](Q q) { return rt::toInt(q.play()["clientShareEnable"]) == q.extra(); }},
    {"isUIDEqual", [](Q q) { return q.answer(q.subject() == q.player.uid); }},
    {"isServerEqual", &onServer},
    {"isUidFromServers", &fromServers},
    {"todayMinutesFromLogin", &minutesFromLogin},
    {"playDurationFun", &minutesPlayed},
    {"gameStartServerFun", &daysPlayed},
    {"lastPayBetweenDayFun", [](Q q) { return q.isDaysSince(q.player.deeds().total("lastPayTimeStamp")); }},

    // --- Missions, always those of the player's own world
    {"missFinishTimesFun", [](Q q) { return q.is(q.missions().finishTimes(q.term.missId)); }},
    {"missionComplete", [](Q q) { return q.answer(q.missions().isComplete(q.subject())); }},
    {"missionAbort", [](Q q) { return q.answer(q.missions().isAborted(q.subject())); }},
    {"missionStart", [](Q q) { return q.answer(q.missions().isStarted(q.subject())); }},
    {"missionCanStart", [](Q q) { return q.answer(q.missions().can(TermKind::START, q.subject(), q.term.moment, q.term.depth + 1)); }},
    {"missionCity", &missionInOwnCity},
    {"missFinishSecondsEnough", [](Q q) { return q.secondsSince(q.finished()); }},
    {"missCloseSecondsEnough", [](Q q) { return q.secondsSince(q.closed()); }},
    {"missFinishOrCloseSecondsEnough", [](Q q) { return q.secondsSince(q.ended()); }},
    {"todayMissStartMinutesEnough", [](Q q) { return q.minutesSinceToday(q.started()); }},
    {"todayMissFinishMinutesEnough", [](Q q) { return q.minutesSinceToday(q.finished()); }},
    {"todayMissCloseMinutesEnough", [](Q q) { return q.minutesSinceToday(q.closed()); }},
    {"todayMissFinishOrCloseMinutesEnough", [](Q q) { return q.minutesSinceToday(q.ended()); }},
    {"missionStartBetweenDay", &daysSinceStart},
    {"missionStartBetweenMinute", &minutesSinceStart},
    {"missionGroup", [](Q q) { return ownGroupHas(q, &Missions::runningIn); }},
    {"missionGroupCompleteNum", [](Q q) { return ownGroupHas(q, &Missions::completeIn); }},
    {"missionGroupIsStart", [](Q q) { return q.answer(q.missions().runningIn(q.subject()) > 0); }},
    {"missionGroupIsComplete", [](Q q) { return q.answer(q.missions().completeIn(q.subject()) > 0); }},
    {"getMissAnalytics", [](Q q) { return q.is(q.ownCounter()); }},
    {"getImsAny", &otherCounter},
    {"getMissSltEqualNum", &timesChosen},
    {"isMissBossExist", [](Q q) { return (q.extra() == 1) == isMissBossExist(q.player, q.term.missId); }},

    // --- Cities
    {"ownCityNumFun", [](Q q) { return q.is(q.has().cities()); }},
    {"ownPvpCityNumFun", [](Q q) { return q.is(q.has().pvpCities()); }},
    {"ownCityLevel10NumFun", [](Q q) { return q.is(q.has().cities(Holdings::TENTH_LEVEL)); }},
    {"hasOwnCityIdArrFun", [](Q q) { return q.has().ownsCity(q.subject()); }},
    {"noHasOwnCityFun", [](Q q) { return !q.has().ownsCity(q.subject()); }},
    {"IsDeTiaXia", [](Q q) { return q.answer(q.has().hasWonTheLand()); }},
    {"IsDeTiaXiaForAccount", [](Q q) { return q.answer(false); }},
    {"cityHasGeneralNumFun", [](Q q) { return q.packedIs(q.has().generalsIn(q.piece(0))); }},
    {"getCityLv", &cityLevel},
    {"cityHasGeneral", [](Q q) { return q.answer(q.has().isStationed(q.piece(1), q.piece(0))); }},
    {"getGenNumFromKeyGenCity", [](Q q) { return q.packedIs(q.has().generalsBeside(q.player.pve, q.player.uid, q.piece(0))); }},
    {"cityAttackFailNumFun", [](Q q) { return q.packedIs(double(q.player.deeds().total("pveFight" + q.piece(0) + "_fail"))); }},
    {"attackCityTsFun", [](Q q) { return q.isDaysSince(rt::toInt64(q.player.main()["attackCityObj"]["attackTS"])); }},
    {"attackCityIdFun", &targetTaken},

    // --- Generals
    {"isHasGenFun", [](Q q) { return q.answer(q.has().general(q.subject()).isRecord()); }},
    {"getGenType4NumFun", [](Q q) { return q.is(q.has().ofQuality(4)); }},
    {"getGenType3NumFun", [](Q q) { return q.is(q.has().ofQuality(3)); }},
    {"getGenType2NumFun", [](Q q) { return q.is(q.has().ofQuality(2)); }},
    {"getGenType1NumFun", [](Q q) { return q.is(q.has().ofQuality(1)); }},
    {"getGenType0NumFun", [](Q q) { return q.is(q.has().ofQuality(0)); }},
    {"getGenMatureNum", [](Q q) { return q.is(q.has().mature()); }},
    {"getGenLevel20Num", [](Q q) { return q.is(q.has().ofLevel(Holdings::TWENTIETH_LEVEL)); }},
    {"getGenLevel10Num", [](Q q) { return q.is(q.has().ofLevel(Holdings::TENTH_LEVEL)); }},
    {"getMinFtPowerGenNum", [](Q q) { return q.packedIs(q.has().ofPower(q.pieceNumber(0))); }},
    {"getCustHpGenNum", [](Q q) { return q.packedIs(q.has().ofHp(q.pieceNumber(0))); }},
    {"genHasSkillLvCmpFun", [](Q q) { return q.hasPieces(3) && q.packedIs(q.has().skillLevel(q.piece(0), q.piece(1)), 2); }},
    {"genHasEquipTypeLvCmpFun", [](Q q) { return q.hasPieces(3) && q.packedIs(q.has().equipmentLevel(q.piece(0), q.piece(1)), 2); }},
    {"isGeneralHasEquip", [](Q q) { return q.answer(q.has().wears(q.piece(0), q.piece(1))); }},
    {"isHasEquip", [](Q q) { return q.answer(q.has().hasEquipment(q.subject())); }},
    {"getKeyGenGrade", [](Q q) { return keyGeneralHas(q, &Holdings::gradeOf); }},
    {"getKeyGenGovPstLv", [](Q q) { return keyGeneralHas(q, &Holdings::postOf); }},
    {"getKeyGenHp", [](Q q) { return keyGeneralHas(q, &Holdings::hpOf); }},
    {"getKeyGenFtPower", [](Q q) { return keyGeneralHas(q, &Holdings::powerOf); }},
    {"canKeyGenGradeUp", [](Q q) { return keyGeneralCan(q, &Holdings::canGradeUp); }},
    {"canKeyGenGovPstUp", [](Q q) { return keyGeneralCan(q, &Holdings::canPostUp); }},
    {"getKingGenSex", &kingSex},
    {"getBioBatCmpNum", [](Q q) { return q.is(q.has().biographyBattlesWon()); }},

    // --- Items, money and mail
    {"propNumFun", [](Q q) { return q.hasPieces(2) && !q.piece(0).empty() && q.packedIs(q.has().items(q.piece(0))); }},
    {"userMoneyNumFun", [](Q q) { return q.is(q.has().gold()); }},
    {"yuekaRemainFun", [](Q q) { return q.is(q.has().cardDays(Holdings::MONTH_CARD, q.term.moment)); }},
    {"jikaRemainFun", [](Q q) { return q.is(q.has().cardDays(Holdings::QUARTER_CARD, q.term.moment)); }},
    {"niankaRemainFun", [](Q q) { return q.is(q.has().cardDays(Holdings::YEAR_CARD, q.term.moment)); }},
    {"isRwdMailWaitingGet", [](Q q) { return int(q.player.isRwdMailWaiting) == q.number(); }},

    // --- His guild
    {"gangLevelFun", [](Q q) { return q.is(q.guild().isRecord() ? GuildRecord(q.guild()).level() : -1); }},
    {"gangMemFun", [](Q q) { return q.is(GuildRecord(q.guild()).members().size()); }},
    {"gangScoreCompose", [](Q q) { return q.is(q.ofMembership("score")); }},
    {"isGangMaster", [](Q q) { return q.is(q.ofMembership("type")); }},
    {"hasGangBoss", [](Q q) { return q.answer(q.player.now < rt::toInt64(q.guild()["bossOpen"]["endTime"])); }},

    // --- Workshops and events
    {"wineEndTimeFun", [](Q q) { return coolDown(q, "jiufang"); }},
    {"drugEndTimeFun", [](Q q) { return coolDown(q, "danlu"); }},
    {"hanXianDiIsStartFun", [](Q q) { return q.answer(Edicts(q.player).isTaken(q.subject())); }},
    {"ydzMissComNum", [](Q q) { return q.is(Edicts(q.player).completeNum()); }},
    {"getYdzConditionState", [](Q q) { return q.is(int(Edicts(q.player).conditionState())); }},
    {"getShiShuoXinYuConditionState", [](Q q) { return q.is(int(Quiz(q.player).isUsedUp())); }},
    {"getZhanbuState", [](Q q) { return q.is(int(Divination(q.player).goldState())); }},
    {"getQifuState", [](Q q) { return q.is(int(Divination(q.player).reliefState())); }},
    {"canDianMao", [](Q q) { return q.answer(RollCall(q.player).canDianMao()); }},
    {"isFengHouInBaoMingQi", [](Q q) { return q.answer(isWarInSignUp(q.player, {})); }},
    {"isFengHouBaoMingLe", [](Q q) { return q.answer(isSignedUpForWar(q.player, {})); }},
    {"getFhtKingNum", [](Q q) { return q.is(0); }},
};
// clang-format on

} // namespace

// Expects handleData as ["fun", name], for example ["fun", "vipLevelFun"]. The rows are searched
// in order, and the row found judges the term with a Question that lives for this call alone.
bool functionHolds(const Standing& player, const Term& term)
{
    if (!(term.handleData[0] == "fun")) return false;
    const Value name = term.handleData[1];
    for (const auto& function : functions)
        if (function.name == name.text()) return function.holds({player, term});
    // A name without a row means that the term does not hold; it is not an error. functionNames
    // gives the names that are known.
    return false;
}

// The views point at the literals in the table, which last as long as the program, so the caller
// may keep them. They come in the order of the rows.
std::vector<std::string_view> functionNames()
{
    std::vector<std::string_view> names;
    for (const auto& function : functions)
        names.push_back(function.name);
    return names;
}

} // namespace game::rules
