/*
 * A step reaches its hook only when turn finds that its flag has changed, so repeated calls fall
 * through. Building runs from show to initUi and initEvent; release takes down the other way,
 * through hide and then disposeUi.
 */
#include "component/base/LifeSteps.h"

namespace game {

// --- Steps

void LifeSteps::init()
{
    if (turn(running_, true)) initFun();
}

void LifeSteps::release()
{
    if (turn(running_, false)) disposeFun();
}

void LifeSteps::show()
{
    if (showing_) return;
    init();
    // initFun may have shown the widget already, so the flag is asked again.
    if (!turn(showing_, true)) return;
    beforeShowing();
    showFun();
}

void LifeSteps::hide()
{
    if (!turn(showing_, false)) return;
    beforeHiding();
    hideFun();
}

void LifeSteps::initUi()
{
    if (turn(uiExist_, true)) initUiFun();
}

void LifeSteps::disposeUi()
{
    if (!turn(uiExist_, false)) return;
    beforeUiGoes();
    disposeUiFun();
}

void LifeSteps::initEvent()
{
    if (turn(evtExist_, true)) initEvtFun();
}

void LifeSteps::disposeEvent()
{
    if (!turn(evtExist_, false)) return;
    beforeEventsGo();
    disposeEvtFun();
}

// --- What the hooks do here

void LifeSteps::disposeFun()
{
    hide();
    disposeUi();
}

void LifeSteps::showFun()
{
    initUi();
    initEvent();
}

void LifeSteps::hideFun() { disposeEvent(); }

} // namespace game
