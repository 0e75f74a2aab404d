// A player who is logged in without a server, in a small world of tables. Tests push what the server would.
#pragma once

#include "basic/usrdtsystem/GConDtSystem.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "runtime/app/Driver.h"
#include "runtime/value/Text.h"
#include "tests/client/tables/Given.h"
#include "utils/Log.h"
#include "utils/SystemTime.h"
#include "utils/user/UserData.h"

struct Holdings : GivenTables
{
    static constexpr auto NAME = "test", me = "AA1f10000001";
    static constexpr std::int64_t noon = 1'563'681'600; // by the server's clock

    Holdings()
    {
        // The tables that this world lacks are only noted.
        rt::setReportSink([](const rt::Report& report) { EXPECT_FALSE(report.error) << report.text; });
        for (const char* empty : {"genData", "srvdiff", "analyticsType", "IMSCfg", "lackInfo"})
            given(empty, "{}");
        givenSettings();
        givenGeneralsAndCities();
        givenItems();
        game::GConDtSystem::instance().init();
        refresh();
        setNow(noon);
        game::UserData::setUser("1", me, "", "");
        game::UsrDtSystem::instance().init();
    }

    static void setNow(std::int64_t seconds) { game::SystemTime::setTimestamp(double(seconds) * 1000); }
    static rt::Value json(std::string_view text) { return rt::json::parse(text); }
    static rt::Value block(int number) { return game::UsrDtSystem::instance().getIndexDt(number); }

    // --- Pushes: a general goes whole, a block is merged.
    static void pushGeneral(const rt::Key& key, std::string_view record, const std::string& owner = me,
                            const rt::Key& area = game::UserData::pveKey())
    {
        game::UserData::update({area, "roles", "uR" + owner, key, 124, json(record)}, {.rewrite = true});
    }
    static void pushBlock(const char* number, std::string_view changes)
    {
        game::UserData::update({.area = game::UserData::personalKey(), .rootKey = number, .value = json(changes)});
    }
    static rt::Ref<game::General> mine(const rt::Key& key)
    {
        return game::UGenList::instance().getMyGeneral(NAME, key);
    }

    // What the next frames ask the server to delete, as "FRAME:COMMAND{PARAMETERS} ".
    std::string sentIn(int frames)
    {
        game::Log::run = true;
        std::string sent;
        for (int frame = 1; frame <= frames; ++frame) {
            testing::internal::CaptureStderr();
            driver.step();
            for (const auto& line : rt::split(testing::internal::GetCapturedStderr(), "\n"))
                for (const std::string command : {"38", "100"})
                    if (line.find("command:" + command + " ") != line.npos)
                        sent += rt::textOf(frame, ":", command, line.substr(line.find('{')), " ");
        }
        game::Log::run = false;
        return sent;
    }

    rt::Driver driver;

private:
    static void givenSettings()
    {
        given("language", R"({"ver":1,"pinyin_suipian":"piece","gameMoney":"copper","food":"grain","userMoney":"gold",
            "genStatus_bnsScaleExt":" bonus","num_yiWenZi":"亿","coffBa_liangci":"万","rwdCost_IdError":"no package ",
            "wealthLack_DefPromptMsg":"[lackNum] more [name]",
            "wealthLack_GenPieceDefPromptMsg":"[stockNum] of [needNum] [name]"})");
        given("vipInfo", R"({"vipIntegral":{"data":[0,100,300]},"sGenTLAddNum":{"data":[0,4,8]},
            "freeCdNum":{"data":[1,2]}})");
        given("basicPub", R"({"general":{"genTotalExpArr":[0,100,300,600,1000,1500],
              "periodNameArr":["a","b","c","d"],"periodStatusLmtArr":[40,60,80,100],"periodCheckStKeyArr":["cmd","frc"],
              "grade":{"toGradeExtCost":[{},{},{"userMoney":7}]},
              "status":{"cmd":{"initVal":20},"frc":{"initVal":20},"iq":{},"agi":{},"hp":{"initVal":500},
                "str":{"name":"attack","valCalc":{"frc":2.5,"cmd":0.5}},"dfs":{"name":"guard","valCalc":{"cmd":1}},
                "ats":{"valCalc":{"iq":3}},"adf":{"valCalc":{"iq":1}},"dex":{"name":"aim","valCalc":{"agi":0.1}}},
              "asst":{"asst0":{"cheifStAdd":{"frc":{"scale":0.25}},"cheifStAdd1":{"cmd":{"scale":0.5}}}},
              "cellEqu":{"mainWpn":{"extType":0},"extWpn":{"extType":1},"cloth":{"extType":2,"roleType":[[0],[1]]}}},
            "govLvTotalSrvPtArr":[0,100,300],"govLvGenHpTopLmtArr":[500,800,1200],"setGovPstLvCostArr":["","office"],
            "govNameCfgArr":[[["private"],["captain","major"]]],
            "genPiece":{"cmpQltCostPieceNumArr":[10,20,40,60,80],"superPiecePropIdArr":["s0","s1","s2","s3","s4"]},
            "prop":{"equTypeArr":[["sabre","spear"],["bow","crossbow"],["mail","robe"]],
              "mainWpnDefEquArr":["sabre","spear"],
              "equStatus":{"sld":{"secondsLmt":1,"extStCoefs":[{"frc":2,"equType":[{},{"dfs":1.9}]}]}}},
            "atvList":{"Hecheng":{"tiemuQuality":[2],"tiemuAttributes":{"str":9,"dfs":9},"hjcf":{"maxHoujiaList":[0,0,8]}}},
            "coffer":{"gameMoneyLmtArr":[1000,5000],"tqExtLmt":100},"barn":{"foodLmtArr":[800]}})");
        given("consumeCon", R"({"ver":1,
            "office":{"package":{"packType":1,"type":9,"id":"gameMoney","numA":50,"numB":50,"partNum":1}}})");
    }

    static void givenGeneralsAndCities()
    {
        given("genCon", R"({"ver":1,
            "g1000":{"xing":"陆","ming":"衡","zi":"子平","name":"陆公","quality":0,"cmdLmt":70,"frcLmt":50,
                     "w0TypeList":[0],"iconId":"gh1000","skillLmtList":[["sk1",""],["sk2"]]},
            "g1080":{"xing":"白","ming":"鸢","quality":4,"sex":1,"roleType":1,"cmdLmt":60,"frcLmt":30,"w0TypeList":[1]},
            "g1340":{"xing":"高","ming":"烈","quality":3,"kingSign":1,"cmdLmt":90,"frcLmt":95,"w0TypeList":[0,1]}})");
        given("genAddInfo",
              R"({"jiangxingV1":{"chgs":[{"keyArr":["frc"],"parKeyArr":["iq"],"abcde":[0,1,0,0.1,0]}]}})");
        given("fightSkill", R"({"sk1":{"name":"cut","element":0},"sk2":{"name":"shout"},"sk12033":{}})");
        given("cityCon", R"({"ver":1,"c1":{"name":"一城"},"c2":{"name":"二城"}})");
        given("cityData", R"({"ver":1,"cC4_5":{"id":"c1","masterId":"user0"},"cC4_6":{"id":"c2","masterId":"user0"}})");
    }

    static void givenItems()
    {
        given("propCon", R"({"ver":1,"wine":{"name":"wine","intro":"sweet","canuse":1,"quality":1,"iconId":"p1"},
            "iron":{"name":"iron","mainType":4,"quality":2},"soul":{"invisible":1},"prop1001":{"name":"merit"},
            "prop1034":{"stackingTime":60},"prop1016":{},"prop1063":{},
            "sabre":{"mainType":1,"extType":0,"equType":0,"quality":0,"str":10,"prize":10,"topLv":10},
            "spear":{"mainType":1,"extType":0,"equType":1,"quality":2,"str":30,"dex":3,"bnsStr":0.1,"prize":1},
            "robe":{"mainType":1,"extType":2,"equType":1,"quality":2,"dfs":5}})");
        given("desEquInfo", R"({"g1340":[{"equId":"spear"}]})");
        given("equipHJ", R"({"ver":1,"hj0":{"qualitys":[2],"extTypes":[0],"str":20,"frc":5},
            "hj1":{"extTypes":[2],"ats":20}})");
    }
};
