// A screen of 300 widgets with the game's own content: 100 rows of a picture, a text and a button in a list. And grids
// that are scrolled, whose cost must not grow with their length.
#include "basic/component/button/QmButton.h"
#include "basic/component/general/GenCard.h"
#include "basic/component/img/QmImage.h"
#include "basic/component/list/ScrollItemList.h"
#include "basic/component/text/QmTextfield.h"
#include "basic/usrdtsystem/GConDtSystem.h"
#include "bench/Measure.h"
#include "bench/WidgetStage.h"
#include "runtime/display/GpuStage.h"
#include "tests/play/gallery/GameWindow.h"
#include "tests/play/gallery/Ranks.h"

#include <GLES3/gl3.h>

using namespace game;
using namespace widgetStage;
using namespace std::chrono_literals;

namespace {

constexpr int rows = 100, rowHeight = 64;
constexpr auto NAME = "bench";

// As a window holds its parts; they are given back when it closes.
class Screen
{
public:
    Screen()
    {
        list_->setClipRect(rt::Rect{0, 0, stageWidth, stageHeight});
        list_->addChild(content_);
        for (int row = 0; row < rows; ++row) {
            const double y = row * rowHeight;
            put(images_.emplace_back(QmImage::borrow(row % 2 ? "genback_gold" : "genback_blue", NAME)), 20, y);
            images_.back()->setWidth(60);
            images_.back()->setHeight(60);
            put(texts_.emplace_back(QmTextfield::borrow(QmTFStyle::Proper_TF1)), 120, y + 10);
            texts_.back()->setText("第" + std::to_string(row) + "营 步兵 <#30a040>" + std::to_string(row * 37) +
                                   "</#>");
            put(buttons_.emplace_back(QmButton::borrow(QmButtonStyle::BtnC_V2)), 700, y);
            buttons_.back()->setText("出征");
        }
        View::getContainByKey("topSprite")->addChild(list_);
    }
    ~Screen() { list_->removeFromParent(); }
    void showAlone() const { showOnly(list_); }
    void scrollTo(double y) { content_->setY(-y); }

private:
    template <class T>
    void put(const rt::Borrowed<T>& widget, double x, double y)
    {
        widget->moveTo(x, y);
        content_->addChild(widget.ref());
    }

    const rt::Ref<rt::Sprite> list_ = rt::make<rt::Sprite>(), content_ = rt::make<rt::Sprite>();
    std::vector<rt::Borrowed<QmImage>> images_;
    std::vector<rt::Borrowed<QmTextfield>> texts_;
    std::vector<rt::Borrowed<QmButton>> buttons_;
};

void open()
{
    setenv("LP_NUM_THREADS", "0", 0); // a software GPU then works in this thread, whose time is measured
    needWorld();
    const Screen screen;
    rt::GpuStage::instance().drawFrame();
    glFinish();
}

void scroll()
{
    needWorld();
    static Screen& screen = *new Screen;
    static int y = 0;
    screen.showAlone();
    screen.scrollTo(y = (y + 37) % (rows * rowHeight - stageHeight));
    frame();
}

// To and fro over its last rows.
template <int Items>
void scrollGrid()
{
    needWorld();
    static const ListLayout layout{.view = {stageWidth, stageHeight}, .cell = {520, 100}, .gap = {8, 8}, .lanes = 2};
    static const auto& grid = *new auto(ScrollItemList::borrow(layout, ranks(Items), rt::handler(&fillRank)));
    static int step = 0;
    showOnly(grid.ref());
    grid->setItemY(stageHeight - grid->itemHeight() + 37 * std::abs(++step % 160 - 80));
    frame();
}

void makeCards()
{
    static const auto& generals = *new auto(recruits(40));
    std::vector<rt::Borrowed<GenCard>> cards;
    for (const auto& general : generals)
        cards.emplace_back(GenCard::borrow())->resetCard(general);
}

template <int UiType>
void drawIcons()
{
    static const auto& sheet = *new auto(rt::make<rt::Sprite>());
    for (const auto& general : recruits(60 - sheet->childCount())) {
        const auto icon = GenIcon::getObject();
        icon->resetGenIcon(general, IconBase::SIZE_TYPE2, UiType);
        icon->moveTo(sheet->childCount() % 6 * 170, sheet->childCount() / 6 * 170);
        sheet->addChild(icon);
    }
    showOnly(sheet);
    frame();
}

const Measure cards("make 40 general cards", "the 33 ms it may cost", 1, makeCards, [] { spend(33ms); });
const Measure masked("draw 60 masked icons", "the same without masks", 1 / 1.5, drawIcons<GenIcon::UI_TYPE0>,
                     drawIcons<GenIcon::UI_TYPE2>);
const Measure opening("open 300 widgets", "a frame of 15 a second", 1, open, [] { spend(66'667us); });
const Measure scrolling("scroll 300 widgets", "the 8 ms it may cost", 1, scroll, [] { spend(8ms); });
const Measure longGrid("scroll 10,000 items", "100 items", 1 / 1.2, scrollGrid<10'000>, scrollGrid<100>);
const Measure gridFrame("a frame of 10,000 items", "the 8 ms it may cost", 1, scrollGrid<10'000>, [] { spend(8ms); });

} // namespace
