// Trees, their codecs, and calls to many subscribers.
#include "bench/Measure.h"
#include "runtime/value/Amf3.h"
#include "runtime/value/Convert.h"
#include "runtime/value/Event.h"
#include "runtime/value/Json.h"

#include <nlohmann/json.hpp>

using benchmark::DoNotOptimize;
void parseWithRapidJson(const std::string& text);

namespace {

// A table of items as the game's configurations have them.
const rt::Value& table()
{
    static const rt::Value items = [] {
        const rt::Value list = rt::record();
        for (int i = 0; i < 2000; ++i)
            list.set(rt::Key("s" + std::to_string(1000 + i)),
                     rt::record({{"id", 1000 + i},
                                 {"name", "青龙偃月刀"},
                                 {"type", i % 7},
                                 {"price", i * 12.5},
                                 {"desc", "以百炼精钢打造，重八十二斤，刀身镶有蟠龙吞月的图案。"},
                                 {"sell", i % 2 == 0},
                                 {"attr", rt::record({{"frc", i % 90}, {"iq", 3}, {"agi", 0.5}})},
                                 {"gems", rt::array({1, 2, i})}}));
        return list;
    }();
    return items;
}

const std::string& text()
{
    static const std::string json = rt::json::write(table());
    return json;
}

void ourParse() { DoNotOptimize(rt::json::parse(text())); }

const Measure againstFast("json to tree", "RapidJSON's DOM, same checks", 1, ourParse,
                          [] { parseWithRapidJson(text()); });

const Measure againstCommon("json to tree, common peer", "nlohmann/json", 3, ourParse,
                            [] { DoNotOptimize(nlohmann::json::parse(text())); });

const Measure amf(
    "amf3 to tree", "the same data as JSON", 0,
    [] {
        static const rt::Bytes bytes = rt::amf3::encode(table());
        DoNotOptimize(rt::amf3::decode(bytes));
    },
    ourParse);

struct Node
{
    std::map<std::string, Node> members;
    double number = 0;
};

const Measure path(
    "path of three keys", "nested std::map", 0,
    [] {
        static const rt::Key id("s1500"), attr("attr"), frc("frc");
        DoNotOptimize(table()[id][attr][frc].number());
    },
    [] {
        static Node tree = [] {
            Node root;
            for (const auto& [key, item] : table().entries()) {
                auto& node = root.members[key.text()];
                for (const auto& [name, value] : item.entries())
                    node.members[name.text()].members["frc"].number = 1;
            }
            return root;
        }();
        static const std::string id("s1500"), attr("attr"), frc("frc");
        DoNotOptimize(tree.members.find(id)->second.members.find(attr)->second.members.find(frc)->second.number);
    });

struct Listener : rt::Counted
{
    void hear(int by) { sum += by; }
    int sum = 0;
};

const std::vector<rt::Ref<Listener>>& listeners()
{
    static const auto hundred = [] {
        std::vector<rt::Ref<Listener>> all(100);
        for (auto& one : all)
            one = rt::make<Listener>();
        return all;
    }();
    return hundred;
}

const Measure dispatch(
    "call to 100 handlers", "vector of std::function, copied", 2,
    [] {
        static const auto list = [] {
            rt::Subscribers<int> all("bench");
            for (const auto& one : listeners())
                all.add(rt::handler(one.get(), &Listener::hear));
            return all;
        }();
        list.call(1);
    },
    [] {
        static const auto list = [] {
            std::vector<std::function<void(int)>> all;
            for (const auto& one : listeners())
                all.emplace_back([one = one.get()](int by) { one->hear(by); });
            return all;
        }();
        const auto copy = list; // a handler may change the list
        for (const auto& call : copy)
            call(1);
    });

} // namespace
