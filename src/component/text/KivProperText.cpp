/*
 * Builds rows of a name, a value and perhaps an icon, and reuses them through one pool.
 * getKivProperText() takes a row by its style and then fills it, and borrow() ties such a row to
 * the pool. The setters for texts, icon and size end in place(), which alone decides where the
 * parts stand.
 */
#include "component/text/KivProperText.h"

#include "component/UiBaseConfig.h"

namespace game {

namespace {

constexpr std::array icons{"", "icon_XD", "icon_XL", "icon_ZL"};

rt::Pool<KivProperText>& pool()
{
    static rt::Pool<KivProperText> one(KivProperText::NAME, &KivProperText::sclear);
    return one;
}

} // namespace

rt::Ref<KivProperText> KivProperText::getKivProperText(const std::string& name, const std::string& value,
                                                       const rt::Key& style, int iconType)
{
    const auto row = pool().take(style);
    row->resetName(name);
    row->resetProper(value);
    row->resetIconType(iconType);
    return row;
}

void KivProperText::disKivProperText(const rt::Ref<KivProperText>& row)
{
    pool().giveBack(row, "有东西重复还给缓存，KivProperText");
}

rt::Borrowed<KivProperText> KivProperText::borrow(const std::string& name, const std::string& value,
                                                  const rt::Key& style, int iconType)
{
    return {pool(), getKivProperText(name, value, style, iconType)};
}

KivProperText::KivProperText(const rt::Key& style)
    : name_(QmTextfield::getQmTextfield(style)),
      value_(QmTextfield::getQmTextfield(style))
{
    addChild(name_);
    addChild(value_);
}

void KivProperText::resetName(const std::string& name)
{
    name_->setText(name);
    place();
}

void KivProperText::resetProper(const std::string& value)
{
    value_->setText(value);
    place();
}

void KivProperText::resetIconType(int type)
{
    // Only 1 to 3 pass, so the empty name at index 0 is not loaded and a wrong type cannot read
    // past the array.
    if (type <= 0 || std::size_t(type) >= icons.size()) return;
    // The old icon has to leave first, or both would stand in the row.
    if (icon_) icon_->removeFromParent();
    icon_ = QmImage::getQmImage(icons[std::size_t(type)], NAME);
    addChild(icon_);
    place();
}

// The row ends where its value ends. With a set width of 200 and a value 60 wide, place() puts the
// value at 140, which gives 200 again. Without a set width it is the value's width alone.
double KivProperText::width() const { return value_->x() + value_->width(); }

void KivProperText::setWidth(double width)
{
    write(width_, width);
    place();
}

void KivProperText::setHeight(double height)
{
    name_->setFontSize(height);
    value_->setFontSize(height);
    place();
}

void KivProperText::place()
{
    value_->setX(width_ > 0 ? width_ - value_->width() : 0);
    if (!icon_) return;
    // The icon is a square as high as the letters, so setHeight() resizes it through the font
    // size.
    const double side = name_->fontSize();
    icon_->setWidth(side);
    icon_->setHeight(side);
    icon_->moveTo(name_->width() + UiBaseConfig::px(5), (name_->height() - side) / 2);
}

} // namespace game
