// Asks again for what a player may have missed while his connection was lost.
#pragma once

namespace game {

struct NetReconnect
{
    static void doNetReconnectAction();
};

} // namespace game
