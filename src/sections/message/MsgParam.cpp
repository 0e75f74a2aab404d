#include "sections/message/MsgParam.h"

#include "basic/language/Say.h"
#include "core/Sections.h"
#include "sections/message/FlyBox.h"
#include "utils/Log.h"

namespace game {

namespace {

rt::Value buttonOf(const MsgPm::BtnCall& call, const rt::Value& usual)
{
    if (!call || (call->btnName.empty() && call->btnColorType == -1)) return usual;
    const int color = call->btnColorType == -1 ? rt::toInt(usual["type"]) : call->btnColorType;
    return QmBtnPm::getSglBtn(color, call->btnName, usual["tag"].text());
}

} // namespace

// --- Asking

MsgParam::MsgParam(MsgRequest request) : MsgRequest(std::move(request))
{
    if (!genPm) genPm = MsgPm::getDefGen();
    if (btnListPm && btnListPm->btnList["btnPmObjVec"].size() > 0) return;
    btnListPm = MsgPm::getBtnList(QmBtnPm::getAtsBtns(QmBtnPm::BTN_CONFIRM()),
                                  btnListPm ? btnListPm->callBackEvtFun : MsgPm::Answer());
}

rt::Ref<MsgParam> MsgParam::of(const rt::Value& actPar)
{
    if (const auto param = actPar.as<MsgParam>()) return param;
    MsgRequest request{textOrEmpty(actPar["msg"]), MsgPm::getTitle(textOrEmpty(actPar["title"]))};
    if (actPar["genId"].truthy()) request.genPm = MsgPm::getGen(rt::toText(actPar["genId"]));
    if (actPar["cityKey"].truthy()) request.cityPm = MsgPm::getCity(rt::toText(actPar["cityKey"]));
    if (actPar["endCity"].truthy())
        request.movePathPm = MsgPm::getMovePath(rt::toText(actPar["startCity"]), rt::toText(actPar["endCity"]));
    return rt::make<MsgParam>(std::move(request));
}

MsgPm::BtnList MsgParam::confirmButtons(const MsgPm::BtnCall& sure, const MsgPm::BtnCall& cancel,
                                        std::string_view style, int verSpaceType)
{
    return MsgPm::getBtnList(QmBtnPm::getBtns(style, verSpaceType, buttonOf(cancel, QmBtnPm::BTN_CANCEL()),
                                              buttonOf(sure, QmBtnPm::BTN_CONFIRM())));
}

void MsgParam::ask(const rt::Key& box, const rt::Key& requester, const rt::Key& addParentName)
{
    if (Sections::actSection(box, rt::Ref(this), requester, {.addParentName = addParentName})) return;
    if (!Sections::isWaiting(box)) Log::save(box.text(), "dropped, since a screen was starting or stopping: " + msg);
}

std::string MsgParam::title() const
{
    if (titlePm && !titlePm->title.empty()) return titlePm->title;
    return genPm->general ? genPm->general->name() : "";
}

// --- The answer

void MsgParam::answer(const std::string& tag, const rt::Key& box, bool autoWorldMapIfNull) const
{
    if (tag != BTN_CANCEL && optionPm && optionPm->multi && std::ssize(optionPm->multiSltIndexs) < optionPm->minSltNum)
    {
        const rt::Value least = rt::record({{"minSltNum", optionPm->minSltNum}});
        return FlyBox::addFlyMsg(say("MsgBox_MultiOptsMinSltNumPrompt", least), box);
    }
    // Closing may be the end of this parameter.
    const MsgPm::Answer callBack = btnListPm->callBackEvtFun;
    const MsgPm::BtnCall call = tag == BTN_CONFIRM ? sureCallPm : tag == BTN_CANCEL ? cancelCallPm : nullptr;
    Sections::backSection(autoWorldMapIfNull);
    callBack(tag);
    if (call) call->fun();
}

} // namespace game
