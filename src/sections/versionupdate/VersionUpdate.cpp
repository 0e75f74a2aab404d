#include "sections/versionupdate/VersionUpdate.h"

#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "runtime/app/Device.h"
#include "sections/message/MsgBox.h"
#include "sections/message/MsgBoxV1.h"
#include "sections/versionupdate/UpdateWindow.h"
#include "utils/load/LoadFile.h"
#include "utils/view/View.h"

namespace game {

namespace {

constexpr auto requester = "GameSetting";

enum Way
{
    IN_THE_BROWSER,
    IN_THE_GAME
};

rt::Value& record()
{
    static auto& last = *new rt::Value;
    return last;
}

// Every new connection brings the record again, and a login makes several.
bool wasAsked = false;
bool isOffered()
{
    const bool isBoxOpen = Sections::isJumpBackExist(MsgBox::NAME) || Sections::isWaiting(MsgBox::NAME);
    return (wasAsked && isBoxOpen) || UpdateWindow::instance().isShown();
}

void onAnswer(const std::string& tag)
{
    wasAsked = false;
    if (!record()["forced"].truthy() && tag != MsgBox::BTN_CONFIRM) return;
    const int way = rt::toInt(record()["updateWay"]);
    if (way == IN_THE_BROWSER) rt::Device::instance().openAddress(record()["updateUrl"].text());
    if (way == IN_THE_GAME) UpdateWindow::instance().show(*View::getContainByKey("topSprite"), record());
}

} // namespace

void VersionUpdate::cheakSer() { sendHome(NetCCmdType::DISPATCH_CHECK_VER, {}); }

void VersionUpdate::cheak(const rt::Value& data, int type)
{
    const rt::Value update = data.orElse(record());
    if (!LoadFile::instance().isInit()) {
        record() = update;
        return;
    }
    if (!update["update"].truthy()) {
        if (type) MsgBoxV1::showMsg(requester, say("verUpdate_isnew"));
        return;
    }
    record() = update;
    if (isOffered()) return;
    wasAsked = true;
    const bool isForced = update["forced"].truthy();
    MsgBox::ask(requester, {.text = say(isForced ? "verUpdate_force_tip" : "verUpdate_noForce_tip"),
                            .title = say(isForced ? "verUpdate_force_title" : "verUpdate_noForce_title"),
                            .speaker = MsgPm::getNoneGen(),
                            .buttons = isForced ? QmBtnPm::getDefConfirmBtns() : QmBtnPm::getCancelConfirmBtns(),
                            .answer = rt::handler(&onAnswer)});
}

} // namespace game
