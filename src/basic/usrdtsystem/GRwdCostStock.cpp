// Lists of rewards and costs against what the player has, and how their records are shown.
#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/GRwdCostMsg.h"
#include "basic/usrdtsystem/UGenPieceList.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/gcondt/ConGoodBase.h"
#include "basic/usrdtsystem/gcondt/ConLanguageBase.h"
#include "basic/usrdtsystem/rules/records/ThingRecord.h"

namespace game {

using rt::Value;

namespace {

UMoneyFoodEtc& purse() { return UMoneyFoodEtc::instance(); }

// How one kind of wealth is read, changed and pictured. A new kind needs a row in the table below;
// without one its stock counts as 0 and changes to it are reported as illegal.
struct Wealth
{
    std::string_view id;
    int (*stock)();
    int (*change)(int offset, int logic);
    std::string (*icon)();
};
// The lambdas capture nothing, so they convert to plain function pointers and the table can be
// constexpr. The recharged part reads the same stock as the whole of the gold, but is changed
// through its own method and has no icon.
constexpr Wealth wealths[] = {
    {GRwdCost::ID_GAME_MONEY, [] { return purse().getGameMoney(); },
     [](int offset, int logic) { return purse().changeGameMoney(offset, logic); },
     [] { return ConGoodBase::instance().getGoodIconUrl("s2001"); }},
    {GRwdCost::ID_USER_MONEY, [] { return purse().getUserMoney(); },
     [](int offset, int logic) { return purse().changeUserMoney(offset, logic); },
     [] { return LocalResPath::getPayIconPath("pay02"); }},
    {GRwdCost::ID_USER_MONEY_REAL, [] { return purse().getUserMoney(); },
     [](int offset, int logic) { return purse().changeUserMoneyReal(offset, logic); }, [] { return std::string(); }},
    {GRwdCost::ID_FOOD, [] { return purse().getFood(); },
     [](int offset, int logic) { return purse().changeFood(offset, logic); },
     [] { return ConGoodBase::instance().getGoodIconUrl("s1001"); }},
    {GRwdCost::ID_VIPINTERGRAL, [] { return UVip::instance().getUsrVipIntegral(); },
     [](int offset, int) { return UVip::instance().changeUsrVipIntegral(offset); },
     [] { return LocalResPath::getMoneyIconPath("vipIntegral"); }},
};

// Null for an id without a row, which callers must test for. Otherwise the pointer leads into the
// constant table and stays valid.
const Wealth* wealthOf(std::string_view id)
{
    const auto found = std::ranges::find(wealths, id, &Wealth::id);
    return found == std::end(wealths) ? nullptr : found;
}

// The 0 tells changeUserWealth that nothing changed, so the faulty record is logged and left out
// of the result while the rest are still applied.
int reportIllegal(int logic, const std::string& what)
{
    UsrDtSystem::instance().reportErrorLog(logic, "takeCost inlegal !!!", what);
    return 0;
}

// Sends one record to the owner of that kind of thing. The amount is signed, below 0 for taking
// away, and the return value is what the caller lists as changed.
int apply(const rules::ThingRecord& thing, int amount, int logic)
{
    const std::string id = thing.id();
    switch (thing.type()) {
    case GRwdCost::TYPE_PROP: return UPropList::instance().changePropNum(id, amount, thing.extras());
    case GRwdCost::TYPE_GEN_PIECE: return UGenPieceList::instance().changeGenPieceNum(id, amount, logic);
    // The full amount is returned although nothing is changed here, so generals still appear in
    // the list of changes.
    case GRwdCost::TYPE_GENERAL: return amount; // only the server makes generals
    case GRwdCost::TYPE_WEALTH:
        return wealthOf(id) ? wealthOf(id)->change(amount, logic) : reportIllegal(logic, "id = " + id);
    default: return reportIllegal(logic, "type = " + UsrDtSystem::getDtEncode(thing["type"]));
    }
}

} // namespace

// --- Testing

int GRwdCost::getStockNum(int type, const std::string& id)
{
    if (type == TYPE_PROP) return UPropList::instance().getPropNum(id);
    if (type == TYPE_GEN_PIECE) return UGenPieceList::instance().getGenPieceNum(id);
    // Generals and unknown types or kinds of wealth count as 0 in stock.
    return type == TYPE_WEALTH && wealthOf(id) ? wealthOf(id)->stock() : 0;
}

bool GRwdCost::isListLegal(const rt::Value& list)
{
    for (const auto& record : list.items())
        for (const char* field : {"type", "id", "num"})
            if (record[field].isUndefined()) return false;
    // The loop finds no fault in an empty array, so emptiness is tested here.
    return list.isArray() && list.size() > 0;
}

bool GRwdCost::isEnough(const Value& record)
{
    // Looks at this record alone. With 5 in stock, two records of 3 for the same item each pass
    // here, while getLackIfNotEnough adds them to 6 and finds a lack.
    const rules::ThingRecord thing = record;
    return getStockNum(thing.type(), thing.id()) >= thing.num();
}

std::optional<std::vector<GRwdCost::Lack>> GRwdCost::getLackIfNotEnough(const Value& costArr)
{
    // Needs are added up by type and id before they are compared with the stock. No value means
    // the list can't be judged as a cost; an empty vector means that everything is there. Callers
    // must keep the two apart.
    std::vector<Lack> needs;
    for (const rules::ThingRecord thing : costArr.items()) {
        const int type = thing.type(), num = rules::saturated(rt::toNumber(thing["num"]));
        const std::string id = thing.id();
        // One such record ends the test for the whole list, whatever was gathered before it.
        if (num < 0 || (type != TYPE_PROP && type != TYPE_GEN_PIECE && type != TYPE_WEALTH) || id == ID_USER_MONEY_REAL)
            return {};
        // Extras are not compared, so items that differ in them alone are counted as one need
        // against one stock.
        const auto same =
            std::ranges::find_if(needs, [&](const Lack& need) { return need.type == type && need.id == id; });
        if (same == needs.end())
            needs.push_back({type, id, num, getStockNum(type, id)});
        else
            same->needNum += num;
    }
    // Of needs 3 and 4 for one item with 5 in stock, one entry remains with needNum 7 and stockNum
    // 5. Needs that are covered drop out.
    std::erase_if(needs, [](const Lack& need) { return need.stockNum >= need.needNum; });
    return needs;
}

bool GRwdCost::isUsrWealthEnough(const Value& costArr, bool msgIfNot)
{
    const auto lacks = getLackIfNotEnough(costArr);
    // An empty vector may be passed on too, as reportWealthLackMsg returns at once for it.
    if (lacks && msgIfNot) GRwdCostMsg::instance().reportWealthLackMsg(*lacks);
    // An empty cost list gives an empty vector and so is enough.
    return lacks && lacks->empty();
}

// --- Applying

Value GRwdCost::changeUserWealth(const Value& propArr, bool isAdd, int logicIndex)
{
    const Value changes = getEmptyRwdParam();
    for (const Value record : propArr.items()) {
        // The sign in the record is dropped, and isAdd alone decides the direction: -5 adds 5 when
        // isAdd is true and takes 5 otherwise.
        const int amount = rules::saturated(std::abs(rt::toNumber(record["num"])));
        // A change of 0 leaves no record. The num listed is what apply returned, not what was
        // asked for.
        if (const int made = apply(record, isAdd ? amount : -amount, logicIndex))
            changes.push(rt::record({{"id", record["id"]}, {"type", record["type"]}, {"num", made}}));
    }
    return changes;
}

// --- Showing

std::string GRwdCost::getTypeIdName(int type, const std::string& id)
{
    switch (type) {
    case TYPE_PROP: return ConPropBase::instance().getPropName(id);
    case TYPE_GEN_PIECE: return ConGenBase::instance().getGenPieceName(id);
    case TYPE_GENERAL: return ConGenBase::instance().getGenName(id);
    case TYPE_WEALTH: return ConLanguageBase::getLanguage(id);
    default: return {};
    }
}

std::string GRwdCost::getIconImgUrl(int type, const std::string& id)
{
    if (type == TYPE_WEALTH) return wealthOf(id) ? wealthOf(id)->icon() : "";
    // An item whose table is not running falls through to the last line, where it is no general
    // and gets "".
    if (type == TYPE_PROP && ConPropBase::instance().running()) return ConPropBase::instance().getPropIconUrl(id);
    const bool isGeneral = type == TYPE_GEN_PIECE || type == TYPE_GENERAL;
    return isGeneral && ConGenBase::instance().running() ? ConGenBase::instance().getGenIconUrl(id) : "";
}

} // namespace game
