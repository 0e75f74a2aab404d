#include "basic/GameShell.h"
#include "sections/Screens.h"
#include "sections/auctionatv/AuctionAtv.h"

namespace game {

void fillAuctionSeams() { GameShell::judgePush = rt::handler(&AuctionAtv::instance(), &AuctionAtv::judgePush); }

} // namespace game
