// What happens to a role: he loses and regains troops, dies, and has buffers laid on him and taken off.
//
// A buffer is {id, real_id, mode, time, effect, attacker, action}. Its time counts his turns (-1: for ever), and with
// an effect of 0 it can be dispelled.
#include "basic/usrdtsystem/rules/fight/FightRules.h"

namespace game::rules {

using rt::Key;
using rt::Value;

namespace {

constexpr int FRAME_BEATEN = 6, FRAME_DIE = 23, FRAME_BUFFER_ACTS = 12;
constexpr int forEver = -1;
const Key hp{"hp"}, maxHp{"maxHp"}, buffer{"buffer"}, time{"time"}, id{"id"};

} // namespace

// --- Troops

FightRules::Code FightRules::change_hp(std::optional<Place> by, Place target, double loss)
{
    const Value hurt = role(target);
    if (hurt.isNothing()) return ROLE_DIED;
    const int before = rt::toInt(hurt[hp]), amount = saturated(loss);
    const int after = int(std::clamp<double>(double(before) - amount, 0, hurt[maxHp].number()));
    hurt.set(hp, after);
    const int shown = amount > 0 ? amount : before - after; // a blow shows all its force, a cure what it has mended
    if (shown) add("life", target, {{"life", shown}});
    if (shown > 0) frame_ += FRAME_BEATEN;
    return after > 0 ? NOTHING : die(by, target);
}

FightRules::Code FightRules::die(std::optional<Place> by, Place place)
{
    const Value fallen = role(place);
    while (fallen[buffer].size())
        del_buffer(place, fallen[buffer][0][id], false);
    update_role(place);
    if (by && by->team != place.team && startRole(*by).has("expMax"))
        earned_[{by->team, memberAt(*by)}] += startRole(place)["zhanli"].number() *
                                              tables_.settings("fight")["killExpCoef"].number() *
                                              (1 + role(*by)["bnsExp"].number());
    fallen.set("die", 1);
    nowTeam(place.team)["roles"].set(place.pos, emptyPosition);
    add("die", place);
    frame_ += FRAME_DIE;

    if (!is_scene_die(place.team)) return ROLE_DIED;
    if (is_team_die(place.team)) return TEAM_DIED;
    f_.set("refresSceneTeam", place.team);
    return WAVE_DIED;
}

// --- Buffers

// The action is {id, time, effect, action}, whose actions are worked out now. Those on troops act turn after turn and
// the others hold, so it may make one buffer of each mode. They take the place of an earlier one of the kind.
void FightRules::add_buffer(Place actor, Place target, int level, const Value& action)
{
    const Value own = role(target), byMode[] = {rt::array(), rt::array()}, all = rt::array();
    for (const Value change : action["action"].items()) {
        if (change["name"] == "stateVertigo" && own["stateImmuneVertigo"].truthy()) return add_text_cmd(target, "免晕");
        const auto amount = amountOf(change, level, role(actor), own, complain_);
        if (!amount) continue;
        const Value fixed = rt::record(
            {{"type", ActionType::change}, {"name", change["name"]}, {"op", change["op"]}, {"value", *amount}});
        byMode[change["name"] == "hp" ? BUFFER_MODE_ATTRI : BUFFER_MODE_STATUS].push(fixed);
        all.push(rt::deepCopy(fixed));
    }
    del_buffer(target, action[id], false);
    if (!own.has(buffer)) own.set(buffer, rt::array());
    f_.set("bufferCount", f_["bufferCount"].number() + 1);
    for (const BufferMode mode : {BUFFER_MODE_STATUS, BUFFER_MODE_ATTRI}) {
        if (mode == BUFFER_MODE_ATTRI && !byMode[mode].size()) continue;
        const Value by = rt::record({{"team", actor.team}, {"pos", actor.pos}, {"index", memberAt(actor)}});
        own[buffer].push(rt::record({{id, action[id]},
                                     {"real_id", rt::textOf(action[id], "_", f_["bufferCount"])},
                                     {"mode", mode},
                                     {time, action[time].orElse(forEver)},
                                     {"effect", rt::toInt(action["effect"])},
                                     {"attacker", by},
                                     {"action", byMode[mode]}}));
    }
    if (action[id] == guardBufferId) nowTeam(target.team).set(guardBufferId, memberAt(target));
    add("addBuffer", target, {{"bufferID", action[id]}, {"action", all}});
    update_role(target);
}

void FightRules::del_buffer(Place place, const Value& bufferId, bool recompute, const Value& realId)
{
    const Value all = role(place)[buffer], team = nowTeam(place.team);
    if (bufferId == guardBufferId && team[guardBufferId] == memberAt(place)) team.erase(guardBufferId);
    bool isGone = false, hasHeld = false;
    for (int i = all.size() - 1; i >= 0; --i) {
        if (!(all[i][id] == bufferId) || !(realId.isNothing() || all[i]["real_id"] == realId)) continue;
        hasHeld |= all.removeAt(i)["mode"] == int(BUFFER_MODE_STATUS);
        isGone = true;
    }
    if (isGone && bufferOf(place, bufferId.text()).isNothing()) add("delBuffer", place, {{"bufferID", bufferId}});
    if (hasHeld && recompute) update_role(place);
}

FightRules::Code FightRules::update_buffer_action(Place place, const Value& laid)
{
    const Value own = role(place);
    for (const Value action : laid["action"].items()) {
        const Key name = keyOf(action["name"]);
        const double before = own[name].number(), after = applied(action["op"], before, action["value"].number());
        if (name != hp) {
            own.set(name, after);
        } else if (!(action["op"] == "-")) {
            const int team = rt::toInt(laid["attacker"]["team"]);
            const int pos = get_role_pos(team, rt::toInt(laid["attacker"]["index"]));
            const auto by = pos < 0 ? std::nullopt : std::optional(Place{team, pos});
            if (const Code code = change_hp(by, place, before - after)) return code;
        }
    }
    return NOTHING;
}

// One whose time is up stays until his next turn, so that it holds through the last one.
FightRules::Code FightRules::update_buffer(Place place)
{
    for (const Value laid : role(place)[buffer].items()) {
        if (laid[time] == 0) {
            del_buffer(place, laid[id], true, laid["real_id"]);
        } else if (!(laid[time] == forEver)) {
            laid.set(time, laid[time].number() - 1);
            if (!(laid["mode"] == int(BUFFER_MODE_ATTRI))) continue;
            if (const Code code = update_buffer_action(place, laid)) return code;
            frame_ += FRAME_BUFFER_ACTS;
        }
    }
    return NOTHING;
}

} // namespace game::rules
