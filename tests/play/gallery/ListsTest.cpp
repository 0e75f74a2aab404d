// What scrolls: areas, panels, lists and grids.
#include "basic/component/list/ItemList.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/list/ScrollMltUiDisplay.h"
#include "basic/component/list/ScrollUiDisplay.h"
#include "basic/component/listbox/ListBox.h"
#include "tests/play/gallery/Page.h"
#include "tests/play/gallery/Ranks.h"

using namespace page;

namespace {

// Builds one titled part for each of six scrolling or listing widgets and hands them to the page,
// which spreads them over columns and saves pictures. A part function borrows its widget, passes
// it through keep so that the loan does not end with the function, sets it up and adds it to the
// part's layout. Cells are filled by handlers that read the ranking records. Nothing is asserted
// here; the pictures are the result.
rt::Ref<rt::Sprite> chronicle(double width)
{
    const auto words = text(QmTFStyle::Intro_TF,
                            "建元三年春，江水大涨，粮船连樯而下。安北将军引兵三万，屯于渡口，昼则耕，夜则守。城中父老"
                            "携酒出迎，愿留将军镇此一方。将军笑而不答，明日拔营北去，唯留一旗于城头。");
    words->setMultiLine(true);
    // The column's 600 leaves 584 for the text to wrap in. Callers take their scroll range from
    // the page's height, so the width has to be set before they read it.
    words->setWidth(width - 16);
    const auto page = rt::make<rt::Sprite>();
    page->addChild(words);
    return page;
}

struct Card
{
    explicit Card(rt::Sprite& cell)
    {
        ground->setWidth(cell.width());
        ground->setHeight(cell.height());
        number->moveTo(8, 4);
        // Added before the number, so that the number is drawn over it.
        cell.addChild(ground.ref());
        cell.addChild(number.ref());
    }
    rt::Borrowed<QmImage> ground = QmImage::borrow("genback", NAME);
    rt::Borrowed<QmTextfield> number = QmTextfield::borrow(QmTFStyle::iconLvTF);
};

void fillCard(KivMltUiItem& cell)
{
    constexpr const char* grounds[]{"genback_green", "genback_blue", "genback_purper", "genback_gold", "genback_red"};
    const auto& card = cell.extraUiObj<Card>();
    // Places count from 1, so place 1 is blue, place 4 is red and place 5 wraps to green. The
    // divisor has to match the length of the array.
    card.ground->setTextureName(grounds[rt::toInt(cell.itemDt()["place"]) % 5]);
    card.number->setText(rt::toText(cell.itemDt()["place"]));
}

rt::Ref<rt::Sprite> area()
{
    Part part("ScrollArea");
    const auto content = chronicle(columnWidth);
    const auto area = keep(ScrollArea::borrow());
    area->setStyle(columnWidth, 90, content);
    area->setItemSize(0, 0, content->width(), content->height());
    area->setItemY(-20);
    part.layout.add(area);
    return part.sprite;
}

rt::Ref<rt::Sprite> panel()
{
    Part part("ScrollUiDisplay");
    const auto content = chronicle(columnWidth);
    const auto panel = keep(ScrollUiDisplay::borrow());
    panel->setScrollBase(columnWidth, 90);
    panel->addToItemSpr(content);
    panel->refreshItemSize(columnWidth, content->height());
    part.layout.add(panel);
    return part.sprite;
}

rt::Ref<rt::Sprite> scrollingLists()
{
    Part part("ScrollItemList");
    const auto rows =
        keep(ScrollItemList::borrow({.view = {columnWidth, 290}, .cell = {columnWidth - 12, 64}, .gap = {0, 6}},
                                    ranks(100), rt::handler(&fillRank)));
    // Rows are 64 high with gaps of 6, so this leaves the lower 34 of the first row and the upper
    // 40 of the fifth in the 290 high view.
    rows->setItemY(-30);
    part.layout.add(rows);

    const auto grid = keep(ScrollItemList::borrow());
    grid->setScrollListV(columnWidth, 240, 5, 8, 0, 104, 104, 120, 112);
    grid->resetItemDtAndDyExtCallFun(ranks(1000), rt::handler(&fillCard));
    // Comes after the records are set, as there is nothing to move to before. Index 500 in ranks
    // is place 501.
    grid->moveToDtIndex(500);
    part.layout.add(grid);

    const ListLayout sideways{.view = {columnWidth, 116}, .cell = {104, 104}, .gap = {8, 0}, .isVertical = false};
    const auto strip = keep(ScrollItemList::borrow(sideways, ranks(20), rt::handler(&fillCard)));
    strip->setItemX(-40);
    part.layout.add(strip);
    return part.sprite;
}

rt::Ref<rt::Sprite> plainList()
{
    Part part("ItemList");
    part.layout.add(
        keep(ItemList::borrow({.cell = {80, 80}, .gap = {8, 8}, .lanes = 5}, ranks(8), rt::handler(&fillCard))));
    return part.sprite;
}

rt::Ref<rt::Sprite> tree()
{
    Part part("ScrollMltUiDisplay");
    const auto panel = keep(ScrollMltUiDisplay::borrow());
    panel->setScrollBase(columnWidth, 280);
    panel->setBottomType(1);
    const auto cardSize = [](const KivMltUiItem& node) { // the first three are larger
        return rt::toInt(node.itemDt()["place"]) <= 3 ? rt::Point{180, 120} : rt::Point{86, 86};
    };
    // A constant, not a sum over the cards. It exceeds the view's 280, so there is something to
    // scroll.
    panel->resetVectorType({.size = rt::handler(+[] { return rt::Point{columnWidth, 640}; })});
    AutoTypeSet flow(panel->mulityUiBase(), {0, 0, columnWidth, 0});
    flow.lineFeedType = AutoTypeSet::WHEN_FULL;
    flow.gap = flow.topGap = 20;
    // Three large cards and two spaces take 558 of the 600; the fourth, at 86, would make 653 and
    // so begins a new line.
    flow.horSpace = flow.verSpace = 9;
    const auto all = ranks(33);
    for (const auto& rank : all.items())
        flow.add(panel->addToVecMulti(rank, {.size = rt::handler(+cardSize), .refresh = rt::handler(&fillCard)}));
    panel->doShowFun();
    part.layout.add(panel);
    return part.sprite;
}

rt::Ref<rt::Sprite> dropDown()
{
    Part part("ListBox");
    const auto box = keep(ListBox::borrow());
    box->reset(rt::array({"陆望舒", "huaijin2024", "a_very_long_name_of_an_old_account", "岑瑛", "秦朔"}), 420, 200);
    part.layout.add(box);
    return part.sprite;
}

// Order decides the layout, since show puts each part under the shortest column so far: on the
// wide page the first three begin the three columns.
Parts lists() { return {scrollingLists(), area(), tree(), panel(), plainList(), dropDown()}; }

} // namespace

TEST(Gallery, ListsWide) { showWide("lists", lists); }

TEST(Gallery, ListsTall) { showTall("lists", lists); }
