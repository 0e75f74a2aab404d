#include "basic/usrdtsystem/gcondt/ConGenBase.h"

#include "basic/LocalResPath.h"

namespace game {

std::string ConGenBase::getGenIconUrl(const rt::Key& genId, const rt::Value& custCfg) const
{
    return LocalResPath::getGenIconPath(getGenIconId(genId, custCfg));
}

} // namespace game
