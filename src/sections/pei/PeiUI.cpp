/*
 * Draws the recharge screen: a head with the VIP level and its progress, and below it a page with
 * either the goods or one VIP level. show makes the root, the areas and the tabs; after that
 * addHead, addCatalogue and addLevel each replace just their own group of widgets through renew. A
 * change in the user's data leads to refresh, which redraws the head and the open page and
 * celebrates a risen level. catalogue_ tells which page is open: it is set for the goods and null
 * for the levels.
 */
#include "sections/pei/PeiUI.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/icon/PayPropIcon.h"
#include "basic/component/list/ScrollUiDisplay.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/component/otherclass/ArrowAni.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/PeiConfig.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UVip.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "basic/usrdtsystem/rules/Recharge.h"
#include "component/Taps.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/pei/PeiList.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

namespace recharge = rules::recharge;
using Ui = UiBaseConfig;
using rt::Value;

constexpr int columns = 3;
// Groups within widgets_, each given back without disturbing the others. What lasts as long as the
// screen is kept under NAME.
constexpr auto head = "head", page = "page", feast = "feast";

// Decides both the notice at the top and whether a tap on an item can lead to a recharge at all.
bool isPretended() { return ConSrvCoreBase::instance().getSrvCoreCfgKeyVal(recharge::PRETENDED).truthy(); }

// Three columns have four gaps, the outer ones included: a width of 640 with gaps of 10 gives (640
// - 40) / 3 = 200.
rt::Point itemSize()
{
    return {(Ui::rightSideModStageW() - (columns + 1) * Ui::standardGap1()) / columns, Ui::px(330)};
}

// The bonus depends on the item's counter at this moment. It is added to the amount before the
// list is made, so 60 with a bonus of 60 goes in as 120; the item's other rewards follow.
Value gainsOf(const Value& item)
{
    const int bonus = recharge::bonusOf(item, UAny::instance().getNormalAny(recharge::timesOf(item["key"])));
    const Value gains = GRwdCost::addUMoneyToParam(recharge::amountOf(clientTables(), item) + bonus);
    for (const Value more : ConRwdListBase::instance().getPreViewRwdList(textOrEmpty(item["rwdId"])).items())
        gains.push(more);
    return gains;
}

// The break goes before each line but the first, so the text neither begins nor ends with an empty
// one.
std::string linesOf(const std::vector<std::string>& privileges)
{
    std::string text;
    for (const std::string& line : privileges)
        text += rt::textOf(text.empty() ? "" : "\n", "· ", line);
    return text;
}

// What stays in a cell when its item changes. The picture and the icon are reset or left as they
// are; only words is emptied and filled again, and it lies on top.
struct ItemCell
{
    explicit ItemCell(rt::Sprite& cell)
    {
        cell.addChild(makeImage("pay_item", PeiUI::NAME, {0, 0, itemSize().x, itemSize().y}));
        cell.addChild(icon.ref());
        cell.addChild(words);
    }
    const rt::Borrowed<PayPropIcon> icon = PayPropIcon::borrow();
    const rt::Ref<rt::Sprite> words = rt::make<rt::Sprite>();
};

} // namespace

// --- Life

void PeiUI::show(const rt::Ref<rt::Sprite>& bottom, const rt::Ref<rt::Sprite>&, int showType)
{
    // The same PeiUI serves each showing, so widgets and subscriptions of an earlier one must go
    // first.
    dispose();
    root_ = widgets_.keep(rt::make<rt::Sprite>(), NAME);
    bottom->addChild(root_);
    const double width = Ui::rightSideModStageW();
    const rt::Rect notice{0, Ui::topY1(), width, Ui::px(56)};
    head_ = {0, notice.bottom(), width, Ui::px(150)};
    root_->addChild(makeImage("pay_treasury", NAME, {0, notice.y, width, head_.bottom() - notice.y}));
    addLine(*root_, QmTFStyle::Pay_tipTF, say(isPretended() ? "pay_pretended" : "pay_unavailable"), notice,
            OnLacquer::PALE);

    tabs_ = widgets_.keep(TabTFOptions::borrow(), NAME);
    tabs_->setTabSltChgCallBack(rt::handler(this, &PeiUI::onTab));
    // The comparison gives 1 for VIP_LEVELS and 0 for anything else, which are the numbers of the
    // two tabs.
    tabs_->resetTabItems({say("pay_tab_items"), say("pay_tab_vip")}, showType == PeiList::VIP_LEVELS, NAME);
    tabs_->setY(head_.bottom());
    root_->addChild(tabs_);
    const double top = head_.bottom() + tabs_->height();
    page_ = {0, top, width, Ui::bottomY1() - top};

    // Set before the head and the page, which both read it. It is also what refresh compares with,
    // so opening the screen celebrates nothing.
    ownLevel_ = UVip::instance().getUsrVipLv();
    addHead();
    onTab(tabs_->selectedIndex());
    // Comes last, when the root, the tabs and the page that refresh works on exist.
    watchUserData(rt::handler(this, &PeiUI::onData));
}

void PeiUI::dispose()
{
    // Ended first, so that no change of data reaches a screen without a root. catalogue_ and tabs_
    // point to things that widgets_ holds, and are dropped before those are given back.
    endSubscriptions();
    catalogue_ = nullptr;
    tabs_ = nullptr;
    widgets_.giveBackAll();
    root_ = nullptr;
}

void PeiUI::setClickable(bool isOn) const
{
    // The window may go dormant or start again while nothing is shown.
    if (root_) TouchObjects::setTouchable(root_.get(), isOn);
}

// An empty sprite in place of all that the group held, beneath a celebration.
rt::Sprite& PeiUI::renew(const rt::Key& group)
{
    widgets_.giveBackAll(group);
    const auto sprite = widgets_.keep(rt::make<rt::Sprite>(), group);
    // Index 0 is the picture of the treasury. At 1 the new sprite lies just above it, and under
    // the notice, the tabs and an open celebration.
    root_->insertChild(sprite, 1);
    return *sprite;
}

void PeiUI::onData(const DataChange& change)
{
    // Counters tell which gifts are taken and which bonus applies, and the points move the level.
    // Other changes would rebuild the page for nothing.
    if (changesMainBlock(change) && (change.value.has("any") || change.value.has("vipIntegral")))
        refreshSoon(rt::handler(this, &PeiUI::refresh));
}

void PeiUI::refresh()
{
    // Stores the new level before anything is drawn, and keeps the old one for the comparison. A
    // rise from 3 to 5 calls celebrate(3) once; a fall is merely redrawn.
    const int before = std::exchange(ownLevel_, UVip::instance().getUsrVipLv());
    addHead();
    if (catalogue_)
        addCatalogue();
    else
        addLevel();
    if (ownLevel_ > before) celebrate(before);
}

void PeiUI::addHead()
{
    // head names the group, head_ is its area. The tabs must exist by now, as the red dot is set
    // on them below.
    rt::Sprite& all = renew(head);
    const UVip& vip = UVip::instance();
    const rt::Rect badge{Ui::leftGap2(), head_.y + Ui::px(12), Ui::px(124), Ui::px(124)};
    all.addChild(makeImage("pay_vip_badge", NAME, badge));
    addLine(all, QmTFStyle::Title_TF3, rt::textOf(ownLevel_), {badge.x, badge.y + Ui::px(48), badge.width, Ui::px(60)});

    const int points = vip.getUsrCurVipLvExtVipIntegral(), needed = vip.getUsrCurVipLvToNextLvMaxIntegral();
    const auto bar = widgets_.keep(ProcessBar::borrow(ProcessBarStyle::Pay), head);
    bar->setMax(needed);
    bar->setCur(points);
    bar->moveTo(badge.right() + Ui::leftGap3(), head_.y + Ui::px(84));
    all.addChild(bar);
    // With 120 points of 300 the line asks for 180 more to reach the next level. At the top level
    // there is no next one to name.
    addLeftLine(all, QmTFStyle::Pay_desTF,
                vip.isUsrVipTopLv()
                    ? say("pay_vip_top")
                    : say("pay_vip_missing", rt::record({{"num", needed - points}, {"level", ownLevel_ + 1}})),
                {bar->x(), head_.y + Ui::px(28), bar->width(), Ui::px(50)}, OnLacquer::GOLD);
    addLine(all, QmTFStyle::iconNameTF, rt::textOf(points, "/", needed), boxOf(*bar));
    tabs_->setTabRedPoint(PeiList::VIP_LEVELS, rt::handler(&PeiList::hasVipRwd));
}

void PeiUI::onTab(int index)
{
    // Cleared before either page is drawn: the goods then open at their beginning, and with the
    // levels open refresh finds null and redraws those.
    catalogue_ = nullptr;
    if (index == PeiList::CATALOGUE) return addCatalogue();
    // Opens at the lowest level whose gift waits, or else at the one to reach next; turnTo holds
    // that within the top level.
    turnTo(PeiList::hasVipRwd() ? PeiList::firstWaitingGift() : ownLevel_ + 1);
}

// --- The catalogue

void PeiUI::addCatalogue()
{
    // Read before renew gives the old list back, and set on the new one, so a refresh does not
    // throw the player back to the top.
    const double scrolled = catalogue_ ? catalogue_->itemY() : 0, gap = Ui::standardGap1();
    rt::Sprite& all = renew(page);
    const ListLayout grid{.view = {page_.width, page_.height},
                          .cell = itemSize(),
                          .gap = {gap, gap},
                          .margin = {gap, gap},
                          .lanes = columns};
    catalogue_ =
        widgets_.keep(ScrollItemList::borrow(grid, PeiConfig::instance().getPayList(),
                                             rt::handler(this, &PeiUI::fillItem), rt::handler(this, &PeiUI::onItem)),
                      page);
    catalogue_->setY(page_.y);
    catalogue_->setItemY(scrolled);
    all.addChild(catalogue_);
}

void PeiUI::fillItem(KivChildItem& cell)
{
    const Value item = cell.itemDt();
    const auto& [icon, words] = cell.extraUiObj<ItemCell>();
    // A strip across the cell with the same margin on both sides. Top and height are given before
    // Ui::px.
    const auto band = [](double top, double height) {
        return rt::Rect{Ui::leftGap4(), Ui::px(top), itemSize().x - 2 * Ui::leftGap4(), Ui::px(height)};
    };
    icon->resetPayPropIcon(item, item["rwdId"].truthy() ? IconBase::SIZE_TYPE1 : IconBase::SIZE_TYPE10);
    icon->unsetBack();
    centreIn(*icon, band(50, 162));

    words->removeAll();
    addLine(*words, QmTFStyle::Pay_desTF, PeiConfig::txtFilter(textOrEmpty(item["name"])), band(12, 42),
            OnLacquer::GOLD);
    const Value texts = item["bagListArr"];
    for (int i = 0; i < texts.size(); ++i) {
        // The lines share a height of 60: three get 20 each, at 208, 228 and 248, and end above
        // the price at 272. Without texts the loop does not run, so nothing is divided by zero.
        const double pitch = 60.0 / texts.size();
        const auto line = addLine(*words, QmTFStyle::Pay_tipTF, PeiConfig::txtFilter(textOrEmpty(texts[i])), {});
        // The font size changes the line's measure, so it is shrunk and centred only after this.
        line->setFontSize(Ui::px(23));
        shrinkTo(*line, band(0, 0).width);
        centreIn(*line, band(208 + i * pitch, pitch));
    }
    words->addChild(makeImage("pay_price", NAME, band(272, 48)));
    addLine(*words, QmTFStyle::Pay_desTF, textOrEmpty(item["showPrice"]), band(272, 48), OnLacquer::PALE);
}

void PeiUI::onItem(const rt::Key&, const rt::Key& type, int, int, KivChildItem& cell)
{
    if (type != TouchType::CLICK) return;
    // Where recharges are not granted, the tap ends in this message and no command is sent.
    if (!isPretended()) return FlyBox::addFlyMsg(say("pay_unavailable"), NAME);
    const Value item = cell.itemDt();
    // The key is copied, because the answer comes later, when the cell may already show another
    // item.
    const auto recharge = [key = item["key"]] {
        sendHome(NetCCmdType::VIP, {{"type", int(recharge::RECHARGE)}, {"key", key}});
    };
    MsgBox::ask(PeiList::instance().asideName(),
                {.text = sayNum("pay_confirm", recharge::amountOf(clientTables(), item)),
                 .title = PeiConfig::txtFilter(textOrEmpty(item["name"])),
                 .reward = MsgPm::getCustRwd(gainsOf(item), say("pay_confirm_gains")),
                 .confirm = {rt::handler(this, recharge), say("pay_btn_pretend")}});
}

// --- The levels

void PeiUI::turnTo(int level)
{
    // The lower bound is applied last, so the result is at least 1 even if the top level were 0.
    // With a top of 10, asking for 11 shows 10.
    shownLevel_ = std::max(std::min(level, ConVipBase::instance().getVipTopLv()), 1);
    addLevel();
}

void PeiUI::addLevel()
{
    rt::Sprite& all = renew(page);
    const ConVipBase& levels = ConVipBase::instance();
    const double rim = Ui::leftGap2();
    const rt::Rect title{0, page_.y, page_.width, Ui::px(84)};
    addLine(all, QmTFStyle::Pay_Title_TF,
            say("pay_vip_title",
                rt::record({{"level", shownLevel_}, {"num", levels.getVipLvTotalVipIntergral(shownLevel_)}})),
            title);
    for (const int step : {-1, 1}) {
        // No arrow leads out of the range: level 1 has only the right one, the top level only the
        // left.
        if (shownLevel_ + step < 1 || shownLevel_ + step > levels.getVipTopLv()) continue;
        const auto arrow = widgets_.keep(ArrowAni::borrow(step < 0 ? ArrowAni::LEFT : ArrowAni::RIGHT), page);
        const rt::Rect box{step < 0 ? rim : title.width - rim - title.height, title.y, title.height, title.height};
        centreIn(*arrow, box);
        all.addChild(arrow);
        onTap(*arrow, NAME, step < 0 ? "lower" : "higher", box, [this, step] { turnTo(shownLevel_ + step); });
    }

    // The gift is measured up from the bottom of the page, and the card takes all that remains
    // between it and the title.
    const rt::Rect gift{rim, page_.bottom() - Ui::px(250), page_.width - 2 * rim, Ui::px(200)};
    const rt::Rect card{rim, title.bottom(), gift.width, gift.y - title.bottom()};
    all.addChild(Scenery::card(Scenery::river, card));
    const auto panel = widgets_.keep(ScrollUiDisplay::borrow(), page);
    panel->setScrollBase(card.width - 2 * rim, card.height - 2 * Ui::standardGap2());
    // The text wraps at the panel's width, so the panel gets its size before, and learns the
    // height of the text after.
    const auto lines = addParagraph(*panel->itemMainSpr(), QmTFStyle::Atv_Mainbody,
                                    linesOf(levels.getVipTequan(shownLevel_)), {0, 0, panel->width(), 0});
    panel->refreshItemSize(lines->width(), lines->height());
    centreIn(*panel, card);
    all.addChild(panel);
    addGift(all, gift);
}

void PeiUI::addGift(rt::Sprite& all, const rt::Rect& box)
{
    // Kept in the page's group like the rest of the level, so the next renew of the page takes the
    // gift away too.
    const auto title = widgets_.keep(SplitComponent::borrow(SplitStyle::TITLE3_STYLE), page);
    title->setText(say("pay_vip_gift"));
    centreIn(*title, {box.x, box.y, box.width, Ui::verSpace6()});
    all.addChild(title);

    const auto rewards = RewardStrip::ofId(ConVipBase::instance().getRwdId(shownLevel_), IconBase::SIZE_TYPE2);
    rewards->moveTo(box.x, box.y + Ui::verSpace6());
    all.addChild(rewards);

    // The same test as in PeiList::firstWaitingGift, so the button and the red dot agree on what
    // is taken.
    const bool isTaken = UAny::instance().getNormalAny(recharge::giftOf(shownLevel_)) > 0,
               isReached = ownLevel_ >= shownLevel_;
    // Sending changes nothing on the screen. The button turns to "taken" when the changed counter
    // arrives through onData.
    const auto claim = [level = shownLevel_] {
        sendHome(NetCCmdType::VIP, {{"type", int(recharge::VIP_GIFT)}, {"level", level}});
    };
    // A gift already taken is named first, then one that can be claimed. In the other cases the
    // empty Work leaves the button unable to be pressed.
    widgets_.keep(borrowButton(all, QmButtonStyle::BtnE_V2, "PeiUI_gift",
                               say(isTaken     ? "mail_rwdGetComplete"
                                   : isReached ? "pay_claim"
                                               : "pay_notReached"),
                               {box.right() - Ui::ButtonE_W(), rewards->y(), Ui::ButtonE_W(), rewards->height()},
                               isReached && !isTaken ? rt::handler(this, claim) : Work()),
                  page);
}

// A seal comes down over the page, and under it stands what the new level has brought.
void PeiUI::celebrate(int fromLevel)
{
    // A second rise may come while the first is still celebrated; the old one goes, so that they
    // do not lie on each other.
    widgets_.giveBackAll(feast);
    const auto all = widgets_.keep(rt::make<rt::Sprite>(), feast);
    root_->addChild(all);
    // Covers the tabs and the page but not the head, where the new level is already to be seen. A
    // tap on the veil ends it.
    const rt::Rect room{0, head_.bottom(), page_.width, page_.bottom() - head_.bottom()};
    const auto veil = makeImage("pay_veil", NAME, room);
    all->addChild(veil);
    onTap(*veil, NAME, "celebration", room, [this] { widgets_.giveBackAll(feast); });
    all->addChild(Scenery::gilt(Scenery::river, room, 0.6));

    const auto seal = widgets_.keep(AniMovie::borrow(), feast);
    seal->resetAniMovie("pay_vip_rise");
    setScale(*seal, Ui::standardScale());
    seal->moveTo((room.width - Ui::px(seal->realWidth())) / 2, room.y + Ui::verSpace2());
    all->addChild(seal);
    const rt::Rect title{0, seal->y() + Ui::px(seal->realHeight()), room.width, Ui::verSpace6()};
    addLine(*all, QmTFStyle::Title_TF3, say("pay_vip_risen", rt::record({{"from", fromLevel}, {"level", ownLevel_}})),
            title);

    const rt::Rect foot{0, room.bottom() - Ui::px(110), room.width, Ui::verSpace5()};
    // A copy, since it is cut to the lines that fit between title and foot: 500 of height at 60 a
    // line leaves 8. A shorter list stays as it is.
    auto news = ConVipBase::instance().getVipTequan(ownLevel_);
    news.resize(std::min(news.size(), std::size_t((foot.y - title.bottom()) / Ui::verSpace4())));
    // The exchange hands out the present y and moves it one line down for the next.
    for (double y = title.bottom(); const std::string& line : news)
        addLine(*all, QmTFStyle::Pay_desTF, line,
                {0, std::exchange(y, y + Ui::verSpace4()), room.width, Ui::verSpace4()});
    addLine(*all, QmTFStyle::Pay_tipTF, say("pay_vip_goOn"), foot, OnLacquer::FAINT);
}

} // namespace game
