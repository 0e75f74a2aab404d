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

constexpr double glideShare = 0.6; // of the way that is left, in each frame
constexpr int glideSteps = 10;

double setting(const rt::Key& key, double otherwise)
{
    return rt::toNumber(ConBasicPubBase::instance().getBasicPubKeyVal(key, otherwise));
}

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
    names_ = std::move(names);
    selectedIndex_ = defIndex;
    extKey_ = extKey;
    sizeType_ = sizeType;
    tabSizeType_ = tabSizeType;
    show();
    layOut();
}

void TabTFOptions::layOut()
{
    for (const auto& tab : tabs_)
        tab->removeFromParent();
    for (const auto& line : cutLines_)
        line->removeFromParent();
    const double margin = 2 * Ui::verSpace2();
    double x = margin;
    for (std::size_t i = 0; i < names_.size(); ++i) {
        putCutLine(i, x);
        const auto& tab = i < tabs_.size() ? tabs_[i] : tabs_.emplace_back(TFTab::borrow());
        tab->resetTFTab(int(i), names_[i], int(i) == selectedIndex_, rt::handler(this, &TabTFOptions::onTab), extKey_,
                        tabSizeType_);
        panel_->addToItemSpr(tab.ref(), x, 0, true);
        x += tab->width();
    }
    putCutLine(names_.size(), x);

    const double free = panel_->width() - (x + margin);
    panel_->setDragEnable(free < 0);
    panel_->refreshItemSize(x + margin, height());
    panel_->setX(std::max(free / 2, 0.0));
    strip_->setWidth(width());
    strip_->setHeight(height());
    TouchObjects::add(strip_.ref().get(), NAME, "tabBk", {0, 0, width(), height()});
}

void TabTFOptions::putCutLine(std::size_t index, double x)
{
    if (index == cutLines_.size())
        cutLines_.emplace_back(QmImage::borrow("xxk_fgx", NAME))->setHeight(height() - Ui::verSpace0());
    panel_->addToItemSpr(cutLines_[index].ref(), x, (height() - cutLines_[index]->height()) / 2);
}

void TabTFOptions::setTabRedPoint(int index, const RedPointJudge& judge)
{
    if (index >= 0 && index < maxTabNum()) tabs_[std::size_t(index)]->setRedPointJudge(judge);
}

// --- Steps

void TabTFOptions::initUiFun()
{
    strip_ = QmImage::borrow("xxk_di", NAME);
    addChild(strip_.ref());
    panel_ = ScrollUiDisplay::borrow();
    panel_->setScrollBase(width(), height(), false);
    panel_->setThumbVisible(false);
    addChild(panel_.ref());
}

void TabTFOptions::disposeEvtFun()
{
    DelayCall::dlt(std::exchange(glideKey_, 0));
    PooledDisplay::disposeEvtFun();
}

void TabTFOptions::disposeUiFun()
{
    tabs_.clear();
    cutLines_.clear();
    panel_.reset();
    strip_.reset();
}

void TabTFOptions::disposeFun()
{
    changed_ = {};
    isLegal_ = {};
    clearTabEvent();
    PooledDisplay::disposeFun();
    names_.clear();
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
    if (const auto isLegal = isLegal_; isLegal && !isLegal(index)) return;
    setSelectedIndex(index);
    if (const auto changed = changed_) changed(index);
}

void TabTFOptions::setSelectedIndex(int index)
{
    if (std::exchange(selectedIndex_, index) == index || !showing()) return;
    for (const auto& tab : tabs_)
        tab->setSelected(tab->tabIndex() == index);
    if (index < 0 || index >= maxTabNum()) return;
    const auto& tab = tabs_[std::size_t(index)];
    glideTarget_ = panel_->width() / 2 - (tab->x() + tab->width() / 2);
    DelayCall::dlt(glideKey_);
    glideKey_ = DelayCall::addFrameEvtFun(NAME, rt::function(this, &TabTFOptions::glide), glideSteps);
}

void TabTFOptions::glide()
{
    const double step = (glideTarget_ - panel_->itemVal()) * glideShare;
    if (std::abs(step) > 1)
        panel_->delaySetScrollItemVal(panel_->itemVal() + step);
    else
        DelayCall::dlt(std::exchange(glideKey_, 0));
}

// --- Swiping

void TabTFOptions::resetTabEvent(rt::Sprite* container, double x, double y, double width, double height)
{
    if (!container) return clearTabEvent();
    init();
    if (!swipeLayer_) swipeLayer_ = rt::make<rt::Sprite>();
    swipeLayer_->removeFromParent(); // touches learn of a new order only from what comes to the stage
    container->addChild(swipeLayer_);
    TouchObjects::add(swipeLayer_.get(), NAME, "tabTFOptionsDragSpr", {},
                      rt::handler(this, &TabTFOptions::onSwipeTouch), {.stopEvt = false});
    setTabEvtRect(x, y, width, height);
}

void TabTFOptions::setTabEvtRect(double x, double y, double width, double height)
{
    if (!swipeLayer_) return;
    swipeRect_ = {x, y, width, height};
    TouchObjects::setTouchSize(swipeLayer_.get(), swipeRect_);
}

void TabTFOptions::clearTabEvent()
{
    AniManager::disposeAni(std::exchange(pageTurn_, nullptr));
    const auto layer = std::exchange(swipeLayer_, nullptr);
    if (!layer) return;
    layer->removeFromParent();
    TouchObjects::remove(layer.get());
}

void TabTFOptions::onSwipeTouch(const rt::Key&, const rt::Key& type, int x, int y)
{
    if (!Touch::hasLeft(x, y)) swipeTo_ = {double(x), double(y)};
    const std::int64_t now = rt::App::instance().now();
    if (type == TouchType::DOWN) {
        swipeFrom_ = swipeTo_;
        downTime_ = now;
    } else if ((type == TouchType::UP || type == TouchType::UP_OUT) && isSwipe(swipeFrom_, swipeTo_, now - downTime_)) {
        turnPage(swipeTo_.x < swipeFrom_.x);
    }
}

// Also where there is no further page, so that the player knows he was understood.
void TabTFOptions::turnPage(bool isToTheLeft)
{
    isToTheLeft ? tryGotoNextTab() : tryGotoPreTab();
    SoundManager::instance().PlaySound("guangshu");
    if (!swipeLayer_) return;
    pageTurn_ = AniManager::playAni("fanyedonghua");
    pageTurn_->setScaleX(Ui::px(isToTheLeft ? -1 : 1));
    pageTurn_->setScaleY(Ui::px(1));
    pageTurn_->moveTo(swipeRect_.x + (swipeRect_.width - pageTurn_->realWidth()) / 2,
                      swipeRect_.y + (swipeRect_.height - pageTurn_->realHeight()) / 2);
    swipeLayer_->addChild(pageTurn_);
}

} // namespace game
