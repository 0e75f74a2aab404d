// What the world map asks of all its cities in each frame.
#include "basic/usrdtsystem/BINOBJ/BINcityCon.h"
#include "basic/usrdtsystem/UCityList.h"
#include "bench/Measure.h"
#include "runtime/value/Json.h"
#include "tests/client/user/GameFolders.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

using namespace game;
using rt::Value;

namespace {

constexpr int count = 36, frames = 100;

// The cities form a ring. Adding count first keeps the remainder from being negative: place -1
// gives cC35_0, and place 53, which is 35 + 18, gives cC17_0. It holds from -36 upwards.
std::string keyAt(int place) { return rt::textOf("cC", (place + count) % count, "_0"); }

// Each city has three roads.
std::vector<rt::Key> layLand()
{
    // Static, so that the folders outlast this function and are there for as long as the cities
    // are read.
    static const GameFolders folders;
    Configures::doLoginPrepareConfig();
    const Value rows = rt::record({{"ver", 1}});
    std::vector<rt::Key> keys;
    // Has to come before the loop, which writes the user's id into each city as its master.
    UserData::setUser("1", "AA1f10000036", "", "");
    for (int place = 0; place < count; ++place) {
        const auto key = keyAt(place);
        rows.set(key,
                 rt::record({{"pathTo", rt::array({keyAt(place - 1), keyAt(place + 1), keyAt(place + count / 2)})}}));
        const Value city = rt::record({{"id", key}, {"masterId", UserData::uid()}, {"lv", place % 10}});
        UserData::update({.area = UserData::pveKey(), .rootKey = "citys", .childKey = key, .value = city});
        keys.push_back(key);
    }
    BINcityCon::reset(rows, {});
    Configures::forceWriteConfig("basicPub",
                                 rt::json::parse(R"({"city":{"cityLvCfgArr":[{"tax":{"gameMoney":4,"food":3}}]}})"));
    UCityList::instance().init();
    return keys;
}

void readAll()
{
    static const auto keys = layLand();
    std::size_t sum = 0;
    for (int frame = 0; frame < frames; ++frame)
        for (const auto& key : keys) {
            // Looked up anew in each frame, so the search by key is part of what is measured.
            const auto city = UCityList::instance().getCity(UserData::pveKey(), key);
            sum += city->masterId().size() + city->cityPathTo().getPathToCityVec().size();
            sum += std::size_t(city->lv() + city->cityTax().getTaxGameMoney() + city->cityTax().getTaxFood());
        }
    // The least that each city adds: 12 characters of the owner's id, 3 roads and 7 of tax (4 +
    // 3), with the level on top. For 3600 readings that is 79,200. Using the sum also keeps the
    // compiler from dropping the reads.
    if (sum < frames * count * (12 + 3 + 7)) throw rt::Error("the cities were not there");
}

const Measure reading("owner, level, tax and roads of 36 cities, 100 times", "0.1 ms each time", 1, &readAll,
                      [] { spend(std::chrono::microseconds(100 * frames)); });

} // namespace
