/*
 * Turns a mission's icon and package ids into a picture and a list, and checks the form of term
 * keys.
 */
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"

#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "runtime/value/Text.h"

namespace game {

// The picture of a general, or one of the mission's own behind an "@".
std::string ConMissionBase::getMissionGenIconUrl(const rt::Key& missId) const
{
    const auto icon = missions.text(missId, "genIcon");
    if (icon.starts_with('@')) return icon.substr(1);
    return icon.empty() ? icon : conGenBase->getGenIconUrl(icon);
}

rt::Value ConMissionBase::package(const std::string& id) const
{
    // An empty id means no list, so conRwdListBase is not asked for it.
    return id.empty() ? nullptr : conRwdListBase->getRealRwdList(id);
}

bool ConMissionBase::isTerm(std::string_view key, std::string_view kind)
{
    if (!key.starts_with(kind)) return false;
    const int index = rt::plainIndex(key.substr(kind.size()));
    // "start_10" passes and "start_11" does not, since indexes stay below TERM_NUM, which is 11.
    return index >= 0 && index < TERM_NUM;
}

} // namespace game
