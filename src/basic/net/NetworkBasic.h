// The hub of the game's traffic. A command is a number with parameters about one area; nobody waits for its answer.
// What the server has to say comes as pushes: a number and pairs of key and value, which go to the handler of that
// number.
//
//     NetworkBasic::putCommand(UserData::pveKey(), 51, rt::record({{"cityKey", "cC4_5"}}));
#pragma once

#include "basic/net/LogicEditorBase.h"

namespace game {

class NetworkBasic
{
public:
    static constexpr auto NAME = "NetworkBasic";
    static const rt::Key NET_CMD_RECIVED; // notice after each push, whoever took it

    static void init(); // once, before the first command

    // Sent at once, so the parameters may be changed right afterwards. Without an area or a connection it is lost.
    static void putCommand(const rt::Key& area, int command, const rt::Value& par = {});

    static void addEditor(int logic, const rt::Ref<LogicEditorBase>& editor); // in place of an earlier one
    static void respond(bool respond); // false: every push waits until it is true again
};

} // namespace game
