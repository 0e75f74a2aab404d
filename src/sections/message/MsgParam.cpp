#include "sections/message/MsgParam.h"

#include "basic/language/Say.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"
#include "utils/Log.h"
#include "utils/Utils.h"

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

} // namespace

// --- Asking

MsgParam::MsgParam(Question question) : Question(std::move(question))
{
    if (!speaker) speaker = MsgPm::getDefGen();
    if (buttons[buttonsIn].size() == 0)
        buttons =
            confirm.isGiven() || cancel.isGiven() ? QmBtnPm::getCancelConfirmBtns() : QmBtnPm::getDefConfirmBtns();
    buttons = labelled(buttons, *this);
}

rt::Ref<MsgParam> MsgParam::of(const rt::Value& actPar)
{
    if (const auto param = actPar.as<MsgParam>()) return param;
    const auto text = [&](const char* field) { return textOrEmpty(actPar[field]); };
    Question question{
        .text = text("msg"), .title = text("title"), .buttons = QmBtnPm::getAtsBtnsFromObjs(actPar["btns"])};
    if (actPar["genId"].truthy()) question.speaker = MsgPm::getGen(text("genId"));
    if (actPar["rwdId"].truthy()) question.reward = MsgPm::getIndexRwd(text("rwdId"));
    if (actPar["costId"].truthy()) question.cost = MsgPm::getIndexCost(text("costId"));
    if (actPar["cityKey"].truthy()) question.city = MsgPm::getCity(text("cityKey"));
    if (actPar["endCity"].truthy()) question.path = MsgPm::getMovePath(text("startCity"), text("endCity"));
    return rt::make<MsgParam>(std::move(question));
}

void MsgParam::ask(const rt::Key& box, const rt::Key& requester)
{
    if (Sections::actSection(box, rt::Ref(this), requester)) return;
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
    for (const rt::Value& button : buttons[buttonsIn].items())
        if (button["tag"] == tag && button["act"].truthy()) Utils::executeCall(button["act"]);
    Sections::backSection(autoWorldMapIfNull);
    answer(tag, options ? options->selectIndex : 0);
    if (tag == BTN_CONFIRM) confirm.fun();
    if (tag == BTN_CANCEL) cancel.fun();
}

} // namespace game
