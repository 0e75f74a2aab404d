#include "sections/resource/DownloadFrame.h"

#include "basic/component/button/QmBtnPm.h"
#include "component/scrollArea/ScrollArea.h"

namespace game {

using Ui = UiBaseConfig;

DownloadFrame::DownloadFrame(rt::Sprite& contain, const Texts& texts)
{
    const auto content = rt::make<rt::Sprite>();
    double y = 0;
    const auto add = [&](const rt::Ref<rt::Node2D>& part, double above) {
        part->moveTo((Ui::downPubWin_Width() - part->width()) / 2, y + above);
        y = part->y() + part->height();
        content->addChild(part);
    };
    tip_ = paragraph(texts.tip);
    tip_->setHAlign("center");
    add(tip_, Ui::verSpace1());
    bar_ = parts_.keep(CompPrcBar::borrow(), {});
    bar_->resetYellowPrcBar(0);
    add(bar_, Ui::verSpace2());
    text_ = paragraph(texts.text);
    add(inScrollIfLong(text_), Ui::verSpace4());
    if (!texts.note.empty()) add(paragraph(texts.note), Ui::verSpace2());

    const auto ok = QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, Ui::getBtnName(0), "ok");
    parts_.keep(DownPubWin::borrow(), {})
        ->open(contain, {.title = texts.title, .content = content, .buttons = QmBtnPm::getAtsBtns(ok)});
}

rt::Ref<QmTextfield> DownloadFrame::paragraph(const std::string& text)
{
    const auto field = parts_.keep(QmTextfield::borrow(QmTFStyle::Intro_TF), {});
    field->setMultiLine(true);
    field->setWidth(DownPubWin::normalContainWidth());
    field->setText(text);
    return field;
}

rt::Ref<rt::Node2D> DownloadFrame::inScrollIfLong(const rt::Ref<QmTextfield>& text)
{
    if (text->height() <= 3 * Ui::verSpace6()) return text;
    const auto holder = rt::make<rt::Sprite>();
    holder->addChild(text);
    const auto scroll = parts_.keep(ScrollArea::borrow(), {});
    scroll->setStyle(text->width(), 4 * Ui::verSpace6(), holder);
    scroll->setItemSize(0, 0, text->width(), text->height());
    return scroll;
}

} // namespace game
