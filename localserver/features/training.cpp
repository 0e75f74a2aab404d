// A general rises: his post and grade, his name, and the way back to the beginning.
#include "localserver/features/training.h"

#include "basic/net/NetCCmdType.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/rules/Wealth.h"
#include "localserver/Names.h"
#include "localserver/features/generals.h"
#include "runtime/value/Random.h"

namespace server {

namespace rules = game::rules;
using game::GRwdCost;
using game::NetCCmdType;
using rt::Key;
using rt::Value;

namespace {

constexpr const char* trained[] = {"cmd", "frc", "iq", "agi"};
constexpr int gradeShare = 20; // each grade adds this part of his born limits

// Enough to try everything once: the first general has served for his first post.
void join(Player& player)
{
    constexpr std::pair<const char*, int> gifts[] = {{"prop1050", 2}, {"prop1054", 2}, {"prop1018", 1}};
    const auto& tables = player.tables();
    if (!player.generals().has("r1")) return;
    player.generals()["r1"].set("srvPt", tables.settings("govLvTotalSrvPtArr")[1]);
    for (const auto& [id, num] : gifts)
        player.give(GRwdCost::addPropToParam(id, num));
}

// --- Post and grade

// {genKey} -> {gid}: the highest post that his service reaches.
void promote(Player& player, const Value& ask)
{
    const Trainee he(player, ask["genKey"]);
    const Value service = he.tables.settings("govLvTotalSrvPtArr");
    const int level = rules::reachedLevel(service, he.number("srvPt"));
    if (rules::postLevelOf(he.record) + 1 >= service.size()) refuse("the highest post", "refusal_topLevel");
    if (level <= rules::postLevelOf(he.record)) refuse("he has earned no higher post", "refusal_noHigherPost");
    player.pay(packageOf(he.tables, rules::postCostId(he.tables, level)));
    const int titles = he.tables.settings("govNameCfgArr")[he.roleType()][level].size();
    he.record.set("govPst", level * rules::postsPerLevel + rt::randomIndex(std::max(titles, 1)));
    player.signal(NetCCmdType::GEN_SET_GOV_PST, rt::record({{"gid", he.key}}));
}

// {genKey} -> {gid, cmdChange, cmdLmtChange, ...}
void raiseGrade(Player& player, const Value& ask)
{
    const Trainee he(player, ask["genKey"]);
    const int grade = he.number("grade");
    if (rules::levelForGrade(he.tables, grade + 1) >= he.tables.settings("general")["genTotalExpArr"].size())
        refuse("the top grade", "refusal_topLevel");
    if (!rules::hasLevelForNextGrade(he.tables, he.record)) refuse("his level is too low", "refusal_levelLow");
    he.payFor(rules::levelReset, rules::gradeCost(he.tables, he.record.id(), he.cfg, grade,
                                                  player.bag().count(rules::lesserGradeOrderId)));
    he.add("grade", 1);
    const Value told = rt::record({{"gid", he.key}});
    for (const std::string key : trained) {
        const int gain = rules::bornLimit(he.cfg, key) / gradeShare;
        he.record.set(key, rules::trainedValue(he.tables, he.record, key) + gain);
        he.add(key + "ExtLmt", gain);
        told.set(key + "Change", gain);
        told.set(key + "LmtChange", gain);
    }
    player.signal(NetCCmdType::GEN_GRADE_UP, told);
}

} // namespace

// --- Requests by name

// {name}: "" gives him his own again.
void rename(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);
    if (!ask["name"].isText()) refuse("no name");
    const std::string name(rt::trim(ask["name"].text()));
    if (name == he.record.givenName()) refuseAloud("refusal_asItIs");
    std::vector<std::string> taken;
    for (const rules::GeneralRecord fellow : player.generals().items())
        if (fellow != he.record) taken.push_back(fellow.givenName());
    if (!name.empty()) freeName(player, name, rules::longestGeneralName(he.tables), taken);
    if (player.deeds().total(rules::renameCounter) > 0) player.pay(rules::goldCost(rules::renamePrice.in(he.tables)));
    name.empty() ? he.record.erase("reName") : he.record.set("reName", name);
}

void resetLevel(Player& player, const Value& ask)
{
    const Trainee he = Trainee::of(player, ask);
    if (he.number("exp") == 0 && he.number("grade") == 0) refuse("he is at the beginning", "refusal_nothingToReset");
    he.refund(rules::levelReset);
    for (const std::string key : trained) {
        const int gained = std::min(he.number("grade") * (rules::bornLimit(he.cfg, key) / gradeShare),
                                    rules::gainedLimit(he.record, key));
        he.add(key + "ExtLmt", -gained);
        he.record.set(key, rules::trainedValue(he.tables, he.record, key) - gained);
    }
    he.record.setExperience(0);
    he.record.set("grade", 0);
}

extern const Feature training;
const Feature training{
    .name = "training",
    .join = &join,
    .commands = {{NetCCmdType::GEN_SET_GOV_PST, &promote}, {NetCCmdType::GEN_GRADE_UP, &raiseGrade}}};

} // namespace server
