// What the pickers of a head have in common: they fill the stage inside their caller's screen, keep touches from what
// lies behind, and end in a box with the price. Scripts tap "HeadPanelconfirm" and "HeadPanelcancel".
#pragma once

#include "basic/component/box/BtnListBox.h"
#include "component/base/BorrowedGroups.h"

namespace game {

std::string headPriceText();

class HeadPanel : public rt::Counted
{
protected:
    void open(rt::Sprite& container, const rt::Key& module, int backGroundType);
    double addConfirmBox(const rt::Handler<void()>& cancel, const rt::Handler<void()>& confirm); // gives its height
    void takeDown();

    template <class Widget>
    auto add(Widget widget)
    {
        const auto kept = widgets_.keep(std::move(widget), "def");
        root_->addChild(kept);
        return kept;
    }

    rt::Ref<rt::Sprite> root_; // none while nothing is shown

private:
    BorrowedGroups widgets_;
};

} // namespace game
