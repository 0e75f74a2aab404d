// The base of the windows of events. It draws what they share: a picture above, with the event's general before it, and
// a patterned canvas below that carries the window's own content, a button that closes it on the canvas' edge, and up
// to four buttons at the bottom.
//
// The general settings know events by their window's name: {isLeft, backUrl}, where the general stands and what lies
// behind him. Small pictures above the canvas have a table of their own.
#pragma once

#include "basic/component/button/QmBtnList.h"
#include "basic/component/img/QmImage.h"
#include "basic/component/sani/AnimHalfIcon.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "core/AtvEntry.h"
#include "core/RunningWin.h"

namespace game {

class AtvModWinBase : public RunningWin, public AtvEntry
{
public:
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    bool dormant(const rt::Key& nextSecName) override;

    // --- What the frame shows. A choice holds until the UI is disposed, also one that the settings have made.
    void setTopBkTexture(const rt::Key& path);
    void setBotBkType(int type); // 0 to 3; another one is 2
    void setAnimationId(const rt::Key& id);
    void setCloseBtnVisible(bool isVisible = true);

    // --- The buttons at the bottom
    // [{bType, type, name, tag, soundKey}]: a bType of 0 to 3 is sure, cancel, yes or no, 4 has a type (its colour) and
    // a name of its own. Without any the row goes.
    void setDownBtnList(const rt::Value& entries, const ButtonBase::Handler& click = {});
    void setDownBtnVec(const rt::Value& list, const ButtonBase::Handler& click = {}); // a list of QmBtnPm
    void unsetDownBtnVec(bool dispose = false); // without dispose, btnTopY still counts them

protected:
    using RunningWin::RunningWin;

    enum CloseBtn
    {
        CLOSE_BTN_TYPE_NORMAL_RED, // large, on the edge's middle
        CLOSE_BTN_TYPE_YELLOW
    };
    virtual int closeBtnType() const { return CLOSE_BTN_TYPE_YELLOW; }
    virtual void clickCloseBtnEvt(ButtonBase& button); // closes the window for good

    virtual rt::Value getAtvConfig() const;    // its settings; none when it has none
    virtual rt::Value getAtvImgConfig() const; // its small pictures: [{imgID, width, height, xScale, yScale}]

    // --- The canvas: the room for the window's own content
    double stX() const { return 0.05 * modStageW(); }
    double stY() const;
    double canvasWidth() const { return modStageW() - 2 * stX(); }
    static double canvasHeight(); // of all these windows
    double btnTopY() const;       // where the buttons begin, also when there are none

    void initUiFun() override;
    void disposeUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
    void runCurModFun() override;
    void stopCurModFun() override;

    rt::Borrowed<QmBtnList> downBtnList;

private:
    double sideGap() const;
    void maskTouches() const;
    void refreshTopBack();
    void refreshBotBack();
    void refreshCartoon();
    void refreshPictures();

    rt::Key topBkTexture_, botBkTexture_, animationId_; // the choices
    rt::Borrowed<QmImage> topBack_, botBack_;
    rt::Borrowed<AnimHalfIcon> cartoon_;
    rt::Borrowed<SplitComponent> line_;
    rt::Borrowed<QmButton> closeBtn_;
    rt::Ref<rt::Sprite> pictureLayer_;
    std::vector<rt::Borrowed<QmImage>> pictures_;
};

} // namespace game
