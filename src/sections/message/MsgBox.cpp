#include "sections/message/MsgBox.h"

#include "basic/Logout.h"
#include "basic/component/msg/MsgFigure.h"

namespace game {

const rt::Key MsgBox::NAME{"MsgBox"};

// --- Asking

void MsgBox::ask(Id requester, Question question)
{
    if (requester.text().empty()) return;
    if (!question.speaker && (question.reward || question.cost)) question.speaker = MsgPm::getNoneGen();
    rt::make<MsgParam>(std::move(question))->ask(NAME, requester);
}

void MsgBox::addConfirmMsg(Text msg, Id by, Reply confirm, Reply cancel)
{
    constexpr auto no = QmBtnPm::BTN_KEY_NO; // "cancel" stands for a tap beside the box as well
    const rt::Value buttons = QmBtnPm::getCancelConfirmBtns();
    buttons["btnPmObjVec"][0].set("tag", no);
    const auto refuse = [cancel](const std::string& tag) {
        if (tag == no) cancel.fun();
    };
    ask(by, {.text = msg, .buttons = buttons, .answer = rt::handler(&instance(), refuse), .confirm = confirm});
}

// --- Look

void MsgBox::refreshUi()
{
    if (!downPubWin_) {
        downPubWin_ = DownPubWin::borrow();
        atNextLogout(rt::handler(this, [this] { downPubWin_.reset(); }));
    }
    const MsgText::Look text{.maxHeight = downPubWin_->getAutoSetMinHeight()};
    FrameContents contents = frameContents({.text = text, .titlesOptions = true});
    contents.close = rt::handler(this, [this] { clickKeyBtnEvent(BTN_CANCEL); });
    downPubWin_->open(*topSprite(), contents);
    if (hasFigure()) keep(rt::make<MsgFigure>(param().speaker->general))->standOn(*downPubWin_);
}

} // namespace game
