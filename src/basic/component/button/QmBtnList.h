// The row of buttons under a window, as a list of QmBtnPm describes it. Its owner places it:
//
//     buttons_ = QmBtnList::borrow();
//     buttons_->resetQmBtnList(QmBtnPm::getCancelConfirmBtns(), rt::handler(this, &Shop::onButton));
//
// Callbacks tell the buttons apart by their label, which is the tag in the list.
#pragma once

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/button/QmButton.h"
#include "component/base/PooledDisplay.h"

namespace game {

class QmBtnList final : public PooledDisplay<QmBtnList>
{
public:
    static constexpr auto NAME = "QmBtnList";

    using Handler = ButtonBase::Handler;
    void resetQmBtnList(const rt::Value& list, const Handler& click = {}, const Handler& down = {},
                        const Handler& up = {}, const Handler& upOut = {});

    int buttonNum() const { return int(buttons_.size()); }
    rt::Ref<QmButton> getIndexBtn(int index) const; // none outside the row

    double width() const override { return width_; }
    double height() const override { return height_; }

protected:
    void disposeUiFun() override { buttons_.clear(); }

private:
    std::vector<rt::Borrowed<QmButton>> buttons_;
    double width_ = 0, height_ = 0;
};

} // namespace game
