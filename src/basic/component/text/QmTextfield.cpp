#include "basic/component/text/QmTextfield.h"

#include "component/UiBaseConfig.h"
#include "runtime/display/Renderer2D.h"
#include "utils/font/Fonts.h"

namespace game {

namespace {

rt::Pool<QmTextfield>& pool()
{
    static rt::Pool<QmTextfield> one(QmTextfield::NAME, &QmTextfield::sclear);
    return one;
}

} // namespace

// --- Pool

rt::Ref<QmTextfield> QmTextfield::getQmTextfield(const rt::Key& style)
{
    const auto field = pool().take();
    field->resetTextStyle(style);
    return field;
}

void QmTextfield::disQmTextfield(const rt::Ref<QmTextfield>& field)
{
    pool().giveBack(field, "有东西重复还给缓存，QmTextfield");
}

rt::Borrowed<QmTextfield> QmTextfield::borrow(const rt::Key& style) { return {pool(), getQmTextfield(style)}; }

void QmTextfield::sclear()
{
    styleStr_ = {};
    style_ = {};
    TextField::sclear();
}

// --- Style

void QmTextfield::resetTextStyle(const rt::Key& style)
{
    styleStr_ = style;
    style_ = QmTFStyle::getTextObjArr(style);
    setTStyle(0);
    setMultiLine(false);
    setAutoSize(true);
    setAsTyped(false);
    apply(style_[0], UiBaseConfig::standardScale());
    setType(0);
}

void QmTextfield::setType(int variant)
{
    if (variant >= 0) apply(style_[variant + 1]);
}

// By name, since that reaches past the setters that keep screens from changing what belongs to the style.
void QmTextfield::apply(const rt::Value& look, double widthScale)
{
    static const rt::Key width{"width"}, font{"fontName"};
    for (const auto& [property, value] : look.entries()) {
        const bool isScaled = property == width && value.isNumber();
        set(property, isScaled ? value.number() * widthScale : UiBaseConfig::getProper(value));
        const bool isLate = property == font && value == fontName(); // the slot holds no font yet
        if (isLate) Fonts::prepareBitmapFont(value.text(), rt::handler(this, &QmTextfield::onFont));
    }
}

void QmTextfield::onFont(const rt::Key& slot)
{
    if (fontName() == slot.text()) setFontName(UiBaseConfig::font(slot)); // it may have another by now
}

// --- Size and underline

void QmTextfield::setWidth(double width)
{
    if (multiLine() || !autoSize()) TextField::setWidth(width);
}

void QmTextfield::setHeight(double height)
{
    if (multiLine() && !autoSize()) TextField::setHeight(height);
}

void QmTextfield::drawContent(rt::Renderer2D& renderer)
{
    TextField::drawContent(renderer);
    const auto box = contentBounds();
    if (underline()) renderer.fill({0, box.height, box.width, fontSize() / 10}, color());
}

} // namespace game
