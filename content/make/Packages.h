// Rows of "consumeCon" in few words: what rewards give and costs take.
//
//     {"cityLv0", package({money(2000), food(1000)})}
//     {"chest", package({money(500), sometimes(10, item("prop1023")), oneOf({{3, item("prop1008")}, {1, gold(50)}})})}
#pragma once

#include "basic/usrdtsystem/GRwdCost.h"

namespace content {

inline rt::Value thing(int type, std::string_view id, int num)
{
    return rt::record({{"packType", 1}, {"type", type}, {"id", id}, {"numA", num}});
}
inline rt::Value item(std::string_view id, int num = 1) { return thing(game::GRwdCost::TYPE_PROP, id, num); }
inline rt::Value piece(std::string_view general, int num)
{
    return thing(game::GRwdCost::TYPE_GEN_PIECE, general, num);
}
inline rt::Value money(int num) { return thing(game::GRwdCost::TYPE_WEALTH, game::GRwdCost::ID_GAME_MONEY, num); }
inline rt::Value food(int num) { return thing(game::GRwdCost::TYPE_WEALTH, game::GRwdCost::ID_FOOD, num); }
inline rt::Value gold(int num) { return thing(game::GRwdCost::TYPE_WEALTH, game::GRwdCost::ID_USER_MONEY, num); }

inline rt::Value sometimes(int percent, const rt::Value& node)
{
    node.set("modePar", percent);
    return node;
}
inline rt::Value oneOf(const std::vector<std::pair<int, rt::Value>>& weighted)
{
    const auto all = rt::array();
    for (const auto& [weight, node] : weighted) {
        node.set("mode", 1);
        node.set("modePar", weight);
        all.push(node);
    }
    return rt::record({{"package", all}});
}

inline rt::Value package(std::vector<rt::Value> nodes)
{
    return rt::record({{"package", rt::record({{"package", rt::array(std::move(nodes))}})}});
}

} // namespace content
