/*
 * Rolls a limit for each of the king's attributes and lets the player add extra points on top,
 * writing both straight into the shared CreateGenData. The constructor builds one row per
 * attribute and makes the first roll, but the bars and the sum stay blank until refresh() is
 * called. Rolls and button presses change data_ first and then call refresh(), so the rows keep no
 * numbers of their own. A roll whose sum passes tipPoint() sets pausedUntil_, and until that
 * moment canPre(), canNext() and a new roll are refused.
 */
#include "sections/createcustgeneral/ui/ChoosePoint.h"

#include "basic/component/button/QmButtonStyle.h"
#include "basic/component/processbar/ProcessBarStyle.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConCreateGen.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"
#include "runtime/value/Random.h"
#include "utils/sound/SoundManager.h"

#include <numeric>

namespace game {

namespace {

using Ui = UiBaseConfig;

int sumOf(const rules::KingPoints& points) { return std::accumulate(points.begin(), points.end(), 0); }
const ConCreateGen& table() { return ConCreateGen::instance(); }

} // namespace

ChoosePoint::ChoosePoint(double width, CreateGenData& data) : StepView(width), data_(data)
{
    newSheet("createGen_pointTitle");
    for (std::size_t i = 0; i < data_.rolled.size(); ++i)
        addRow(i);
    sums_ = sheet().label(" ", 0, 0);
    sheet().centre(*sums_, Ui::standardGap2());
    sheet().centre(*addTextButton("btn_shuaxinshuxing", [this] { rollAgain(); }), Ui::standardGap2());
    roll();
}

void ChoosePoint::addRow(std::size_t attribute)
{
    const char* key = rules::kingAttributes[attribute];
    const rt::Rect line{sheet().left(), sheet().end + Ui::verSpace1(), sheet().right() - sheet().left(), Ui::px(62)};
    const auto name = sheet().label(ConGenStatusBase::instance().getStatusName(key), 0, 0, 0, QmTFStyle::Title_TF1);
    centreIn(*name, {line.x, line.y, name->width(), line.height});

    const auto bar = sheet().add(ProcessBar::borrow(ProcessBarStyle::Pay));
    // The 330 px kept free on the right hold the limit's text and the two buttons.
    bar->setWidth(line.width - name->width() - Ui::px(330));
    // The highest roll with every extra point on top, so a full bar stands for the best he could
    // reach: with 90 and 20 it ends at 110.
    bar->setMax(table().pointMax() + table().getRandomNum());
    putRightOf(*bar, *name, Ui::leftGap3());
    const auto limit = sheet().label(" ", 0, 0);
    putRightOf(*limit, *bar, Ui::leftGap3());

    for (const int by : {-1, 1}) {
        const auto button = addButton(by > 0 ? QmButtonStyle::Btn_Jz_jia : QmButtonStyle::Btn_Jz_jian,
                                      rt::textOf(key, by > 0 ? "_jia" : "_jian"), [] {});
        // Takes the place of the empty handler given above. The attribute and the step are
        // captured by value, as the loop is long over when a button is pressed.
        button->setMouseEvtFun({}, rt::handler(this, [=, this] { change(attribute, by); }));
        button->setMouseDownAutoRunning(true);
        centreIn(*button, {sheet().right() - Ui::px(by > 0 ? 64 : 138), line.y, Ui::px(64), line.height});
    }
    rows_.push_back({bar, limit});
    sheet().end = line.y + line.height;
}

void ChoosePoint::refresh()
{
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        const int rolled = data_.rolled[i], extra = data_.extra[i];
        rows_[i].bar->setCur(rolled + extra);
        // With 80 rolled and 5 extra it reads "80 +5", the second part in green; without extra
        // points just "80".
        rows_[i].limit->setText(extra ? rt::textOf(rolled, "<#6ee06a> +", extra, "</#>") : rt::textOf(rolled));
    }
    const int sum = sumOf(data_.rolled);
    sums_->setText(say(sum > table().tipPoint() ? "createGen_pointSumGood" : "createGen_pointSum",
                       rt::record({{"sum", sum}, {"left", pointsLeft()}})));
    // The text's width changes with its numbers, so it is centred again each time.
    sums_->setX(sheet().middle() - sums_->width() / 2);
}

// Every set of four within the bounds is as likely as any other.
void ChoosePoint::roll()
{
    constexpr int mostTries = 1000; // for a table whose bounds nothing meets
    for (int tries = 0; tries < mostTries; ++tries) {
        // The whole set is drawn anew rather than corrected, which keeps the sets equally likely.
        // The + 1 lets pointMax() itself come up. If no try fits, the last set stands.
        for (int& limit : data_.rolled)
            limit = table().pointMin() + rt::randomIndex(table().pointMax() - table().pointMin() + 1);
        if (rules::isWithin(sumOf(data_.rolled), table().sumPointMin(), table().sumPointMax())) break;
    }
    data_.xiShu = 1 + rt::random();
    // Needs the final set and its factor, so it comes last: a sum of 300 with 1.5 gives 450.
    data_.xiaoYan = sumOf(data_.rolled) * data_.xiShu;
}

void ChoosePoint::rollAgain()
{
    if (isPaused()) return;
    roll();
    refresh();
    if (sumOf(data_.rolled) <= table().tipPoint()) return;
    pausedUntil_ = rt::App::instance().now() + table().tipStopTime();
    SoundManager::instance().PlaySound("sou_kingRoll");
    if (flourish_) flourish_->removeFromParent();
    flourish_ = rt::make<Backdrop>("jz_gifted", rt::Rect{0, 0, sheet().width(), sums_->y()});
    addChild(flourish_);
}

void ChoosePoint::change(std::size_t attribute, int by)
{
    // Taking a point away is stopped only at zero; adding one needs a point left.
    if (data_.extra[attribute] + by < 0 || by > pointsLeft()) return;
    data_.extra[attribute] += by;
    refresh();
}

// More than a question: it hands out the points that are left, so call it only when the player
// really wants to go on.
bool ChoosePoint::canNext()
{
    if (isPaused()) return false;
    // One point at a time from the first attribute on, on top of what he gave himself: six left
    // over four attributes add 2, 2, 1 and 1.
    for (std::size_t i = 0; pointsLeft() > 0; ++i)
        ++data_.extra[i % data_.extra.size()];
    return true;
}

// Worked out from data_.extra each time, so there is no counter to keep in step.
int ChoosePoint::pointsLeft() const { return table().getRandomNum() - sumOf(data_.extra); }
bool ChoosePoint::isPaused() const { return rt::App::instance().now() < pausedUntil_; }

} // namespace game
