/*
 * Dresses a pooled ButtonBase in a configured style. resetBtnStyle() loads the style and setType()
 * picks a variant of it; both go through applyVariant(), which lays the base and then the variant
 * on the button, property by property. showAniFun() adds a small animation on top, which sclear()
 * removes before the base class clears the rest.
 */
#include "basic/component/button/QmButton.h"

#include "ani2d/AniManager.h"
#include "component/UiBaseConfig.h"

namespace game {

namespace {

constexpr auto hintKey = "genhead_fengguan";
constexpr double hintSize = 0.2; // of an icon's width

rt::Pool<QmButton>& pool()
{
    static rt::Pool<QmButton> one(QmButton::NAME, &QmButton::sclear);
    return one;
}

} // namespace

// --- Pool

rt::Ref<QmButton> QmButton::getQmButton(const rt::Key& style, std::string_view extKey)
{
    const auto button = pool().take();
    // The key is set before resetBtnStyle(), which calls init(), so that touchKey() can already
    // build on it.
    button->setExtKey(extKey);
    button->resetBtnStyle(style);
    return button;
}

void QmButton::disQmButton(const rt::Ref<QmButton>& button) { pool().giveBack(button, "有东西重复还给缓存，QmButton"); }

rt::Borrowed<QmButton> QmButton::borrow(const rt::Key& style, std::string_view extKey)
{
    return {pool(), getQmButton(style, extKey)};
}

rt::Key QmButton::touchKey() const
{
    return extKey().empty() ? ButtonBase::touchKey() : rt::Key(extKey() + "_buttonBk");
}

void QmButton::sclear()
{
    // Without a judge this only disposes of the hint.
    showAniFun({});
    ButtonBase::sclear();
}

// --- Style

void QmButton::resetBtnStyle(const rt::Key& style)
{
    init();
    style_ = QmButtonStyle::getBtnObjArr(style);
    if (style_.truthy())
        applyVariant();
    else
        style_ = QmButtonStyle::getBtnObjArr(QmButtonStyle::BtnD); // for the next setType
}

void QmButton::setType(int type)
{
    // Repeating the current type costs nothing, and a style without variants leaves curType_ as it
    // was.
    if (type == curType_ || !style_["styleArr"].isArray()) return;
    curType_ = type;
    applyVariant();
}

void QmButton::applyVariant()
{
    const auto elements = style_["styleArr"];
    // The base goes on again at each change, so what it defines replaces what the last variant had
    // set. Type 1 then takes element 2, since element 0 is the base.
    apply(elements[0]);
    if (curType_ < 0 || curType_ >= elements.size()) curType_ = 0;
    apply(elements[curType_ + 1]);
}

void QmButton::apply(const rt::Value& element)
{
    static const rt::Key stateObj{"stateObj"};
    for (const auto& [property, value] : element.entries()) {
        // A text in stateObj names an entry of the state configuration. Other texts pass through
        // getProper(), which lets a style name a measure such as "ButtonC_W"; numbers are set as
        // they are.
        if (property == stateObj && value.isText())
            setStateObj(QmButtonStyle::getBtnStateObj(value.text()));
        else
            set(property, value.isText() ? UiBaseConfig::getProper(value) : value);
    }
}

// --- Hint

void QmButton::showAniFun(const rt::Handler<bool()>& judge)
{
    // The old hint goes first, so repeated calls never show two.
    AniManager::disposeAni(std::exchange(hint_, nullptr));
    if (!judge || !judge() || !AniResource::hasAniKey(hintKey)) return;
    hint_ = AniManager::playAni(hintKey);
    // An icon width of 100 and an animation 80 wide give 0.25, so the hint is 20 wide.
    const double scale = hintSize * UiBaseConfig::getIconWidth(0) / hint_->realWidth();
    hint_->setScaleX(scale);
    hint_->setScaleY(scale);
    hint_->moveTo(hint_->realWidth() / 2, hint_->realHeight() / 2);
    addChild(hint_);
}

} // namespace game
