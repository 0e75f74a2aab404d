// The name of one of 2,000 things, by its id, beside a look-up in a map of texts.
#include "basic/usrdtsystem/BINOBJ/kivObj.h"
#include "basic/usrdtsystem/gcondt/ConPropBase.h"
#include "bench/Measure.h"
#include "utils/configure/Configures.h"

namespace {

constexpr int count = 2000;

struct Things
{
    static const Things& instance()
    {
        static const Things one;
        return one;
    }

    std::vector<rt::Key> ids;
    std::unordered_map<std::string, std::string> map;
    game::kivObj store{std::to_array<game::BinField>(
        {{"quality", game::BinType::UByte}, {"name", game::BinType::RanString}, {"intro", game::BinType::RanString}})};

private:
    Things()
    {
        const rt::Value table = rt::record();
        for (int i = 0; i < count; ++i) {
            const auto id = rt::textOf("prop", 1000 + i), name = rt::textOf("百炼枪", i);
            ids.emplace_back(id);
            map.emplace(id, name);
            table.set(id, rt::record({{"name", name}, {"quality", i % 5}, {"intro", "马上取地，案前分田。"}}));
        }
        game::Configures::forceWriteConfig("propCon", table);
        game::kivObj::maxCreatByte = game::kivObj::nowCreatByte + 1;
        store.setBasicObj(table, 1);
    }
};

const rt::Key& next()
{
    static std::size_t place = 0;
    return Things::instance().ids[place++ % count];
}

void inMap() { benchmark::DoNotOptimize(std::string(Things::instance().map.at(next().text()))); }

const Measure inTable(
    "name of an item", "unordered_map", 0,
    [] { benchmark::DoNotOptimize(game::ConPropBase::instance().getPropName(next())); }, &inMap);

const Measure inStore(
    "name in a compact store", "unordered_map", 0,
    [] {
        static const rt::Key name{"name"};
        benchmark::DoNotOptimize(Things::instance().store.getKey(next(), name));
    },
    &inMap);

} // namespace
