#include "sections/message/MsgParam.h"

#include "basic/component/msg/MsgWinBase.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UGenList.h"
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

// --- What data say, which cannot make the parts: {msg, title, btns} and the fields below

// {genId}, {genKey, area, masterId} for a player's general, or {headUrl}; or else the adviser, unless forceShowHead is
// false. With showType 0 the head alone is seen.
MsgPm::Gen speakerOf(const rt::Value& said)
{
    const auto text = [&](const char* field) { return textOrEmpty(said[field]); };
    const bool isHead = said["showType"] == 0;
    const int showType = isHead ? MsgPm::GEN_FORCE_ICON : MsgPm::GEN_AUTO_CHOSE_BEST;
    const std::string own = text("genKey"), id = text("genId"), head = text("headUrl");
    if (!own.empty())
        return MsgPm::getGen(own, UGenList::instance().getGeneral(MsgPm::NAME, text("area"), text("masterId"), own),
                             showType);
    if (!id.empty()) return MsgPm::getGen(id, {}, showType);
    if (!head.empty()) return isHead ? MsgPm::getForceIconUrl(head) : MsgPm::getGen(head);
    if (!said["forceShowHead"].orElse(true).truthy()) return MsgPm::getNoneGen();
    return isHead ? MsgPm::getForceIconUrl(MsgWinBase::adviserHead()) : MsgPm::getDefGen();
}

// {allOps: [{info}], default}
MsgPm::Option optionsOf(const rt::Value& said)
{
    const rt::Value texts = rt::array();
    for (const rt::Value& option : said["allOps"].items())
        texts.push(option["info"]);
    return texts.size() > 1 ? MsgPm::getCustSlgOpts(texts, {}, rt::toInt(said["default"])) : nullptr;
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
    Question question{.text = text("msg"),
                      .title = text("title"),
                      .speaker = speakerOf(actPar),
                      .options = optionsOf(actPar["ops"]),
                      .buttons = QmBtnPm::getAtsBtnsFromObjs(actPar["btns"])};
    if (actPar["rwdList"].isArray()) question.reward = MsgPm::getCustRwd(actPar["rwdList"], text("rwdTitle"));
    if (actPar["rwdId"].truthy()) question.reward = MsgPm::getIndexRwd(text("rwdId"), text("rwdTitle"));
    if (actPar["costList"].isArray()) question.cost = MsgPm::getCustCost(actPar["costList"], text("costTitle"));
    if (actPar["costId"].truthy()) question.cost = MsgPm::getIndexCost(text("costId"), text("costTitle"));
    if (actPar["cityKey"].truthy()) question.city = MsgPm::getCity(text("cityKey"));
    if (actPar["endCity"].truthy()) question.path = MsgPm::getMovePath(text("startCity"), text("endCity"));
    return rt::make<MsgParam>(std::move(question));
}

void MsgParam::ask(const rt::Key& box, const rt::Key& requester)
{
    if (Sections::actSection(box, rt::Ref(this), requester, {.isUrgent = isUrgent})) return;
    if (!Sections::isWaiting(box)) Log::save(box.text(), "dropped, since a screen was starting or stopping: " + text);
}

bool MsgParam::onlyTells() const { return !options && !cost && buttons[buttonsIn].size() < 2; }

std::string MsgParam::headline() const
{
    if (!title.title.empty()) return title.title;
    return speaker->general ? speaker->general->name() : "";
}

std::string MsgParam::saidByTap() const
{
    return clickOut == ClickOut::CANCEL ? BTN_CANCEL : clickOut == ClickOut::CONFIRM ? BTN_CONFIRM : "";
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
