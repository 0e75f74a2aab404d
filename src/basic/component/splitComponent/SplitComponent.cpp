#include "basic/component/splitComponent/SplitComponent.h"

#include "basic/TextureID.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

rt::Pool<SplitComponent>& pool()
{
    static rt::Pool<SplitComponent> one(SplitComponent::NAME, &SplitComponent::sclear);
    return one;
}

} // namespace

// --- Pool

rt::Ref<SplitComponent> SplitComponent::getSplitComponent(std::string_view style) { return pool().take(style); }

void SplitComponent::disSplitComponent(const rt::Ref<SplitComponent>& divider)
{
    pool().giveBack(divider, "有东西重复还给缓存，SplitComponent");
}

rt::Borrowed<SplitComponent> SplitComponent::borrow(std::string_view style)
{
    return {pool(), getSplitComponent(style)};
}

// --- Parts

SplitComponent::SplitComponent(std::string_view name)
{
    const SplitStyle* style = SplitStyle::getSplitObj(name);
    if (!style) return;
    left_ = take(style->left, style->alpha);
    middle_ = take(style->middle, style->alpha);
    right_ = take(style->right, style->alpha);
    if (*style->textStyle) {
        title_ = QmTextfield::getQmTextfield(style->textStyle);
        title_->setType(style->textType);
        addChild(title_);
    }
    place();
}

rt::Ref<QmImage> SplitComponent::take(const SplitStyle::Part& part, double alpha)
{
    if (!*part.picture) return {};
    const std::string shared = TextureID::getLanguage(part.picture);
    const auto image = QmImage::getQmImage(shared.empty() ? part.picture : shared, NAME);
    image->setRotation(part.rotation);
    image->setScaleX(part.scaleX);
    image->setScaleY(part.scaleY);
    image->setAlpha(alpha);
    addChild(image);
    return image;
}

void SplitComponent::setText(std::string_view text)
{
    if (!title_) return;
    title_->setText(text);
    place();
}

// From left to right; the title stands on the middle part, or in its place.
void SplitComponent::place()
{
    double x = 0;
    const auto put = [&](const rt::Ref<QmImage>& part) {
        if (!part) return;
        part->moveCornerTo(x, 0);
        x += part->width();
    };
    put(left_);
    const auto& beside = middle_ ? middle_ : left_;
    const double middle = beside ? beside->height() / 2 : 0;
    if (middle_) {
        const double begin = x;
        put(middle_);
        if (title_) title_->moveTo((begin + x - title_->width()) / 2, middle - title_->height() / 2);
    } else if (title_ && !title_->text().empty()) {
        const double gap = UiBaseConfig::standardGap0();
        if (left_) x += gap;
        title_->moveTo(x, beside ? middle - title_->height() / 2 : 0);
        x += title_->width() + gap;
    }
    put(right_);
}

} // namespace game
