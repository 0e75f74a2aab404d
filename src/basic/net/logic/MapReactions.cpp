// What has happened on the map: marches, taxes, the shared world, captured cities and rewards.
#include "basic/GameShell.h"
#include "basic/language/Languages.h"
#include "basic/language/TalkText.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/net/logic/Reactions.h"
#include "basic/shells/FightShell.h"
#include "basic/shells/GeneralShell.h"
#include "basic/shells/MapShell.h"
#include "basic/shells/RewardShell.h"
#include "basic/usrdtsystem/CityPowRecommendManager.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "utils/DelayCall.h"
#include "utils/Notice.h"
#include "utils/sound/SoundManager.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr auto NAME = "MapReactions";

Key keyIn(const Value& record, const char* field) { return keyOf(record[field]); }

rt::Ref<General> ownGeneral(const Key& area, const Key& genKey)
{
    return UGenList::instance().getGeneral(NAME, area, UserData::uid(), genKey);
}

// --- Marches: {gid, id, area, beginCity, endCity, ok}

// One who is no longer the player's speaks as any of his kind would, and one whom the tables do not know as any
// soldier.
Value speakerOf(const Value& march)
{
    auto general = UGenList::instance().getMyGeneral(NAME, keyIn(march, "gid"));
    if (!general) general = General::ofId(keyIn(march, "id"));
    if (!general) return rt::record({{"sex", General::SEX_MALE}, {"roleType", General::ROLETYPE_GENERAL}});
    const Value speaker = rt::record({{"id", general->id()}, {"name", general->name()}});
    for (const auto& [field, value] : general->genCfg().entries())
        if (!speaker.has(field)) speaker.set(field, value);
    return speaker;
}

std::string lineOf(const Value& march)
{
    const auto city = [&](const char* field) {
        return UCityList::instance().getCity(keyIn(march, "area"), keyIn(march, field));
    };
    const Key module = march["ok"].truthy() ? "genMoveCom" : "genMoveFail";
    return TalkText::getLanguage(module, "0", speakerOf(march), {city("beginCity"), city("endCity")});
}

MapShell::MiniMsg boxOf(const Value& march)
{
    const std::string text = rt::toText(march["msg"]);
    const auto general = ownGeneral(keyIn(march, "area"), keyIn(march, "gid"));
    if (!general) return {text, keyIn(march, "id")};
    return {text, general->id(), general->area(), general->genKey(), general->cityKey()};
}

// --- Taxes

struct Income
{
    int type;
    const char *id, *field;
    bool flies; // with whatever came before it from the same city
};
constexpr Income incomes[] = {{GRwdCost::TYPE_WEALTH, GRwdCost::ID_FOOD, "food", false},
                              {GRwdCost::TYPE_WEALTH, GRwdCost::ID_GAME_MONEY, "gameMoney", true},
                              {GRwdCost::TYPE_PROP, "prop1000", "wuhun", true}};

void tellIncome(const Pushed& push, const std::string& text)
{
    push.fly(text);
    SoundManager::instance().PlaySound("food");
    SoundManager::instance().PlaySound("sou_Copper");
}

// --- The shared world

enum SharedNews
{
    LEFT = 0,
    ENTERED = 1,
    CITY_CHANGED = 5,
    SEAT_MOVED = 6,
    WAR_LOG = 102
};

// In so many frames, one after the other, until the work says that it is done, or the player has left.
void tryInFrames(int first, int count, std::function<bool(bool isLast)> work)
{
    const auto left = std::make_shared<int>(count);
    const auto attempt = [work, left](const rt::Arguments&) {
        if (*left > 0 && (!UCityList::instance().running() || work(--*left == 0))) *left = 0;
        return Value();
    };
    DelayCall::addFrameEvtFun(NAME, rt::handler(&UCityList::instance(), attempt), count, first);
}

// The record of the first general may come a little later than the word of his arrival.
void announceArrival(const Value& genKeys, const Key& requester)
{
    constexpr int retries = 3;
    const auto announce = [=](bool isLast) {
        const auto general = ownGeneral(UserData::pvpKey(), keyOf(genKeys[0]));
        const auto city = general ? UCityList::instance().getCity(UserData::pvpKey(), general->cityKey()) : nullptr;
        if (!city && !isLast) return false;
        Wording text("gen_changearea_in");
        text.with("num", genKeys.size());
        if (city) text.with("city", city->name());
        Pushed{{}, genKeys, requester}.showFilm("gen_changearea", text);
        return true;
    };
    if (!announce(false)) tryInFrames(1, retries, announce);
}

void showGain(const Value& gained, const Key& requester)
{
    reactions::afterFight([=] {
        GameShell::addFlyMsg(Languages::getLanguage("reward_get_genHuodejiangli") +
                                 ConRwdListBase::instance().getStrByArr(gained),
                             requester);
        RewardShell::playSmallRwd(gained, RewardShell::FROM_MIDDLE);
    });
}

} // namespace

void reactions::afterFight(const std::function<void()>& tell)
{
    const auto work = [tell](const rt::Arguments&) {
        tell();
        return Value();
    };
    FightShell::whenFightIsLeft(rt::handler(&UCityList::instance(), work));
}

// {msgArr}
void reactions::marched(const Pushed& push)
{
    const Value marches = push.value["msgArr"];
    for (const Value march : marches.items())
        march.set("msg", lineOf(march));
    if (marches.size() > 1) push.open("GenMsgListMod", GeneralShell::createGenMsgListParam(push.value, 0));
    if (marches.size() == 1) MapShell::showMiniMsg(boxOf(marches[0]));
}

// {citys: [{cityId, food, gameMoney, wuhun}]}
void reactions::taxes(const Pushed& push)
{
    const Value cities = push.value["citys"];
    std::map<std::string_view, std::int64_t> sums;
    for (const Value city : cities.items()) {
        const Value flying = rt::array();
        for (const auto& [type, id, field, flies] : incomes) {
            const int num = rt::toInt(city[field]);
            if (!num) continue;
            sums[field] += num;
            flying.push(rt::record({{"type", type}, {"id", id}, {"num", num}, {"cityId", city["cityId"]}}));
            if (flies) RewardShell::playSmallRwd(flying, RewardShell::FROM_CITY);
        }
    }
    if (sums["food"] || sums["gameMoney"])
        tellIncome(push, Wording("tax_get_info")
                             .with("num", cities.size())
                             .with("gameMoney", sums["gameMoney"])
                             .with("food", sums["food"]));
    if (sums["wuhun"])
        tellIncome(push, Wording("tax_pvp_get_info").with("num", cities.size()).with("wuhun", sums["wuhun"]));
}

// {type} with gidArr, cityId or msgArr
void reactions::sharedWorld(const Pushed& push)
{
    const auto is = [&](SharedNews news) { return push.value["type"] == int(news); };
    const Value generals = push.value["gidArr"], city = push.value["cityId"], log = push.value["msgArr"];
    if (generals.truthy() && is(LEFT))
        push.showFilm("gen_changearea", Wording("gen_changearea_out").with("num", generals.size()));
    if (generals.truthy() && is(ENTERED)) announceArrival(generals, push.requester);
    if (city.truthy() && (is(CITY_CHANGED) || is(SEAT_MOVED))) {
        MapShell::updateCitySpr();
        tryInFrames(2, 1, [=](bool) {
            MapShell::setCameraMainCity(keyOf(city));
            return true;
        });
    }
    if (log.truthy() && is(WAR_LOG)) Notice::dispatchEvent(Logic110Editor::LOGEVENT, log);
}

// {cityId, area, tongyitianxia}
void reactions::cityTaken(const Pushed& push)
{
    const Value& news = push.value;
    if (!news["cityId"].truthy()) return;
    if (!news["area"].truthy()) news.set("area", UserData::pveKey());
    const Key area = keyIn(news, "area"), cityKey = keyIn(news, "cityId");
    const std::string text = Wording("city_get_info").with("name", UCityList::instance().getCityName(area, cityKey));
    FightShell::addBackMapDo(rt::record({{"str", text}, {"type", "city_get"}, {"area", area}, {"cityKey", cityKey}}));
    if (area != UserData::pveKey()) return;
    if (news["tongyitianxia"] == 1) FightShell::addBackMapDo(rt::record({{"type", "tianxia_get"}}));
    GameShell::talkingDataUpdate();
}

void reactions::cityPowers(const Pushed& push)
{
    if (push.value["type"] == int(DoCityAction::CITY_POW_RECOMMEND))
        CityPowRecommendManager::instance().setup(push.value["allCityPows"]);
}

// {objArr: [{fly, rwdArr, missId or mailId}]}
void reactions::rewards(const Pushed& push)
{
    for (const Value result : push.value["objArr"].items()) {
        Notice::dispatchEvent(Logic208Editor::EVENT, result);
        const Value gained = result["rwdArr"];
        if (result["fly"].truthy() && gained.size()) showGain(gained, push.requester);
    }
}

} // namespace game
