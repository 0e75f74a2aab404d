// Requests of activities and draws.
#pragma once

#include "runtime/value/Value.h"

namespace game {

struct DoAtvAction
{
    // The record is the activity's own matter; the mission is the one through which it runs.
    static void dispatchCommand(const rt::Key& name, const rt::Value& data, const rt::Key& missId = {},
                                const rt::Value& price = {});
};

struct DoChoujiangAction // the board game
{
    enum DoType
    {
        GETDATA,
        STEPCMD, // {costType, directStep}
        RWDCMD,
        REFRESHDATA
    };
    static void dispatchCommand(int doType, const rt::Value& inParamObj = rt::record()); // writes the type into it
};

struct DoStateModZLYanShiAction // the screen that demonstrates a window with states
{
    enum Type
    {
        TYPE_START,
        TYPE_SRV_CMD_TIME_OUT_TEST,
        TYPE_GO_TO_1,
        TYPE_GO_BACK_TO_0,
        TYPE_GO_TO_2
    };

    static void doModStart() { send(TYPE_START); }
    static void doSrvCmdTimeOutTest() { send(TYPE_SRV_CMD_TIME_OUT_TEST); }
    static void goto1() { send(TYPE_GO_TO_1); }
    static void goBackTo0() { send(TYPE_GO_BACK_TO_0); }
    static void goto2() { send(TYPE_GO_TO_2); }

private:
    static void send(Type type);
};

} // namespace game
