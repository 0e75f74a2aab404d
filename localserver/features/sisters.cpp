// The two sisters. Their tasks and they themselves are missions, whose terms say when they can be finished.
#include "basic/usrdtsystem/rules/Sisters.h"

#include "localserver/Feature.h"
#include "localserver/QuestEvents.h"

namespace server {

namespace {

using game::rules::keyOf;
using game::rules::Sisters;
using rt::Value;

// {taskId, subqudao}
Value act(Player& player, const Value& ask, const rt::Key&)
{
    const Sisters both(player.standing(), rt::toText(ask["subqudao"].orFalsy("")));
    const rt::Key id = keyOf(ask["taskId"]);
    for (const Value task : both.tasks().items())
        if (keyOf(task["taskId"]) == id) return showGain(player, completeMission(player, id), true), Value();
    for (const auto sister : {Sisters::ELDER, Sisters::YOUNGER}) {
        if (both.missionOf(sister) != id) continue;
        if (both.affectionOf(sister) < Sisters::WON) refuse("her affection is too little", "refusal_notEarned");
        player.eventRecord(Sisters::EVENT).set(rt::textOf(both.generalOf(sister), "Lingqu"), 1);
        return showGain(player, completeMission(player, id), true), Value();
    }
    refuse(rt::textOf(id, " is no mission of the sisters"));
}

} // namespace

extern const Feature sisters;
const Feature sisters{.name = "sisters", .events = {{Sisters::EVENT, &act}}};

} // namespace server
