/*
 * Binds the reminder shell's judgePush to the one instance of the auction window.
 */
#include "basic/shells/ReminderShell.h"
#include "sections/Screens.h"
#include "sections/auctionatv/AuctionAtv.h"

namespace game {

void fillAuctionSeams() { ReminderShell::judgePush = rt::handler(&AuctionAtv::instance(), &AuctionAtv::judgePush); }

} // namespace game
