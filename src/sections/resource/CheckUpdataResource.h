// Fetches the files that a module lacks, while the player waits before a window and can do nothing.
//
//     if (!CheckUpdataResource::checkModuleResource("worldMap_pvp", rt::handler(this, &Map::onChecked))) enter();
#pragma once

#include "runtime/value/Handler.h"
#include "runtime/value/Key.h"

namespace game {

class CheckUpdataResource
{
public:
    enum Code
    {
        SUCCESS,
        FAIL
    };
    using CallBack = rt::Handler<void(int code)>;

    // True: wait for the callback. False: go on, it is never called. A second check waits for the first.
    static bool checkModuleResource(const rt::Key& module, const CallBack& callBack = {}, const std::string& tip = {});

    // A module that has passed is not checked again until it is forgotten here.
    static void clearCach();
    static void clearOneCach(const rt::Key& module);
};

} // namespace game
