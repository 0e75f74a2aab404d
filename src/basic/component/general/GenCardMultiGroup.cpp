/*
 * Lays groups of generals out as one flat list in which a title or a card is one item, beside a
 * list of their places. A reset computes both together with the total height. The search for a
 * range then turns the view into indices, and a cell in it is drawn as a title or a card by the
 * kind of its item.
 */
#include "basic/component/general/GenCardMultiGroup.h"

#include "basic/component/splitComponent/SplitComponent.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

double titleHeight() { return UiBaseConfig::px(64); }

struct TitleCell
{
    rt::Borrowed<SplitComponent> title = SplitComponent::borrow(SplitStyle::TITLE1_STYLE);
};

} // namespace

void GenCardMultiGroup::setView(double width, double height)
{
    const rt::Point cell = GenCardCell::layout(width, height).cell;
    setScrollMuliyItem(width, height, true, cell.x, cell.y);
}

void GenCardMultiGroup::resetGensMultiGp(const std::vector<Group>& groups, const CellTouch& touch)
{
    const ListLayout grid = GenCardCell::layout(scrollW(), scrollH());
    const rt::Point pitch{grid.cell.x + grid.gap.x, grid.cell.y + grid.gap.y};
    const rt::Value items = rt::array();
    places_.clear();
    totalHeight_ = 0;
    for (const auto& [title, generals] : groups) {
        items.push(title);
        // One place per item keeps both lists aligned by index.
        places_.push_back({0, totalHeight_});
        totalHeight_ += titleHeight();
        for (int i = 0; i < std::ssize(generals); ++i) {
            // The first card of a row adds the whole row to the height, so its cards take one
            // pitch off again. With 4 lanes, 5 cards open rows at i = 0 and 4.
            if (i % grid.lanes == 0) totalHeight_ += pitch.y;
            items.push(generals[std::size_t(i)]);
            places_.push_back({grid.margin.x + i % grid.lanes * pitch.x, totalHeight_ - pitch.y});
        }
    }
    resetItemDtAndDyExtCallFun(items, {}, {}, touch);
}

GenCardMultiGroup::Range GenCardMultiGroup::rangeNear(const rt::Rect& view) const
{
    // Binary search needs places whose y does not fall from item to item, as the reset builds
    // them. Starting one child height above the view keeps a row that is partly scrolled out.
    const auto firstBelow = [this](double y) {
        return int(std::ranges::lower_bound(places_, y, {}, &rt::Point::y) - places_.begin());
    };
    return {firstBelow(view.y - childH()), firstBelow(view.bottom())};
}

// A cell serves titles and cards in turn.
void GenCardMultiGroup::refreshChildListUi(KivChildItem& cell)
{
    if (!cell.itemDt().isText()) {
        // A cell keeps its title and its card once made, so the one not wanted must leave, or both
        // would show.
        if (const auto* heading = cell.findExtraUiObj<TitleCell>()) heading->title->removeFromParent();
        GenCardCell::fill(cell);
        return;
    }
    if (const auto* card = cell.findExtraUiObj<GenCardCell>()) card->genCard->removeFromParent();
    const auto& title = cell.extraUiObj<TitleCell>().title.ref();
    title->setText(cell.itemDt().text());
    centreIn(*title, {0, 0, scrollW(), titleHeight()});
    cell.addChild(title);
}

} // namespace game
