/*
 * Answers whether a fighter meets a list of tests. Check takes the records in turn, gets a value
 * for each through read, and lets compare judge it; the first failure ends the search and gives
 * its index. An empty list holds.
 */
#include "world/core/Condition.h"

#include "runtime/value/Random.h"
#include "world/object/SceneObject.h"

namespace game::world {

int Condition::Check(const SceneObject& object, const SceneObject* enemy, const rt::Value& list)
{
    for (int i = 0; i < list.size(); ++i) {
        const auto record = list[i];
        if (!compare(read(record["target"] == "enemy" ? enemy : &object, record), record["op"].text(), record["value"]))
            return i;
    }
    return HOLDS;
}

rt::Value Condition::read(const SceneObject* fighter, const rt::Value& record)
{
    if (fighter && record["attri"] == "hasBuffer") return int(fighter->buffs.HasBuffer(record["bufferID"].text()));
    if (record["random"].truthy()) return rt::random();
    return fighter ? fighter->get(record["attri"].text()).orElse(nullptr) : nullptr;
}

bool Condition::compare(const rt::Value& reading, std::string_view op, const rt::Value& value)
{
    const double left = rt::toNumber(reading), right = rt::toNumber(value);
    if (op == "==") return rt::looseEquals(reading, value);
    if (op == "!=") return !rt::looseEquals(reading, value);
    if (op == "<") return left < right;
    if (op == "<=") return left <= right;
    if (op == ">=") return left >= right;
    if (op == ">") return left > right;
    // One shared bit is enough: 6 & 3 leaves 2 and holds, while 4 & 3 leaves 0 and fails.
    if (op == "&") return rt::toInt(left) & rt::toInt(right);
    // An unknown op does not hold, nor does | on a reading that is no number.
    return op == "|" && !std::isnan(left) && (rt::toInt(left) | rt::toInt(right));
}

} // namespace game::world
