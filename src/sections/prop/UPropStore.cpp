/*
 * Groups the player's items into the lists of the open tab and carries out what he picks in an
 * item's detail window. runCurModFun reads the section switch, draws the tabs and fills the grid
 * from listsOf. A tap on a card opens PropDetail, whose choice comes back through onAction and
 * goes on to askToSell or doPropUseAction. Both ways end in a check by the rules before a command
 * is sent, and the detail closes only once one has been sent.
 */
#include "sections/prop/UPropStore.h"

#include "basic/component/prop/PropIconMultiGroup.h"
#include "basic/language/Say.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/usrdtsystem/GModuleOpen.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/USelling.h"
#include "core/Sections.h"
#include "runtime/value/Json.h"
#include "sections/message/MsgBox.h"
#include "sections/prop/PropDetail.h"
#include "sections/prop/Shop.h"
#include "sections/prop/using/CustPropUsing.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// Tabs 0 to 4 stand for the main types; 5, the index just past them, gathers all types. tabNames
// must therefore put the name of that tab last.
constexpr int mainTypes = 5, allTab = mainTypes;

// The states that stop a sale, each with the key of its text. A state that is not listed here lets
// the sale go on.
constexpr std::pair<rules::SellState, const char*> sellRefusals[]{
    {rules::SELL_PROP_STATE_PROP_NOT_EXIST, "prop_propNotExist"},
    {rules::SELL_PROP_STATE_PROP_DATA_INLEGAL, "prop_propDtError"},
    {rules::SELL_PROP_STATE_PROP_NOT_FOR_SELL, "prop_notForSell"},
    {rules::SELL_PROP_STATE_PROP_NUM_NOT_ENOUGH, "sell_hasNotEnoughNumToSell"}};

std::vector<std::string> tabNames()
{
    std::vector<std::string> names;
    for (int type = 0; type < mainTypes; ++type)
        names.push_back(textOrEmpty(ConPropBase::instance().getMainTypeNameArr()[type]));
    names.push_back(say("genSlt_showSortAll"));
    return names;
}

// One for each kind that has a name: the kinds of a main type, or on the last tab the main types.
std::vector<UPropList::Props> listsOf(int tab)
{
    const Value kinds = ConPropBase::instance().getExtTypeArrNameArrList();
    // The outer list has one entry per main type, each entry one per kind, so the same size()
    // gives the number of lists for either sort of tab.
    std::vector<UPropList::Props> lists(std::size_t((tab == allTab ? kinds : kinds[tab]).size()));
    for (const auto& prop : UPropList::instance().getPropVecMatchTerm(UPropStore::NAME, PropSltTerm::getVisibleType()))
    {
        const int mainType = prop->mainType();
        // On tab 1 an item of main type 1 and kind 3 goes into list 3, while one of main type 2
        // gets -1. As a size_t that becomes the largest number, so the range test below drops it,
        // along with kinds that have no name.
        const auto list = std::size_t(tab == allTab ? mainType : mainType == tab ? prop->extType() : -1);
        if (list < lists.size()) lists[list].push_back(prop);
    }
    return lists;
}

void goShopping()
{
    Sections::clearSectionList(false);
    Sections::show(Shop::NAME, UPropStore::NAME, Shop::createParam());
}

void sell(const Key& propKey, int num)
{
    // The item is looked up by its key and judged at this moment, since it may have changed while
    // the question stood open.
    const auto state = USelling::instance().getUsrSellPropState(UPropList::instance().getPropObj(propKey), num);
    for (const auto& [refused, text] : sellRefusals)
        if (state == refused) return MsgBox::addMsg(say(text), UPropStore::NAME);
    SellingCmd::dispatchSellCmd(propKey, num);
    Sections::clearSection(PropDetail::NAME);
}

// An empty text means that there is nothing to tell; tryPropUsing then opens no box.
std::string refusalOf(rules::UseState state, const Prop& prop)
{
    switch (state) {
    case rules::USE_RST_NOT_EXIST: return say("prop_propNotExist") + prop.propKey().text();
    case rules::USE_RST_DATA_INLEGAL: return say("prop_propDtError") + rt::json::write(prop.propObj());
    case rules::USE_RST_CANT_USE: return say("prop_propCanNotUse") + prop.id().text();
    case rules::USE_RST_TOO_EARLY: return say("prop_propToEarlyThenStartTime");
    case rules::USE_RST_NUM_NOT_ENOUGH: return say("prop_hasNotEnoughNumToUse");
    default: return {};
    }
}

} // namespace

// --- What it shows

void UPropStore::initEvtFun()
{
    CardShelf::initEvtFun();
    refreshOn(UPropList::instance(), rt::handler(this, &UPropStore::rebuild));
}

void UPropStore::runCurModFun()
{
    if (rt::toInt(sectionSwitch()["type"]) != 0) return;
    const auto lists = listsOf(tabIndex());
    const double top = UiBaseConfig::topY1();
    // The tabs are drawn inside this expression because the grid starts below them: with a top of
    // 100 and tabs 60 high it begins at 160.
    showGrid<PropIconMultiGroup>(top + showTabs(tabNames(), tabIndex(), top).height()).resetPropIconGroup(lists);
    restoreScroll(0, tabIndex());
    // This also holds for no lists at all, so a tab without kinds shows the prompt too.
    if (std::ranges::all_of(lists, &UPropList::Props::empty))
        showPrompt("propStore_nullPrompt", rt::handler(&goShopping));
    turnTabsBySwipe();
}

void UPropStore::onCard(const Value& item)
{
    Sections::show(PropDetail::NAME, NAME,
                   PropDetail::createNormalParam(item.as<Prop>(), rt::handler(this, &UPropStore::onAction)));
}

void UPropStore::onAction(const rt::Ref<Prop>& prop, const std::string& action)
{
    // A sale offers the whole stack, a use takes a single piece.
    if (action == PropDetail::ACT_TYPE_SELL) askToSell(prop, prop->num());
    if (action == PropDetail::ACT_TYPE_USE) doPropUseAction(prop, 1);
}

// --- Selling

void UPropStore::askToSell(const rt::Ref<Prop>& prop, int num)
{
    if (!GModuleOpen::instance().isModuleOpened("propStoreSell", true)) return;
    const Value rewards = USelling::instance().getPropObjSellRwd(prop->propObj(), num);
    const rt::Handler<void()> sale = rt::handler(this, [key = prop->propKey(), num] { sell(key, num); });
    // The overflow check gets the sale as a handler. When it returns true, nothing is sent from
    // here.
    const auto sellUnlessFull = [=] {
        if (!UMoneyFoodEtc::instance().isOverFlowIfRwdGot(rewards, sale)) sale();
    };
    MsgBox::ask(NAME, {.text = say("propSell_defAskMsg", rt::record({{"name", prop->name()}, {"sellNum", num}})),
                       .title = say("propSell_title"),
                       .reward = MsgPm::getCustRwd(rewards, say("propSell_rwdTitle")),
                       .confirm = {rt::handler(this, sellUnlessFull)}});
}

// --- Using

void UPropStore::doPropUseAction(const rt::Ref<Prop>& prop, int num)
{
    // A refused use leaves the detail open.
    const auto use = [prop, num] {
        if (tryPropUsing(prop, num)) Sections::clearSection(PropDetail::NAME);
    };
    if (!prop->askUsingMsg()) return use();
    const Key own = "propUse_askMsg_" + prop->id().text();
    // A text equal to its key counts as missing. Item 12 asks with propUse_askMsg_12 if that has a
    // text, otherwise with the default question.
    const Key question = say(own) != own.text() ? own : Key("propUse_defAskMsg");
    MsgBox::ask(NAME, {.text = say(question, rt::record({{"name", prop->name()}, {"useNum", num}})),
                       .confirm = {rt::handler(this, use)}});
}

bool UPropStore::tryPropUsing(const rt::Ref<Prop>& prop, int num)
{
    const auto state = prop->propUse().getUsrCanUseProp(num);
    if (state == rules::USE_RST_LEGAL)
        PropUsingCmd::dispatchUseCmd(prop->propKey(), num, CustPropUsing::getExtPmObj(prop->id()));
    else if (const std::string text = refusalOf(state, *prop); !text.empty())
        MsgBox::addMsg(text, NAME);
    return state == rules::USE_RST_LEGAL;
}

} // namespace game
