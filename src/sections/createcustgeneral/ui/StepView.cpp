/*
 * Provides the framed words and the common pieces from which the wizard's steps are built. A step
 * calls newSheet() first, since sheet(), the buttons and the hints all work on the current sheet
 * and there is none before. Each call drops the former sheet with all that was on it, so
 * references to its parts should be fetched again.
 */
#include "sections/createcustgeneral/ui/StepView.h"

#include "basic/component/button/QmButtonStyle.h"
#include "basic/component/text/QmTFStyle.h"
#include "basic/language/Say.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"

namespace game {

using Ui = UiBaseConfig;

// --- TextBack

void TextBack::setWH(double width, double height, bool isMultiLine)
{
    // A second call starts afresh and loses the text, so setText() has to follow.
    removeAll();
    box_ = {0, 0, width, height};
    addChild(makeImage(type_ == PAGE ? "jz_page" : "jz_heading", StepView::WIZARD, box_));
    words_ = makeText(type_ == PAGE ? QmTFStyle::Atv_Intro : QmTFStyle::Title_TF1, "");
    words_->setMultiLine(isMultiLine);
    // Only a text of several lines gets a fixed width, with a margin on both sides; a single line
    // keeps its own.
    if (isMultiLine) words_->setWidth(width - 2 * Ui::leftGap2());
    addChild(words_);
}

void TextBack::setText(std::string_view text)
{
    words_->setText(text);
    // Centred after the text is set, as its size depends on it.
    centreIn(*words_, box_);
}

// --- StepView

Sheet& StepView::newSheet(const rt::Key& headingKey)
{
    if (sheet_) sheet_->removeFromParent();
    sheet_ = rt::make<Sheet>(width_);
    addChild(sheet_);
    if (!headingKey) return *sheet_;
    const auto heading = sheet_->add(rt::make<TextBack>());
    heading->setWH(Ui::px(420), Ui::px(58));
    heading->setText(say(headingKey));
    sheet_->centre(*heading);
    return *sheet_;
}

rt::Ref<QmButton> StepView::addButton(const rt::Key& style, std::string_view key, std::function<void()> pressed)
{
    const auto button = sheet_->add(QmButton::borrow(style, rt::textOf(WIZARD, "_", key)));
    button->setMouseEvtFun(rt::handler(this, std::move(pressed)));
    return button;
}

rt::Ref<QmButton> StepView::addTextButton(const rt::Key& textKey, std::function<void()> pressed)
{
    const auto button = addButton(QmButtonStyle::Btn_Jz_hong, textKey.text(), std::move(pressed));
    button->setBkWidth(Ui::px(220));
    button->setText(say(textKey));
    return button;
}

void StepView::addHint(const std::string& text) { sheet_->centre(*sheet_->label(text, 0, 0), Ui::standardGap2()); }

} // namespace game
