// What stores, senders of commands, takers of pushes, widgets and the session need of the screens and managers that
// stand above them. Each owner enters itself at the start (sections/Screens.h). Screens call each other directly.
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Value.h"

namespace game {

struct GameShell
{
    template <class... Args>
    using Call = rt::Handler<void(Args...)>;

    // --- The screens
    static inline rt::Handler<rt::Key()> curSectionName; // none while there is no screen
    static inline rt::Handler<bool()> isWaitingListExist;

    // --- The main screen: bars and messages. The key is that of the requester.
    static inline rt::Handler<bool()> createWindowShowed; // it is past the making of the king general
    static inline Call<> refreshBottomOnce;
    static inline Call<const std::string&, const rt::Key&> addFlyMsg, addNotice;
    static inline Call<const std::string&, const rt::Key&, const Call<>& /*closed, in whatever way*/> addMsg;
    static inline Call<const std::string&, const rt::Key&, const rt::Key& /*id of who says it, or none*/> showMsg;
    struct Choice // a button of a box
    {
        rt::Key tag = {}; // and the key of its text; none: the usual one for confirming
        Call<> chosen = {};
    };
    static inline Call<const std::string&, const rt::Key&, const Choice&> showConfirmMsg; // or cancel
    static inline Call<const std::string&, const rt::Key&, const Choice& /*green*/, const Choice& /*red*/>
        showChoiceMsg;
    struct MiniMsg // a small box in which a general speaks
    {
        std::string text;
        rt::Key genId;
        rt::Key area = {}, genKey = {}, cityKey = {}; // of one who is the player's: it stands at his city
    };
    static inline Call<const MiniMsg&> showMiniMsg;
    enum RwdMode
    {
        FROM_MIDDLE,
        FROM_CITY // that each reward names as its cityId
    };
    static inline Call<const rt::Value& /*rewards*/, int /*mode*/> playSmallRwd;

    // --- The screens, by name
    static inline Call<const rt::Key& /*screen*/, const rt::Value&, const rt::Key& /*requester*/> showSection;
    static inline Call<const rt::Key&> backToCustSection;
    static inline Call<> backToGameMainWindow;
    static inline rt::Handler<bool(const rt::Key&)> hasAniKey;

    // --- Widgets: parameters of "RewardListBox"
    static inline rt::Handler<rt::Value(const rt::Key& genKey)> createParamForGeneral;
    static inline rt::Handler<rt::Value(const rt::Key& film, const std::string& text)> createParamForLevelUp;
    static inline rt::Handler<rt::Value(const rt::Key& type, const rt::Value& extra)> createParamForUpGrade;

    // --- The forge
    static inline Call<const rt::Value& /*{type, id, num}*/, const rt::Key&> showObjDetail; // opens "PropMiniDetail"

    // --- The detail of a general
    static inline rt::Handler<rt::Value(const rt::Value& results, int listType)> createGenMsgListParam;
    static inline rt::Handler<int(const rt::Key& propId)> getWineTl; // the action points that one cup takes

    // --- Fights
    struct Fight
    {
        rt::Key area, city, id;
        int team = 0; // the player's
    };
    static inline rt::Handler<Fight()> currentFight;
    static inline rt::Handler<bool()> isFightShown;
    static inline Call<const rt::Value& /*action*/> addBackMapDo; // for the map, when the fight is over
    static inline Call<const rt::Function& /*work*/> whenFightIsLeft;

    // --- The world map
    static inline Call<const rt::Value& /*record*/, const rt::Key& /*cityKey*/, const rt::Key& /*area*/> cheakFight;
    static inline Call<> updateCitySpr;
    static inline Call<const rt::Key& /*cityKey*/> setCameraMainCity;
    static inline Call<> clearHorseRuns;
    static inline rt::Handler<bool()> isNormalFightExist;

    // --- Activities: the runner of missions
    static inline Call<const rt::Key& /*missId*/> runUsrMission;

    // --- The profile: chat
    static inline Call<const rt::Value&> setUpWorldMsg;

    // --- The arena, and its ennoblement war
    static inline Call<> netForRanAllList, setupFengHou, setupFengHouShiQi, disposeFengHou;
    static inline Call<const rt::Value&> refreshEnterList, refreshUserInfo, parseFengHouShiQi, refreshSelctToAttackList,
        refreshFengHouJF, startToFight;

    // --- Production: the draw of ingots
    static inline Call<> ybcjInit, ybcjLockRefresh;
    static inline Call<const rt::Value&> ybcjRewardRefresh;

    // --- Growth: transformations
    static inline Call<const rt::Value&, const rt::Key& /*update type*/> refreshTransformation;

    // --- Trade: reminders of the auction's lots
    static inline Call<> judgePush;

    // --- Channels: reminders on the device, and analytics
    static inline Call<int /*seconds from now*/, const std::string&> AddPushMessage;
    static inline Call<> talkingDataUpdate;
};

} // namespace game
