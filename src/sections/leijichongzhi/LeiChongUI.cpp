#include "sections/leijichongzhi/LeiChongUI.h"

#include "basic/component/back/Scenery.h"
#include "basic/component/opt/TabTFOptions.h"
#include "basic/component/otherclass/AniMovie.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UAnyPrd.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/rules/Recharge.h"
#include "basic/usrdtsystem/rules/RechargeRewards.h"
#include "runtime/display/Quad.h"
#include "sections/leijichongzhi/LeichongRwdItem.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/Channel.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

namespace recharge = rules::recharge;
using Ui = UiBaseConfig;
using rt::Value;

constexpr int unreachedShown = 3;
constexpr std::uint32_t ground = 0x2A1D18;
constexpr auto page = "page";

Value settings() { return ConBasicPubBase::instance().getBasicPubKeyVal(recharge::TIERS); }

Value thresholds(const char* key)
{
    const Value subChannel = Channel::sourceObj()["subqudao"];
    return (subChannel.truthy() ? settings()[rt::Key(rt::textOf(subChannel, "_", key))] : Value())
        .orElse(settings()[key]);
}

double lifetimeTotal() { return double(UAny::instance().getNormalAny(recharge::TOTAL)); }
double weekTotal(bool ofLastWeek) { return UAnyPrd::instance().getAny(UAnyPrd::PRD_WEEK, recharge::TOTAL, ofLastWeek); }

bool isTakenThisWeek(int tier)
{
    return GTimer::instance().isTmsSameWeek(UAny::instance().getNormalAny(recharge::weeklyStampOf(tier)), GTimer::NOW);
}

bool isLastWeekOpen()
{
    const Value tiers = thresholds("weekpayArr");
    for (int tier = 0; tier < tiers.size(); ++tier)
        if (weekTotal(true) >= tiers[tier].number() && !isTakenThisWeek(tier)) return true;
    return false;
}

// Of tiers that are claimed, only the first that can be is offered. This week's only show how far he has come.
void addRow(const Value& rows, recharge::TierKind kind, double total, const Value& threshold, const Value& rwdId,
            bool isTaken, bool isPreview = false)
{
    const Value last = rows[rows.size() - 1];
    const bool isReached = total >= threshold.number(), canTake = isReached && !isTaken;
    bool isFirst = true;
    for (const Value row : rows.items())
        isFirst = isFirst && !row["realCanLingqu"].truthy();
    const bool isEnabled = !rows.size() || last["isLingqu"].truthy() || (last["canLingqu"].truthy() && !canTake) ||
                           (isPreview && isReached);
    rows.push(rt::record({{"zhouType", rows.size()},
                          {"lingquType", int(kind)},
                          {"maxNum", threshold},
                          {"rwdId", rwdId},
                          {"isLingqu", isTaken},
                          {"realCanLingqu", canTake},
                          {"canLingqu", canTake && (isFirst || isPreview)},
                          {"enabled", isEnabled},
                          {"nowNum", total}}));
}

Value lifetimeRows()
{
    const Value rows = rt::array(), tiers = thresholds("allpayArr");
    for (int tier = 0, unreached = 0; tier < tiers.size() && unreached < unreachedShown; ++tier) {
        addRow(rows, recharge::LIFETIME, lifetimeTotal(), tiers[tier], settings()["allpayPackIdArr"][tier],
               UAny::instance().getNormalAny(recharge::TIERS_TAKEN) > tier);
        unreached += lifetimeTotal() < tiers[tier].number();
    }
    return rows;
}

Value weeklyRows()
{
    const GTimer& timer = GTimer::instance();
    const int age =
        recharge::ageOnSunday(timer.getGameRealRunDayIndex(), timer.getTmWeekDayIndex(timer.getTimeStamp()));
    const bool isLastWeek = isLastWeekOpen();
    const Value rows = rt::array(), tiers = thresholds("weekpayArr");
    for (int tier = 0; tier < tiers.size(); ++tier) {
        addRow(rows, recharge::WEEKLY, weekTotal(isLastWeek), tiers[tier],
               ConAtvPubBase::instance().getAtvRwdId(recharge::WEEKLY_REWARDS, age, tier),
               isLastWeek && isTakenThisWeek(tier), !isLastWeek);
        rows[tier].set("canZhouLing", isLastWeek);
    }
    return rows;
}

struct Row
{
    explicit Row(rt::Sprite& cell) { cell.addChild(item); }
    const rt::Ref<LeichongRwdItem> item = rt::make<LeichongRwdItem>();
};

} // namespace

// --- What there is

Value LeiChongUI::rowsOf(int tab) { return tab == LIFETIME ? lifetimeRows() : weeklyRows(); }

bool LeiChongUI::canLeichongLing()
{
    const Value next = thresholds("allpayArr")[int(UAny::instance().getNormalAny(recharge::TIERS_TAKEN))];
    return next.isNumber() && lifetimeTotal() >= next.number();
}

bool LeiChongUI::isAnyWaiting() { return canLeichongLing() || isLastWeekOpen(); }

// --- What is shown

void LeiChongUI::show(const rt::Ref<rt::Sprite>& bottom, int tab)
{
    dispose();
    const double width = Ui::rightSideModStageW();
    bottom->addChild(root_ = widgets_.keep(rt::make<rt::Sprite>(), NAME));
    const auto back = rt::make<rt::Quad>(width, Ui::stageH(), ground);
    root_->addChild(back);
    TouchObjects::add(back.get(), NAME, "back", boxOf(*back));
    root_->addChild(Scenery::gilt(Scenery::wares, {0, 0, width, Ui::bottomY1()}, 0.65));

    const auto banner = widgets_.keep(AniMovie::borrow(), NAME);
    banner->resetAniMovie("leichong_gg0");
    const double scale = width / banner->realWidth();
    setScale(*banner, scale);
    banner->setY(Ui::topY1());
    root_->addChild(banner);

    const auto tabs = widgets_.keep(TabTFOptions::borrow(), NAME);
    tabs->setTabSltChgCallBack(rt::handler(this, &LeiChongUI::showTab));
    tabs->resetTabItems({say("ljczh_leichongjiangli"), say("ljczh_zhouchongjiangli")}, tab != LIFETIME, NAME);
    tabs->setTabRedPoint(LIFETIME, rt::handler(&canLeichongLing));
    tabs->setTabRedPoint(WEEKLY, rt::handler(&isLastWeekOpen));
    tabs->setY(banner->y() + banner->realHeight() * scale);
    root_->addChild(tabs);
    pageTop_ = tabs->y() + tabs->height();
    showTab(tabs->selectedIndex());
}

void LeiChongUI::showTab(int tab)
{
    tab_ = tab;
    widgets_.giveBackAll(page);
    const auto all = widgets_.keep(rt::make<rt::Sprite>(), page);
    root_->addChild(all);

    const bool isLastWeek = isLastWeekOpen();
    const rt::Rect head{0, pageTop_, Ui::rightSideModStageW(), Ui::px(70)};
    const char* words = tab == LIFETIME ? "ljcz_leiji" : isLastWeek ? "ljcz_shangzhou" : "ljcz_benzjou";
    all->addChild(makeImage(words, NAME, {Ui::leftGap2(), head.y + Ui::px(10), Ui::px(220), Ui::px(50)}));
    const auto total = addLine(*all, QmTFStyle::LC_title_TF,
                               rt::textOf(tab == LIFETIME ? lifetimeTotal() : weekTotal(isLastWeek)), head);
    total->setX(head.width - Ui::leftGap2() - total->width());

    const ListLayout layout{.view = {head.width, Ui::bottomY1() - head.bottom()},
                            .cell = LeichongRwdItem::size(),
                            .margin = {0, Ui::verSpace1()}};
    list_ = widgets_.keep(ScrollItemList::borrow(layout, rowsOf(tab), rt::handler(this, &LeiChongUI::fillRow),
                                                 rt::handler(this, &LeiChongUI::onRow)),
                          page);
    list_->setY(head.bottom());
    list_->setItemY(scrolled_[std::size_t(tab)]);
    all->addChild(list_);
    all->addChild(makeImage("cz_heisejianbian", NAME, {0, Ui::bottomY1() - Ui::px(40), head.width, Ui::px(40)}));
}

void LeiChongUI::fillRow(KivChildItem& cell)
{
    const auto& item = cell.extraUiObj<Row>().item;
    item->whenClaimed = rt::handler(this, &LeiChongUI::keepPlace);
    item->show(cell.itemDt());
}

void LeiChongUI::onRow(const rt::Key&, const rt::Key& type, int, int, KivChildItem&)
{
    if (type == TouchType::CLICK) keepPlace();
}

void LeiChongUI::dispose()
{
    list_ = nullptr;
    widgets_.giveBackAll();
    root_ = nullptr;
}

} // namespace game
