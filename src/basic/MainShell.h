// What the main screen and the boxes on the map ask of other features. Each owner enters itself in its Seams.cpp; where
// nobody has, there is nothing to show. Main buttons are not entered here, but with MainBtn::add.
#pragma once

#include "runtime/display/Sprite.h"

namespace game {

struct MainShell
{
    template <class... Args>
    using Call = rt::Handler<void(Args...)>;

    // --- The main screen itself
    static inline rt::Handler<bool()>
        isEntering; // the steps after a login are not over, or the gates are still opening

    // --- The world map
    static inline Call<const rt::Value& /*deferred actions*/> backCurrentArea;
    static inline Call<bool> setTopDeiTianXiaVisible;
    static inline rt::Handler<bool()> isCityMiniDetailShowing;
    static inline rt::Handler<std::string()> getChapterShowStr; // "" when all chapters are complete
    // Of SLGDraw and SlgCamera. Places are on the stage.
    static inline Call<const rt::Key& /*city*/, const Call<>& /*arrived*/> cameraMoveToCity;
    static inline rt::Handler<std::optional<rt::Point>(const rt::Key&)> getCitySprXY;
    static inline Call<const rt::Key&> showChoseCityWithName, showOneCityName, hideOneCityName;
    static inline Call<> clearChoseCityPar;
    static inline Call<const rt::Key& /*from*/, const rt::Key& /*to*/, const Call<>& /*arrived*/> showHorseEffect;
    static inline rt::Handler<std::optional<rt::Point>()> getCameraHorseV3d;
    static inline Call<double> refreshScaleCamera;
    static inline Call<> autoMoveCamera;

    // --- The roster
    static inline rt::Handler<rt::Value(const rt::Key& area)> createNormalAreaGens;
    static inline rt::Handler<bool()> isRunningMainDJT;

    // --- Growth
    static inline Call<> createDefaultMaster;

    // --- The profile: missions, mail and chat
    struct MissTip
    {
        std::string tip = {}; // "": there is none
        rt::Key id = {};
        bool prize = false;
    };
    static inline rt::Handler<MissTip()> getTipObj, getScMissTip;
    static inline Call<> doOutObj; // of the tip that was asked for last
    static inline Call<const rt::Key& /*missId*/, int /*state*/> setUsrCookieRwdid;
    static inline rt::Handler<bool()> isMailBtnRedPoint;
    static inline rt::Handler<std::optional<std::string>()> getFirstUnreadMailTitle;
    static inline Call<const rt::Key& /*mailId*/> setLitterMailPrize;
    struct ChatStrip
    {
        rt::Ref<rt::Sprite> view = {}; // the bottom bar disposes it at the logout
        double backHeight = 0;
        Call<> refresh = {};
        rt::Handler<rt::Value()> curChatMsgModel = {}; // {channel, uid, type}
    };
    static inline rt::Handler<ChatStrip()> getChatRoomMiniView;

    // --- Production
    static inline rt::Handler<bool()> cfAniShowRed2Fun,
        cfAniShowRed3Fun; // a young realm's furnace is idle, and its brewery
    static inline rt::Handler<bool()> canDrugOrWine;

    // --- Recharge
    static inline rt::Handler<bool()> hasVipRwd;
    enum LoginGift
    {
        GIFT_TOMORROW,
        GIFT_TODAY,
        NO_GIFT
    };
    static inline rt::Handler<int()> getLoginGiftState, getLoginGiftTimeLeft; // in seconds
};

} // namespace game
