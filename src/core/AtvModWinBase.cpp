/*
 * Builds and fills the frame that windows of events share. initUiFun() creates the parts with
 * their usual looks, and runCurModFun() then calls the refresh methods, which apply choices
 * already made or take them from the settings. A setter stores its choice first and refreshes only
 * when it differs. Since a refresh does nothing while the window is not showing or its part is
 * missing, a choice can be made early and is applied by the next run.
 */
#include "core/AtvModWinBase.h"

#include "basic/usrdtsystem/gcondt/ConAtvImgCoordBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "core/Sections.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

// The usual canvas is paper, since events write on it in ink.
constexpr const char* patterns[]{"res/textures/patterns/patterns0.atf", "res/textures/patterns/patterns1.atf",
                                 "res/textures/patterns/wavePaper.atf", "res/textures/patterns/patterns3.atf"};
constexpr auto usualTopBack = patterns[0];
constexpr int usualBotBack = 2;

constexpr double topBackRatio = 160 / 101.0; // of its width to its height
constexpr double leastTop = 0.3;             // of the stage, between the top bar and the canvas

} // namespace

// --- Places

double AtvModWinBase::canvasHeight()
{
    // Worked out once and then kept for all these windows. With a stage of 1000, a top bar of 50
    // and a square of 600, 350 stay free and the canvas is 600. A square of 700 would leave 250,
    // less than the 300 demanded, so the canvas becomes 650.
    static const double height = [] {
        const double stage = UiBaseConfig::stageH(), square = UiBaseConfig::bottomBarWid(), top = UiBaseConfig::topH1();
        return stage - square - top < leastTop * stage ? (1 - leastTop) * stage - top : square;
    }();
    return height;
}

double AtvModWinBase::stY() const { return UiBaseConfig::stageH() - canvasHeight(); }

double AtvModWinBase::btnTopY() const
{
    // No list counts as 0 and falls into the last case, like three or more buttons, so the content
    // gets a usable limit before the row exists.
    const int count = downBtnList ? downBtnList->buttonNum() : 0;
    const double height = count == 1   ? UiBaseConfig::ButtonB_H()
                          : count == 2 ? UiBaseConfig::ButtonC_H()
                                       : UiBaseConfig::ButtonD_H();
    return UiBaseConfig::stageH() - UiBaseConfig::verSpace2() - height;
}

double AtvModWinBase::sideGap() const
{
    const bool isAsWideAsBar = modRightSide() && modStageW() == UiBaseConfig::bottomBarWid();
    return isAsWideAsBar ? 0 : UiBaseConfig::bottomGap();
}

// --- Life

bool AtvModWinBase::dormant(const rt::Key&)
{
    setCloseBtnVisible(false);
    return true;
}

void AtvModWinBase::runCurModFun()
{
    ModWinBase::runCurModFun();
    // dormant() and stopCurModFun() hide the button, so each run has to show it again.
    setCloseBtnVisible();
    refreshCartoon();
    refreshTopBack();
    refreshBotBack();
    refreshPictures();
}

void AtvModWinBase::stopCurModFun()
{
    setCloseBtnVisible(false);
    ModWinBase::stopCurModFun();
}

void AtvModWinBase::initEvtFun()
{
    ModWinBase::initEvtFun();
    maskTouches();
}

void AtvModWinBase::disposeEvtFun()
{
    // The areas were added under the pictures' raw pointers and are removed by the same ones. A
    // picture that is missing is skipped.
    for (const auto* ground : {&topBack_, &botBack_})
        if (*ground) TouchObjects::remove(ground->ref().get());
    ModWinBase::disposeEvtFun();
}

void AtvModWinBase::maskTouches() const
{
    // Both pictures must exist, since they are dereferenced here. The rectangles are taken as they
    // are now, so a picture that changes its size or place needs another call.
    for (const auto& [ground, key] : {std::pair{&*topBack_, "topBack"}, {&*botBack_, "botBack"}})
        TouchObjects::add(ground, name(), key, {ground->x(), ground->y(), ground->width(), ground->height()});
}

// --- Frame

void AtvModWinBase::initUiFun()
{
    ModWinBase::initUiFun();
    const double width = modStageW(), edge = stY();

    topBack_ = QmImage::borrow(usualTopBack, name());
    topBack_->setWidth(width);
    topBack_->setHeight(width / topBackRatio);
    // The lower end lies on the canvas' edge. At a width of 640 the picture is 404 high, so with
    // the edge at 300 it starts at -104, above the stage.
    topBack_->setY(edge - topBack_->height());

    cartoon_ = AnimHalfIcon::borrow();
    cartoon_->moveTo(UiBaseConfig::bottomGap() + UiBaseConfig::ButtonC_SideGap(),
                     UiBaseConfig::topH1() + UiBaseConfig::verSpace1());

    botBack_ = QmImage::borrow(patterns[usualBotBack], name());
    botBack_->setWidth(width);
    botBack_->setHeight(canvasHeight());
    botBack_->setY(edge);

    line_ = SplitComponent::borrow(SplitStyle::LINE_H1);
    line_->moveTo((width - line_->width()) / 2, edge);

    pictureLayer_ = rt::make<rt::Sprite>();
    // The order is that of the layers from back to front: the canvas comes after the figure, the
    // line after the canvas, and the small pictures last.
    for (const rt::Ref<rt::Node2D>& part : std::initializer_list<rt::Ref<rt::Node2D>>{
             topBack_.ref(), cartoon_.ref(), botBack_.ref(), line_.ref(), pictureLayer_})
        bottomSprite()->addChild(part);

    const bool isYellow = closeBtnType() == CLOSE_BTN_TYPE_YELLOW;
    closeBtn_ = QmButton::borrow(isYellow ? QmButtonStyle::Btn_Atv_Close : QmButtonStyle::bigBtnClose,
                                 name().text() + "_close");
    // The yellow button stands on the edge, flush with the right side. The other one is centred on
    // the edge: with the edge at 400 and a height of 60 they start at 340 and 370.
    closeBtn_->moveTo(width - closeBtn_->width() - (isYellow ? 0 : UiBaseConfig::leftGap4()),
                      edge - closeBtn_->height() / (isYellow ? 1 : 2));
    closeBtn_->setMouseEvtFun(rt::handler(this, &AtvModWinBase::clickCloseBtnEvt));
    topSprite()->addChild(closeBtn_.ref());
}

void AtvModWinBase::disposeUiFun()
{
    // The choices are forgotten with the parts, so the next build asks the settings again.
    topBkTexture_ = botBkTexture_ = animationId_ = {};
    downBtnList.reset();
    closeBtn_.reset();
    pictures_.clear();
    if (pictureLayer_) pictureLayer_->removeFromParent();
    pictureLayer_ = nullptr;
    line_.reset();
    botBack_.reset();
    cartoon_.reset();
    topBack_.reset();
    ModWinBase::disposeUiFun();
}

void AtvModWinBase::clickCloseBtnEvt(ButtonBase&) { Sections::clearSection(name(), true); }

void AtvModWinBase::setCloseBtnVisible(bool isVisible)
{
    if (closeBtn_) closeBtn_->setVisible(isVisible);
}

// --- Choices

rt::Value AtvModWinBase::getAtvConfig() const { return ConAtvPubBase::instance().getAtvConfig(name()); }

rt::Value AtvModWinBase::getAtvImgConfig() const { return ConAtvImgCoordBase::instance().getAtvImgConfig(name()); }

void AtvModWinBase::setTopBkTexture(const rt::Key& path)
{
    // exchange() stores the new path and returns the old one, so the same path twice costs
    // nothing. An empty path drops the choice, and the refresh takes one from the settings.
    if (std::exchange(topBkTexture_, path) != path) refreshTopBack();
}

void AtvModWinBase::setBotBkType(int type)
{
    const bool isPattern = type >= 0 && type < int(std::size(patterns));
    const rt::Key path = patterns[isPattern ? type : usualBotBack];
    if (std::exchange(botBkTexture_, path) != path) refreshBotBack();
}

void AtvModWinBase::setAnimationId(const rt::Key& id)
{
    if (std::exchange(animationId_, id) != id) refreshCartoon();
}

// The painting at the top reaches down to the canvas. It keeps its shape, so on a tall stage it is wider than the
// window.
void AtvModWinBase::refreshTopBack()
{
    if (!showing() || !topBack_) return;
    if (!topBkTexture_) topBkTexture_ = rt::toText(getAtvConfig()["backUrl"].orFalsy(usualTopBack));
    topBack_->setTextureName(topBkTexture_);
    // A picture too low to fill the space above the canvas grows in its own shape and is centred.
    // With stY() at 505 it becomes 800 wide, and in a window of 640 it starts at -80.
    if (topBack_->height() < stY()) {
        topBack_->setHeight(stY());
        topBack_->setWidth(stY() * topBackRatio);
        topBack_->moveTo((modStageW() - topBack_->width()) / 2, 0);
    }
    // The picture may have moved or grown, so its touch area is registered anew. Before the events
    // are set up this is left to initEvtFun().
    if (evtExist()) maskTouches();
}

void AtvModWinBase::refreshBotBack()
{
    if (!showing() || !botBack_) return;
    if (!botBkTexture_) botBkTexture_ = patterns[usualBotBack];
    botBack_->setTextureName(botBkTexture_);
}

// The general stands on the canvas' edge.
void AtvModWinBase::refreshCartoon()
{
    if (!showing() || !cartoon_) return;
    const rt::Value genId = sectionSwitch()["genId"];
    // The general of the section's parameter is looked up only when no animation has been chosen.
    // With neither, the figure stays as it is.
    if (!animationId_ && genId.truthy()) animationId_ = ConGenBase::instance().getGenIconId(rt::toText(genId));
    if (!animationId_) return;
    cartoon_->resetAnimId(animationId_);
    const double margin = sideGap() + UiBaseConfig::ButtonC_SideGap();
    const bool isLeft = getAtvConfig()["isLeft"].truthy();
    // Has to follow resetAnimId(), since the place depends on the width and height of the figure
    // now shown.
    cartoon_->moveTo(isLeft ? margin : modStageW() - margin - cartoon_->width(), stY() - cartoon_->height());
}

void AtvModWinBase::refreshPictures()
{
    if (!showing() || !pictureLayer_) return;
    // Gives up the pictures of the last run, or each new run would add another set.
    pictures_.clear();
    const double top = UiBaseConfig::topH1();
    for (const rt::Value& row : getAtvImgConfig().items()) {
        auto picture = QmImage::borrow(rt::toText(row["imgID"]), name());
        const double width = rt::toNumber(row["width"]), height = rt::toNumber(row["height"]);
        // Only the ratio of the two numbers counts: a picture 200 wide with a row of 100 by 50
        // gets a height of 100. A missing or zero number leaves its height alone and avoids a
        // division by zero.
        if (width > 0 && height > 0) picture->setHeight(picture->width() * height / width);
        // The scales are shares of the room, not pixels. With the top bar ending at 50 and the
        // canvas starting at 450, a yScale of 0.25 gives y 150.
        picture->moveTo(sideGap() + UiBaseConfig::bottomBarWid() * rt::toNumber(row["xScale"]),
                        top + (stY() - top) * rt::toNumber(row["yScale"]));
        pictureLayer_->addChild(picture.ref());
        pictures_.push_back(std::move(picture));
    }
}

// --- Buttons at the bottom

void AtvModWinBase::setDownBtnList(const rt::Value& entries, const ButtonBase::Handler& click)
{
    const rt::Value list = QmBtnPm::getAtsBtnsFromObjs(entries);
    // The row only leaves the screen here; the object is kept for the next list.
    if (list.isNothing()) return unsetDownBtnVec();
    setDownBtnVec(list, click);
}

void AtvModWinBase::setDownBtnVec(const rt::Value& list, const ButtonBase::Handler& click)
{
    if (!downBtnList) downBtnList = QmBtnList::borrow();
    downBtnList->resetQmBtnList(list, click);
    // Placed after the reset, because the new buttons decide the row's width and height. Adding it
    // below also brings back a row that unsetDownBtnVec() took off.
    downBtnList->moveTo((modStageW() - downBtnList->width()) / 2,
                        UiBaseConfig::stageH() - UiBaseConfig::verSpace2() - downBtnList->height());
    bottomSprite()->addChild(downBtnList.ref());
}

void AtvModWinBase::unsetDownBtnVec(bool dispose)
{
    if (downBtnList) downBtnList->removeFromParent();
    if (dispose) downBtnList.reset();
}

} // namespace game
