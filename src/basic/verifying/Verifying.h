// What features show and do on the servers where the program is reviewed. Asked at each use: the answers follow the
// server. Whatever BanHaoVerifying answers as well needs both.
#pragma once

#include "runtime/prelude.h"

namespace game {

class Verifying
{
public:
    // --- The program's own services
    static bool isCfgUpdateEnable() { return !isAnyReview(); } // configurations are refreshed
    static bool isResUpdateEnable() { return !isAnyReview(); } // resources are updated
    static bool isProgress();                                  // the loading bar shows how far it is
    static bool isVerNoMusic() { return isReview(); }

    // --- Entering the game
    static bool isHaiwaiModify() { return isAnyReview(); } // the quick login has the channel's own text
    static bool isShowEnterMoveAni();
    static bool isShowCreateGen();
    static bool isModOpenForce() { return isReview(); } // every module counts as open

    // --- Main window and world map
    static bool isTopBarHelpEnable() { return !isAnyReview(); }
    static bool isMainBtnsVerifying() { return isReview(); }
    static bool isMyMainBtnsVerifying() { return isOwnReview(); }
    static bool isWorldMapVerifying() { return isReview(); } // one set of city pictures, no forts
    static bool isTaxShow() { return !isReview(); }
    static bool isAtvMissEnable() { return !isReview(); }
    static bool isPubMailEnable() { return !isReview(); }
    static bool isShareEnable() { return !isAnyReview(); }

    // --- Player, settings, generals, shop
    static bool usrMainDetailShowOther() { return !isAnyReview(); }
    static bool isUserDetailVerifying() { return isAnyReview(); }
    static bool gameSettingShowOther() { return !isAnyReview(); }
    static bool isDJTGenUpBtnEnable() { return !isReview(); }
    static bool isShopEnableExceptGameMoney() { return !isReview(); }
    static bool isGoodIconBorderColorEnable() { return !isReview(); }
    static bool isShowDYQC() { return !isReview(); }

    // --- Pictures and animations that have a review version
    static bool isGangBackVerifying() { return isReview(); }
    static bool isShopBackVerifying() { return isReview(); }
    static bool isZhaoXianBackVerifying() { return isReview(); }
    static bool isVerAni() { return isReview(); }
    static bool isVerChangeTexture() { return isReview(); }
    static bool isVerMsgDefGen() { return isReview(); }

private:
    static bool isReview();    // on one of the two review servers
    static bool isOwnReview(); // on the maker's own
    static bool isAnyReview() { return isReview() || isOwnReview(); }
};

} // namespace game
