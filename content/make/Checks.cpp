#include "content/make/Checks.h"

#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "basic/usrdtsystem/BINOBJ/BINroleAttribute.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

constexpr std::size_t longestText = 65535; // bytes in the client's own store

void check(const std::string& place, const rt::Value& value)
{
    if (value.isText()) {
        const auto stored = rt::encode(value.text(), rt::Charset::gbk);
        if (stored.size() > longestText) throw rt::Error(place + " is too long a text");
        if (rt::decode(stored, rt::Charset::gbk) != value.text())
            throw rt::Error(place + " has signs that the client's store lacks");
    }
    if (value.isArray()) {
        for (int i = 0; i < value.size(); ++i) {
            // In a change list an empty place means "as before", so no array may hold one.
            if (value[i].isNothing()) throw rt::Error(place + " has an empty place at " + std::to_string(i));
            check(place + "." + std::to_string(i), value[i]);
        }
    }
    if (value.isRecord()) {
        for (const auto& [key, member] : value.entries())
            check(place + "." + key.text(), member);
    }
}

// --- Who names what. A star stands for every member, "#" for their keys; texts with a sign that no id has are none.

struct Naming
{
    const char *place, *table;
};
constexpr Naming namings[] = {
    {"cityData.*.id", "cityCon"},
    {"cityCon.*.pathTo.*", "cityData"},
    {"genData.*.cityId", "cityData"},
    {"pvpCityData.*.id", "pvpCityCon"},
    {"pvpCityCon.*.pathTo.*", "pvpCityData"},
    {"pvpCityCon.*.prizes.*", "consumeCon"},
    {"pvpCityData_new.*.id", "pvpCityCon_new"},
    {"pvpCityCon_new.*.pathTo.*", "pvpCityData_new"},
    {"basicPub.pvp.startFightCity.*", "pvpCityData"},
    {"basicPub.pvp.startFightCity1.*", "pvpCityData_new"},
    {"basicPub.pvp.seats.*.*", "pvpCityData"},
    {"basicPub.pvp.jiechu", "consumeCon"},
    {"worldTrade.#", "cityData"},
    {"cityMasterTalk.#", "cityData"},
    {"basicPub.city.usrMainCityKey", "cityData"},
    {"basicPub.city.attackList.*", "cityData"},

    {"genData.*.id", "genCon"},
    {"genData.*.*.id", "propCon"},
    {"marryInfo.#", "genCon"},
    {"marryInfo.*.*.*", "genCon"},
    {"noMarryInfo.#", "genCon"},
    {"noMarryInfo.*.*.*", "genCon"},
    {"marryOnly.#", "genCon"},
    {"marryOnly.*.*.*", "genCon"},
    {"desEquInfo.#", "genCon"},
    {"roleAttribute.*.id", "genCon"},
    {"storyConfigMerge.*.genIcon", "genCon"},
    {"genCon.*.skillLmtList.*.*", "fightSkill"},
    {"roleAttribute.*.skillList.*.id", "fightSkill"},
    {"roleAttribute.*.skillListB.*.id", "fightSkill"},
    {"activefight.*.enemy0.member.*.id", "roleAttribute"},
    {"activefight.*.city", "cityData or pvpCityData"},

    {"compose.#", "propCon"},
    {"compose.*.inPuts.*.id", "propCon"},
    {"equDrawingCmp.#", "propCon"},
    {"equDrawingCmp.*.inPuts.*.id", "propCon"},
    {"materialQltUp.#", "propCon"},
    {"materialQltUp.*.inPuts.*.id", "propCon"},
    {"decompose.*.outPuts.*.id", "propCon"},
    {"desEquInfo.*.*.equId", "propCon"},
    {"roleAttribute.*.mainWpnPropId", "propCon"},
    {"roleAttribute.*.extWpnPropId", "propCon"},
    {"basicPub.prop.mainWpnDefEquArr.*", "propCon"},
    {"basicPub.genPiece.superPiecePropIdArr.*", "propCon"},
    {"basicPub.verifying.illegalProps.*", "propCon"},
    {"basicPub.atvList.Hecheng.equDrawingCmp.*.drawings.*", "equDrawingCmp"},
    {"basicPub.atvList.Hecheng.equipCompose.*.*.mapIds.*", "compose"},

    {"basicPub.*.upLvCostArr.*", "consumeCon"},
    {"basicPub.setGovPstLvCostArr.*", "consumeCon"},
    {"basicPub.vip.vipFreeRwd.*", "consumeCon"},
    {"basicPub.biography.rwd.*", "consumeCon"},
    {"equDrawingCmp.*.outPutRwdId", "consumeCon"},
    {"synCfg.*.inPackId", "consumeCon"},
    {"synCfg.*.outPackId", "consumeCon"},
    {"propCon.*.useRwdId", "consumeCon"},
    {"atvRwd.*.*.rwdId.*", "consumeCon"},
    {"storyConfigMerge.*.rewardId", "consumeCon"},
    {"storyConfigMerge.*.costId", "consumeCon"},

    {"chapterMiss.*.*.rwdId", "consumeCon"},
    {"chapterMiss.*.*.missList.*.missKeys.*", "storyConfigMerge"},
    {"missStoryId.#", "storyConfigMerge"},
    {"IMSCfg.#", "storyConfigMerge"},
    {"IMSCfg.*.key", "analyticsType"},
};

// Whatever a record {type, id} or {type, goodId} may be.
const char* tableOf(int type)
{
    switch (type) {
    case game::GRwdCost::TYPE_PROP: return "propCon";
    case game::GRwdCost::TYPE_GEN_PIECE:
    case game::GRwdCost::TYPE_GENERAL: return "genCon";
    default: return nullptr;
    }
}

class Names
{
public:
    explicit Names(const std::map<std::string, rt::Value>& tables) : tables_(tables)
    {
        const auto merges = tables.find("mergeConfig");
        if (merges == tables.end()) return;
        for (const auto& [name, merge] : merges->second.entries()) {
            const auto whole = rt::record();
            for (const auto& part : merge["mergeList"].items())
                for (const auto& [key, row] : need(std::string(part.text())).entries()) {
                    if (whole.has(key)) throw rt::Error(name.text() + " has two rows " + key.text());
                    whole.set(key, row);
                }
            tables_[name.text()] = whole;
        }
    }

    const rt::Value& need(const std::string& table) const
    {
        const auto found = tables_.find(table);
        if (found == tables_.end()) throw rt::Error("there is no table " + table);
        return found->second;
    }
    rt::Value get(const std::string& table) const
    {
        const auto found = tables_.find(table);
        return found == tables_.end() ? rt::Value() : found->second;
    }

    void check(const Naming& naming) const
    {
        const auto steps = rt::split(naming.place, ".");
        if (get(naming.table).isRecord()) walk(get(steps[0]), steps, 1, naming);
    }

    // Of rewards, costs and goods.
    void checkThings(const rt::Value& tree, const std::string& place) const
    {
        const char* table = tableOf(int(tree["type"].number()));
        const rt::Value id = tree["goodId"].orElse(tree["id"]);
        if (table && tree["type"].isNumber() && !need(table).has(id.text()))
            throw rt::Error(place + " names " + std::string(id.text()) + ", which is not in " + table);
        for (const auto& child : tree["package"].isArray() ? tree["package"].items() : tree.items())
            checkThings(child, place);
    }

private:
    void walk(const rt::Value& at, const std::vector<std::string>& steps, std::size_t step, const Naming& naming) const
    {
        if (at == "" && steps.back() == "*" && steps.size() > 2 && steps[2] == "skillLmtList") return; // an empty slot
        if (step == steps.size()) return found(at, naming);
        if (steps[step] == "#") {
            for (const auto& [key, ignored] : at.entries())
                found(key, naming);
        } else if (steps[step] == "*") {
            for (const auto& child : at.items())
                walk(child, steps, step + 1, naming);
        } else {
            walk(at[steps[step]], steps, step + 1, naming);
        }
    }

    void found(const rt::Value& id, const Naming& naming) const
    {
        if (!id.isText() || id == "" || id.text().find_first_of("@/") != std::string_view::npos) return;
        const auto holdsIt = [&](const std::string& table) { return need(table).has(id.text()); };
        if (std::ranges::none_of(rt::split(naming.table, " or "), holdsIt))
            throw rt::Error(std::string(naming.place) + " names " + std::string(id.text()) + ", which is not in " +
                            naming.table);
    }

    std::map<std::string, rt::Value> tables_;
};

void checkFits(const rt::Value& records, std::span<const game::BinField> fields)
{
    game::kivObj store(fields);
    for (const auto& [id, record] : records.entries()) {
        try {
            store.addNode(id, record);
        } catch (const rt::Error& error) {
            throw rt::Error(id.text() + ": " + error.text());
        }
    }
}

} // namespace

void checkTogether(const std::map<std::string, rt::Value>& tables)
{
    const Names names(tables);
    for (const auto& naming : namings)
        names.check(naming);
    for (const auto* table : {"consumeCon", "goodCon"})
        for (const auto& [id, row] : names.get(table).entries())
            names.checkThings(row, std::string(table) + "." + id.text());
    checkFits(names.get("genCon"), game::BINgenCon::fields);
    checkFits(names.get("roleAttribute"), game::BINroleAttribute::fields);
    for (const auto& [id, general] : names.get("genCon").entries())
        if (general["name"].orElse("") == "" &&
            rt::unitCount(general["xing"].text()) + rt::unitCount(general["ming"].text()) > 4)
            throw rt::Error("genCon." + id.text() + " has a name of more than four characters");
}

void checkTable(std::string_view name, const rt::Value& table) { check(std::string(name), table); }

} // namespace content
