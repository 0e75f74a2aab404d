// The packages of rewards and costs by id: trees, as RewardPackage.h reads them.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINStore.h"

namespace game {

class BINconsumeCon : public BINStore<BINconsumeCon>
{
public:
    static constexpr BinType fields = BinType::RanObject;

    static rt::Value getKeyByNode(const rt::Key& id) { return store().getKey_Single(id); }
};

} // namespace game
