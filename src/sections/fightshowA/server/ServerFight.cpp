#include "sections/fightshowA/server/ServerFight.h"

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/fight/Choice.h"
#include "sections/message/FlyBox.h"

namespace game {

using rt::Value;

namespace {

rules::FightView viewOf(const Value& fight)
{
    return {clientTables(), fight, [](const std::string& text) { FlyBox::addFlyMsg(text, ServerSkill::NAME); }};
}

} // namespace

int ServerFight::add_turn_cmds(const Value& cmds, const Value& fight, int team, rules::Input input, int frame)
{
    const Value command = viewOf(fight).turnCommand({team, input.wuPos}, input.jiPos);
    if (command.isNothing()) return 2;
    command.set("frame", frame);
    cmds.push(command);
    return 0;
}

Value ServerSkill::get_hit_rand(const Value& fight, int team, int pos, int skillPos)
{
    return viewOf(fight).get_hit_rand({team, pos}, skillPos);
}

void AI::productAI(const Value& fight, const rt::Handler<void(const Value&)>& callback)
{
    const rules::FightView view = viewOf(fight);
    const Value all = rt::array();
    for (const auto& [wuPos, jiPos] : rules::chooseInputs(view, view.turn())) {
        const Value skill = rt::deepCopy(view.get_skill_at_pos({view.turn(), wuPos}, jiPos));
        all.push(rt::record({{"wuPos", wuPos}, {"jiPos", jiPos}, {"skillObj", skill}}));
    }
    callback(all.size() && !view.isOver() ? all : Value(nullptr));
}

} // namespace game
