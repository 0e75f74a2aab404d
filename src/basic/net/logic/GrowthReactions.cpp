// What has become of a general: new ones, wine and pills, skills, posts, grades and equipment. Of a general, a skill or
// a piece that the client does not know, nothing is told.
#include "basic/language/Languages.h"
#include "basic/net/logic/Reactions.h"
#include "basic/shells/GeneralShell.h"
#include "basic/shells/RewardShell.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/prop/Prop.h"
#include "basic/usrdtsystem/skill/FightSkill.h"
#include "utils/sound/SoundManager.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

rt::Ref<General> generalOf(const Pushed& push, const Value& genKey)
{
    return UGenList::instance().getMyGeneral(push.requester, keyOf(genKey));
}

// --- Wine and pills. One result is {type, msg, gid, propId, num, rtnAddObj, needTl, isNoTiLi, periodIndex}.

struct Fare
{
    std::string_view id, name;
    int sparedPoints = 0; // of each, for those who drink the best wines for nothing
};
constexpr Fare wines[] = {
    {"prop1008", "一品酒"}, {"prop1009", "二品酒"}, {"prop1010", "三品酒", 1}, {"prop1011", "四品酒", 2}};
constexpr Fare drugs[] = {
    {"prop1012", "一品丹"}, {"prop1013", "二品丹"}, {"prop1014", "三品丹"}, {"prop1015", "四品丹"}};
constexpr std::string_view toasts[] = {"eatWine_hejiuchenggong", "eatWine_hejiuchenggong1", "eatWine_hejiuchenggong2",
                                       "eatWine_hejiuchenggong3"};
constexpr int citiesOfANovice = 20; // a player with more is told only of refusals
constexpr int awakenings = 3;

Fare fareOf(std::span<const Fare> fares, const Value& result)
{
    const auto found = std::ranges::find(fares, result["propId"].text(), &Fare::id);
    return found == fares.end() ? Fare{} : *found;
}

void addAttributes(Wording& text, const General& general, const Value& added)
{
    constexpr std::string_view trained[] = {"cmd", "frc", "iq", "agi", "hp"};
    std::string names, gains, both, totals, present, before;
    for (const auto& [key, amount] : added.entries()) {
        const std::string name = ConGenStatusBase::instance().getStatusName(key), gain = rt::textOf("+", amount);
        names += name;
        gains += gain;
        both += name + gain + " ";
        if (!std::ranges::count(trained, key.text())) continue;
        // Without what his equipment adds: the toast flies beside his plate, which shows this figure and its limit.
        const int now = rules::trainedValue(clientTables(), general.genObj(), key);
        totals += rt::textOf(name, ":", now);
        present += rt::toText(now);
        before += rt::toText(now - 1);
    }
    text.with("statusName", names).with("statusNum", gains).with("status", both);
    text.with("statusTotal", totals).with("statusCurTotalNum", present).with("statusPrevTotalNum", before);
}

// The general of whom there is something to tell, after the sound.
rt::Ref<General> hear(const Pushed& push, const Value& result, const char* sound)
{
    SoundManager::instance().PlaySound(rt::toInt(result["type"]) >= 0 ? sound : "sou_forbidden");
    return result["msg"].truthy() ? generalOf(push, result["gid"]) : nullptr;
}

void tell(const Pushed& push, const Value& result, const General& general, Wording text, const std::string& hint)
{
    const int num = rt::toInt(result["num"]);
    text.with("genPeriod", general.genPeriod().name()).with("genName", general.name()).with("genName", general.name());
    if (num > 0) text.with("num", num);
    if (result["rtnAddObj"].truthy()) addAttributes(text, general, result["rtnAddObj"]);
    if (num <= 0) return push.fly(text);
    if (UCityList::instance().getUsrCityNum() > citiesOfANovice) return;
    push.fly(result["isNoTiLi"] == 1 ? std::string(text) : hint);
}

Wording wineText(const Value& result)
{
    const Fare wine = fareOf(wines, result);
    const std::string key = rt::toText(result["msg"]);
    const bool isFree = wine.sparedPoints && std::ranges::count(toasts, key) &&
                        UVip::instance().getUsrVipKeyIndexVal("drinkDisLim") == 1;
    const std::string textKey = isFree ? key + "_2" : key;
    return Wording(textKey)
        .with("xdlDianShu", wine.sparedPoints * rt::toInt(result["num"]))
        .with("needTl", rt::toInt(result["needTl"]))
        .with("wineName", wine.name);
}

// --- Skills

std::optional<std::string> skillNameIn(const Value& value)
{
    if (!value["skillId"].truthy()) return {};
    const auto skill = rt::make<FightSkill>();
    skill->resetFightSkill(keyOf(value["skillId"]));
    return skill->skillCfg().isNothing() ? std::nullopt : std::optional(skill->name());
}

std::string amountOf(double number, bool isPercent)
{
    return isPercent ? rt::fixed(number, 2) + "%" : rt::textOf(rt::toInt(number));
}

} // namespace

// {gids}
void reactions::newGenerals(const Pushed& push)
{
    for (const Value key : push.value["gids"].items())
        push.open("RewardListBox", RewardShell::createParamForGeneral(rt::toText(key)));
}

// --- Wine and pills: {gids: [result]}

void reactions::wine(const Pushed& push)
{
    for (const Value result : push.value["gids"].items()) {
        const auto general = hear(push, result, "drink");
        if (!general) continue;
        const int points = GeneralShell::getWineTl(keyOf(result["propId"])) * rt::toInt(result["num"]);
        tell(push, result, *general, wineText(result), Wording("wine_xingdongli_tishi").with("num", points));
        const int period = rt::toInt(result["periodIndex"]);
        if (period >= 1 && period <= awakenings)
            push.showFilm(rt::textOf("gen_juexing_", period), "武将到了【" + general->genPeriod().name() + "】");
    }
}

void reactions::pills(const Pushed& push)
{
    for (const Value result : push.value["gids"].items())
        if (const auto general = hear(push, result, "Eatmedicine"))
            tell(push, result, *general, Wording(keyOf(result["msg"])).with("drugName", fareOf(drugs, result).name),
                 Wording("durg_xingdongli_tishi").with("num", 1));
}

// {msgArr: [{gid, msgl, rewardList}]}
void reactions::feast(const Pushed& push)
{
    const Value results = push.value["msgArr"];
    if (results.size() > 1) push.open("GenMsgListMod", GeneralShell::createGenMsgListParam(push.value, 1));
    if (results.size() == 1) push.fly(textOrEmpty(results[0]["msgl"]));
}

// --- Skills

// {skillId, type}
void reactions::skillActivated(const Pushed& push)
{
    const bool isSudden = push.value["type"] == 1;
    if (const auto name = skillNameIn(push.value))
        push.fly(Wording(isSudden ? "genSkillMsg_ActiveSucee1" : "genSkillMsg_ActiveSucee").with("skillName", *name));
}

// {costType, count, ybCost, vip}
void reactions::skillsRefreshed(const Pushed& push)
{
    constexpr int paid = 1, usualCount = 10;
    const Value& how = push.value;
    if (how.isNothing()) return;
    if (!(how["costType"] == paid)) return push.fly(Wording("genSkillMsg_refreshSucee0"));
    if (how["count"] == usualCount) return push.fly(Wording("genSkillMsg_refreshSucee1"));
    push.fly(Wording("genSkillMsg_refreshSucee200")
                 .with("num0", rt::toInt(how["ybCost"]))
                 .with("num1", rt::toInt(how["vip"])));
}

// {skillId, skillLevel}
void reactions::skillRaised(const Pushed& push)
{
    const auto name = skillNameIn(push.value);
    if (!name) return;
    const std::string text = Wording("genSkillMsg_skillLevelUp")
                                 .with("skillName", *name)
                                 .with("skillLevel", rt::toInt(push.value["skillLevel"]));
    push.fly(text);
    push.showFilm("upLevel_jineng", text);
}

void reactions::skillsChosen(const Pushed& push) { push.fly("本组技能作为出战技能"); }

// --- Posts, grades and equipment

// {gid}
void reactions::postGiven(const Pushed& push)
{
    constexpr int ordinaryLimit = 400;
    const auto general = generalOf(push, push.value["gid"]);
    if (!general) return;
    const int limit = general->hpTopLmt();
    const std::string post = Languages::getLanguage(
        "generalPstMsg", rt::record({{"genName", general->name()}, {"genPstName", general->govPst().name()}}));
    const std::string most =
        Wording("generalPstBlood")
            .with("num", rt::textOf(limit > ordinaryLimit ? "<#0xea4c08>" : "<#0xfcbd1d>", limit, "</#>"));
    const std::string present = Wording("generalPstCurBlood").with("num", general->hp());
    push.showFilm("gen_fengguan", post + "\n" + most + "\n" + present);
}

// {gid}
void reactions::gradeRaised(const Pushed& push)
{
    if (push.value["gid"].truthy())
        push.open("RewardListBox", RewardShell::createParamForUpGrade("gen_grade_up_new", push.value));
}

// {genKey, cellKey}
void reactions::equipmentRaised(const Pushed& push)
{
    const auto general = generalOf(push, push.value["genKey"]);
    const auto piece = general ? general->genEquList().getCellEquip(keyOf(push.value["cellKey"])) : nullptr;
    if (!piece) return;
    const auto before = EquStatus::getStatusVec(*piece, piece->lv() - 1),
               after = EquStatus::getStatusVec(*piece, piece->lv());
    const Value names = rt::array(), amounts = rt::array(), gains = rt::array(), raised = rt::array();
    for (std::size_t i = 0; i < std::min(before.size(), after.size()); ++i) {
        const auto& [name, num, isPercent] = before[i];
        names.push(name);
        amounts.push(amountOf(num, isPercent));
        gains.push(amountOf(after[i].num - num, isPercent));
        if (gains[int(i)] != "0") raised.push(rt::textOf(name, "+", gains[int(i)]));
    }
    push.fly(Wording("equipLevelUpMsg")
                 .with("propName", piece->name())
                 .with("statusName", names.join(","))
                 .with("statusPrev", amounts.join(","))
                 .with("statusAdd", gains.join(","))
                 .with("statusRaised", raised.join(" ")));
}

} // namespace game
