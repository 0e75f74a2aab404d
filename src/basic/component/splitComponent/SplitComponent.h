// A divider between the parts of a window: a line, or a title between two ornaments. SplitStyle names them.
//
//     const auto title = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
//     title->setText(Languages::getLanguage("shop_title"));
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/splitComponent/SplitStyle.h"
#include "basic/component/text/QmTextfield.h"

namespace game {

class SplitComponent final : public rt::Sprite
{
public:
    static constexpr auto NAME = "SplitComponent";

    static rt::Ref<SplitComponent> getSplitComponent(std::string_view style);
    static void disSplitComponent(const rt::Ref<SplitComponent>& divider);
    static rt::Borrowed<SplitComponent> borrow(std::string_view style);

    explicit SplitComponent(std::string_view style); // another name gives an empty one

    std::string text() const { return title_ ? title_->text() : ""; }
    void setText(std::string_view text); // only of a style with a title

    // --- The size follows from the parts; a scale stretches them.
    void setWidth(double) override {}
    void setHeight(double) override {}

private:
    rt::Ref<QmImage> take(const SplitStyle::Part& part, double alpha);
    void place();

    rt::Ref<QmImage> left_, middle_, right_; // those that the style has
    rt::Ref<QmTextfield> title_;
};

} // namespace game
