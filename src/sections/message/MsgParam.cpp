#include "sections/message/MsgParam.h"

#include "basic/language/Say.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"
#include "utils/Log.h"

namespace game {

namespace {

constexpr auto buttonsIn = "btnPmObjVec";

// With the labels and colours that the question has for "cancel" and "confirm".
rt::Value labelled(const rt::Value& row, const Question& question)
{
    const rt::Value copy = QmBtnPm::copyBtnArrPm(row), buttons = copy[buttonsIn];
    for (int i = 0; i < buttons.size(); ++i) {
        const std::string tag = rt::toText(buttons[i]["tag"]);
        if (tag != MsgParam::BTN_CONFIRM && tag != MsgParam::BTN_CANCEL) continue;
        const Question::Reply& reply = tag == MsgParam::BTN_CONFIRM ? question.confirm : question.cancel;
        if (reply.btnName.empty() && reply.btnColorType == -1) continue;
        const int color = reply.btnColorType == -1 ? rt::toInt(buttons[i]["type"]) : reply.btnColorType;
        buttons.set(i, QmBtnPm::getSglBtn(color, reply.btnName, tag));
    }
    return copy;
}

bool isGiven(const Question::Reply& reply) { return reply.fun || !reply.btnName.empty() || reply.btnColorType != -1; }

} // namespace

// --- Asking

MsgParam::MsgParam(Question question) : Question(std::move(question))
{
    if (!speaker) speaker = MsgPm::getDefGen();
    if (buttons[buttonsIn].size() == 0)
        buttons = isGiven(confirm) || isGiven(cancel) ? QmBtnPm::getCancelConfirmBtns() : QmBtnPm::getDefConfirmBtns();
    buttons = labelled(buttons, *this);
}

rt::Ref<MsgParam> MsgParam::of(const rt::Value& actPar)
{
    if (const auto param = actPar.as<MsgParam>()) return param;
    Question question{.text = textOrEmpty(actPar["msg"]), .title = textOrEmpty(actPar["title"])};
    if (actPar["genId"].truthy()) question.speaker = MsgPm::getGen(rt::toText(actPar["genId"]));
    if (actPar["cityKey"].truthy()) question.city = MsgPm::getCity(rt::toText(actPar["cityKey"]));
    if (actPar["endCity"].truthy())
        question.path = MsgPm::getMovePath(rt::toText(actPar["startCity"]), rt::toText(actPar["endCity"]));
    return rt::make<MsgParam>(std::move(question));
}

Question questionOf(const std::string& text, const MsgPm::Title& title, const MsgPm::Gen& speaker,
                    const MsgPm::Option& options, const MsgPm::Rwd& reward, const MsgPm::Cost& cost,
                    const MsgPm::BtnList& buttons)
{
    return {.text = text,
            .title = title ? title->title : "",
            .titlePlace = title ? title->pstType : -1,
            .speaker = speaker,
            .options = options,
            .reward = reward,
            .cost = cost,
            .buttons = buttons ? buttons->btnList : rt::Value(),
            .answer = buttons ? buttons->callBackEvtFun : MsgPm::Answer()};
}

Question confirmationOf(const MsgPm::BtnCall& confirm, const MsgPm::BtnCall& cancel, Question question)
{
    if (question.buttons.isNothing()) question.buttons = QmBtnPm::getCancelConfirmBtns();
    if (confirm) question.confirm = *confirm;
    if (cancel) question.cancel = *cancel;
    return question;
}

void MsgParam::ask(const rt::Key& box, const rt::Key& requester, const rt::Key& addParentName)
{
    if (Sections::actSection(box, rt::Ref(this), requester, {.addParentName = addParentName})) return;
    if (!Sections::isWaiting(box)) Log::save(box.text(), "dropped, since a screen was starting or stopping: " + text);
}

std::string MsgParam::headline() const
{
    if (!title.empty()) return title;
    return speaker->general ? speaker->general->name() : "";
}

// --- The answer

void MsgParam::closeWith(const std::string& tag, const rt::Key& box, bool autoWorldMapIfNull) const
{
    if (tag != BTN_CANCEL && options && options->multi && std::ssize(options->multiSltIndexs) < options->minSltNum) {
        const rt::Value least = rt::record({{"minSltNum", options->minSltNum}});
        return FlyBox::addFlyMsg(say("MsgBox_MultiOptsMinSltNumPrompt", least), box);
    }
    const rt::Ref<const MsgParam> kept(this); // the box lets go of it when it closes
    Sections::backSection(autoWorldMapIfNull);
    tell(tag, options ? options->selectIndex : 0);
}

void MsgParam::tell(const std::string& tag, int option) const
{
    answer(tag, option);
    if (tag == BTN_CONFIRM) confirm.fun();
    if (tag == BTN_CANCEL) cancel.fun();
}

} // namespace game
