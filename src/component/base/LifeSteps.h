// The life of a window or a widget, as steps that each run only when they are due, with one hook a step:
//
//     init, release          initFun, disposeFun         what lasts while it is in use
//     show, hide             showFun, hideFun
//     initUi, disposeUi      initUiFun, disposeUiFun     what is drawn; it outlives hiding
//     -                      initEvtFun, disposeEvtFun   who is listened to, while it is shown
//
// A hook calls its base: first when it builds up, last when it takes down.
#pragma once

#include <utility>

namespace game {

class LifeSteps
{
public:
    virtual ~LifeSteps() = default;

    bool running() const { return running_; }
    bool showing() const { return showing_; }
    bool uiExist() const { return uiExist_; }
    bool evtExist() const { return evtExist_; }

    void init();

protected:
    LifeSteps() = default;

    void release();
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
    virtual void disposeEvtFun() {}

    // Whether there is something to do. The flag is set before the hook runs, so a hook may call its own step.
    static bool turn(bool& flag, bool to) { return std::exchange(flag, to) != to; }

private:
    // --- What all windows or all widgets do at a step, before any hook
    virtual void beforeShowing() {}
    virtual void beforeHiding() {}
    virtual void beforeUiGoes() {}
    virtual void beforeEventsGo() {}

    void initEvent();
    void disposeEvent();

    bool running_ = false, showing_ = false, uiExist_ = false, evtExist_ = false;
};

} // namespace game
