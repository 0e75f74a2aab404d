// The way into a level and out of it, for the screen that shows it.
//
// The caller's record ("other") names the level by "url". It may bring four tables of rules for the fight, and the
// settings of the wushuang, which go into the hero's record. All else in it is for the level's runner: GameCopyBase.h.
#pragma once

#include "runtime/common.h"

namespace game::world {

struct MainWorldFun
{
    // What the callback hears. A level may also quit with a word of its own.
    static constexpr auto HIDEBAR = "hideBar", ENTER = "enter", WIN = "wid", FALED = "faled", QUIT = "quit",
                          VERSIONUP = "versionup", // the level is not for this version of the client
        LOADERROR = "loadError";                   // its file, its map or its hero cannot be loaded

    using Callback = rt::Handler<void(const std::string& state)>;
    static void EnterGameLevel(const rt::Value& master, const std::string& url, const Callback& callback,
                               const rt::Value& other); // nothing happens while one runs

    // It is taken down a moment later, so that it may be asked for from within its events. Without a level nobody is
    // called.
    static void ExitGameLevel(const rt::Handler<void()>& callBack = {});

    static rt::Value GetMasterData(); // a new record each time; throws outside of a level
    static rt::Ref<rt::Object> GetNowAsGameLevel();
    static rt::Value getFightResult(); // null without a level
    static void InitBaseClase();

    static inline rt::Value keepResource; // what the level asked to keep when it quit
};

} // namespace game::world
