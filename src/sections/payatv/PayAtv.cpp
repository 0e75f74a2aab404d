#include "sections/payatv/PayAtv.h"

#include "basic/net/command/EventCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAtvList.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/gang/Gang.h"
#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "sections/payatv/PayAtvLists.h"
#include "sections/payatv/PayAtvPrize.h"
#include "sections/payatv/PayAtvStart.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

namespace ranking = rules::payRanking;
using Ui = UiBaseConfig;
using rt::Value;

constexpr auto cacheRoot = "rank", daysLeft = "daysLeft";

bool isOfToday(const Value& cache)
{
    return cache["rankTime"].truthy() && GTimer::instance().isTimeStampToday(rt::toInt64(cache["rankTime"]));
}
Value editionOfGeneral(const Value& genId) { return ConAtvPubBase::instance().getAtvConfig(PayAtv::TYPEKEY)[genId]; }

} // namespace

PayAtv::PayAtv() : AtvModWinBase(NAME) {}
PayAtv::~PayAtv() = default;

// --- The edition

Value PayAtv::typeCfg() const { return editionOfGeneral(sectionSwitch()["genId"]).orElse(rt::record()); }

std::string PayAtv::missId() const
{
    const std::string opening = textOrEmpty(sectionSwitch()["missId"]);
    const Value mapped = typeCfg()[rt::Key(rt::textOf("type", Mission::ofId(opening)->missionExType()))];
    return mapped.isNothing() ? opening
                              : rt::textOf(mapped, ranking::isPrizePhase(opening) ? ranking::PRIZE_PHASE : "");
}

Value PayAtv::config() const { return ConAtvPubBase::instance().getAtvConfig(missIdEx()); }

Value PayAtv::getAtvImgConfig() const { return ConAtvImgCoordBase::instance().getAtvImgConfig(missIdStatic()); }

// --- The player

Value PayAtv::atvUserData() const { return UAtvList::instance().getUsrAtvObj(missIdEx()); }

bool PayAtv::hasThisGangPrize(const Value& gangId, const Value& row)
{
    const auto guild =
        gangId.truthy() && row.truthy() ? GGangList::instance().getGangDt(rules::keyOf(gangId)) : nullptr;
    return guild && guild->masterID() == UserData::uid();
}

bool PayAtv::canGangPrize(const Value& gangId, const Value& row)
{
    return hasThisGangPrize(gangId, row) && ranking::isGuildPrizeWaiting(row);
}

// By the list's own id, since the window may never have been open.
int PayAtv::getHuodongState(const rt::Key&, const rt::Key& missionId) const
{
    if (!ranking::isPrizePhase(missionId.text())) return 0;
    const std::string edition = ranking::editionOf(missionId.text());
    const Value record = mainBlock().event(rt::Key(edition)), granted = record["hasPrizeTime"];
    if (ranking::isPrizeWaiting(record) &&
        (!granted.truthy() || GTimer::instance().isTmsSameMonth(rt::toInt64(granted), now())))
        return 1;

    const Value cache = cacheOf(rt::textOf(edition, ranking::PRIZE_PHASE));
    for (const Value row : cache["gangRank"].items())
        if (row["name"] == UGang::instance().gangId()) return isOfToday(cache) && canGangPrize(row["name"], row);
    return 0;
}

std::string PayAtv::getTimeOpenStr(const rt::Key& genId, const rt::Key& missionId) const
{
    const Value edition = editionOfGeneral(genId);
    const bool isOwnText = edition.isRecord() && ranking::isPrizePhase(missionId.text());
    const std::string which = isOwnText ? rt::textOf(edition["staticId"], ranking::PRIZE_PHASE) : missionId.text();
    return say(rt::textOf("payAtv_", which));
}

// --- Life

void PayAtv::initEvtFun()
{
    AtvModWinBase::initEvtFun();
    listen(Logic105Editor::ATV_LIST_DISPATCH_EVT, rt::handler(this, &PayAtv::onReply));
}

void PayAtv::runCurModFun()
{
    AtvModWinBase::runCurModFun();
    if (!std::exchange(isDormant_, false)) start();
    refreshDaysLeft();
}

void PayAtv::stopCurModFun()
{
    giveBackAll(daysLeft);
    AtvModWinBase::stopCurModFun();
}

bool PayAtv::dormant(const rt::Key& nextSecName)
{
    isDormant_ = true;
    return AtvModWinBase::dormant(nextSecName);
}

void PayAtv::stop(bool) { release(); }

void PayAtv::disposeUiFun()
{
    for (const auto& page : std::exchange(pages_, {})) {
        page->removeFromParent();
        page->dispose();
    }
    rankData_ = gangRankData_ = {};
    isDormant_ = false;
    AtvModWinBase::disposeUiFun();
}

template <class Page>
Page* PayAtv::find() const
{
    for (const auto& page : pages_)
        if (auto* found = dynamic_cast<Page*>(page.get())) return found;
    return nullptr;
}

template <class Page>
Page& PayAtv::turnTo()
{
    if (!find<Page>()) {
        const auto page = pages_.emplace_back(rt::make<Page>());
        page->moveTo(stX(), stY());
        bottomSprite()->addChild(page);
        page->init(canvasWidth(), canvasHeight());
    }
    for (const auto& page : pages_)
        page->setVisible(page.get() == find<Page>());
    return *find<Page>();
}

void PayAtv::clickCloseBtnEvt(ButtonBase& button)
{
    const auto* first = find<PayAtvStart>();
    if (first && !first->visible() && isHasGangRank()) return turnTo<PayAtvStart>().refresh();
    AtvModWinBase::clickCloseBtnEvt(button);
}

// --- The server

Value PayAtv::cacheOf(const rt::Key& missId) { return UserData::getAreaData(UserData::serverKey(), cacheRoot, missId); }

void PayAtv::send(ranking::Action action, const Value& prizeIndex)
{
    paramObj_.set("doType", int(action));
    if (prizeIndex.isNumber()) {
        paramObj_.set("prizeIndex", prizeIndex);
        paramObj_.set("prize", atvUserData()["showPrizeArr"][rt::toInt(prizeIndex)][0]["id"]); // which he sees there
    }
    DoAtvAction::dispatchCommand(NAME, paramObj_, textOrEmpty(sectionSwitch()["missId"]));
}

// Lists of today are shown at once. Only those that still change grow old.
void PayAtv::start()
{
    const Value cache = cacheOf(missId());
    if (isOfToday(cache)) {
        rankData_ = cache["rank"];
        gangRankData_ = cache["gangRank"];
    }
    const bool isOld = !isPrizeTime() && now() - rt::toInt64(cache["rankTime"]) > rt::toInt(config()["refreshRank"]);
    if (!isOfToday(cache) || rankData_.isNothing() || isOld) getData();
    choosePage();
}

// It may be about another ranking of these days, which he has left before the answer.
void PayAtv::onReply(const rt::Key&, const Value& reply)
{
    const Value lists = reply["data"];
    if (reply["atvId"] != NAME || !lists.isRecord()) return;
    const std::string about = rules::textOrEmpty(lists["missId"].orElse(missId()));
    if (!lists["rank"].isNothing()) lists.set("rankTime", now());
    UserData::update({.area = UserData::serverKey(), .rootKey = cacheRoot, .childKey = about, .value = lists},
                     {.rewrite = true, .timeStamp = false});
    if (about != missId()) return;
    rankData_ = lists["rank"].orElse(rt::array());
    gangRankData_ = lists["gangRank"].orElse(rt::array());
    choosePage();
}

// --- Pages

void PayAtv::choosePage()
{
    if (rankData_.isNothing()) return;
    if (isHasGangRank() && gangRankData_.isNothing()) gangRankData_ = rt::array();
    const auto isShown = [](const PayAtvPage* page) { return page && page->visible(); };
    if ((isPrizeTime() && !isHasGangRank()) || isShown(find<PayAtvRank>())) return showPayAtvRank();
    if (!gangRankData_.isNothing() && isShown(find<PayAtvGangRank>())) return showPayAtvGangRank();
    if (!gangRankData_.isNothing() && isShown(find<PayAtvPrize>()))
        return find<PayAtvPrize>()->rankDataRefresh(gangRankData_);
    turnTo<PayAtvStart>().refresh();
}

void PayAtv::showPayAtvRank() { turnTo<PayAtvRank>().refresh(rankData_); }

void PayAtv::showPayAtvGangRank() { turnTo<PayAtvGangRank>().refresh(gangRankData_); }

void PayAtv::showPrizeIndex(int index, const Value& row, int kind) { turnTo<PayAtvPrize>().refresh(index, row, kind); }

void PayAtv::showOneGangRank(int index, const Value& row, int kind)
{
    turnTo<PayAtvOneRank>().refresh(index, row, kind);
}

void PayAtv::refreshDaysLeft()
{
    giveBackAll(daysLeft);
    if (!isShowOverTime() || isPrizeTime()) return;
    const std::int64_t end = UMission::instance().getTaskStOrEdTime(missId(), UMission::END, 0, true);
    const int days = int(std::ceil(double(end - now()) / GTimer::TOTAL_DAY_SECONDS));
    const auto line = keep(rt::make<rt::Sprite>(), daysLeft);
    const rt::Rect box{stX(), stY() - Ui::px(56), Ui::px(250), Ui::px(48)};
    line->addChild(makeImage("pay_price", NAME, box));
    addLine(*line, QmTFStyle::Pay_tipTF,
            days > 1 ? say("payAtv_overtime_tip1", rt::record({{"num", days}})) : say("payAtv_overtime_one_tip"), box,
            OnLacquer::PALE);
    bottomSprite()->addChild(line);
}

} // namespace game
