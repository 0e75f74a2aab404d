// What features show and do in a build that was made for review: its channel configuration says so with "isbanhao".
// Whatever Verifying answers as well needs both.
#pragma once

#include "utils/Channel.h"

namespace game {

class BanHaoVerifying
{
public:
    static bool isBanHaoClient() { return Channel::sourceObj()["isbanhao"].truthy(); }

    // --- The program's own services
    static bool isCfgUpdateEnable() { return !isBanHaoClient(); } // configurations are refreshed
    static bool isResUpdateEnable() { return !isBanHaoClient(); } // resources are updated
    static bool isReousrceDel() { return !isBanHaoClient(); }     // unreadable resources are reset or wiped
    static bool isKeyWordSprcial() { return isBanHaoClient(); }   // the chat filter has a table of its own

    // --- Main window and generals
    static bool isTopBarHelpEnable() { return !isBanHaoClient(); }
    static bool isMainBtnsBaoHao() { return isBanHaoClient(); }
    static bool isShareEnable() { return !isBanHaoClient(); }
    static bool isShowCreateGen() { return !isBanHaoClient(); }
    static bool isHideLieJiuDaDan() { return isBanHaoClient(); }
    static bool isNoLeichong() { return isBanHaoClient(); } // a line asks for sensible spending
    static bool gameSetHide() { return isBanHaoClient(); }

    // --- Fights
    static bool isVedioProgress() { return !isBanHaoClient(); }
    static bool isDefultMap() { return isBanHaoClient(); }
    static bool isFightCanWomen() { return !isBanHaoClient(); }
    static bool autoFightHide() { return isBanHaoClient(); }
    static bool genFightAttriChange() { return !isBanHaoClient(); }

    // --- Pictures
    static bool banHaoDefaultColor() { return isBanHaoClient(); } // missing textures are transparent, not red
    static bool isHeadAni() { return !isBanHaoClient(); }         // half bodies move
};

} // namespace game
