// A window whose current module runs for as long as it is shown, as that of most windows does.
#pragma once

#include "core/ModWinBase.h"

namespace game {

template <class Window>
class Running : public Window
{
protected:
    using Window::Window;

    void showFun() override
    {
        Window::showFun();
        this->runCurModule();
    }
    void hideFun() override
    {
        this->stopCurModule();
        Window::hideFun();
    }
};

using RunningWin = Running<ModWinBase>;

} // namespace game
