/*
 * Shows the level and capacity of one of two stores, coffer or barn, and lets the player raise it.
 * The two share all code; type_ picks a row of the table, and the row supplies the texts, the
 * picture and the functions to call. raise() only sends a command. The new level arrives as a
 * change of the user data, upon which onData() draws the page again and celebrates the rise.
 */
#include "sections/cofferbarn/CofferBarn.h"

#include "basic/component/cost/CostCmpt.h"
#include "basic/language/Say.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UCofferBarn.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/gcondt/ConCofferBarn.h"
#include "basic/usrdtsystem/gcondt/ConResortUsrValue.h"
#include "component/AutoTypeSet.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"
#include "sections/prop/Shop.h"
#include "sections/rwdBox/RwdListBox.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using U = UCofferBarn;

// What sets one store apart from the other. The member pointers are called on the singletons of
// their classes, so a row holds no state and can be constexpr.
struct Store
{
    const char *title, *topLevelText, *levelText, *heldText, *capText, *nextCapText, *risenText, *film, *picture;
    int shopTab;
    int (U::*level)() const;
    int (U::*cap)(int level) const;
    std::string (U::*costId)() const;
    int (U::*canRise)() const;
    int (U::*nextVip)() const;
    int (ConCofferBarn::*topLevel)() const;
    int (UMoneyFoodEtc::*held)() const;
    void (*raise)();
};
// Indexed by type_, so the order of the rows has to match the values of COFFER and BARN.
constexpr Store stores[]{
    {.title = "coffBa_coff_title",
     .topLevelText = "coffBa_coff_maxLv_info",
     .levelText = "coffBa_coff_lv_info",
     .heldText = "coffBa_coff_cur_num",
     .capText = "coffBa_coff_cur_info",
     .nextCapText = "coffBa_coff_next_info",
     .risenText = "coffBa_coff_levelUp_tip",
     .film = RwdListBox::QIAN_KU,
     .picture = "store_coffer",
     .shopTab = 1,
     .level = &U::getUsrCofferLv,
     .cap = &U::getUsrCofferGameMoneyLmt,
     .costId = &U::getUsrCofferUpLvCost,
     .canRise = &U::canUsrCofferUpLv,
     .nextVip = &U::getNextCofferVip,
     .topLevel = &ConCofferBarn::getCofferTopLv,
     .held = &UMoneyFoodEtc::getGameMoney,
     .raise = &DoCofferBarnAction::dispatchCofferUpLv},
    {.title = "coffBa_ba_title",
     .topLevelText = "coffBa_ba_maxLv_info",
     .levelText = "coffBa_ba_lv_info",
     .heldText = "coffBa_ba_cur_num",
     .capText = "coffBa_ba_cur_info",
     .nextCapText = "coffBa_ba_next_info",
     .risenText = "coffBa_barn_levelUp_tip",
     .film = RwdListBox::LIANG_CANG,
     .picture = "store_barn",
     .shopTab = 0,
     .level = &U::getUsrBarnLv,
     .cap = &U::getUsrBarnFoodLmt,
     .costId = &U::getUsrBarnUpLvCost,
     .canRise = &U::canUsrBarnUpLv,
     .nextVip = &U::getNextBarnVip,
     .topLevel = &ConCofferBarn::getBarnTopLv,
     .held = &UMoneyFoodEtc::getFood,
     .raise = &DoCofferBarnAction::dispatchBarnUpLv},
};

} // namespace

// --- Life

bool CofferBarn::reset(const rt::Value& actPar)
{
    // Whatever is not COFFER becomes BARN, which keeps type_ a valid index into the table.
    type_ = rt::toInt(actPar["type"]) == COFFER ? COFFER : BARN;
    return DownPopWinMod::reset(actPar);
}

void CofferBarn::disposeUiFun()
{
    frame_ = nullptr;
    level_ = 0;
    DownPopWinMod::disposeUiFun();
}

void CofferBarn::initEvtFun()
{
    DownPopWinMod::initEvtFun();
    watchUserData(rt::handler(this, &CofferBarn::onData));
}

// --- What it shows

void CofferBarn::runCurModFun()
{
    const Store& store = stores[type_];
    // Has to come before makeContent(), which takes its level and capacities from level_. onData()
    // also relies on this being refreshed with each drawing.
    level_ = (U::instance().*store.level)();
    const bool isTop = level_ == (ConCofferBarn::instance().*store.topLevel)();
    frame_->open(*topSprite(), {.title = say(store.title),
                                .close = rt::handler(this, [] { Sections::backSection(); }),
                                .content = makeContent(isTop),
                                .buttons = buttons(isTop),
                                .click = rt::handler(this, &CofferBarn::onButton)});
}

rt::Ref<rt::Sprite> CofferBarn::makeContent(bool isTop)
{
    const Store& store = stores[type_];
    const auto content = rt::make<rt::Sprite>();
    AutoTypeSet rows(content, {0, 0, frame_->width(), 0}, AutoTypeSet::MIDDLE);
    rows.verSpace = Ui::textVerSpace2();
    // The left edge is set after rows.add(), so that it has the last word over the place the row
    // gave the node.
    const auto addLeft = [&](const rt::Ref<rt::Node2D>& node) {
        rows.add(node);
        node->setX(Ui::leftGap0());
    };
    const auto addLine = [&](const std::string& text) { addLeft(makeText(QmTFStyle::Proper_TF2, text)); };
    const auto capAt = [&](int level) { return ConResortUsrValue::getSortedNumTxt((U::instance().*store.cap)(level)); };

    // Levels count from 0 inside and from 1 on the page: at level_ 4 the text gets 5 as the
    // current and 6 as the next level, while the capacities below are asked for 4 and 5.
    addLine(say(isTop ? store.topLevelText : store.levelText, rt::record({{"cur", level_ + 1}, {"next", level_ + 2}})));
    const auto heading = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE), "page");
    heading->setText(say("cityDetail_baseInfo"));
    rows.add(heading);
    const auto picture = QmImage::getQmImage(store.picture, NAME);
    // Stands at the right edge beneath the heading. It is added to the content and not to the
    // rows, so the lines of text run on beside it.
    picture->moveTo(frame_->width() - Ui::leftGap1() - picture->width(), boxOf(*heading).bottom() + Ui::verSpace0());
    content->addChild(picture);
    addLine(sayNum(store.heldText, (UMoneyFoodEtc::instance().*store.held)()));
    addLine(sayNum(store.capText, capAt(level_)));
    addLine(isTop ? say("coffBa_max_info") : sayNum(store.nextCapText, capAt(level_ + 1)));
    // At the top level there is no next step to pay for, so the cost and its rules are left out.
    if (isTop) return content;

    rows.add(keep(SplitComponent::borrow(SplitStyle::LINE_H1), "page"));
    const auto cost = keep(CostCmpt::borrow(), "page");
    cost->setShowTitle(true);
    cost->resetItemsById((U::instance().*store.costId)());
    addLeft(cost);
    rows.add(keep(SplitComponent::borrow(SplitStyle::LINE_H1), "page"));
    return content;
}

rt::Value CofferBarn::buttons(bool isTop) const
{
    const auto button = [](const char* text, const char* tag, bool isMain) {
        return QmBtnPm::getSglBtn(isMain ? QmBtnPm::COLOR_RED : QmBtnPm::COLOR_GREEN, say(text), tag,
                                  rt::textOf(PubWin::NAME, NAME, "_", tag));
    };
    // At the top level raise stays an empty value.
    const rt::Value buy = button("btn_buy", "buy", false), raise = isTop ? rt::Value() : button("btn_lvUp", "ok", true);
    if (type_ == BARN) return QmBtnPm::getAtsBtns(buy, raise);
    // Only the coffer has this middle button. It takes the main colour at the top level, when the
    // button for raising is gone.
    return QmBtnPm::getAtsBtns(buy, button("btn_baocang", "baocang", isTop), raise);
}

// --- What happens

void CofferBarn::onButton(ButtonBase& button)
{
    // The labels compared here are the tags given in buttons(). After "ok" and "buy" only
    // "baocang" is left, so a further button would need a case of its own.
    if (button.label() == "ok") return raise();
    const bool isShop = button.label() == "buy";
    const char* screen = isShop ? "Shop" : "TongqianBaocang";
    // Only the way to the shop clears the section list, and it does so before the shop is shown;
    // the other screen opens with the list as it is.
    if (isShop) Sections::clearSectionList(false);
    Sections::show(screen, NAME, isShop ? Shop::createParam(stores[type_].shopTab) : rt::record());
}

void CofferBarn::raise() const
{
    const Store& store = stores[type_];
    const int answer = (U::instance().*store.canRise)(), vip = (U::instance().*store.nextVip)();
    if (answer == U::UPLV_RST_LEGAL) return store.raise();
    // The VIP text needs both a refusal for that reason and a next VIP level that is not negative.
    // Any other refusal gets the plain message.
    const bool helpsVip = answer == U::UPLV_RST_REACH_VIP_LMT_LV && vip >= 0;
    FlyBox::addFlyMsg(helpsVip ? sayNum("coffBa_vip_maxLv", vip) : say("coffBa_maxLv"), NAME);
}

void CofferBarn::onData(const DataChange& change)
{
    if (!changesMainBlock(change)) return;
    const Store& store = stores[type_];
    // Kept before the page is drawn again, because runCurModFun() overwrites level_.
    const int before = level_;
    resetCurModule();
    // Other changes of the main block only redraw the page. A rise from 4 to 5 opens the level-up
    // box with 6, the level as the player counts it.
    if (level_ > before)
        Sections::show(RwdListBox::NAME, NAME,
                       RwdListBox::createParamForLevelUp(store.film, sayNum(store.risenText, level_ + 1)));
}

} // namespace game
