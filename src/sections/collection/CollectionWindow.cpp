/*
 * Drives a window whose progress bar sits in the top bar's second row under the window's own name.
 * Showing a count or a share borrows the bar on first use, fills it and registers it again, and
 * disposal takes it out. Subclasses make the list once, then refill it at will. The folding screen
 * adds a scaled movie to this and turns clicks on it into panel numbers.
 */
#include "sections/collection/CollectionWindow.h"

#include "basic/component/otherclass/AniMovie.h"
#include "component/Backdrop.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "sections/mainWindow/TopBar.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

// --- Life

void CollectionWindow::stop(bool)
{
    // With the mark gone, doSecAutoStart resets the module at the next start.
    mark_.clear();
    release();
}

bool CollectionWindow::dormant(const rt::Key&) { return mark_.put(sectionSwitch()); }

void CollectionWindow::doSecAutoStart()
{
    if (!mark_.isOn(sectionSwitch())) resetCurModule();
}

void CollectionWindow::showFun()
{
    ModWinBase::showFun();
    bottomSprite()->setVisible(true);
    runCurModule();
}

void CollectionWindow::hideFun()
{
    // The reverse order of showFun: the module stops while the window is still shown.
    stopCurModule();
    bottomSprite()->setVisible(false);
    ModWinBase::hideFun();
}

void CollectionWindow::disposeUiFun()
{
    // The top bar lets go of the bar first. Both references are then dropped, so that bar()
    // borrows a new one after the next initUiFun.
    TopBar::instance().dltSecondBarCustChild(name());
    bar_ = nullptr;
    list_ = nullptr;
    ModWinBase::disposeUiFun();
}

// --- The bar

void CollectionWindow::showCounts(int done, int all, const std::string& title)
{
    bar().resetYellowPrcBarNumProportion(done, all, title);
    registerBar();
}

void CollectionWindow::showShare(double share, const std::string& title)
{
    // A share of 0.003 is drawn as 0.01, while zero or less stays 0.
    bar().resetYellowPrcBar(share > 0 ? std::max(share, 0.01) : 0, title);
    registerBar();
}

CompPrcBar& CollectionWindow::bar()
{
    if (!bar_) bar_ = keep(CompPrcBar::borrow());
    return *bar_;
}

void CollectionWindow::registerBar()
{
    // Needs bar_ to exist, so callers go through bar() first.
    centreIn(*bar_, {0, 0, modStageW(), TopBar::secondBarHeight()});
    TopBar::instance().rgstSecondBarCustChild(name(), bar_);
}

// --- The list

void CollectionWindow::makeList(double top, ListLayout layout)
{
    layout.view = {modStageW(), Ui::bottomY1() - top};
    // The last lane has no gap after it, hence the added gap: 3 lanes of 190 with gaps of 10 on a
    // width of 640 leave (640 - 600 + 10) / 2 = 25 on either side.
    layout.margin = {(modStageW() - layout.lanes * (layout.cell.x + layout.gap.x) + layout.gap.x) / 2, Ui::verSpace1()};
    list_ = keep(ScrollItemList::borrow());
    list_->setLayout(layout);
    list_->setY(top);
    bottomSprite()->addChild(list_);
}

void CollectionWindow::fillList(const rt::Value& items, const KivScrollListBase::CellHook& fill,
                                const KivScrollListBase::CellTouch& touch)
{
    // Read before the refill and put back after it, so that new items do not move the reader.
    // makeList must have run.
    const double position = list_->itemVal();
    list_->resetItemDtAndDyExtCallFun(items, fill, {}, touch);
    list_->setItemVal(position);
}

// --- The folding screen

void FoldingScreenEntry::initUiFun()
{
    CollectionWindow::initUiFun();
    setBottom();
    const rt::Rect band{0, Ui::topY3(), modStageW(), Ui::bottomY1() - Ui::topY3()};
    const auto movie = keep(AniMovie::borrow());
    movie->resetAniMovie(aniKey_);
    // The height decides the scale. A movie of 1000 by 400 in a band 1000 wide and 800 high
    // becomes 2000 wide and starts at x = -500; the clip rectangle cuts off both sides.
    const double scale = band.height / movie->realHeight(), width = movie->realWidth() * scale;
    const rt::Rect picture{(band.width - width) / 2, band.y, width, band.height};
    setScale(*movie, scale);
    movie->moveTo(picture.x, picture.y);
    const auto window = keep(rt::make<rt::Sprite>());
    window->setClipRect(band);
    window->addChild(movie);
    bottomSprite()->addChild(window);

    const auto onTouch = [this, picture](const rt::Key&, const rt::Key& type, int x, int y) {
        // The touch becomes a fraction of the whole picture, cut-off sides included: in that
        // example, 500 from the module's left edge gives 0.5.
        const rt::Point at{(x - modStageStartX() - picture.x) / picture.width, (y - picture.y) / picture.height};
        if (const int panel = foldingScreens::panelAt(panels_, at); type == TouchType::CLICK && panel >= 0 && showing())
            onPanel(panel);
    };
    TouchObjects::add(keep(touchPatch(*bottomSprite(), band)).get(), name(), "touchQuad", band,
                      rt::handler(this, onTouch));
}

} // namespace game
