// A titled panel in the middle of the stage. While it is shown the player reaches nothing else:
//
//     panel_ = rt::make<ModalPanel>(NAME, width, Languages::getLanguage("server_list"), rt::handler(this, &X::close));
//     const auto ok = panel_->add(QmButton::borrow(QmButtonStyle::BtnC_V2, "X_ok"));
//     ok->moveTo(ModalPanel::margin(), panel_->contentTop());
//     panel_->fit(ok->y() + ok->height());
//     topSprite()->addChild(panel_);
#pragma once

#include "basic/component/back/WinBack.h"
#include "component/base/BorrowedGroups.h"
#include "runtime/display/Quad.h"

namespace game {

class ModalPanel final : public rt::Sprite
{
public:
    // The handler hears of taps beside the panel.
    ModalPanel(const rt::Key& module, double width, std::string_view title, const rt::Handler<void()>& beside);

    template <class T>
    rt::Ref<T> add(rt::Borrowed<T> widget) // which it gives back at its end
    {
        const auto part = parts_.keep(std::move(widget), {});
        content_->addChild(part);
        return part;
    }
    double contentTop() const { return contentTop_; } // places count from the panel's corner
    double panelWidth() const { return width_; }
    void fit(double contentBottom); // at last

    static double margin();

private:
    const rt::Key module_;
    const double width_;
    double contentTop_ = 0;
    const rt::Ref<rt::Sprite> content_ = rt::make<rt::Sprite>();
    BorrowedGroups parts_;
    rt::Ref<WinBack> back_;
};

} // namespace game
