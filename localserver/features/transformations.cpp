// Berserk and demon transformations. For each kind block 9 holds under "khmoData" who is offered and what runs:
// PREFIXGenIdList, PREFIXGenKey, PREFIXGenEndTs and PREFIXStatus, the gains. A general keeps {times, skillId, skillLv}
// under "mh".
#include "basic/usrdtsystem/rules/Transformations.h"
#include "basic/net/NetCCmdType.h"
#include "localserver/Feature.h"
#include "localserver/features/generals.h"
#include "localserver/features/training.h"
#include "runtime/value/Random.h"

namespace server {

namespace {

namespace rules = game::rules;
using rt::Key;
using rt::Value;

constexpr const char* attributes[] = {"cmd", "frc", "iq", "agi"};

int topLevelOf(const rules::Tables& tables) { return rt::toInt(tables.table("srvdiff")["genTopLv"].orElse(19)); }

class Hall // of one kind, for one player
{
public:
    Hall(Player& player, const Value& ask)
        : player_(player),
          tables_(player.tables()),
          ask_(ask),
          kind_(rt::toInt(ask["kmType"]) == rules::TMOHUA ? rules::TMOHUA : rules::TKUANGHUA)
    {}

    void open() const
    {
        if (get("GenIdList").size() < rules::offeredGenerals) drawOffer();
        if (get("GenKey").truthy() && !running().isRecord()) end(); // he has been dismissed meanwhile
        tell("khmhInit");
    }

    void offerAnew() const
    {
        player_.pay(rules::goldCost(setting("refreshCostYB")));
        drawOffer();
        tell("khmhRefresh");
    }

    void begin() const
    {
        if (get("GenKey").truthy()) refuse("a transformation is running");
        for (const char* slot : {"genZhuKey", "genHeKey"}) // the window keeps what the last one has used up
            if (!player_.generals()[ask_[slot]].isRecord()) refuseAloud("refusal_chooseAnew");
        const Trainee main(player_, ask_["genZhuKey"], player_.worldKey()),
            material(player_, ask_["genHeKey"], player_.worldKey());
        const Value id = main.record["id"];
        const int phase = rules::transformationPhase(tables_, Clock::calendar.reading(main.now).day());
        if (!get("GenIdList").isArray() || get("GenIdList").indexOf(id) < 0) refuseAloud("refusal_chooseAnew");
        if (main.key == material.key || material.record["id"] != id) refuseAloud("refusal_twoOfHim");
        for (const Key& why : {rules::whyNotTransformed(tables_, main.record, phase),
                               rules::whyNoMaterial(tables_, material.record, topLevelOf(tables_))})
            if (why) refuseAloud(why);
        if (whyHeIsNeeded(player_, material.key)) refuseAloud("refusal_materialNeeded");

        useItem(rules::transformationItems(tables_, rules::keyOf(id), kind_, phase == rules::transformationLevels));
        player_.pay(packageOf(tables_, rules::transformationCostId(tables_, kind_, phase - 1)));
        removeGeneral(player_, player_.generals(), material.key);
        set("GenKey", main.key);
        set("GenEndTs", main.now + phase * setting("secondsPerLevel"));
        rollGains();
        tell("khmhHechengIng");
    }

    void rollAnew() const
    {
        requireEnded();
        player_.pay(rules::goldCost(setting("statusCostYB")));
        rollGains();
        tell("khmhStatusRefresh");
    }

    void complete() const
    {
        requireEnded();
        const rules::GeneralRecord general = running();
        const Value state = general.ensure("mh"), genKey = get("GenKey");
        for (const std::string key : attributes)
            for (const std::string& field : {key, key + "ExtLmt"})
                general.set(field, rt::toInt(general[field]) + rt::toInt(get("Status")[key]));
        state.set("times", rt::toInt(state["times"]) + 1);
        state.set("skillId", rules::transformationSkill(tables_, general.id()));
        end();
        tell("khmhComplete", rt::record({{"kmType", kind_}, {"genKey", genKey}, {"kmLevel", state["times"]}}));
    }

    // Its level counts from 0.
    void raiseSkill() const
    {
        const bool isAtHome = player_.generals()[ask_["genKey"]].isRecord();
        const Trainee he(player_, ask_["genKey"], isAtHome ? player_.worldKey() : player_.pvpKey());
        const Value state = he.record.transformation(), skill = tables_.table("fightSkill")[state["skillId"]];
        const int level = rt::toInt(state["skillLv"]) + 1;
        if (!skill.isRecord()) refuse("he has no such skill");
        if (level >= rt::toInt(skill["topLvLmt"])) refuse("the top level", "refusal_topLevel");
        const int kind = he.roleType() == 0 ? rules::TKUANGHUA : rules::TMOHUA;
        player_.pay(packageOf(tables_, rt::textOf("generalSkillLevel", rules::transformationPrefix(kind), level)));
        state.set("skillLv", level);
    }

private:
    Value get(const char* field) const
    {
        return player_.main()["khmoData"][rules::transformationPrefix(kind_) + field];
    }
    void set(const char* field, const Value& value) const
    {
        player_.main().ensure("khmoData").set(rules::transformationPrefix(kind_) + field, value);
    }
    int setting(const char* field) const { return rt::toInt(rules::transformationSettings(tables_)[field]); }
    void tell(const char* key, const Value& value = rt::record()) const
    {
        player_.signal(game::NetCCmdType::DO_KUANGHUA_MOHUA_ACTION, value, key);
    }

    Value running() const // he may have moved to the shared world
    {
        const Value own = player_.generals()[get("GenKey")];
        return own.isRecord() ? own : player_.realm().area(player_.pvpKey()).generalsOf(player_.uid())[get("GenKey")];
    }

    void requireEnded() const
    {
        if (!running().isRecord()) refuse("no transformation is running");
        if (rt::toInt64(get("GenEndTs")) > player_.now()) refuseAloud("refusal_stillChanging");
    }

    // Others than now. One of them he has twice, if there is any such, so that he does not bring both in vain.
    void drawOffer() const
    {
        const Value present = get("GenIdList").orElse(rt::array());
        const Value left = rt::array(), doubles = rt::array(), drawn = rt::array();
        for (const auto& [id, skill] :
             rules::transformationSettings(tables_)[rules::transformationPrefix(kind_) + "Skill"].entries())
        {
            if (present.indexOf(id) >= 0) continue;
            left.push(id);
            int count = 0;
            for (const rules::GeneralRecord general : player_.generals().items())
                count += general.isA(id.text());
            if (count > 1) doubles.push(id);
        }
        if (doubles.size()) drawn.push(left.removeAt(left.indexOf(doubles[rt::randomIndex(doubles.size())])));
        while (drawn.size() < rules::offeredGenerals && left.size())
            drawn.push(left.removeAt(rt::randomIndex(left.size())));
        set("GenIdList", drawn);
    }

    // That very piece, not another of its id.
    void useItem(const Value& accepted) const
    {
        const Value bag = player_.block(3).ensure("props"), item = bag[ask_["propKey"]];
        if (!accepted.isArray() || accepted.indexOf(item["id"]) < 0) refuseAloud("refusal_otherItem");
        item.set("num", rt::toInt(item["num"]) - 1);
        if (rt::toInt(item["num"]) <= 0) bag.erase(rules::keyOf(ask_["propKey"]));
    }

    void rollGains() const
    {
        const Value gains = rt::record();
        for (const char* key : attributes)
            gains.set(key, setting("leastGain") + rt::randomIndex(setting("mostGain") - setting("leastGain") + 1));
        set("Status", gains);
    }

    void end() const
    {
        for (const char* field : {"GenKey", "GenEndTs", "Status"})
            set(field, {});
    }

    Player& player_;
    const rules::Tables& tables_;
    const Value ask_;
    const int kind_;
};

// {type, kmType, ...}
void act(Player& player, const Value& ask)
{
    constexpr void (Hall::* byType[])()
        const = {&Hall::open, &Hall::offerAnew, &Hall::begin, &Hall::rollAnew, &Hall::complete, &Hall::raiseSkill};
    std::invoke(byType[choiceAmong(ask["type"], std::size(byType))], Hall(player, ask));
}

// For tests, {uid, id, with}: one more general, fully trained and at the top level, with further fields of his record.
// The king's id trains the king whom he has.
void veteran(Realm& realm, const Value& ask)
{
    Player player = realm.player(rt::toText(ask["uid"]));
    const auto& tables = realm.content().tables();
    const Key id = rules::keyOf(ask["id"]);
    const Key key = id == Key(rules::customKingId) ? player.main().king() : recruit(player, id);
    const Value general = player.generals()[key];
    general.set("exp", tables.settings("general")["genTotalExpArr"][topLevelOf(tables)]);
    for (const char* attribute : attributes)
        general.set(attribute, rules::bornLimit(rules::configOf(tables, general), attribute));
    for (const auto& [field, value] : ask["with"].entries())
        general.set(field, value);
}

} // namespace

extern const Feature transformations;
const Feature transformations{.name = "transformations",
                              .commands = {{game::NetCCmdType::DO_KUANGHUA_MOHUA_ACTION, &act}},
                              .verbs = {{"veteran", &veteran}}};

} // namespace server
