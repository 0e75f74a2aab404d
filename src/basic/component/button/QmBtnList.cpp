/*
 * Turns a row description made by QmBtnPm into pooled buttons laid side by side from x 0.
 * resetQmBtnList() drops the previous row, looks up the style, makes and places one button per
 * entry and adds up the size that width() and height() report to the owner.
 */
#include "basic/component/button/QmBtnList.h"

#include "component/UiBaseConfig.h"
#include "runtime/value/Convert.h"

namespace game {

namespace {

struct RowStyle
{
    std::string_view name;
    const char* button;
    double (*gap)();
};
// The gap is kept as a function, so it is asked for when a row is laid out and not when the table
// is made.
constexpr RowStyle styles[]{
    {QmBtnPm::NOR_BTN_STYLE_A, QmButtonStyle::BtnA_V2, &UiBaseConfig::ButtonC_VerGap},
    {QmBtnPm::NOR_BTN_STYLE_B, QmButtonStyle::BtnB_V2, &UiBaseConfig::ButtonC_VerGap},
    {QmBtnPm::NOR_BTN_STYLE_C, QmButtonStyle::BtnC_V2, &UiBaseConfig::ButtonC_VerGap},
    {QmBtnPm::NOR_BTN_STYLE_G, QmButtonStyle::BtnG_V2, &UiBaseConfig::ButtonD_VerGap},
    {QmBtnPm::NOR_BTN_STYLE_D, QmButtonStyle::BtnD_V2, &UiBaseConfig::ButtonD_VerGap},
};

const RowStyle& styleOf(const rt::Value& list)
{
    // The key has to be spelled as QmBtnPm::getBtns() writes it. An unknown name falls back to the
    // first style.
    const auto* found = std::ranges::find(styles, list["btnSytle"].text(), &RowStyle::name);
    return found == std::end(styles) ? styles[0] : *found;
}

rt::Borrowed<QmButton> makeButton(const char* style, const rt::Value& row)
{
    const auto text = [&row](const char* key) { return rt::toText(row[key].orElse("")); };
    auto button = QmButton::borrow(style, text("extKey"));
    // The variant goes on before text and label, since it may set any property of the button.
    button->setType(rt::toInt(row["type"]));
    button->setText(text("name"));
    button->setLabel(row["tag"]);
    button->setSoundKey(text("soundKey"));
    button->setMouseDownAutoRunning(row["mouseDownAutoRunning"].truthy());
    return button;
}

} // namespace

void QmBtnList::resetQmBtnList(const rt::Value& list, const Handler& click, const Handler& down, const Handler& up,
                               const Handler& upOut)
{
    show();
    buttons_.clear();
    width_ = height_ = 0;
    const RowStyle& style = styleOf(list);
    for (const auto& row : list["btnPmObjVec"].items()) {
        auto button = makeButton(style.button, row);
        button->setMouseEvtFun(click, down, up, upOut);
        // Gaps go between buttons only: widths of 100 and 80 with a gap of 20 put the second at
        // 120 and make a row of 200.
        if (!buttons_.empty()) width_ += style.gap();
        button->moveTo(width_, 0);
        addChild(button.ref());
        width_ += button->width();
        height_ = std::max(height_, button->height());
        buttons_.push_back(std::move(button));
    }
}

rt::Ref<QmButton> QmBtnList::getIndexBtn(int index) const
{
    return index >= 0 && index < buttonNum() ? buttons_[std::size_t(index)].ref() : nullptr;
}

} // namespace game
