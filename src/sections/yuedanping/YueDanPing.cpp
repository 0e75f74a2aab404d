/*
 * Runs the window of the monthly rating: it gets its lists from the cache or the server and picks
 * the page that fits them. While the rating can be done it works with the current ranking,
 * otherwise with the last result. runCurModFun shows what the cache has and asks for what is
 * absent or too old; onAnswer stores the answer with its time of arrival and calls showLists
 * again. The pages send votes and prize requests through judge and getPrize.
 */
#include "sections/yuedanping/YueDanPing.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/Now.h"
#include "sections/yuedanping/YueDanPages.h"

namespace game {

namespace {

using rt::Value;
using rules::Calendar;
using rules::Rating;

constexpr auto cacheRoot = "rank";

Value cached() { return UserData::getAreaData(UserData::serverKey(), cacheRoot, YueDanPing::NAME); }

// Nothing unless it was received in the present period.
Value cachedList(const rt::Key& list, const rt::Key& stamp, Calendar::Period period)
{
    const bool isFresh = GTimer::instance().calendar().isSame(period, rt::toInt64(cached()[stamp]), now());
    return isFresh ? cached()[list] : Value();
}
Value cachedLastRank() { return cachedList("lastRank", "lastRankTime", Calendar::MONTH); }

} // namespace

// --- What others ask

Rating YueDanPing::rating() { return {MissCondition::standing()}; }

bool YueDanPing::hasPrize() const
{
    const Rating his = rating();
    if (his.canStart()) return false;
    // With the list at hand, the list itself decides. Without it, a hasPrizeTime in this month
    // counts, as long as one of the two prizes is not taken yet.
    if (const Value list = cachedLastRank(); list.isArray()) return his.hasUnclaimed(list);
    return his.isIn(Calendar::MONTH, "hasPrizeTime") && (!his.isMouthPrize() || !his.isChengHaoPrize());
}

std::string YueDanPing::getTimeOpenStr(const rt::Key&, const rt::Key&) const
{
    return say(rating().canStart() ? "ydp_show_info1" : "ydp_show_info0");
}

std::vector<int> YueDanPing::getShowNumArr(const Value& list)
{
    std::vector<int> shown;
    // A number is at least three quarters of the one shown above it, cut to a whole number: 100,
    // 20, 90 become 100, 75, 90.
    for (const Value entry : list.items())
        shown.push_back(std::max(rt::toInt(entry["pay"]), shown.empty() ? 0 : int(0.75 * shown.back())));
    return shown;
}

std::string YueDanPing::getChengHao(const Value& item, const Value& type, const Value& index) const
{
    return textOrEmpty(config()["title"][item][type][index]);
}

std::string YueDanPing::getSelfChenHao() const
{
    return rt::toInt64(atvUserData()["chengHaoTime"]) > now() ? titleOf(atvUserData()) : "";
}

// --- The lists

void YueDanPing::runCurModFun()
{
    QuestWin::runCurModFun();
    // Lists already held stay until stopCurModFun empties them, so a further run asks for nothing.
    if (rank_.isArray() || lastRank_.isArray()) return;
    if (rating().canStart()) {
        rank_ = cachedList("rank", "rankTime", Calendar::DAY);
        // A list of today is shown at once even if it is older than refreshRank; the request then
        // only brings a newer one.
        if (!rank_.isArray() || now() - rt::toInt64(cached()["rankTime"]) > rt::toInt(config()["refreshRank"]))
            getData();
    } else {
        lastRank_ = cachedLastRank();
        if (!lastRank_.isArray()) getData();
    }
    showLists();
}

void YueDanPing::stopCurModFun()
{
    rank_ = lastRank_ = {};
    pages.close();
    QuestWin::stopCurModFun();
}

void YueDanPing::onAnswer(const Value& data)
{
    rank_ = data["rank"];
    lastRank_ = data["lastRank"];
    // The stamp goes into the data before it is stored, since cachedList judges by it whether the
    // list still counts.
    if (rank_.isArray()) data.set("rankTime", now());
    if (lastRank_.isArray()) data.set("lastRankTime", now());
    UserData::update({.area = UserData::serverKey(), .rootKey = cacheRoot, .childKey = NAME, .value = data},
                     {.rewrite = true, .timeStamp = false});
    showLists();
}

void YueDanPing::showLists()
{
    // A new ranking redraws the open judging page, while another open page stays as it is. Without
    // a list nothing opens until onAnswer comes back here.
    if (pages.get<YueDanJudge>() && rank_.isArray()) return showYueDanJudge();
    if (pages.get<AtvPage>()) return;
    if (rank_.isArray()) return showYueDanStart();
    if (!lastRank_.isArray()) return;
    const int place = rating().placeIn(lastRank_);
    rating().hasUnclaimed(lastRank_) ? showGetPrize(place, lastRank_[place]) : showPrizeRank();
}

// --- Pages

void YueDanPing::showYueDanStart() { showPage<YueDanPingStart>().refresh(); }

void YueDanPing::showYueDanJudge() { showPage<YueDanJudge>().refresh(); }

void YueDanPing::showGetPrize(int place, const Value& entry) { showPage<YueDanPingPrize>(place, entry).refresh(); }

void YueDanPing::showPrizeRank() { showPage<YueDanPingRank>().refresh(); }

// --- Requests

void YueDanPing::judge(const std::string& uid, int index) const
{
    send("doType", Rating::JUDGE, rt::record({{"uid", uid}, {"index", index}}));
}

void YueDanPing::getPrize(Rating::PrizeType type) const
{
    send("doType", Rating::PRIZE, rt::record({{"prizeType", int(type)}}));
}

} // namespace game
