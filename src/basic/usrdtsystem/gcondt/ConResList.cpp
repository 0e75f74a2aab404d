#include "basic/usrdtsystem/gcondt/ConResList.h"

#include "utils/configure/Configures.h"

namespace game {

void ConResList::forceResetBINCon()
{
    makeKept();
    Configures::dltConfigure(about.kept.configuration, about.name);
}

} // namespace game
