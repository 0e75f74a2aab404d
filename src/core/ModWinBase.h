// The base of most windows. It turns starting and stopping into the steps of LifeSteps.h, and adds one:
//
//     run-, stopCurModule    runCurModFun, stopCurModFun what the window shows at present
//
// Windows run their current module at the end of showFun and stop it at the beginning of hideFun. Few need the hooks
// that take down: what initUiFun hands to keep, and what initEvtFun subscribes to (Subscriptions.h), ends by itself.
#pragma once

#include "component/base/BorrowedGroups.h"
#include "component/base/LifeSteps.h"
#include "core/Section.h"
#include "utils/Subscriptions.h"

namespace game {

class ModWinBase : public Section, public LifeSteps, protected Subscriptions
{
public:
    bool reset(const rt::Value& actPar) override;
    void stop(bool dispose) override;

    using LifeSteps::disposeUi;
    using LifeSteps::hide;
    using LifeSteps::initUi;
    using LifeSteps::release;
    using LifeSteps::show;
    bool curModRunning() const { return curModRunning_; }

protected:
    using Section::Section;

    void runCurModule();
    void stopCurModule();
    void resetCurModule();

    // --- Hooks
    virtual void doSecAutoStart() { resetCurModule(); } // started while it is shown: it was covered, or opened again
    virtual void doSecAutoStop() { hide(); }            // stopped, but not released
    void disposeUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;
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
    void beforeUiGoes() final;
    void beforeEventsGo() final { endSubscriptions(); }
    void maskTouches();

    bool curModRunning_ = false;
    rt::Ref<rt::Sprite> background_;
    rt::Ref<rt::Node2D> nullSign_;
    BorrowedGroups widgets_;
};

} // namespace game
