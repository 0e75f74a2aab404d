// The game's own tables: what one names stands in another, and the client answers alike from them in every run.
#include "basic/ApplicationConfigure.h"
#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/BINOBJ/BINcityCon.h"
#include "basic/usrdtsystem/BINOBJ/BINresList.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConFtAttr.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConGenPieceBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Equipment.h"
#include "content/features/features.h"
#include "content/make/Checks.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/Cookie.h"
#include "utils/Notice.h"
#include "utils/configure/Configures.h"
#include "utils/user/NewWorld.h"

#include <sys/wait.h>

using namespace game;
using rt::Value;

namespace {

const content::Tables& tables()
{
    static const auto all = [] {
        auto made = content::makeTables(content::allFeatures(), "content/words");
        const Value index = rt::record(), resources = rt::record({{"a1", rt::array({1, 2, 3, 4, 5, 6, 7})}});
        made.emplace("resList", rt::record({{"resources", resources}}));
        for (const auto& [name, table] : made) {
            table.set("ver", 1);
            index.set(name, rt::record({{"cfgType", 0}, {"toLocal", 1}}));
        }
        made.emplace("allcfginfo", index);
        return made;
    }();
    return all;
}

// The program after a login.
void start()
{
    ApplicationConfigure::PLANT_FORM = "windows";
    Configures::doLoginPrepareConfig();
    GConDtSystem::instance().init();
    Notice::dispatchEvent(Configures::CONFIG_REFRESH, rt::record());
    Notice::dispatchEvent("EVT_MAIN_WINDOW_SHOWING");
}

// Every field of every record that stands in a store.
std::string allAnswers()
{
    std::string all;
    const auto add = [&](const Value& value) { all += rt::json::write(value) + "\n"; };
    for (const auto& [id, ignored] : BINgenCon::getKeysObj().entries())
        for (const auto& field : BINgenCon::fields)
            add(BINgenCon::getKeyByNode(id, field.name));
    for (const auto& [id, ignored] : BINcityCon::getKeysObj().entries())
        add(BINcityCon::getObject(id));
    for (const auto& [id, ignored] : BINroleAttribute::getKeysObj().entries())
        add(ConFtAttr::instance().createOneObj(id, 1.5, 2));
    for (const auto& [id, ignored] : BINconsumeCon::getKeysObj().entries())
        add(ConRwdListBase::instance().getRwdCfg(id));
    for (const auto& [key, ignored] : BINlanguage::getKeysObj().entries())
        add(ConLanguageBase::getLanguage(key));
    return all + (BINresList::isCrcExist("a1") ? "listed" : "");
}

struct Start
{
    std::string answers;
    int built = 0;
};

struct Installed : Folders
{
    Installed()
    {
        for (const auto& [name, table] : tables())
            put("app/cfgs/simplified/allSrv/" + name, rt::textIn(rt::amf3::encode(table)));
    }

    // In a process of its own, as every start of the program is.
    Start run() const
    {
        const int child = fork();
        if (child == 0) {
            start();
            put("answers", allAnswers());
            put("built", std::to_string(kivObj::nowCreatByte));
            Cookie::forceFlush();
            _exit(0);
        }
        int status = 1;
        waitpid(child, &status, 0);
        EXPECT_EQ(status, 0);
        const auto read = [&](const char* name) {
            std::ifstream file(path / name);
            return std::string(std::istreambuf_iterator<char>(file), {});
        };
        return {read("answers"), std::stoi(read("built"))};
    }
};

std::string failureOf(const char* json)
{
    std::map<std::string, Value> some;
    for (const auto& [name, table] : rt::json::parse(json).entries())
        some.emplace(name.text(), table);
    try {
        content::checkTogether(some);
    } catch (const rt::Error& error) {
        return error.text();
    }
    return "";
}

} // namespace

TEST(GameTables, AnswerAlikeInEveryRun)
{
    const Installed game;
    const Start first = game.run();
    EXPECT_EQ(first.built, 1) << "of the first start only the list of resources";
    EXPECT_GT(first.answers.size(), 20'000u);
    for (int run = 2; run <= 7; ++run) {
        const Start later = game.run();
        EXPECT_EQ(later.built, run <= 6 ? 1 : 0) << run << ": one store a run, until all five wait in their files";
        EXPECT_EQ(later.answers, first.answers) << run;
    }
}

TEST(GameTables, ServeTheRules)
{
    const Installed game;
    start();
    for (const auto& [id, ignored] : BINconsumeCon::getKeysObj().entries()) {
        const Value shown = ConRwdListBase::instance().getPreViewRwdList(id);
        EXPECT_GT(shown.size(), 0) << id.text();
        for (const Value thing : ConRwdListBase::instance().getRealRwdList(id).items()) {
            EXPECT_GT(rt::toInt(thing["num"]), 0) << id.text();
            EXPECT_GE(rt::array({3, 9, 300, 301}).indexOf(thing["type"]), 0) << id.text();
        }
    }
    EXPECT_EQ(ConRwdListBase::instance().getStrById("cityLv0"), "▽1000 ⊿600");
    EXPECT_EQ(ConPropBase::instance().getPropName("prop20212"), "精铁剑");
    EXPECT_EQ(ConVipBase::instance().getVipTequan(1).front(), "战斗可用第2档速度观看");
    EXPECT_EQ(rt::json::write(ConGenPieceBase::instance().getCmpGenPieceCost("g1280")),
              R"([{"type":300,"id":"g1280","num":80}])");
    EXPECT_EQ(rt::json::write(ConMissionBase::instance().getMissRwd("m1003")),
              R"([{"type":9,"id":"gameMoney","num":3000},{"type":9,"id":"food","num":3000},)"
              R"({"type":3,"id":"prop1016","num":1},{"type":3,"id":"prop1012","num":6}])");
    for (const auto& [weapon, strikes] : {std::pair("prop20012", rules::STR), {"prop20412", rules::ATS}}) { // a fan
        const Value row = clientTables().item(weapon);
        EXPECT_GT(rules::EquipmentRules(clientTables()).grownOnPoints(row)[strikes], 0) << weapon;
        EXPECT_GT(rules::treatmentLimits(clientTables(), rules::HOUJIA, row)[strikes], 0) << weapon;
    }
}

TEST(GameTables, MakeAWorldToBeginIn)
{
    const Value world = rt::record();
    fillNewWorld(world, tables().at("cityData"), tables().at("genData"), "AA1f10000001");
    EXPECT_EQ(world["users"]["uUAA1f10000001"]["mainCity"], "cC4_5");
    for (const auto& [key, city] : world["citys"].entries()) {
        const std::string lord = rt::toText(city["masterId"]);
        if (!lord.starts_with("uG")) continue;
        const Value himself = world["roles"]["uR" + lord][lord];
        EXPECT_TRUE(world["citys"].has(rt::toText(himself["cityId"]))) << lord;
    }
}

TEST(GameTables, WhatTheClientCouldNotUseStopsTheBuild)
{
    for (const auto& [json, expected] : {
             std::pair(R"({"cityData":{"cC1_1":{"id":"c1"}},"cityCon":{"c1":{}}})", ""),
             {R"({"cityData":{"cC1_1":{"id":"c2"}},"cityCon":{"c1":{}}})",
              "cityData.*.id names c2, which is not in cityCon"},
             {R"({"marryInfo":{"g1":{}},"genCon":{}})", "marryInfo.# names g1, which is not in genCon"},
             {R"({"propCon":{},"consumeCon":{"r":{"package":{"package":[{"type":3,"id":"p1"}]}}}})",
              "consumeCon.r names p1, which is not in propCon"},
             {R"({"mergeConfig":{"all":{"mergeList":["one"]}}})", "there is no table one"},
             {R"({"mergeConfig":{"all":{"mergeList":["one","two"]}},"one":{"a":1},"two":{"a":1}})",
              "all has two rows a"},
             {R"({"genCon":{"g1":{"iconId":"gh12345"}}})", "g1: iconId is too long for its place"},
             {R"({"genCon":{"g1":{"xing":"公孙","ming":"大娘子"}}})",
              "genCon.g1 has a name of more than four characters"},
         })
        EXPECT_EQ(failureOf(json), expected);
}

TEST(GameTables, EverybodyAndEverythingHasAPictureOfItsOwn)
{
    std::map<std::string, content::Picture> drawn;
    for (const auto* feature : content::allFeatures())
        for (auto& picture : feature->pictures ? feature->pictures() : std::vector<content::Picture>())
            drawn.emplace(picture.name, std::move(picture));
    std::map<rt::Bytes, std::string> seen;
    const auto check = [&](const std::string& path) {
        ASSERT_TRUE(drawn.contains(path)) << path;
        content::art::Canvas canvas(drawn[path].width, drawn[path].height, path);
        drawn[path].draw(canvas);
        const auto [first, isNew] = seen.emplace(canvas.pixels(), path);
        EXPECT_TRUE(isNew) << path << " is " << first->second;
    };
    for (const auto& [id, item] : tables().at("propCon").entries()) {
        if (!item.isRecord()) continue;
        check(LocalResPath::getPropIconPath(item["iconId"].text()));
        EXPECT_TRUE(item["intro"].truthy()) << id.text();
    }
    const auto checkFace = [&](const std::string& iconId) {
        check(LocalResPath::getGenIconPath(iconId));
        EXPECT_TRUE(drawn.contains(LocalResPath::getGenHalfBodyPath(iconId))) << iconId;
    };
    for (const Value general : tables().at("genCon").items())
        if (general.isRecord()) checkFace(general["iconId"].text());
    for (const auto& [iconId, body] : tables().at("createGen")["head"].entries())
        checkFace(iconId.text());
}
