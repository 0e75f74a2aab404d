/*
 * Centres a prompt in a box measured from the stage and forwards clicks on that box. A reset shows
 * the widget first, because setText() needs the field that initUiFun() makes.
 */
#include "basic/component/otherclass/WinPromptText.h"

#include "component/UiBaseConfig.h"
#include "runtime/display/Quad.h"
#include "utils/events/TouchObjects.h"

namespace game {

void WinPromptText::resetPromptTF(const std::string& text, const Click& click)
{
    click_ = click;
    show();
    setText(text);
}

double WinPromptText::width() const { return 0.8 * UiBaseConfig::stageW(); }

double WinPromptText::height() const { return 0.4 * UiBaseConfig::stageH(); }

void WinPromptText::initUiFun()
{
    back_ = rt::make<rt::Quad>(width(), height());
    back_->setAlpha(0);
    addChild(back_);
    field_ = QmTextfield::getQmTextfield(QmTFStyle::Tip_TF2);
    addChild(field_);
}

void WinPromptText::initEvtFun()
{
    TouchObjects::add(back_.get(), NAME, "backQuad", {0, 0, width(), height()},
                      rt::handler(this, &WinPromptText::onTouch));
}

void WinPromptText::disposeEvtFun()
{
    TouchObjects::remove(back_.get());
    PooledDisplay::disposeEvtFun();
}

void WinPromptText::setText(const std::string& text)
{
    // Text given before the field exists is dropped, not kept for later.
    if (!field_) return;
    const double room = std::min(width(), 0.9 * UiBaseConfig::bottomBarWid()); // it may stand in a side panel
    // Measured on a single line first, so that an earlier wrapped text does not affect the width.
    // With a room of 720, a text of 700 stays on one line and one of 900 is wrapped at 720.
    field_->setMultiLine(false);
    field_->setText(text);
    if (field_->textWidth() >= room) {
        field_->setMultiLine(true);
        field_->setWidth(room);
    }
    field_->moveTo(std::floor((width() - field_->textWidth()) / 2), std::floor((height() - field_->textHeight()) / 2));
}

void WinPromptText::onTouch(const rt::Key&, const rt::Key& type)
{
    // The copy lets a handler set another one while it runs.
    const Click click = click_;
    if (type == TouchType::CLICK) rt::guarded(NAME, click);
}

} // namespace game
