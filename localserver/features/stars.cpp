// The stars of generals: lighting, raising and clearing. A player has one lighting and one clearing under way at most.
#include "basic/usrdtsystem/rules/Stars.h"
#include "basic/net/NetCCmdType.h"
#include "localserver/Feature.h"
#include "localserver/features/training.h"

namespace server {

namespace {

namespace rules = game::rules;
using rt::Key;
using rt::Value;

Value starOf(const Trainee& he) { return he.record.ensure("starSkill"); }
int levelOf(const Trainee& he) { return rt::toInt(starOf(he)["lv"]); }
Key idOf(const Trainee& he) { return he.record.id(); }

void start(const Trainee& he, const Key& field, const Key& costId, int seconds)
{
    if (starOf(he)[field].truthy()) refuse("it has begun");
    for (const std::string& area : {he.player.worldKey(), he.player.pvpKey()})
        if (const Key other = rules::whoseStarWaits(he.player.realm().peek(area).generalsOf(he.player.uid()), field))
            refuseAloud("refusal_otherStar", rt::record({{"name", Trainee(he.player, other, area).name()}}));
    he.player.pay(packageOf(he.tables, costId));
    starOf(he).set(field, he.now + seconds);
}

void claim(const Trainee& he, const Key& field, const Key& earned)
{
    const auto end = rt::toInt64(starOf(he)[field]);
    if (end == 0) refuse("it has not begun");
    if (end > he.now) refuse("it is not over yet", "refusal_notYet");
    starOf(he).erase(field);
    starOf(he).set(earned, 1);
}

void light(const Trainee& he)
{
    if (levelOf(he) > 0) refuse("it is lit");
    const bool isFirst = !he.player.hidden()["hasLitAStar"].truthy();
    he.player.hidden().set("hasLitAStar", 1);
    starOf(he).set("isFirst", int(isFirst));
    start(he, "openTS", rules::lightingCostId(he.tables, idOf(he)),
          rules::lightingSeconds(he.tables, idOf(he), isFirst));
}

void raise(const Trainee& he)
{
    if (levelOf(he) == 0) refuse("it is not lit");
    if (levelOf(he) >= rules::topStarLevel) refuse("the top level", "refusal_topLevel");
    he.player.pay(packageOf(he.tables, rules::starRaisingCostId(he.tables, levelOf(he))));
    starOf(he).set("lv", levelOf(he) + 1);
}

void clear(const Trainee& he)
{
    if (levelOf(he) < std::max(rt::toInt(he.tables.table("jiangXing")["clearFMLvLmt"]), 1))
        refuse("its level is too low", "refusal_levelLow");
    if (starOf(he)["isClearSkill"] == 1) refuse("it is cleared");
    start(he, "clearTS", rules::clearingCostId(he.tables, idOf(he)), rules::clearingSeconds(he.tables, idOf(he)));
}

// {act, genArea, genKey} -> {act}
void act(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);
    if (!rules::starTypeOf(he.tables, idOf(he)).isRecord()) refuse("he has no star");
    switch (wholeNumber(ask["act"])) {
    case rules::START_LIGHTING: light(he); break;
    case rules::CLAIM_LIGHTING: claim(he, "openTS", "lv"); break;
    case rules::RAISE_STAR: raise(he); break;
    case rules::START_CLEARING: clear(he); break;
    case rules::CLAIM_CLEARING: claim(he, "clearTS", "isClearSkill"); break;
    default: refuse("no such step of a star");
    }
    player.signal(game::NetCCmdType::DO_GEN_JIANGXING_ACTION, rt::record({{"act", rt::toInt(ask["act"])}}));
}

} // namespace

extern const Feature stars;
const Feature stars{.name = "stars", .commands = {{game::NetCCmdType::DO_GEN_JIANGXING_ACTION, &act}}};

} // namespace server
