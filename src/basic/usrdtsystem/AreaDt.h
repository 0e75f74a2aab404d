// Reads by path from any area that is in memory. Unlike UserData it never opens one.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"
#include "utils/user/UserData.h"

namespace game {

class AreaDt final : public UDtBase
{
public:
    static AreaDt& instance() { return rt::singleton<AreaDt>(); }

    // Null when there is none.
    rt::Value getAreaRootObj(const rt::Key& areaKey, const rt::Key& rootKey) const
    {
        const rt::Value root = UserData::allData()[areaKey][rootKey];
        return root.truthy() ? root : nullptr;
    }
    template <std::convertible_to<rt::Key>... Keys>
    rt::Value getKeysVal(const rt::Key& areaKey, const rt::Key& rootKey, const Keys&... path) const
    {
        return getObjectPathData(getAreaRootObj(areaKey, rootKey), path...);
    }

private:
    friend AreaDt& rt::singleton<AreaDt>();
    AreaDt() = default;
};

} // namespace game
