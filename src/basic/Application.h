// The client as a whole: where its player is, and his ways out.
//
// StartUp brings it to the "Login" screen, LoginProgress from there into the game.
#pragma once

#include "runtime/value/Value.h"

namespace game {

class Application
{
public:
    static constexpr auto NAME = "Application";
    static const rt::Key LOG_OUT; // notice, before anything of the player's is gone

    enum MapType
    {
        SMALLMAPTEXTURE,
        BIGMAPTEXTURE // the device has room for the map's effects
    };
    static inline MapType mapType = SMALLMAPTEXTURE;

    // --- In the game
    static bool isLogin();  // the main window has been shown to a logged-in player
    static void setReady(); // his data are there for the first time in this run
    static bool showMap(const rt::Value& mapActArr = rt::array(), bool enterGame = false); // false before that
    static void showEnterGameMove(); // the animation, or only its sound
    static void backToGameMainWindow();
    static void talkingDataUpdate(bool isYJ = true); // tells analytics of his standing, and the channel if isYJ

    // --- Out of it
    static void logout(); // to the "Login" screen
    static void exit();
    static void forceSetGameLanguage(const std::string& language); // and exit: it counts from the next start on
    static void forceClearStoreDir(); // all that is stored but accounts; the program has to end then

    // --- The build
    static bool checkVerValid(std::string_view ver); // the client is not older than that
    static void refreshPackInfo();                   // takes over what the server has to say about this channel
};

} // namespace game
