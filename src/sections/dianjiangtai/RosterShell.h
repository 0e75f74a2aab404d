// What the roster asks of the families of screens that it leads to. Each enters itself in its Seams.cpp; where nobody
// has, the tap does nothing.
#pragma once

#include "basic/usrdtsystem/general/GenSltTerm.h"
#include "runtime/value/Handler.h"

namespace game {

struct RosterShell
{
    using Generals = GenSltTerm::Generals;

    // --- The detail of a general: parameters of its screens
    static inline rt::Handler<rt::Value(const rt::Ref<General>&general, const Generals&pages)>
        createGenMainDetailWindow2Param, createGeneralDetailNewBoxParam, createGenDetailParam,
        createGeneralXiuZhengBoxParam;

    // --- And its GenCommands
    static inline rt::Handler<void(const Generals&)> completeTasks; // taskReqCommands of the type 2
    static inline rt::Handler<void(const Generals&, int taskIndex)> multyTaskStart;

    // --- The world map, and its MoveTo
    static inline rt::Handler<void(const rt::Key& cityKey)> forceToCity;
    static inline rt::Handler<bool(const Generals&)> cheak;
    static inline rt::Handler<void(const Generals&)> move;
    static inline rt::Handler<bool(const Generals&, const rt::Key& cityKey)> checkMove;
    static inline rt::Handler<void(const Generals&, const rt::Key& cityKey)> moveGenArrToCity;
};

// Offers him a rest if he has fewer action points than that and may still rest today.
void showGenXZWindow(const rt::Ref<General>& general, int tlLmt);

} // namespace game
