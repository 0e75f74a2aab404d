// What start, login and logout need of the screens and the channel, which stand above the application.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct ApplicationShell : AnyShell
{
    // --- Messages. Texts of the first two are given by their keys.
    static inline Call<const rt::Key&> tell;
    static inline Call<const rt::Key& /*text*/, const Call<>& /*confirmed*/> ask; // cancel, or confirm
    static inline Call<const std::string&> addFlyMsg;

    // --- The progress bar
    static inline rt::Handler<bool()> isProgressShown;
    static inline Call<double /*percent*/, const std::string& /*text*/, int /*frames*/> showProgress;
    static inline Call<const std::string&> refreshProgressMsg;
    static inline Call<const Call<>& /*hidden*/> hideProgress; // runs full and fades; calls only if it was shown

    // --- The main window
    static inline Call<> resetGlobalTouchMovie; // shows where the player taps
    static inline Call<const rt::Value& /*map actions*/, bool /*enters the game*/> resetMainWindow;
    static inline Call<> clearMainWindow;
    static inline Call<> showEnterGameMove;

    static inline Call<> clearModuleChecks; // which modules have all their resources

    // --- The channel
    enum RoleNews
    {
        CREATED,
        ENTERED,
        CHANGED,
        EXITS
    };
    static inline Call<> logInByChannel, startTongji;
    static inline Call<RoleNews> setRoleData;
    static inline rt::Handler<bool()> exitByChannel; // true: it ends the program, or asks the player
};

} // namespace game
