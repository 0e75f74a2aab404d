/*
 * Fills the store of resource versions outside the allowance and turns a stored row back into the
 * list that masterEntry reads.
 */
#include "basic/usrdtsystem/BINOBJ/BINresList.h"

namespace game {

void BINresList::init(const rt::Value& source, std::string_view cacheName)
{
    // Given no records, this only marks the store as running and empties it; the next call fills
    // it.
    BINStore::init({}, {});
    store().setBasicObj(source["resources"], rt::toInt(source["ver"]),
                        {.name = cacheName, .layout = 1, .hasKept = false}, false);
}

std::optional<MasterEntry> BINresList::resources(std::string_view crc)
{
    const rt::Key key = rt::Key::find(crc);
    if (!key || !isNode(key)) return {};
    static const std::array<rt::Key, std::size(fields)> names{"0", "1", "2", "3", "4", "5", "6"};
    const rt::Value list = rt::array();
    for (const rt::Key& name : names)
        list.push(store().getKey(key, name));
    return masterEntry(list);
}

} // namespace game
