/*
 * Runs a form whose lines are added in draw(). runCurModFun() points rows_ at a new sheet, calls
 * draw(), and then hands the finished sheet with its title and buttons to a DownPubWin. The
 * methods that add lines put them through rows_ and so belong inside draw(), since rows_ is
 * emptied right after it. The sure button leads to confirm(), while cancel and the window's own
 * close button lead to close().
 */
#include "core/FormWin.h"

#include "basic/component/button/QmBtnPm.h"
#include "basic/component/window/DownPubWin.h"
#include "basic/language/Languages.h"
#include "component/Placing.h"
#include "core/Sections.h"

namespace game {

using Ui = UiBaseConfig;

FormWin::FormWin(const rt::Key& name, const rt::Key& titleKey, TopBarType::Word topBar)
    : ModWinBase(name),
      titleKey_(titleKey),
      topBar_(topBar)
{}

void FormWin::showFun()
{
    ModWinBase::showFun();
    runCurModule();
}

void FormWin::hideFun()
{
    // The reverse of showFun(): the content stops before the base hides the window.
    stopCurModule();
    ModWinBase::hideFun();
}

void FormWin::runCurModFun()
{
    const auto sheet = keep(rt::make<rt::Sprite>());
    rows_ = AutoTypeSet(sheet, {DownPubWin::normalStartX(), 0, DownPubWin::normalContainWidth(), 0});
    rows_.verSpace = Ui::verSpace2();
    draw();
    // The layout lets go of the finished sheet, so a line added after this would not land on it.
    rows_ = {};

    const auto button = [&](int color, const char* text, const char* tag) {
        return QmBtnPm::getSglBtn(color, Languages::getLanguage(text), tag, rt::textOf(name(), "_", tag));
    };
    const rt::Value sure = button(QmBtnPm::COLOR_RED, "btn_sure", QmBtnPm::BTN_KEY_CONFIRM);
    const rt::Value cancel = button(QmBtnPm::COLOR_GREEN, "btn_cancel", QmBtnPm::BTN_KEY_CANCEL);
    // Only the confirm label confirms; a tap with any other label closes the form.
    const auto click = [this](ButtonBase& tapped) { tapped.label() == QmBtnPm::BTN_KEY_CONFIRM ? confirm() : close(); };
    keep(DownPubWin::borrow())
        ->open(*topSprite(), {.title = Languages::getLanguage(titleKey_),
                              .close = rt::handler(this, &FormWin::close),
                              .content = sheet,
                              .buttons = hasCancel() ? QmBtnPm::getAtsBtns(cancel, sure) : QmBtnPm::getAtsBtns(sure),
                              .click = rt::handler(this, click)});
}

void FormWin::close() { Sections::clearSection(name(), true); }

// --- Its lines

void FormWin::add(const rt::Ref<rt::Node2D>& part, double indent) { rows_.add(part, 0, 0, indent); }

void FormWin::addText(const rt::Key& textKey, int variant)
{
    const auto text = makeText(QmTFStyle::Intro_TF, Languages::getLanguage(textKey), variant);
    // Wrapping and width are set before add(), so that the row is laid out with the text's final
    // height.
    text->setMultiLine(true);
    text->setWidth(DownPubWin::normalContainWidth());
    add(text);
}

rt::Ref<TextBox> FormWin::addField(const rt::Key& key, int maxChars, const rt::Ref<rt::Node2D>& beside)
{
    // The field gives up room for its neighbour and the gap: of 500, a neighbour of 80 and a gap
    // of 20 leave 400.
    const double width = DownPubWin::normalContainWidth() - (beside ? beside->width() + Ui::leftGap3() : 0);
    const auto field = keep(TextBox::borrow());
    field->resetBox(name(), QmTFStyle::Gang_OptTF, width, 2 * Ui::fontSize2(), {.key = key, .maxChars = maxChars});
    add(field);
    if (beside) {
        // This needs the field to be in the sheet already, since its position and its parent are
        // used. The neighbour does not go through rows_ and so takes no line of its own.
        putRightOf(*beside, *field, Ui::leftGap3());
        field->parent()->addChild(beside);
    }
    return field;
}

void FormWin::addLine()
{
    const auto line = keep(SplitComponent::borrow(SplitStyle::LINE_H1));
    // The band carries the centred line, and rows_ is told the full content width and a height of
    // 1 for it instead of the line's own size.
    const auto band = rt::make<rt::Sprite>();
    centreIn(*line, {0, 0, DownPubWin::normalContainWidth(), 0});
    band->addChild(line);
    rows_.add(band, DownPubWin::normalContainWidth(), 1);
}

} // namespace game
