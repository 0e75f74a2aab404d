// What never changes about a city of the player's own world: its name, its place on the map, its roads. Rows differ
// much from one kind of city to the next, so each is kept as a tree.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINStore.h"

namespace game {

class BINcityCon : public BINStore<BINcityCon>
{
public:
    static constexpr BinType fields = BinType::RanObject;

    // For reading only; null for an id without a row.
    static rt::Value getObject(const rt::Key& cityId)
    {
        if (!rows().has(cityId) && isNode(cityId)) rows().set(cityId, store().getKey_Single(cityId));
        return rows()[cityId].orElse(nullptr);
    }
    static rt::Value getKeyByNode(const rt::Key& cityId, const rt::Key& field)
    {
        return getObject(cityId)[field].orElse(nullptr);
    }
};

} // namespace game
