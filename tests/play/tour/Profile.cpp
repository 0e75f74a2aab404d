// The player's own profile, his account and the settings.
#include "tests/play/tour/Tour.h"

namespace {

// The two others begin with profile and so have to follow it in the declaration. Each of them ends
// in a newline, ready for a stop's own lines.
const std::string profile = "profile\n", headMenu = profile + "rest\ntap CirIconBase::touchBk\nuntil screen MsgBoxV1\n",
                  rename = profile + "tap UsrMainDetail::changeNickNameFun\n";

// A guest has no password.
const std::string registering = "logout\ntap LoginMainUI_switch\ntap LoginMainUI_login_accountLogin\ntap 确定\n"
                                "tap LoginAccountUI_email\ntap LoginAccountUI::account\nframes 3\ntype lu@example.org\n"
                                "key 9\nframes 3\ntype redhare\nkey 9\nframes 3\ntype redhare\nframes 2\nkey 13\n"
                                "until screen worldMap\n";

// The order matters. The first ModifyNickNameWin confirms a new name, and "price" opens the window
// again after that change. On the map "back" opens GameSetting, from which three stops begin.
// "smoke" confirms a changed setting, which holds for the stops after it. ModifyPasswordWin comes
// last because its way logs out and registers another account, while the first stop waits for
// 游客账号, the mark of a guest.
const Tour tour(
    "Profile", "",
    {
        {.screen = "UsrMainDetail", .way = profile + "until text 游客账号"},
        {.screen = "UsrMainDetail",
         .picture = "end",
         .way = profile + "rest\ndrag 360 600 360 40 4\ndrag 360 600 360 40 4"},
        {.screen = "ModifyNickNameWin",
         .way = rename + "tap ModifyNickNameWin_random\nframes 20",
         .out = "tap ModifyNickNameWin_confirm"},
        {.screen = "ModifyNickNameWin", .picture = "price", .way = rename, .out = "tap ModifyNickNameWin_cancel"},
        {.screen = "ModifyPlayerHead", .way = headMenu + "tap 确定", .out = "tap HeadPanelcancel"},
        {.screen = "BindEmailWin", .way = profile + "tap UsrMainDetail_idbindText"},
        {.screen = "Certification",
         .way = "tap GBtnList_cityMissions\ntap 福利\nuntil text 实名认证\ntap ShowMissList_realName",
         .out = "tap Certification_cancel"},
        {.screen = "GameSetting", .way = "back", .out = "tap GameSetting_confirm"},
        {.screen = "ModifyPhoneNumWin", .way = "back\ntap GameSetting::pencil", .out = "tap ModifyPhoneNumWin_cancel"},
        {.screen = "worldMap",
         .picture = "smoke",
         .way = "back\ntap 舆图特效\ntap GameSetting_confirm\nframes 90",
         .out = ""},
        {.screen = "PushMsgWin", .way = profile + "tap UsrMainDetail_pushMsgTip", .out = "tap PushMsgWin_confirm"},
        {.screen = "ModifyPasswordWin", .way = registering + profile + "tap UsrMainDetail::_modifyPassword"},
    });

} // namespace
