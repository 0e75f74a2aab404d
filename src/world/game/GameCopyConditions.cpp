// The conditions of a level's events. One names comparisons of the level's table in "condition", and its "mode" says
// how many must hold: 0 all, 1 any, 2 "num" of them (with "numType" just so many) and all that are in "list".
//
// A comparison is {type, param, attri, op, value}; its value is a number, a text, or {type, param, attri} again.
#include "world/game/GameCopyBase.h"
#include "world/manager/SceneManager.h"

namespace game::world {

namespace {

bool compare(const rt::Value& left, std::string_view op, const rt::Value& right)
{
    if (op == "==") return rt::looseEquals(left, right);
    if (op == "&") return rt::toInt(left) & rt::toInt(right);
    if (op == "|") return rt::toInt(left) | rt::toInt(right);

    const bool areEqual = left.isText() && right.isText() ? left == right : rt::toNumber(left) == rt::toNumber(right);
    if (op == "<" || op == "<=") return rt::lessThan(left, right) || (op == "<=" && areEqual);
    if (op == ">" || op == ">=") return rt::lessThan(right, left) || (op == ">=" && areEqual);
    return false;
}

} // namespace

bool GameCopyBase::CheckCondition(const rt::Value& condition, const rt::Value& env) const
{
    const auto mode = condition["mode"], needed = condition["list"].orElse(rt::array());
    const double wanted = rt::toNumber(condition["num"]);
    const bool isExact = condition["numType"].truthy();
    int held = 0, required = needed.size();

    for (const auto& name : condition["condition"].items()) {
        const auto comparison = config["conditions"][name], value = comparison["value"];
        const bool holds =
            !value.isNothing() && compare(GetValueByName(comparison, env), comparison["op"].text(),
                                          value.isNumber() || value.isText() ? value : GetValueByName(value, env));
        if (mode == 0 && !holds) return false;
        if (mode == 1 && holds) return true;
        if (mode != 2) continue;

        held += holds;
        if (needed.indexOf(name) >= 0) {
            if (!holds) return false;
            --required;
        }
        if (!isExact && held >= wanted && required == 0) return true;
    }
    return mode == 0 || (mode == 2 && required == 0 && (isExact ? held == wanted : held >= wanted));
}

// Null for what was never counted, and for the kinds of things that no level collects.
rt::Value GameCopyBase::GetValueByName(const rt::Value& what, const rt::Value& env) const
{
    const auto type = what["type"];
    const auto id = GetRealID(what["param"], env);
    if (type == "dieClasstimes") return monsterClassDie_[id].orElse(nullptr);
    if (type == "dietimes") return monsterDie_[id].orElse(nullptr);
    if (type == "score") return score;
    if (type == "exp") return exp;
    if (type == "time") return SceneManager::instance().playedTime() - startTime;
    if (type == "cutlife") return hitedBlood_;
    if (type == "timeCount") return env["timerCount"].orElse(nullptr);

    const auto object = type == "playerAttri" ? SceneManager::instance().GetObject(id) : nullptr;
    return object ? object->get(what["attri"].text()).orElse(nullptr) : nullptr;
}

} // namespace game::world
