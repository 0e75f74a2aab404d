// What a player owns, on the game's own tables: a roster of 200 equipped chiefs with two assistants each, and a bag of
// 500 items.
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "bench/Measure.h"
#include "content/features/equipment.h"
#include "runtime/value/Amf3.h"
#include "tests/runtime/io/Folders.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

using namespace game;
using namespace std::chrono_literals;
using rt::Value;

namespace {

constexpr int chiefs = 200, items = 500;
constexpr auto NAME = "Bench", me = "AA1f10000001";

// The ids of a table's rows, round and round.
Value idAt(const Value& table, int place)
{
    const Value ids = rt::array();
    for (const auto& [id, row] : table.entries())
        if (row.isRecord()) ids.push(id);
    return ids[place % ids.size()];
}

Value general(int number)
{
    const Value record = rt::record({{"id", idAt(Configures::getConfigure("genCon", NAME), number)},
                                     {"cityId", "cC4_5"},
                                     {"exp", number * 37},
                                     {"frc", 100 + number * 7 % 300},
                                     {"iq", 100 + number * 11 % 300},
                                     {"timeStamp", 1}});
    for (const auto& kind : content::equipmentKinds) {
        const Value data = rt::record({{"lv", number % 10}, {"wornSince", 1}});
        record.set(rules::equipmentCells[std::size_t(kind.extType)],
                   rt::record({{"id", content::equipmentId(kind, number % 5)}, {"num", 1}, {"data", data}}));
    }
    return record;
}

Value roster() { return UserData::allData()[UserData::pveKey()].ensure("roles", rt::textOf("uR", me)); }

void logIn()
{
    rt::setReportSink([](const rt::Report&) {});
    static const Folders folders;
    rt::File::setRoots(std::filesystem::canonical("/proc/self/exe").parent_path() / "data/web/1/cfgs",
                       folders.path / "data");
    for (const char* name : {"basicPub", "genCon", "propCon", "desEquInfo", "equipHJ", "cityData", "genData"})
        Configures::forceWriteConfig(name, rt::amf3::decode(rt::File::application().inside(name).read().value()));
    ConGenBase::instance().resetBinCon();
    UserData::setUser("1", me, "", "");

    for (int i = 0; i < chiefs; ++i) {
        const std::string key = rt::textOf("g", i);
        roster().set(key, general(i));
        for (const int type : {0, 10}) {
            const std::string assistant = rt::textOf(key, "_", type);
            roster()[key].set(rules::assistantListKey(type), rt::array({assistant}));
            roster().set(assistant, general(i + type + 1));
            roster()[assistant].set("chiefKey", key);
        }
    }
    const Value bag = UserData::getPersonalData("3").ensure("props");
    for (int i = 0; i < items; ++i)
        bag.set(rt::textOf("p", i),
                rt::record({{"id", idAt(Configures::getConfigure("propCon", NAME), i * 7)}, {"num", 1}}));
    UGenList::instance().init();
    UPropList::instance().init();
}

UGenList::Generals byPower()
{
    static const bool isIn = (logIn(), true);
    benchmark::DoNotOptimize(isIn);
    const auto term =
        GenSltTerm::getMultiTerm(GenSltTerm::getPveUsrKingdom(), GenSltTerm::getSortTerm(GenSltTerm::SORT_TYPE_POWER));
    auto all = UGenList::instance().getGenVecMatchTerm(NAME, term);
    if (all.size() != chiefs || all.back()->getFightPower() < 1000) throw rt::Error("the roster is not whole");
    return all;
}

void sortAfresh()
{
    for (const auto& one : byPower())
        one->genStatus().reckonAnew();
}

void pushOne()
{
    static const auto views = byPower();
    static const Value records[] = {rt::deepCopy(roster()["g7"]), rt::deepCopy(roster()["g7"])};
    static int stamp = 1;
    const Value& record = records[++stamp % 2];
    record.set("timeStamp", stamp);
    if (!UserData::update({UserData::pveKey(), "roles", rt::textOf("uR", me), "g7", 124, record}, {.rewrite = true}))
        throw rt::Error("the push was refused");
}

void listBag()
{
    static const auto views = byPower();
    benchmark::DoNotOptimize(UPropList::instance().getPropVecMatchTerm(NAME, PropSltTerm::getVisibleType()));
}

const Measure afresh("roster by power, afresh", "the 4 ms it may cost", 1, sortAfresh, [] { spend(4ms); });
const Measure again("roster by power, again", "the 1 ms it may cost", 1, byPower, [] { spend(1ms); });
const Measure pushed("roster: one general pushed", "the 0.1 ms it may cost", 1, pushOne, [] { spend(100us); });
const Measure listed("bag of 500 listed", "the 1 ms it may cost", 1, listBag, [] { spend(1ms); });

} // namespace
