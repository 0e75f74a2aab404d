/*
 * Describes a good and, unless it is just shown, lets the player pick a quantity and buy. The link
 * between the parts is timeSltIndex_: addPurchase resets it, onCount changes it, and times() turns
 * it into the number used for both the price and the report to the opener. Price and order
 * therefore agree as long as both go through times().
 */
#include "sections/prop/GoodDetail.h"

#include "basic/component/good/GoodIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/gcondt/ConGoodBase.h"
#include "basic/usrdtsystem/genpiece/GenPiece.h"

namespace game {

using rt::Value;

namespace {

// Counts from the start of the day by the difference in indices: if today is day 10, day 13 gives
// that start plus three days, and a past day gives a negative shift.
std::string dateOf(int dayIndex)
{
    const GTimer& clock = GTimer::instance();
    const auto start = clock.getCustTimeStamp(GTimer::TSTYPE_DAY_START) +
                       (dayIndex - clock.getGameRealRunDayIndex()) * GTimer::TOTAL_DAY_SECONDS;
    return GDate::getTsAutoChgDateName(start, GDate::STYLE_yyNianMYuedRi);
}

} // namespace

Value GoodDetail::createParam(const rt::Ref<Good>& good, const Buy& buy)
{
    return rt::make<Param>(Request{Request::TYPE_NORMAL, good, buy});
}

Value GoodDetail::createJustShowParam(const rt::Ref<Good>& good)
{
    return rt::make<Param>(Request{Request::TYPE_JUST_SHOW, good});
}

bool GoodDetail::reset(const Value& actPar)
{
    const auto asked = actPar.as<Param>();
    // draw follows the good without a check, so a request lacking one is refused here.
    return asked && asked->good && ItemBox::reset(actPar);
}

// --- What it shows

SheetBox::Look GoodDetail::draw(Sheet& sheet)
{
    const auto asked = param();
    const bool sells = asked->type == Request::TYPE_NORMAL;
    const auto icon = sheet.add(GoodIcon::borrow());
    icon->resetGoodIcon(asked->good, IconBase::SIZE_TYPE1);
    icon->unsetNum();
    describe(sheet, *asked->good);
    if (sells) addPurchase(sheet, *asked->good);
    return {.title = asked->good->name(),
            .buttons = sells ? cancelAnd("btn_buy", "buy") : sureButton(),
            .icon = icon,
            .showLine = !sells};
}

void GoodDetail::describe(Sheet& sheet, const Good& good)
{
    // Null for a good that holds no item or one that isn't equipment; both the kind and the
    // attributes below depend on it.
    const auto piece = good.prop() && good.prop()->isEquip() ? good.prop() : nullptr;
    sheet.text(good.intro());
    if (piece) addKind(sheet, *piece);
    // A limit of 0 leaves the stock line out, while a limited good that is sold out still shows
    // its 0.
    if (good.sellLmtNum() != 0) {
        const bool isDaily = good.sellLmtType() == ConGoodBase::SELL_LMT_TYPE_DAY_LMT;
        sheet.text(say(isDaily ? "goodDetail_shopStockNum_Day" : "goodDetail_shopStockNum") +
                   rt::toText(good.stockNum()));
    }
    if (piece) {
        sheet.title(say("propDetail_statusLmt"));
        addAttributes(sheet, *piece);
    }
    // Goods that carry pieces also show the limits of the general they belong to.
    if (good.genPiece()) addLimits(sheet, good.genPiece()->general());
}

void GoodDetail::addPurchase(Sheet& sheet, const Good& good)
{
    std::vector<std::string> counts;
    for (const Value count : good.singleSalesShare().items())
        counts.push_back(rt::toText(count));
    // Set before the price is worked out, because times() reads it. The object is a singleton, so
    // an index from the good shown before must not linger; -1 stands for no choice, for which
    // times() falls back to 1.
    timeSltIndex_ = counts.empty() ? -1 : 0;
    if (!counts.empty()) {
        sheet.title(say("goodDetail_buyNum"));
        addOptions(sheet, "singleSalesShare", counts, 0, rt::handler(this, &GoodDetail::onCount));
    }
    sheet.line();
    // Kept so that onCount can refill the same cost row without redrawing the sheet.
    price_ =
        sheet.cost(ConGoodBase::instance().getBuyMultiGoodCost(good.id(), times()), true, say("goodDetail_prizeName"));
    sheet.line();
    // The start date takes precedence over the end date. A negative end index means that no end is
    // shown; 0 counts as a day.
    if (good.isPreView())
        sheet.text(dateOf(good.stDayIndex()) + say("goodDetail_sellStartDayPrompt"), 3);
    else if (good.edDayIndex() >= 0)
        sheet.text(say("goodDetail_sellEndDayPrompt") + dateOf(good.edDayIndex()), 3);
}

// --- What the player does

int GoodDetail::times() const { return rt::toInt(param()->good->singleSalesShare()[timeSltIndex_].orElse(1)); }

void GoodDetail::onCount(int index)
{
    // Stores the new index and compares the old one in a single step. With shares of 1, 10 and 50,
    // going from index 0 to 2 makes times() give 50 and reprices; choosing 2 again stops here.
    if (std::exchange(timeSltIndex_, index) == index) return;
    price_.lock()->resetItems(ConGoodBase::instance().getBuyMultiGoodCost(param()->good->id(), times()), true, true);
}

void GoodDetail::onButton(const std::string& tag)
{
    if (closes(tag)) return close();
    const auto asked = param();
    // The quantity is read at the moment of the press, so the opener gets the latest choice.
    rt::guarded(NAME, [&] { asked->touchEvtBackFun(asked->good, times()); });
}

} // namespace game
