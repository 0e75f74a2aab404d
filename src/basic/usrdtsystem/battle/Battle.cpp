/*
 * Joins the entries of a battle with the player's generals at home into views for its screen.
 * Battle holds the record and hands its "gens" to BattleGenList, which makes a view when somebody
 * first asks for it and keeps it until the entry is gone. A view has a record of its own, so
 * bind() must run again when the entry or the general at home has changed; reset() and
 * refreshAttGensHp() do that.
 */
#include "basic/usrdtsystem/battle/Battle.h"

#include "basic/usrdtsystem/UBattle.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/gcondt/ConBiographyBase.h"
#include "basic/usrdtsystem/rules/records/GeneralRecord.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

// --- Its generals

BattleGenList::BattleGenList() = default;
BattleGenList::~BattleGenList() = default;

void BattleGenList::reset(const Key& batId, const Value& gens)
{
    batId_ = batId;
    gens_ = gens;
    // Those who left go first, as bind() would find no entry for them. With empty gens, as from
    // Battle::disposeFun(), all views go.
    std::erase_if(views_, [&](const auto& view) { return !gens_[view.first].isRecord(); });
    for (const auto& [genKey, view] : views_)
        bind(*view, genKey);
}

rt::Ref<General> BattleGenList::getGeneral(const Key& genKey)
{
    // Tested before views_[genKey], which would make an empty slot for a stranger.
    if (!gens_[genKey].isRecord()) return {};
    auto& view = views_[genKey];
    if (!view) {
        view = General::getObject(Battle::NAME);
        bind(*view, genKey);
    }
    return view;
}

void BattleGenList::refreshAttGensHp()
{
    for (const auto& [genKey, view] : views_)
        if (view->masterId() == UserData::uid()) bind(*view, genKey);
}

// What the battle says of him, laid over what he is at home.
void BattleGenList::bind(General& view, const Key& genKey) const
{
    const Value entry = gens_[genKey];
    const std::string owner = rules::textOrEmpty(entry["masterId"]);
    const auto atHome = owner == UserData::uid() ? UGenList::instance().getMyGeneral(Battle::NAME, genKey) : nullptr;
    // Copied, since the loop below writes the battle's fields over it and the record at home must
    // stay as it is.
    const Value record = atHome ? rt::deepCopy(atHome->genObj()) : rt::record();
    for (const auto& [field, value] : entry.entries())
        record.set(field, value);
    view.resetGeneral({}, record, genKey, {}, owner);
}

void BattleGenList::sortGenArr(std::vector<rt::Ref<General>>& generals)
{
    // false sorts before true and the power is negated: a lord of 300 gives (false, -300) and
    // precedes a general of 900 with (true, -900). The key settles ties.
    std::ranges::sort(generals, {}, [](const rt::Ref<General>& general) {
        return std::tuple(!general->kingSign(), -general->getFightPower(), general->genKey().text());
    });
}

rt::Ref<General> BattleGenList::getBatMainGeneral()
{
    const auto own = leadersOf(UserData::uid());
    const Key chiefId = rules::keyOf(ConBiographyBase::instance().getBattleFixedGen(batId_)[0]);
    const auto chief = std::ranges::find(own, chiefId, [](const auto& general) { return general->id(); });
    // The prescribed chief stands only while none of the player's leaders is marked isMain; a
    // marked one has been put in front by leadersOf() and wins.
    if (chief != own.end() && !own.front()->genObj()["isMain"].truthy()) return *chief;
    return own.empty() ? nullptr : own.front();
}

rt::Ref<General> BattleGenList::getDefChiefGeneral()
{
    const auto enemies = leadersOf(UBattle::ENEMY);
    return enemies.empty() ? nullptr : enemies.front();
}

std::vector<rt::Ref<General>> BattleGenList::leadersOf(std::string_view masterId)
{
    std::vector<rt::Ref<General>> leaders;
    for (const auto& [genKey, entry] : gens_.entries())
        if (entry["masterId"] == masterId && !rules::GeneralRecord(entry).isAssistant())
            leaders.push_back(getGeneral(genKey));
    sortGenArr(leaders);
    // Stable, so that behind the marked ones the order of sortGenArr() still holds.
    std::ranges::stable_partition(leaders, [](const auto& general) { return general->genObj()["isMain"].truthy(); });
    return leaders;
}

// --- The battle

void Battle::resetBattle(const Key& batId, const Value& batObj)
{
    id_ = batId;
    record_ = batObj.orElse(nullptr);
    generals_.reset(id_, record_["gens"]);
    init();
}

void Battle::disposeFun()
{
    record_ = nullptr;
    generals_.reset(id_, {});
    PooledView::disposeFun();
}

std::string Battle::name() const
{
    return rules::textOrEmpty(UBattle::instance().getBattleCfg(rt::toInt(record_["batType"]), id_)["name"]);
}

bool Battle::isBatRunning() const { return record_["state"] == int(UBattle::RUNNING); }

} // namespace game
