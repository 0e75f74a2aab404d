// The base of most windows. It turns starting and stopping into steps that each run only when they are due, with one
// hook a step:
//
//     init, release          initFun, disposeFun         what lasts while the window is in use
//     show, hide             showFun, hideFun
//     initUi, disposeUi      initUiFun, disposeUiFun     what is drawn; it outlives hiding
//     -                      initEvtFun, disposeEvtFun   who is listened to, while it is shown
//     run-, stopCurModule    runCurModFun, stopCurModFun what the window shows at present
//
// A hook calls its base: first when it builds up, last when it takes down. Windows run their current module at the end
// of showFun and stop it at the beginning of hideFun. Few need the hooks that take down: what initUiFun hands to keep,
// and what initEvtFun subscribes to (Subscriptions.h), ends by itself.
#pragma once

#include "component/base/BorrowedGroups.h"
#include "core/Section.h"
#include "utils/Subscriptions.h"

namespace game {

class ModWinBase : public Section, protected Subscriptions
{
public:
    bool reset(const rt::Value& actPar) override;
    void stop(bool dispose) override;

    bool running() const { return running_; }
    bool showing() const { return showing_; }
    bool uiExist() const { return uiExist_; }
    bool evtExist() const { return evtExist_; }
    bool curModRunning() const { return curModRunning_; }

    void init();
    void release();
    void show();
    void hide();
    void initUi();
    void disposeUi();

protected:
    using Section::Section;

    void runCurModule();
    void stopCurModule();
    void resetCurModule();

    // --- Hooks
    virtual void doSecAutoStart() { resetCurModule(); } // started while it is shown: it was covered, or opened again
    virtual void doSecAutoStop() { hide(); }            // stopped, but not released
    virtual void initFun() {}
    virtual void disposeFun();
    virtual void showFun();
    virtual void hideFun();
    virtual void initUiFun() {}
    virtual void disposeUiFun();
    virtual void initEvtFun();
    virtual void disposeEvtFun();
    virtual void runCurModFun() {}
    virtual void stopCurModFun() {}

    // --- What lies behind everything in the window and keeps touches from the screens below
    void setBottom(int type = 3);
    void unsetBottom();
    void setBottomAlpha(double alpha);

    // --- The sign of an empty list, in the middle of an area: the whole window unless it is given a size. It is shown
    // only in a window that is shown; ask again after the next show.
    void setNullSign(int type = 0, const rt::Rect& area = {});
    void unsetNullSign();

    // --- Widgets that the window borrows or makes, and has until its UI is disposed, or until it gives their group
    // back
    template <class T>
    rt::Ref<T> keep(rt::Borrowed<T> widget, const rt::Key& group = "def")
    {
        return widgets_.keep(std::move(widget), group);
    }
    template <class T>
    rt::Ref<T> keep(rt::Ref<T> node, const rt::Key& group = "def")
    {
        return widgets_.keep(std::move(node), group);
    }
    void giveBackAll(const rt::Key& group) { widgets_.giveBackAll(group); }
    template <class T>
    void giveBack(const rt::Key& group = "def") // those of one kind
    {
        widgets_.giveBack<T>(group);
    }

private:
    void initEvent();
    void disposeEvent();
    void maskTouches();

    bool running_ = false, showing_ = false, uiExist_ = false, evtExist_ = false, curModRunning_ = false;
    rt::Ref<rt::Sprite> background_;
    rt::Ref<rt::Node2D> nullSign_;
    BorrowedGroups widgets_;
};

} // namespace game
