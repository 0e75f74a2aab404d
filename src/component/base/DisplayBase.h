// The base of most widgets. It turns building up and taking down into steps that each run only when they are due, with
// one hook a step:
//
//     init, clear            initFun, disposeFun         what lasts while the widget is in use
//     show, hide             showFun, hideFun
//     initUi, disposeUi      initUiFun, disposeUiFun     its parts; they outlive hiding
//     -                      initEvtFun, disposeEvtFun   who is listened to, while it is shown
//
// A hook calls its base: first when it builds up, last when it takes down. A widget's own reset operation stores what
// it shall show, then calls show(), or refreshes its parts when it is showing already.
#pragma once

#include "component/base/RedPointSprite.h"

namespace game {

class DisplayBase : public RedPointSprite
{
public:
    bool running() const { return running_; }
    bool showing() const { return showing_; }
    bool uiExist() const { return uiExist_; }
    bool evtExist() const { return evtExist_; }

    void init();
    void clear(); // takes everything down, and the widget itself off the display
    void dispose() override { clear(); }
    void sclear() final { clear(); }

    // --- The red point. All widgets of this kind share one clock: every four seconds the next of them is judged. That
    // is over when the widget is hidden; set it again after each show, as in initEvtFun.
    void setRedPointJudge(const RedPointJudge& judge); // judges the one whose turn it is, which may be another widget
    void unsetRedPointJudge();
    void setRedPointOffsetXY(double x = 0, double y = 0) { redPointOffset_ = {x, y}; } // from the next judging on
    void setRedPointVisible(bool isVisible);

protected:
    void show();
    void hide();
    void initUi();
    void disposeUi();

    // --- Hooks
    virtual void initFun() {}
    virtual void disposeFun();
    virtual void showFun();
    virtual void hideFun();
    virtual void initUiFun() {}
    virtual void disposeUiFun() {}
    virtual void initEvtFun() {}
    virtual void disposeEvtFun() { unsetRedPointJudge(); }

private:
    friend class RedPointRound; // judges it
    bool canShowRedPoint() const final { return showing_; }
    void initEvent();
    void disposeEvent();

    bool running_ = false, showing_ = false, uiExist_ = false, evtExist_ = false;
};

} // namespace game
