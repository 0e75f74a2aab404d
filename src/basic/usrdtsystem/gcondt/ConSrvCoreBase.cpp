#include "basic/usrdtsystem/gcondt/ConSrvCoreBase.h"

namespace game {

rt::Value ConSrvCoreBase::getSrvCoreCfg() const
{
    if (!present_.isRecord())
        present_ = ConPart{"srvdiff"}().orElse(rt::record({{"ver", 1},
                                                           {"genTopLv", 19},
                                                           {"cityTopLv", 9},
                                                           {"vipTopLv", 19},
                                                           {"sellTotalScale", 0.6},
                                                           {"finished", 1}}));
    return present_;
}

void ConSrvCoreBase::onConfigRefresh(const rt::Key&, const rt::Value&) { present_ = {}; }

void ConSrvCoreBase::disposeFun()
{
    present_ = {};
    ConTable::disposeFun();
}

} // namespace game
