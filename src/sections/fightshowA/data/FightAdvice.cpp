// What a lord who is neither quite new nor well on his way is told about his generals, in a fight and after it.
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "runtime/value/Random.h"
#include "sections/fightshowA/data/FightData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr const char* fightTipStoryArr0[] = {"fightTipStory0", "fightTipStory1", "fightTipStory2"}; // poor horses
constexpr const char* fightTipStoryArr1[] = {"fightTipStory3", "fightTipStory4", "fightTipStory5"}; // poor arms
constexpr const char* fightTipStoryArr2[] = {"fightTipStory6"};                                     // no volley
constexpr const char* fightTipStoryArr3[] = {"fightTipStory7"};                                     // a weak one
constexpr auto volley = "sk11034";
constexpr int goodPieceLevel = 4, goodSkillLevel = 5;

std::vector<std::pair<Key, rt::Ref<General>>> generals;
bool isGetGen = false;

bool needsAdvice()
{
    if (FightData::nowArea() != UserData::pveKey()) return false;
    const int cities = UCityList::instance().getCityNum(FightData::nowArea(), UserData::uid());
    return cities > 7 && cities < 20;
}

bool isGood(const rt::Ref<Prop>& piece) { return piece && (piece->lv() >= goodPieceLevel || piece->equLv().isTopLv()); }

int volleyLevel(General& general)
{
    const Value chosen = general.genSkillList().sltSkillIdList();
    return chosen.isArray() && chosen.indexOf(volley) >= 0 ? general.genSkillList().getSkill(volley)->lv() : 0;
}

std::span<const char* const> adviceAfterDefeat()
{
    bool hasPoorHorse = false, hasPoorArms = false;
    int bestVolley = 0;
    for (const auto& [key, general] : generals) {
        auto& worn = general->genEquList();
        hasPoorHorse |= !isGood(worn.horse());
        hasPoorArms |= !isGood(worn.mainWpn()) || !isGood(worn.extWpn()) || !isGood(worn.cloth());
        bestVolley = std::max(bestVolley, volleyLevel(*general));
    }
    if (hasPoorHorse) return fightTipStoryArr0;
    if (hasPoorArms) return fightTipStoryArr1;
    if (bestVolley == 0) return fightTipStoryArr2;
    if (bestVolley < goodSkillLevel) return fightTipStoryArr3;
    return {};
}

Value missTip(const Key& text, int self) { return rt::record({{"tip", say(text)}, {"self", self}}); }

} // namespace

void FightData::borrowGenerals()
{
    if (std::exchange(isGetGen, true) || myTeamObj_.uid() != UserData::uid() || !needsAdvice()) return;
    for (const rules::FighterRecord role : myTeamObj_.members().items()) {
        const Key key = role.general();
        if (const auto general = UGenList::instance().getGeneral(NAME, nowArea_, UserData::uid(), key))
            generals.emplace_back(key, general);
    }
}

void FightData::giveGeneralsBack()
{
    isGetGen = false;
    for (const auto& [key, general] : std::exchange(generals, {}))
        UGenList::instance().disposeGeneral(NAME, general);
}

Value FightData::showGenMissTip(const Key& genKey)
{
    const auto found = std::ranges::find(generals, genKey, [](const auto& entry) { return entry.first; });
    if (found == generals.end()) return nullptr;
    const auto horse = found->second->genEquList().horse();
    if (isGood(horse)) return nullptr;
    if (!horse) return missTip("fightMissTip_enemy0", 0);
    if (horse->lv() == 0) return missTip("fightMissTip_self1", 1);
    return rt::random() > 0.5 ? missTip("fightMissTip_enemy1", 0) : missTip("fightMissTip_self0", 1);
}

std::string FightData::showStoryId()
{
    if (fightData().isNothing() || !isOver() || isGiveUpFlag_) return {};
    if (!isWin() && !generals.empty() && needsAdvice())
        if (const auto stories = adviceAfterDefeat(); !stories.empty())
            return stories[std::size_t(rt::randomIndex(int(stories.size())))];
    if (!(fightData()["fightType"] == "Story")) return {};
    for (const Value step : ConAtiveFightBase::instance().getOneFightCfg(storyId())["action"].items()) {
        const Value story = step["param"][isWin() ? "winStoryId" : "failStoryId"];
        if (step["aType"] == "fight" && story.truthy()) return rt::toText(story);
    }
    return {};
}

} // namespace game
