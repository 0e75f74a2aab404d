// The terms of missions: every mode and every function gives the known answer for one sample player, in the client and
// on the server alike.
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/general/General.h"
#include "tests/client/missions/Lord.h"
#include "tests/localserver/SmallRealm.h"
#include "utils/server/Servers.h"

#include <set>

using namespace game;
using rt::Value;

namespace {

// Now is Wednesday, 10 September 2036, at noon: the 20th day of the seventh lunar month. The server opened ten days
// ago.
constexpr auto noon = "2036-09-10 12:00:00";

constexpr auto tables = R"({
  "allServer": {"servers": [{"id": [7, 1]}]},
  "srvdiff": {"ver": 1, "cityTopLv": 9, "genTopLv": 59, "vipTopLv": 19},
  "vipInfo": {"vipIntegral": {"data": [0, 10, 100, 1000]}},
  "basicPub": {"city": {"maxPveCity": 3}, "pvp": {"season": {"seasonMomentTime": 604800, "seasonTotalTime": 2419200}},
               "govLvTotalSrvPtArr": [0, 10, 50], "setGovPstLvCostArr": ["", "post1"],
               "general": {"genTotalExpArr": [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20],
                 "periodNameArr": [0, 1, 2, 3], "periodStatusLmtArr": [100, 200, 300, 400], "periodCheckStKeyArr": ["cmd"],
                 "status": {"str": {"valCalc": {"cmd": 1}}}}},
  "genCon": {"ver": 1, "gA": {"quality": 4, "sex": 0, "cmdLmt": 50, "frcLmt": 50, "iqLmt": 50, "agiLmt": 50},
             "gB": {"quality": 2, "cmdLmt": 500, "frcLmt": 500, "iqLmt": 500, "agiLmt": 500},
             "gW": {"quality": 4, "sex": 1, "cmdLmt": 500, "frcLmt": 500, "iqLmt": 500, "agiLmt": 500},
             "gH": {"quality": 0}},
  "propCon": {"ver": 1, "sword": {"mainType": 1, "topLv": 9}, "robe": {"mainType": 1, "topLv": 9},
              "bow": {"mainType": 1}, "wine": {}, "prop1034": {}, "prop1035": {}},
  "consumeCon": {"ver": 1, "post1": {"package": {"packType": 1, "type": 9, "id": "gameMoney", "numA": 900}}},
  "biography": {"bioBat": {"b1": {}, "b2": {}}},
  "IMSCfg": {"own": {"key": "fight", "valUpdateType": "none"},
             "lapsed": {"key": "fight", "valUpdateType": "day", "initValue": 2}},
  "storyConfigMerge": {"ver": 1,
    "own": {"group": "g", "city": "cC4_6"}, "done": {"group": "g", "city": "cC4_5"}, "old": {}, "given": {},
    "free": {"city": "cC100_100"}, "lost": {"city": "cC0_9"},
    "weekend": {"ruleObj": {"start_0": {"handleMode": "weekJudge", "mainPar": [6, 7]}}},
    "hen": {"ruleObj": {"start_0": {"handleMode": "dataComp", "handleData": ["fun", "missionCanStart"], "mainPar": "egg", "extPar": 0}}},
    "egg": {"ruleObj": {"start_0": {"handleMode": "dataComp", "handleData": ["fun", "missionCanStart"], "mainPar": "hen", "extPar": 0}}}}
})";

// "@-600" is the time ten minutes before noon.
constexpr auto areas = R"({
  "personalME": {
    "3": {"props": {"p1": {"id": "wine", "num": 7}, "p2": {"id": "bow", "num": 1}, "p3": {"id": "prop1034", "num": 1, "data": {"endTimeStamp": @90000}},
                    "p4": {"id": "prop1035", "num": 1, "data": {"endTimeStamp": @-1}}}, "genPieces": {"gA": 4, "gB": 99}},
    "4": {"pvpData": {"areaName": "pvpAllUser1"},
          "play": {"regTimeStamp": @-10000, "lastLoginTimeStamp": @-1830, "clientSource": "web", "clientSystem": "linux",
                   "clientType": 2, "clientShareEnable": 1}},
    "7": {"biographyV1": {"bioBatRd": {"b1": {"f": 2}, "b2": {"f": 0}, "gone": {"f": 1}}}},
    "9": {"gameMoney": 800, "food": "12.9", "userMoney": 30, "userMoneyReal": 12, "vipIntegral": 150,
          "play": {"playDuration": 179, "regTimeStamp": @-172800},
          "any": {"lastPayTimeStamp": @-259200, "pveFightcC4_6_fail": 2, "dayLastTime": @-86400, "day": {"tries": 5}},
          "ims": {"own": {"value": 40}, "lapsed": {"value": 9, "createTime": @-86400}},
          "masterGen": {"genKey": "k"}, "gang": {"id": "guild"},
          "attackCityObj": {"cityId": "cC4_6", "attackTS": @-86400},
          "jiufang": {"cdEndNewTime": @300}, "danlu": {"cdEndNewTime": @-300},
          "genDestoryComposeList": {"composeList": ["gA"]},
          "genDestoryComposeTodayList": {"ts": @-86400, "composeList": ["gA"], "destoryList": ["gB"]},
          "mission": {"own": {"running": 1, "startLastTime": @-90030, "finishTimes": 3},
                      "done": {"startLastTime": @-1200, "finishLastTime": @-600, "closeLastTime": @-300,
                               "slt": {"s1": {"0": 2}}},
                      "old": {"finishLastTime": @-86400}, "given": {"closeLastTime": 0, "abort": 1}}}},
  "qmPveME": {
    "citys": {"cC4_5": {"masterId": "ME", "lv": 9}, "cC3_5": {"masterId": "ME", "lv": 8}, "cC4_6": {"masterId": "uG1001", "lv": 2}},
    "roles": {"uRME": {
      "a": {"id": "gA", "cityId": "cC4_5", "exp": 19, "hp": 300, "grade": 1, "govPst": 2, "srvPt": 50,
            "cmd": 50, "frc": 50, "iq": 50, "agi": 50, "asst10List": ["w"], "asst1List": [],
            "skillList": [["s1", ""]], "skillDtList": {"s1": {"lv": 4}},
            "mainWpn": {"id": "sword", "num": 1, "data": {"lv": 4}}, "cloth": {"id": "robe", "num": 1, "data": {"lv": 9}}},
      "w": {"id": "gW", "cityId": "cC4_5", "chiefKey": "a", "exp": 18, "cmd": 0, "frc": 0, "iq": 0, "agi": 0},
      "b": {"id": "gB", "cityId": "cC4_5", "exp": 0, "hp": 100, "govPst": 2001, "cmd": 0, "frc": 0, "iq": 0, "agi": 0},
      "k": {"id": "g9999", "cityId": "cC3_5", "exp": 0, "hp": 200, "grade": 3, "cmd": 1, "frc": 1, "iq": 1, "agi": 1,
            "cfg": {"quality": 3, "sex": 1, "cmdLmt": 500, "frcLmt": 500, "iqLmt": 500, "agiLmt": 500}},
      "h": {"id": "gH", "cityId": "cC9_9"},
      "x": {"id": "gH", "cityId": "cC3_5", "endTimeStamp": @-1}}}},
  "pvpAllUser1": {"basic": {"pvpPeriodObj": {"periodStartTs": @-694800}}, "citys": {"cC0_0": {"masterId": "ME"}}},
  "server1": {"gang": {"guild": {"level": 3, "bossOpen": {"endTime": @3600},
                                 "memList": {"ME": {"type": 1, "score": 70}, "other": {"type": 0}}}}}
})";

// A mode or a function, mainPar, extPar and the verdict; then the hours from noon, and the mission where it is not
// "own". A path stands behind its mode.
constexpr auto terms = R"([
  ["IMSComp", 40, "==", 1], ["IMSComp", 2, "==", 1, 0, "lapsed"], ["IMSComp", 40, "=>", 0], ["noSuchMode", 0, "==", 0],
  ["nowTimeComp", [45000, 79200], 30, 1], ["nowTimeComp", [45001, 79200], 30, 0], ["nowTimeComp", [0, 43200], 0, 1],
  ["nowTimeComp", [0, 43199], 0, 0], ["nowTimeComp", [0, 0], 0, 1], ["nowTimeComp", [79200, 7200], 0, 1],
  ["nowTimeComp", [79200, 7200], 0, 0, 13], ["nowTimeComp", 5, 0, -1],
  ["weekJudge", [3], 0, 1], ["weekJudge", [6, 7], 0, 0], ["weekJudge", [6, 7], 0, 1, 107], ["weekJudge", [6, 7], 0, 0, 108],
  ["weekJudge", null, 0, -1],
  ["dateJudge", [7], 0, 1], ["dateJudge", [20], 1, 1], ["dateJudge", [9], 2, 1], ["dateJudge", ["10", 15], 3, 1],
  ["dateJudge", [10], 2, 0], ["dateJudge", [7, 9, 10, 20], 4, 0],
  ["monthAndDateJudge", [1, 1, 9, 10], 0, 1], ["monthAndDateJudge", [7, 20], 1, 1], ["monthAndDateJudge", [9, 10], 1, 0],
  ["monthAndDateJudge", [9, 10, 8], 0, 0], ["monthAndDateJudge", [1, 9, 10, 1], 0, 0],
  ["rndPeriodJudge", [1001, 1999], 0, 1], ["rndPeriodJudge", [1000, 2000], 0, 0], ["rndPeriodJudge", [0, 0], 0, 0],
  ["dataComp 9 food", 12, "==", 1], ["storyComp 3 props p1 num", 7, "!=", 0], ["cityOwnComp 9 no such thing", 0, "==", 1],
  ["dataComp 9 any day tries", 0, "==", 1], ["dataComp", 0, "==", 0], ["dataComp fun noSuchFun", 0, "==", 0],
  ["genComp", "gA", 1, 1], ["genComp", "gB", 0, 1], ["genComp", "gA", 2, 0], ["genCompToday", "gA", 1, 0],
  ["genDestory", "gB", 0, 1], ["genDestory", "gB", 1, 0], ["genDestoryToday", "gB", 0, 1],

  ["curMonthWeekIndexFun", 2, "==", 1], ["intervalRemainderWeekFun", 7, 1, 1], ["intervalRemainderWeekFun", 0, 0, 0],
  ["weekUseFun", 2, "==", 1], ["runDayFun", 10, "==", 1], ["realRunDayFun", 11, "==", 1, 12],
  ["closeServerFun", 24359, "==", 1], ["curTimeStamp", 2104632000, "==", 1], ["curLocalTimeStamp", 2104660800, "==", 1],
  ["getPvpPeriodIndex", 1, "==", 1], ["getPvpPeriodIndex", -1, "==", 1, -200], ["getPvpCurPeriodDayIndex", 1, "==", 1],

  ["accountPhoneTypeFun", 3, "==", 1], ["vipLevelFun", 2, "==", 1], ["appClientFun", "1.3.4", "==", 1],
  ["appClientFun", "1.3", ">", 1], ["appClientFun", "1.10.2", "<", 1], ["getClientSource", ["web"], "==", 1],
  ["getClientSource", ["web"], "x", 0], ["getClientSystem", ["ios"], "!=", 1], ["getClientSystem", "ios", "!=", -1],
  ["getClientType", 2, "==", 1], ["getClientShareEnable", 0, 1, 1], ["isUIDEqual", "ME", 1, 1], ["isUIDEqual", "ME", 2, 0],
  ["isServerEqual", [4, "1"], 1, 1], ["isServerEqual", 4, 0, 1], ["isUidFromServers", [7], 1, 1], ["isUidFromServers", [8], 1, 0],
  ["todayMinutesFromLogin", 30, ">", 1], ["todayMinutesFromLogin", 30, ">", 0, 24], ["playDurationFun", 2, "==", 1],
  ["gameStartServerFun", 2, "==", 1], ["lastPayBetweenDayFun", 3, "==", 1],

  ["missFinishTimesFun", 3, "==", 1], ["missionComplete", "given", 1, 1], ["missionComplete", "own", 0, 1],
  ["missionAbort", "given", 1, 1], ["missionStart", "own", 1, 1], ["missionStart", "done", 1, 0],
  ["missionCanStart", "weekend", 0, 1], ["missionCanStart", "weekend", 1, 1, 72],
  ["missionCanStart", "hen", 0, -1], ["missionCanStart", "hen", 1, -1],
  ["missionCity", "done", 1, 1], ["missionCity", "own", 0, 1], ["missionCity", "free", 0, 0], ["missionCity", "lost", 0, -1],
  ["missFinishSecondsEnough", "done", 600, 1], ["missFinishSecondsEnough", "done", 601, 0], ["missFinishSecondsEnough", "own", 0, 0],
  ["missCloseSecondsEnough", "done", 301, 0], ["missCloseSecondsEnough", "done", 300, 1],
  ["missFinishOrCloseSecondsEnough", "done", 301, 0], ["missFinishOrCloseSecondsEnough", "old", 301, 1],
  ["todayMissStartMinutesEnough", "done", 20, 1], ["todayMissStartMinutesEnough", "own", 0, 0],
  ["todayMissFinishMinutesEnough", "done", 1000, 1, 48], ["todayMissFinishMinutesEnough", "old", 0, 0],
  ["todayMissCloseMinutesEnough", "done", 6, 0], ["todayMissFinishOrCloseMinutesEnough", "done", 5, 1],
  ["missionStartBetweenDay", 1, "==", 1], ["missionStartBetweenDay", 0, "<", 1, 0, "old"],
  ["missionStartBetweenMinute", 1500, "==", 1], ["missionGroup", 1, "==", 1], ["missionGroup", 9, ">", 1, 0, "old"],
  ["missionGroupCompleteNum", 1, "==", 1], ["missionGroupIsStart", "g", 1, 1], ["missionGroupIsComplete", "h", 0, 1],
  ["getMissAnalytics", 40, "==", 1], ["getImsAny", "lapsed", ["<", 3], 1], ["getImsAny", "lapsed", "<", -1],
  ["getMissSltEqualNum", ["done", "s1", 2, "=="], 0, 1], ["getMissSltEqualNum", ["done", "s1", 0, ">"], 1, 0],
  ["isMissBossExist", 0, 5, 0], ["isMissBossExist", 0, 1, 1],

  ["ownCityNumFun", 2, "==", 1], ["ownPvpCityNumFun", 1, "==", 1], ["ownCityLevel10NumFun", 1, "==", 1],
  ["hasOwnCityIdArrFun", "cC4_5", 0, 1], ["hasOwnCityIdArrFun", "cC0_9", 0, -1], ["noHasOwnCityFun", "cC4_6", 0, 1],
  ["noHasOwnCityFun", "cC0_9", 0, -1], ["IsDeTiaXia", 0, 0, 1], ["IsDeTiaXiaForAccount", 0, 0, 1], ["IsDeTiaXiaForAccount", 0, 1, 0],
  ["cityHasGeneralNumFun", "cC4_5:2", "==", 1], ["cityHasGeneralNumFun", "cC4_6", "==", 1], ["cityHasGeneralNumFun", "cC0_9", "==", -1],
  ["getCityLv", "cC4_6:2", "==", 1], ["getCityLv", "cC0_9:0", "==", 0], ["cityHasGeneral", "cC4_5:gA", 1, 1],
  ["cityHasGeneral", "cC4_5:gW", 0, 1], ["getGenNumFromKeyGenCity", "gB:2", "==", 1], ["getGenNumFromKeyGenCity", "gZ:0", "==", 1],
  ["cityAttackFailNumFun", "cC4_6:2", "==", 1], ["attackCityTsFun", 1, "==", 1], ["attackCityIdFun", 0, 0, 1], ["attackCityIdFun", 0, 1, 0],

  ["isHasGenFun", "gA", 1, 1], ["isHasGenFun", "gW", 0, 1], ["isHasGenFun", "gH", 0, 1],
  ["getGenType4NumFun", 2, "==", 1], ["getGenType3NumFun", 1, "==", 1], ["getGenType2NumFun", 1, "==", 1],
  ["getGenType1NumFun", 0, "==", 1], ["getGenType0NumFun", 0, "==", 1], ["getGenMatureNum", 1, "==", 1],
  ["getGenLevel20Num", 1, "==", 1], ["getGenLevel10Num", 2, "==", 1], ["getMinFtPowerGenNum", "POWER:1", "==", 1],
  ["getCustHpGenNum", "200:2", "==", 1], ["genHasSkillLvCmpFun", "gA:s1:4", "==", 1], ["genHasSkillLvCmpFun", "gB:s1:-10", "==", 1],
  ["genHasSkillLvCmpFun", "gA:s1", ">=", 0], ["genHasEquipTypeLvCmpFun", "gA:mainWpn:5", "==", 1],
  ["genHasEquipTypeLvCmpFun", "gA:cloth:100", "==", 1], ["genHasEquipTypeLvCmpFun", "gA:horse:0", "==", 1],
  ["isGeneralHasEquip", "gA:robe", 1, 1], ["isGeneralHasEquip", "gB:robe", 0, 1], ["isHasEquip", "sword", 1, 1],
  ["isHasEquip", "bow", 1, 1], ["isHasEquip", "axe", 1, 0], ["getKeyGenGrade", "g9999:3", "==", 1], ["getKeyGenGrade", "gZ:0", "==", 0],
  ["getKeyGenGovPstLv", "gB:2", "==", 1], ["getKeyGenHp", "gA:300", "==", 1], ["getKeyGenFtPower", "gA:POWER", "==", 1],
  ["getKeyGenHp", null, "==", -1], ["canKeyGenGradeUp", "gA:x", 1, 1], ["canKeyGenGradeUp", "gB", 0, 1], ["canKeyGenGradeUp", "gZ", 0, 1],
  ["canKeyGenGovPstUp", "gA", 0, 1], ["getKingGenSex", 1, 0, 1], ["getBioBatCmpNum", 1, "==", 1],

  ["propNumFun", "wine:7", "==", 1], ["propNumFun", "wine", ">=", 0], ["userMoneyNumFun", 42, "==", 1],
  ["yuekaRemainFun", 2, "==", 1], ["yuekaRemainFun", -1, "==", 1, 72], ["jikaRemainFun", 0, "==", 1], ["niankaRemainFun", 0, "==", 1],
  ["isRwdMailWaitingGet", 0, 0, 1],
  ["gangLevelFun", 3, "==", 1], ["gangMemFun", 2, "==", 1], ["gangScoreCompose", 70, "==", 1], ["isGangMaster", 1, "==", 1],
  ["hasGangBoss", 0, 1, 1],
  ["wineEndTimeFun", 300, "==", 1], ["drugEndTimeFun", 0, "==", 1], ["hanXianDiIsStartFun", "own", 0, 1], ["ydzMissComNum", 0, "==", 1],
  ["getYdzConditionState", -1, "==", 1], ["getShiShuoXinYuConditionState", 0, "==", 1], ["getZhanbuState", 0, "==", 1],
  ["getQifuState", 0, "==", 1], ["canDianMao", 0, 1, 1], ["isFengHouInBaoMingQi", 0, 0, 1], ["isFengHouBaoMingLe", 0, 0, 1],
  ["getFhtKingNum", 0, "==", 1]
])";

std::string withTimes(std::string_view text)
{
    const auto pieces = rt::split(text, "@");
    std::string all = pieces.front();
    for (const std::string& piece : std::span(pieces).subspan(1)) {
        std::size_t length = 0;
        const std::int64_t offset = std::stoll(piece, &length);
        all += rt::textOf(Lord::at(noon) + offset, piece.substr(length));
    }
    return all;
}

struct Sample : Lord
{
    Sample() : Lord(tables, noon)
    {
        const auto server = rt::make<ServerItem>();
        server->ids = {1};
        server->timeZone = 8;
        server->createTime = opening();
        Servers::setCurServer(server);
        for (const auto& [area, roots] : json(withTimes(areas)).entries())
            for (const auto& [root, value] : roots.entries())
                UserData::update({.area = area, .rootKey = root, .value = value}, {.timeStamp = false});
        enter();
    }
    static std::int64_t opening() { return at(noon) - 10 * 86400; }
};

bool isFunction(std::string_view name) { return std::ranges::count(rules::functionNames(), name); }

rules::Term termOf(const Value& row)
{
    const std::string name = row[0].text();
    const auto words = rt::split(isFunction(name) ? "dataComp fun " + name : name, " ");
    return {.handleMode = words.front(),
            .mainPar = row[1],
            .extPar = row[2],
            .handleData = words.size() > 1 ? rt::array({words.begin() + 1, words.end()}) : Value(),
            .missId = row[5].orElse("own").text(),
            .moment = Lord::at(noon) + rt::toInt(row[4]) * 3600};
}

} // namespace

TEST(Terms, ClientAndServerGiveTheKnownAnswers)
{
    const auto client = rt::make<Sample>();
    SmallRealm server(client->folders, Lord::json(tables), Sample::opening());
    server.setNow(Lord::at(noon));
    for (const auto& [area, roots] : Lord::json(withTimes(areas)).entries())
        for (const auto& [root, value] : roots.entries())
            server.realm.area(area.text()).set(root, value);
    const int power = MissConditionFun::instance().getPveKeyIdGeneral("gA")->getFightPower();
    ASSERT_GT(power, 0);

    std::set<std::string> asked;
    for (const Value row : Lord::json(rt::replaceAll(terms, "POWER", rt::textOf(power))).items()) {
        const rules::Term term = termOf(row);
        SCOPED_TRACE(rt::json::write(row));
        EXPECT_EQ(MissCondition::instance().tryGetConditionResult(UserData::pveKey(), term), rt::toInt(row[3]));
        EXPECT_EQ(rules::judge(server.realm.player(Lord::uid).standing(), term), rt::toInt(row[3]));
        asked.insert(row[0].text());
    }
    EXPECT_EQ(rules::functionNames().size(), 107u);
    for (const auto name : rules::functionNames())
        EXPECT_TRUE(asked.contains(std::string(name))) << name;
    EXPECT_EQ(mainBlock()["any"]["day"]["tries"], 0); // reading it has begun the new day
}

TEST(Terms, ARuleByItselfHasItsOwnAnswersForWhatItLacks)
{
    const auto lord = rt::make<Sample>();
    const auto kinds = [](std::string rule) {
        rule = rt::replaceAll(rule, "YES", R"({"handleMode":"weekJudge","mainPar":[3]})");
        rule = rt::replaceAll(rule, "NO", R"({"handleMode":"weekJudge","mainPar":[4]})");
        std::string all;
        for (const auto kind : {rules::TermKind::START, rules::TermKind::CLOSE, rules::TermKind::FINISH})
            all += MissCondition::instance().getTermObjResult({}, rt::json::parse(rule), kind) ? "1" : "0";
        return all;
    };
    EXPECT_EQ(kinds("null"), "111");
    EXPECT_EQ(kinds("{}"), "001");
    EXPECT_EQ(kinds(R"({"start_0":YES,"start_5":NO,"close_3":YES,"finish_0":NO,"close_11":NO})"), "010");

    const Value counted = rt::json::parse(R"({"handleMode":"IMSComp","mainPar":40,"extPar":"==","missId":"own"})");
    EXPECT_EQ(MissCondition::instance().getTermResult({}, counted, "lapsed"), 1);
    EXPECT_FALSE(MissCondition::instance().getTermObjResult({}, rt::record({{"start_0", counted}}), {}, 0, "lapsed"));
    EXPECT_EQ(MissCondition::instance().getTermResult({}, nullptr), 0);
}

TEST(Terms, ScreensCountAsTheTermsDo)
{
    const auto lord = rt::make<Sample>();
    const auto& has = MissConditionFun::instance();
    EXPECT_EQ(has.ownCityNumFullLevel(), 1);
    EXPECT_EQ(has.ownGenNum(), 7); // six records, and one list of assistants that is not empty
    EXPECT_EQ(has.getPveKeyIdGeneral("g9999")->genKey(), rt::Key("k"));
    EXPECT_FALSE(has.getPveKeyIdGeneral("gW"));
    EXPECT_EQ(has.getAppClientVesion("1.3.4.9"), 10304);
    EXPECT_THROW(has.hasOwnCityIdArrFun("cC0_9"), rt::Error);
    EXPECT_FALSE(has.IsDeTiaXia());
    UAny::instance().setNormalAny("cityMaxNum", 3);
    EXPECT_TRUE(has.IsDeTiaXia());
}
