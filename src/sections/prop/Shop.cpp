#include "sections/prop/Shop.h"

#include "basic/component/good/GoodIconMultiGroup.h"
#include "basic/language/Say.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GGoodList.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UShopping.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"
#include "basic/verifying/Verifying.h"
#include "core/Sections.h"
#include "sections/cofferbarn/CofferBarn.h"
#include "sections/message/MsgBox.h"
#include "sections/prop/GoodDetail.h"
#include "utils/sound/SoundManager.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

using U = UCofferBarn;

constexpr int previewDays = 1, ordinaryTabs = 4;

constexpr std::pair<rules::BuyState, const char*> refusals[]{
    {rules::BG_STATE_GOODID_INLEGAL, "good_goodIdError"},
    {rules::BG_STATE_ST_DAY_INDEX_LMT, "good_isTooEarlyForShopping"},
    {rules::BG_STATE_ED_DAY_INDEX_LMT, "good_isTooLateForShopping"},
    {rules::BG_STATE_SELL_GOOD_NUM_LMT, "good_isSellOut"},
    {rules::BG_STATE_SELL_PROP_NUM_LMT, "good_isSellOut"},
    {rules::BG_STATE_VIP_LMT, "good_vipNotEnough"},
    {rules::BG_STATE_CITY_NUM_LMT, "good_cityNumNotEnough"}};

struct Storehouse
{
    std::string_view holds;
    int popUp;
    const char *fullAndCanRise, *full, *willOverflow;
    bool (U::*isFull)() const;
    int (U::*canRise)() const;
    int (U::*cap)(int level) const;
    int (UMoneyFoodEtc::*held)() const;
};
constexpr Storehouse storehouses[]{
    {.holds = GRwdCost::ID_GAME_MONEY,
     .popUp = CofferBarn::COFFER,
     .fullAndCanRise = "good_buyGameMoney_cofferfull_askGotoLvUp",
     .full = "good_buyGameMoney_cofferfull",
     .willOverflow = "good_buyGameMoney_askCofferWillFull",
     .isFull = &U::isCofferFull,
     .canRise = &U::canUsrCofferUpLv,
     .cap = &U::getUsrCofferGameMoneyLmt,
     .held = &UMoneyFoodEtc::getGameMoney},
    {.holds = GRwdCost::ID_FOOD,
     .popUp = CofferBarn::BARN,
     .fullAndCanRise = "good_buyFood_barnfull_askGotoLvUp",
     .full = "good_buyFood_barnfull",
     .willOverflow = "good_buyFood_askBarnWillFull",
     .isFull = &U::isBarnFull,
     .canRise = &U::canUsrBarnUpLv,
     .cap = &U::getUsrBarnFoodLmt,
     .held = &UMoneyFoodEtc::getFood},
};

std::vector<int> shopTypesOf(int mode)
{
    if (!Verifying::isShopEnableExceptGameMoney()) return {Shop::SHOP_TAB_GAME_MONEY};
    if (mode == Shop::SHOP_OPEN_TYPE_LIUBO) return {Shop::SHOP_TAB_LIUBO};
    if (mode == Shop::SHOP_OPEN_TYPE_CZ) return {Shop::SHOP_TAB_CZ};
    return {Shop::SHOP_TAB_GAME_MONEY, Shop::SHOP_TAB_USER_MONEY, Shop::SHOP_TAB_SOUL_MONEY, Shop::SHOP_TAB_GANG_MONEY};
}

bool isTabOpen(int index, bool tellsWhyNot)
{
    return GModuleOpen::instance().isModuleOpened(ConGoodBase::SHOPPING_MOD_OPEN.at(std::size_t(index)), tellsWhyNot);
}

GGoodList::Goods goodsFor(const GoodSltTerm& term)
{
    GoodSltTerm::curUsrVipLv = UVip::instance().getUsrVipLv();
    GoodSltTerm::curUsrCityNum = UCityList::instance().getUsrCityNum(UserData::pveKey());
    GoodSltTerm::curGameRunDayIndex = GTimer::instance().getGameRealRunDayIndex();
    return GGoodList::instance().getGoodVecMatchTerm(Shop::NAME, term);
}

auto rankOf(const rt::Ref<Good>& good)
{
    return std::tuple(good->isPreView(), good->prizeType(), good->pow(), good->prize());
}

bool refuse(const Key& textKey, const std::string& more = "")
{
    MsgBox::addMsg(say(textKey) + more, Shop::NAME);
    return false;
}

bool mayBuy(const Good& good, int times)
{
    const auto state = UShopping::instance().getUsrBuyGoodState(good.id(), times);
    for (const auto& [refused, text] : refusals)
        if (state == refused) return refuse(text);
    if (state != rules::BG_STATE_LEGAL) return false;
    const Value cost = ConGoodBase::instance().getBuyMultiGoodCost(good.id(), times);
    return cost.isNothing() ? refuse("good_costInfoError", good.id().text()) : GRwdCost::isUsrWealthEnough(cost, true);
}

bool buy(const Good& good, int times)
{
    if (!mayBuy(good, times)) return false;
    ShoppingCmd::dispatchBuyCmd(good.id(), times);
    return true;
}

} // namespace

// --- Parameters

Value Shop::createSelectPropParam(int mainType, int extType, const Value& equTypeArr)
{
    return rt::record({{"type", SHOP_OPEN_TYPE_SELECT_PROPS},
                       {"mainType", mainType},
                       {"extType", extType},
                       {"equTypeArr", equTypeArr}});
}

Value Shop::createSltEquBuyAndInstallParam(int extType, const Value& equTypeArr, const Key& genArea, const Key& genKey,
                                           const Key& equCellKey)
{
    const Value param = createSelectPropParam(Prop::MAIN_TYPE_EQUIP, extType, equTypeArr);
    param.set("type", SHOP_OPEN_TYPE_BUY_EQU_AND_INSTALL);
    param.set("genArea", genArea);
    param.set("genKey", genKey);
    param.set("equCellKey", equCellKey);
    return param;
}

void Shop::forceRunCustPmModule(const Value& settings)
{
    Sections::show(NAME, NAME, createParam(rt::toInt(settings["tabIndex"])));
}

// --- What it shows

void Shop::initEvtFun()
{
    CardShelf::initEvtFun();
    refreshOn(UShopping::instance(), rt::handler(this, &Shop::rebuild));
    listen(Logic40Editor::GOOD_BUY_COMPLETE, rt::handler(this, &Shop::onBought));
}

void Shop::runCurModFun()
{
    switch (mode()) {
    case SHOP_OPEN_TYPE_NORMAL:
    case SHOP_OPEN_TYPE_LIUBO:
    case SHOP_OPEN_TYPE_CZ: return listTab();
    case SHOP_OPEN_TYPE_SELECT_PROPS:
    case SHOP_OPEN_TYPE_BUY_EQU_AND_INSTALL: return listSelection();
    default: return;
    }
}

void Shop::listTab()
{
    const std::vector<int> types = shopTypesOf(mode());
    if (std::size_t(tabIndex()) >= types.size()) return;
    double top = UiBaseConfig::topY1();
    if (types.size() > 1) {
        std::vector<std::string> names;
        for (const int type : types)
            names.push_back(textOrEmpty(ConGoodBase::instance().getGoodPrizeTypeArr()[type]));
        TabTFOptions& tabs = showTabs(std::move(names), tabIndex(), top);
        tabs.setCheckTabSltLegalCallBack(rt::handler(this, [](int index) { return isTabOpen(index, true); }));
        top += tabs.height();
    }
    auto goods = goodsFor(GoodSltTerm::getMultiTerm(GoodSltTerm::getShopType(types[std::size_t(tabIndex())]),
                                                    GoodSltTerm::getPreShowDays(previewDays)));
    std::ranges::stable_sort(goods, std::greater(), &rankOf);
    showGrid<GoodIconMultiGroup>(top).resetGoodIconGroup(goods);
    restoreScroll(mode(), tabIndex());
    if (goods.empty()) showEmptySign();
}

void Shop::listSelection()
{
    for (int type = 0; type < ordinaryTabs; ++type)
        GoodSltTerm::prizeTypeShopOpen[std::size_t(type)] = isTabOpen(type, false);
    const Value& asked = sectionSwitch();
    const auto goods = goodsFor(GoodSltTerm::getMultiTerm(
        GoodSltTerm::getPropsSltTerm(rt::toInt(asked["mainType"]), rt::toInt(asked["extType"]), asked["equTypeArr"]),
        GoodSltTerm::getSortTerm(GoodSltTerm::SORT_TYPE_PRICE)));
    showGrid<GoodIconMultiGroup>(UiBaseConfig::topY2()).resetGoodIconGroup(goods);
    restoreScroll(mode(), 0);
    if (goods.empty()) showPrompt("shop_selectEquNull", rt::handler(this, [] { Sections::backSection(); }));
}

void Shop::onCard(const Value& item)
{
    Sections::show(GoodDetail::NAME, NAME, GoodDetail::createParam(item.as<Good>(), rt::handler(this, &Shop::onBuy)));
}

// --- Buying

void Shop::onBuy(const rt::Ref<Good>& good, int times)
{
    if (!fitsStorehouse(good, times)) return;
    if (mode() == SHOP_OPEN_TYPE_BUY_EQU_AND_INSTALL ? buyAndInstall(*good, times) : buy(*good, times))
        Sections::clearSection(GoodDetail::NAME);
}

// When it does not fit, a question takes the place of the good's detail.
bool Shop::fitsStorehouse(const rt::Ref<Good>& good, int times)
{
    const auto* house = std::ranges::find(storehouses, good->objectId(), &Storehouse::holds);
    if (good->type() != GRwdCost::TYPE_WEALTH || house == std::end(storehouses)) return true;
    const auto ask = [&](const char* text, const auto& sure) {
        Sections::clearSection(GoodDetail::NAME);
        MsgBox::ask(NAME, {.text = say(text), .confirm = {rt::handler(this, sure)}});
        return false;
    };
    const U& houses = U::instance();
    if ((houses.*house->isFull)())
        return ask((houses.*house->canRise)() == U::UPLV_RST_LEGAL ? house->fullAndCanRise : house->full,
                   [house] { Sections::show(CofferBarn::NAME, NAME, CofferBarn::createParam(house->popUp)); });
    const auto after = (UMoneyFoodEtc::instance().*house->held)() + std::int64_t(good->portionNum()) * times;
    return after <= (houses.*house->cap)(U::OWN_LEVEL) ||
           ask(house->willOverflow, [good, times] { buy(*good, times); });
}

bool Shop::buyAndInstall(const Good& good, int times) const
{
    if (!mayBuy(good, times)) return false;
    const Value& asked = sectionSwitch();
    const Key area = keyOf(asked["genArea"]), genKey = keyOf(asked["genKey"]), cell = keyOf(asked["equCellKey"]);
    if (!ConGenEquBase::instance().isEquCellLegal(cell))
        return refuse("good_buyEquInstall_equCellKeyIllegal", cell.text());
    const auto general = UGenList::instance().getGeneral(NAME, area, UserData::uid(), genKey);
    if (!general) return refuse("good_buyEquInstall_genNotExist");
    if (general->genEquList().isCellEquExist(cell)) return refuse("good_buyEquInstall_genCellEquExist");
    if (!good.prop() || !good.prop()->isEquip()) return refuse("good_buyEquInstall_goodIsNotEqu");
    if (general->genEquList().canInstallEquip(cell, *good.prop()) != GenEquList::INSTALL_RST_LEGAL)
        return refuse("good_buyEquInstall_genCanNotInstallEqu");
    ShoppingCmd::dispatchBuyAndInstall(good.id(), times, area, genKey, cell);
    return true;
}

// {result, type, goodId, msg}; type 1: it has been put on.
void Shop::onBought(const Key&, const Value& answer)
{
    if (answer.isNothing()) return;
    SoundManager::instance().PlaySound("sou_buy");
    if (answer["type"] == 1 && Sections::isJumpBackExist()) Sections::clearSection(NAME, true);
    if (answer["msg"].truthy()) MsgBox::addMsg(rt::toText(answer["msg"]), NAME);
}

} // namespace game
