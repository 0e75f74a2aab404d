/*
 * Builds the pages from the data that the window of the monthly rating holds. Each compose takes a
 * rectangle and cuts strips off it from the top, so the order of its calls is also the layout. The
 * judging page and the results page share putList, which fills borrowed rows. A touched row opens
 * the choice of a statement and a prize box asks the window to send a request; the prize page
 * draws itself again when the user's data changes.
 */
#include "sections/yuedanping/YueDanPages.h"

#include "basic/component/button/QmBoxButton.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "component/Taps.h"
#include "sections/atvList/PlayerRow.h"
#include "sections/message/FlyBox.h"
#include "sections/yuedanping/ShowJudge.h"
#include "sections/yuedanping/YueDanPing.h"

namespace game {

namespace {

using rt::Value;
using rules::Rating;
using Ui = UiBaseConfig;

YueDanPing& window() { return YueDanPing::instance(); }

void putList(AtvPage& page, const rt::Rect& box, const Value& list, ShowItem::Kind kind,
             const rt::Handler<void(const Value& entry)>& touched = {})
{
    list.size() ? window().unSetNull() : window().setNull(box.x, box.y, box.width, box.height);
    // Holds one number for each entry, so shown[i] belongs to list[i]. The first one sets the full
    // length of every bar; with an empty list the loop doesn't run and front() is not reached.
    const std::vector<int> shown = YueDanPing::getShowNumArr(list);
    rt::Rect column = page.beginScroll(box);
    for (int i = 0; i < list.size(); ++i) {
        const auto row = page.put(ShowItem::borrow(), 0, column.y);
        row->init(column.width, Ui::px(95));
        row->resetData(list[i], i, kind, shown[std::size_t(i)], shown.front());
        // The results list passes no handler, so its rows don't react to a touch.
        if (touched)
            onTap(*row, ShowItem::NAME, rt::textOf("row", i), {0, column.y, column.width, row->room().height},
                  [touched, entry = list[i]] { touched(entry); });
        AtvPage::cut(column, row->room().height + Ui::verSpace0());
    }
    page.endScroll(column.y);
}

// Why he cannot rate anybody today; none when he can.
const char* obstacleToday()
{
    const Rating his = YueDanPing::rating();
    return !his.isTodayCanJudge() ? "ydp_judge_closed" : his.isJudgeToday() ? "ydp_judge_done" : nullptr;
}

} // namespace

// --- A row

void ShowItem::resetData(const Value& entry, int index, Kind kind, int shown, int maxPay)
{
    clear();
    const rt::Rect line = putPlayerRow(*this, room(), index, entry["name"].text());
    const int most = Rating::saidMost(entry["judgeData"]), times = Rating::timesSaid(entry["judgeData"], most);
    // Stays empty while the rating runs, for an entry without a title and for a title without
    // text. The statement said most takes its place then, or a note that nothing was said.
    const std::string title = kind == FINAL && entry["chengHaoPrize"].truthy() ? window().titleOf(entry) : "";
    const std::string said = times ? rt::textOf(ShowJudge::statement(most), " ×", times) : say("ydp_judge_none");
    const double half = line.width / 2;
    putLine(title.empty() ? said : title, {line.x + half, Ui::verSpace1(), half, line.height},
            {Writing::right, title.empty() ? brown : wine});

    const double figures = Ui::px(100);
    const auto bar = put(ProcessBar::borrow(ProcessBarStyle::Pay));
    bar->setWidth(line.width - figures);
    // At least 1, so that the bar still has a range when the first number is 0.
    bar->setMax(std::max(maxPay, 1));
    bar->setCur(shown);
    centreIn(*bar, {line.x, line.y, bar->width(), line.height});
    putLine(rt::textOf(shown), {line.right() - figures, line.y, figures, line.height}, {Writing::right});
}

void ShowItem::sclear()
{
    clear();
    PooledSprite::sclear();
}

// --- While the rating runs

YueDanPingStart::YueDanPingStart()
    : AtvStart({.title = "ydp_start_title",
                .rules = "ydp_start_info",
                .button = "ydp_start_btn",
                .buttonKey = "YueDanPingStart_start"},
               rt::handler(&window(), &YueDanPing::showYueDanJudge))
{}

std::string YueDanPingStart::rules() const
{
    const std::string title = window().getSelfChenHao();
    const Value his = rt::record(
        {{"title", title.empty() ? say("ydp_start_noTitle") : title}, {"num", YueDanPing::rating().judgeTimes()}});
    return say("ydp_start_own", his) + "\n\n" + AtvStart::rules();
}

void YueDanJudge::compose()
{
    rt::Rect rest = restFrom(Ui::verSpace1());
    putLine(say(obstacleToday() ? obstacleToday() : "ydp_judge_hint"), cut(rest, Ui::px(66)), {.variant = wine});
    putList(*this, rest, window().rank(), ShowItem::RATED, rt::handler(this, &YueDanJudge::onRow));
}

void YueDanJudge::onRow(const Value& entry)
{
    const std::string uid = entry["name"].text();
    // The obstacle is asked for again at the touch, since it may have changed after the page was
    // drawn. His own row is refused first, whatever the day.
    if (const char* why = uid == UserData::uid() ? "ydp_judge_self" : obstacleToday())
        return FlyBox::addFlyMsg(say(why), NAME);
    // Runs when the pop-up answers, after onRow has returned, so it keeps its own copy of the uid.
    // A -1 means that nothing was chosen, and nothing is sent.
    const auto chosen = [uid](int index) {
        if (index >= 0) window().judge(uid, index);
    };
    Sections::actSection(ShowJudge::NAME, ShowJudge::createParam(entry["judgeData"], rt::handler(this, chosen)), NAME);
}

// --- On the results days

YueDanPingPrize::YueDanPingPrize(int place, Value entry) : place_(place), entry_(std::move(entry))
{
    watchUserData(rt::handler(this, &YueDanPingPrize::onData));
}

void YueDanPingPrize::onData(const DataChange& change)
{
    // A prize box only sends a request. Whether it is drawn open comes from the rating, so the
    // page has to be drawn again after a change.
    if (changesMainBlock(change)) refreshSoon(rt::handler(this, [this] { refresh(); }));
}

void YueDanPingPrize::compose()
{
    const Rating his = YueDanPing::rating();
    const bool hasTitle = entry_["chengHaoPrize"].truthy();
    rt::Rect card = restFrom(Ui::verSpace1());
    addTitle(card, say(hasTitle ? "ydp_prize_get0" : "ydp_prize_get1"));
    putCard(card);
    // Two boxes share the card side by side; one alone takes its whole width.
    const double width = card.width / (hasTitle ? 2 : 1);
    drawBox(Rating::FOR_PLACE, his.isMouthPrize(), sayNum("ydp_prize_rankIndex", place_ + 1),
            {0, card.y, width, card.height});
    if (hasTitle)
        drawBox(Rating::FOR_TITLE, his.isChengHaoPrize(), window().titleOf(entry_),
                {width, card.y, width, card.height});
}

void YueDanPingPrize::drawBox(Rating::PrizeType type, bool isTaken, const std::string& caption, rt::Rect room)
{
    // Both boxes can stand on the page together, so each is borrowed under a key of its own.
    auto box = QmBoxButton::borrow(type == Rating::FOR_PLACE ? "YueDanPingPrize_box" : "YueDanPingPrize_box2");
    box->resetBtn(isTaken ? QmBoxButton::OPENED : QmBoxButton::CLOSED);
    box->callBackFun(rt::handler(this, [type](ButtonBase&) { window().getPrize(type); }));
    const double line = Ui::verSpace6(), glow = Ui::px(260);
    // Centres the box and its caption as one block: in a room of 300, a box of 140 and a line of
    // 40 leave 60 free above and below.
    cut(room, (room.height - box->height() - line) / 2);
    const rt::Rect place = cut(room, box->height());
    // Put in before the box so that it lies behind it.
    if (!isTaken) putInto(makeImage("quest_glow", NAME, {0, 0, glow, glow}), place);
    putInto(std::move(box), place);
    putLine(isTaken ? say("ydp_prize_geted") : caption, cut(room, line),
            {.variant = isTaken ? grey : wine, .style = QmTFStyle::Atv_Title});
}

void YueDanPingRank::compose()
{
    rt::Rect rest = restFrom(Ui::verSpace1());
    addTitle(rest, say("ydp_prize_rank_u"));
    // Leaves a strip of verSpace4 at the bottom for the closing line.
    putList(*this, cut(rest, rest.height - Ui::verSpace4()), window().lastRank(), ShowItem::FINAL);
    putLine(say("ydp_prize_rank_d"), rest, {Writing::right, grey});
}

} // namespace game
