// The terms of missions, for a player with 36 cities and 100 generals, and a table of 300 missions.
#include "basic/usrdtsystem/rules/Missions.h"

#include "bench/Measure.h"
#include "runtime/value/Json.h"

using namespace game::rules;
using rt::Value;
using rt::json::parse;

namespace {

constexpr int cities = 36, generals = 100, missions = 300;

// None of them holds, so the refresh test has to judge every mission.
constexpr const char* startTerms[] = {
    R"({"handleMode":"storyComp","handleData":["fun","missionComplete"],"mainPar":"m1","extPar":1})",
    R"({"handleMode":"nowTimeComp","mainPar":[1,2],"extPar":0})",
    R"({"handleMode":"dataComp","handleData":["9","food"],"mainPar":5,"extPar":">"})",
    R"({"handleMode":"cityOwnComp","handleData":["fun","ownCityNumFun"],"mainPar":99,"extPar":">="})",
    R"({"handleMode":"monthAndDateJudge","mainPar":[1,1,8,15],"extPar":1})",
    R"({"handleMode":"dataComp","handleData":["fun","missionGroup"],"mainPar":99,"extPar":">="})",
    R"({"handleMode":"weekJudge","mainPar":[6,7]})",
    R"({"handleMode":"cityOwnComp","handleData":["fun","noHasOwnCityFun"],"mainPar":"cC7"})",
    R"({"handleMode":"dataComp","handleData":["fun","isHasGenFun"],"mainPar":"nobody","extPar":1})",
    R"({"handleMode":"dataComp","handleData":["fun","getGenLevel20Num"],"mainPar":1,"extPar":">="})",
};

struct Realm
{
    Realm()
    {
        const Value table = all.ensure("storyConfigMerge"), records = player.blocks.ensure("9", "mission");
        for (int i = 0; i < cities; ++i)
            player.pve.ensure("citys", rt::textOf("cC", i)).set("masterId", "me");
        for (int i = 0; i < generals; ++i) {
            all.ensure("genCon", rt::textOf("g", i));
            player.pve.ensure("roles", "uRme", rt::textOf("k", i)).set("id", rt::textOf("g", i));
        }
        for (int i = 0; i < missions; ++i) {
            const Value rule = rt::record({{"start_0", parse(startTerms[std::size_t(i) % std::size(startTerms)])}});
            table.set(rt::textOf("m", i),
                      rt::record({{"city", "cC1"}, {"group", rt::textOf("g", i / 10)}, {"ruleObj", rule}}));
            if (i % 3 == 0) records.ensure(rt::textOf("m", i)).set("running", 0);
        }
        // Its window is always open and its weekday never comes, so every step judges both.
        table.set("endless", parse(R"({"ruleObj":{"close_0":{"handleMode":"nowTimeComp","mainPar":[0,0],"extPar":0},
                                                  "close_1":{"handleMode":"weekJudge","mainPar":[8]}}})"));
        records.ensure("endless").set("running", 1);
    }

    Value all = rt::record();
    Tables tables{[this](const rt::Key& name) { return all[name]; }};
    Standing player{.tables = tables, .now = 2'104'632'000, .uid = "me", .blocks = rt::record(), .pve = rt::record()};
};

const Realm& realm()
{
    static const Realm made;
    return made;
}

void limit() { spend(std::chrono::milliseconds(2)); }

const Measure search(
    "longest time search", "the 2 ms it may cost", 1,
    [] { benchmark::DoNotOptimize(Missions(realm().player).searchTime("endless", {})); }, limit);

const Measure refresh(
    "refresh test of 300 missions", "the 2 ms it may cost", 1,
    [] {
        static const MissionChecks checks(realm().tables, MissionChecks::PVE);
        if (Missions(realm().player).isAnyDue(checks)) throw rt::Error("not all missions were judged");
    },
    limit);

} // namespace
