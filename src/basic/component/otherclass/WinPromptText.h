// What a window says where a list is empty. A tap on it may lead the player on.
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledDisplay.h"
#include "utils/events/TouchObject.h"

namespace game {

class WinPromptText final : public PooledDisplay<WinPromptText>
{
public:
    static constexpr auto NAME = "WinPromptText";
    using Click = rt::Handler<void()>;

    void resetPromptTF(const std::string& text, const Click& click = {});
    void setText(const std::string& text);
    void setColor(std::uint32_t rgb) override { field_->setColor(rgb); } // for a ground of paper
    void setClickEvtFun(const Click& click) { click_ = click; }

    // --- Its size follows from the stage. The text stands in the middle.
    double width() const override;
    double height() const override;
    void setWidth(double) override {}
    void setHeight(double) override {}
    void setScaleX(double) override {}
    void setScaleY(double) override {}

protected:
    void initUiFun() override;
    void initEvtFun() override;
    void disposeEvtFun() override;

private:
    void onTouch(const rt::Key& key, const rt::Key& type);

    rt::Ref<rt::Node2D> back_; // takes the taps
    rt::Ref<QmTextfield> field_;
    Click click_;
};

} // namespace game
