#include "sections/message/MsgBox.h"

#include "basic/Logout.h"
#include "basic/component/msg/MsgWindow.h"
#include "basic/language/Say.h"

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
    auto& window = MsgWindow::instance();
    if (!window.downPubWin()) atNextLogout(rt::handler(&window, &MsgWindow::sclear)); // until then one frame serves all
    refreshHead();
    const MsgParam& asked = param();
    window.refreshMsg(asked.text, hasTextOnly());
    if (const auto& choice = asked.options) window.refreshOptions(makeOptions(), choice->title);
    if (const auto& reward = asked.reward) window.refreshRwd({reward->title, reward->rwdId, reward->custRwdArr});
    if (const auto& cost = asked.cost) window.refreshCost({cost->title, {}, cost->custCostArr});

    const rt::Value buttons = numberedButtons();
    for (int i = 0; i < buttons["btnPmObjVec"].size(); ++i)
        buttons["btnPmObjVec"][i].set("tag", rt::textOf("btn", i)); // the window tells their numbers
    window.refreshBtn(buttons);
    window.setHandler(rt::handler(this, &MsgBox::clickBtnOptionCallBack));
    topSprite()->addChild(rt::Ref(&window));
    window.showAnim(WinFrame::OPEN);
}

void MsgBox::refreshHead() const
{
    auto& window = MsgWindow::instance();
    const auto& gen = *param().speaker;
    std::string title = param().headline();
    if (!gen.general) {
        if (title.empty() && gen.iconUrl) title = say("MsgBox_DefTitle");
        return window.resetWin(title, gen.iconUrl.text(), -1);
    }
    const bool isIcon = gen.showType == MsgPm::GEN_FORCE_ICON;
    window.resetWinByGen(title, gen.general, isIcon ? MsgWindow::HEAD : MsgWindow::HALF_BODY);
    if (isIcon) window.head()->unsetGrade();
}

void MsgBox::unsetUi() { MsgWindow::instance().release(true); }

void MsgBox::clickBtnOptionCallBack(int button, int /*option*/) const // which the question has already
{
    clickKeyBtnEvent(button < 0 ? BTN_CANCEL : rt::toText(param().buttons["btnPmObjVec"][button]["tag"]));
}

} // namespace game
