/*
 * Keeps a row of tabs in a scrolling strip, and turns a tap or a swipe into a request for another
 * tab. Both pass through tryGoto(), which asks whether the change is legal, stores it and then
 * tells the owner; setSelectedIndex() alone neither asks nor tells. Tabs and cut lines are reused
 * from row to row, so tabVec_ may be longer than the names. A new choice also starts a glide, run
 * frame by frame, that scrolls its tab towards the middle. The swipe layer hangs in a container of
 * the owner and is taken down separately.
 */
#include "basic/component/opt/TabTFOptions.h"

#include "ani2d/AniManager.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"
#include "utils/styles/UIStyle.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double sltTabTweenMoveScale = 0.6; // of the way that is left, in each frame
constexpr int TWEEN_MAX_ZONE_NUM = 10;

double setting(const rt::Key& key, double otherwise)
{
    return rt::toNumber(ConBasicPubBase::instance().getBasicPubKeyVal(key, otherwise));
}

// The move must be more sideways than upright, long enough and quick enough. With the default
// settings, 3 cm across and 1 cm down in 300 ms is a swipe, but the same move in 600 ms is not.
// The length is asked in centimetres, so that it does not depend on the density of the screen.
bool isSwipe(const rt::Point& from, const rt::Point& to, std::int64_t ms)
{
    const double across = std::abs(to.x - from.x);
    return across > std::abs(to.y - from.y) && across > UIStyle::translateCmToPx(setting("tabTFOptionsDragCm", 1.5)) &&
           double(ms) <= setting("tabTFOptionsDragMinTime", 500);
}

} // namespace

// --- The row

double TabTFOptions::optionsHeight() { return Ui::topY4() - Ui::topY3(); }

double TabTFOptions::width() const { return sizeType_ == 1 ? Ui::stageW() : Ui::rightSideModStageW(); }

void TabTFOptions::resetTabItems(std::vector<std::string> names, int defIndex, std::string_view extKey, int sizeType,
                                 int tabSizeType)
{
    tabNames_ = std::move(names);
    // Set directly, so the default choice is neither checked, told nor glided to; layOut() paints
    // it.
    selectedIndex_ = defIndex;
    extKey_ = extKey;
    // Must be set before show(), because initUiFun() measures the scroll area with width(), which
    // depends on it.
    sizeType_ = sizeType;
    tabSizeType_ = tabSizeType;
    show();
    layOut();
}

void TabTFOptions::layOut()
{
    // All are taken out first, so that those beyond the end of a shorter new row do not stay in
    // sight. They remain in the vector for a longer one.
    for (const auto& tab : tabVec_)
        tab->removeFromParent();
    for (const auto& line : cutLineVec_)
        line->removeFromParent();
    const double margin = 2 * Ui::verSpace2();
    double x = margin;
    for (std::size_t i = 0; i < tabNames_.size(); ++i) {
        // A line goes before each tab and one more after the last, so three tabs have four lines.
        putCutLine(i, x);
        const auto& tab = i < tabVec_.size() ? tabVec_[i] : tabVec_.emplace_back(TFTab::borrow());
        tab->resetTFTab(int(i), tabNames_[i], int(i) == selectedIndex_, rt::handler(this, &TabTFOptions::onTab),
                        extKey_, tabSizeType_);
        scrollUi_->addToItemSpr(tab.ref(), x, 0, true);
        x += tab->width();
    }
    putCutLine(tabNames_.size(), x);

    // With a margin of 10 and three tabs of 140, x ends at 430 and the content is 440 wide. In a
    // width of 600 that leaves 160, so the row starts at 80 and cannot be dragged. Five tabs need
    // 720: free is -120, the row starts at 0 and can be dragged.
    const double free = scrollUi_->width() - (x + margin);
    scrollUi_->setDragEnable(free < 0);
    scrollUi_->refreshItemSize(x + margin, height());
    scrollUi_->setX(std::max(free / 2, 0.0));
    strip_->setWidth(width());
    strip_->setHeight(height());
    TouchObjects::add(strip_.ref().get(), NAME, "tabBk", {0, 0, width(), height()});
}

void TabTFOptions::putCutLine(std::size_t index, double x)
{
    // Grows by one line at a time, so the indices must come in rising order without a gap, as
    // layOut() gives them.
    if (index == cutLineVec_.size())
        cutLineVec_.emplace_back(QmImage::borrow("xxk_fgx", NAME))->setHeight(height() - Ui::verSpace0());
    scrollUi_->addToItemSpr(cutLineVec_[index].ref(), x, (height() - cutLineVec_[index]->height()) / 2);
}

void TabTFOptions::setTabRedPoint(int index, const RedPointJudge& judge)
{
    // Checked against the names, not tabVec_, which may still hold tabs of a longer row.
    if (index >= 0 && index < maxTabNum()) tabVec_[std::size_t(index)]->setRedPointJudge(judge);
}

// --- Steps

void TabTFOptions::initUiFun()
{
    strip_ = QmImage::borrow("xxk_di", NAME);
    addChild(strip_.ref());
    scrollUi_ = ScrollUiDisplay::borrow();
    scrollUi_->setScrollBase(width(), height(), false);
    scrollUi_->setThumbVisible(false);
    addChild(scrollUi_.ref());
}

void TabTFOptions::disposeEvtFun()
{
    // The glide works on scrollUi_, so it must not go on once the parts are released. Key 0 stands
    // for no glide.
    DelayCall::dlt(std::exchange(glideKey_, 0));
    PooledDisplay::disposeEvtFun();
}

void TabTFOptions::disposeUiFun()
{
    tabVec_.clear();
    cutLineVec_.clear();
    scrollUi_.reset();
    strip_.reset();
}

void TabTFOptions::disposeFun()
{
    changed_ = {};
    isLegal_ = {};
    // The layer is no child of this row, so it would otherwise stay in the owner's container.
    clearTabEvent();
    PooledDisplay::disposeFun();
    tabNames_.clear();
    selectedIndex_ = 0;
}

// --- The choice

void TabTFOptions::tryGotoPreTab()
{
    if (selectedIndex_ > 0) tryGoto(selectedIndex_ - 1);
}

void TabTFOptions::tryGotoNextTab()
{
    if (selectedIndex_ + 1 < maxTabNum()) tryGoto(selectedIndex_ + 1);
}

void TabTFOptions::tryGoto(int index)
{
    const rt::Ref<TabTFOptions> alive(this); // a callback may give it back
    if (index == selectedIndex_) return;
    // The handler is copied, because it may set another one while it runs.
    if (const auto isLegal = isLegal_; isLegal && !isLegal(index)) return;
    // Stored before the owner is told, so that selectedIndex() already gives the new tab inside
    // the callback.
    setSelectedIndex(index);
    if (const auto changed = changed_) changed(index);
}

void TabTFOptions::setSelectedIndex(int index)
{
    // The index is stored even while the row is not showing; only the painting and the glide are
    // left out.
    if (std::exchange(selectedIndex_, index) == index || !showing()) return;
    for (const auto& tab : tabVec_)
        tab->setSelected(tab->tabIndex() == index);
    // An index outside the row, such as -1, leaves no tab chosen and nothing to glide to.
    if (index < 0 || index >= maxTabNum()) return;
    const auto& tab = tabVec_[std::size_t(index)];
    // The scroll offset that puts the middle of the tab at the middle of the view. In a view of
    // 600, a tab at 430 with a width of 140 has its middle at 500, so the target is 300 - 500 =
    // -200.
    sltTabTarItemVal_ = scrollUi_->width() / 2 - (tab->x() + tab->width() / 2);
    // An earlier glide ends first, or its key would be lost and two would run at once.
    DelayCall::dlt(glideKey_);
    glideKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &TabTFOptions::glide), TWEEN_MAX_ZONE_NUM);
}

void TabTFOptions::glide()
{
    // With 100 left the steps are 60, 24, 9.6, 3.84 and 1.54. The next would be 0.61, which is not
    // above 1, so the glide ends about a pixel short of its target.
    const double step = (sltTabTarItemVal_ - scrollUi_->itemVal()) * sltTabTweenMoveScale;
    if (std::abs(step) > 1)
        scrollUi_->delaySetScrollItemVal(scrollUi_->itemVal() + step);
    else
        DelayCall::dlt(std::exchange(glideKey_, 0));
}

// --- Swiping

void TabTFOptions::resetTabEvent(rt::Sprite* container, double x, double y, double width, double height)
{
    if (!container) return clearTabEvent();
    init();
    if (!eventContain_) eventContain_ = rt::make<rt::Sprite>();
    eventContain_->removeFromParent(); // touches learn of a new order only from what comes to the stage
    container->addChild(eventContain_);
    // Registered with an empty area, which setTabEvtRect() fills in below. The owner can call that
    // alone when only the rectangle changes.
    TouchObjects::add(eventContain_.get(), NAME, "tabTFOptionsDragSpr", {},
                      rt::handler(this, &TabTFOptions::onSwipeTouch), {.stopEvt = false});
    setTabEvtRect(x, y, width, height);
}

void TabTFOptions::setTabEvtRect(double x, double y, double width, double height)
{
    // Without a layer the rectangle is not kept, so resetTabEvent() has to come first.
    if (!eventContain_) return;
    swipeRect_ = {x, y, width, height};
    TouchObjects::setTouchSize(eventContain_.get(), swipeRect_);
}

void TabTFOptions::clearTabEvent()
{
    AniManager::disposeAni(std::exchange(fanyeAni_, nullptr));
    // The local reference keeps the layer alive until its touches are removed.
    const auto layer = std::exchange(eventContain_, nullptr);
    if (!layer) return;
    layer->removeFromParent();
    TouchObjects::remove(layer.get());
}

void TabTFOptions::onSwipeTouch(const rt::Key&, const rt::Key& type, int x, int y)
{
    // Once the touch has left, the last known point stays, and the swipe is judged by that.
    if (!Touch::hasLeft(x, y)) swipeTo_ = {double(x), double(y)};
    const std::int64_t now = rt::App::instance().now();
    if (type == TouchType::DOWN) {
        swipeFrom_ = swipeTo_;
        downTime_ = now;
    } else if ((type == TouchType::UP || type == TouchType::UP_OUT) && isSwipe(swipeFrom_, swipeTo_, now - downTime_)) {
        // A finger going from x 400 to 150 moves to the left and so asks for the next tab.
        turnPage(swipeTo_.x < swipeFrom_.x);
    }
}

// Also where there is no further page, so that the player knows he was understood.
void TabTFOptions::turnPage(bool isToTheLeft)
{
    isToTheLeft ? tryGotoNextTab() : tryGotoPreTab();
    SoundManager::instance().PlaySound("guangshu");
    // The owner's callback may have ended the swiping just now, and then no layer is there to
    // carry the animation.
    if (!eventContain_) return;
    fanyeAni_ = AniManager::playAni("fanyedonghua");
    // The negative scale mirrors the clip, so that one animation serves both directions.
    fanyeAni_->setScaleX(Ui::px(isToTheLeft ? -1 : 1));
    fanyeAni_->setScaleY(Ui::px(1));
    fanyeAni_->moveTo(swipeRect_.x + (swipeRect_.width - fanyeAni_->realWidth()) / 2,
                      swipeRect_.y + (swipeRect_.height - fanyeAni_->realHeight()) / 2);
    eventContain_->addChild(fanyeAni_);
}

} // namespace game
