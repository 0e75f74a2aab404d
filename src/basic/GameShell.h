// The screens by their names, and messages to the player. Screens themselves call each other directly.
#pragma once

#include "basic/AnyShell.h"

namespace game {

struct GameShell : AnyShell
{
    // --- Screens
    static inline rt::Handler<rt::Key()> curSectionName; // none while there is no screen
    static inline Call<const rt::Key& /*screen*/, const rt::Value&, const rt::Key& /*requester*/> showSection;
    static inline Call<const rt::Key&> backToCustSection;
    static inline Call<> backToGameMainWindow;
    static inline Call<> refreshBottomOnce; // the bottom bar

    // --- Messages. The key is that of the requester.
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

    static inline Call<> talkingDataUpdate; // tells the analytics how far the player is
};

} // namespace game
