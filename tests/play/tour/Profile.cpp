// The player's own profile, his account and the settings.
#include "tests/play/tour/Tour.h"

namespace {

const std::string profile = "profile\n", headMenu = profile + "rest\ntap CirIconBase::touchBk\nuntil screen MsgBoxV1\n",
                  rename = profile + "tap UsrMainDetail::changeNickNameFun\n";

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
        {.screen = "ModifyPasswordWin", .way = profile + "open ModifyPasswordWin", .why = "a guest has no password"},
        {.screen = "Certification",
         .way = "tap GBtnList_cityMissions\ntap 福利\nuntil text 实名认证\ntap 前往",
         .out = "tap Certification_cancel"},
        {.screen = "GameSetting", .way = "back", .out = "tap GameSetting_confirm"},
        {.screen = "ModifyPhoneNumWin", .way = "back\ntap GameSetting::pencil", .out = "tap ModifyPhoneNumWin_cancel"},
        {.screen = "worldMap",
         .picture = "smoke",
         .way = "back\ntap 舆图特效\ntap GameSetting_confirm\nframes 90",
         .out = ""},
        {.screen = "PushMsgWin", .way = profile + "tap UsrMainDetail_pushMsgTip", .out = "tap PushMsgWin_confirm"},
    });

} // namespace
