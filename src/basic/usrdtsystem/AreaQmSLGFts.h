// The fights on a grid that an area holds. It asks for those of each area that the map shows.
#pragma once

#include "basic/net/command/DoQmSLGFight.h"
#include "basic/usrdtsystem/AreaDt.h"
#include "utils/user/RootKey.h"

namespace game {

class AreaQmSLGFts final : public UDtBase
{
public:
    static constexpr auto NAME = "ASLGFights";
    static AreaQmSLGFts& instance() { return rt::singleton<AreaQmSLGFts>(); }

    // Null when there is none.
    rt::Value getFightObjs(const rt::Key& areaKey) const
    {
        return AreaDt::instance().getAreaRootObj(areaKey, RootKey::ROOT_KEY_QM_SLG_FIGHTS);
    }
    rt::Value getFightObj(const rt::Key& areaKey, const rt::Key& fightId) const
    {
        return getFightObjs(areaKey)[fightId].orElse(nullptr);
    }

    // --- One request an area is open at a time, since its answer may itself look like a reason to ask.
    void requestAreaFtObjs(const rt::Key& areaKey);
    void requestUnlessOpen(const rt::Key& areaKey);
    void onAnswered(const rt::Key& areaKey) { open_.erase(areaKey); }

protected:
    void initEvtFun() override;
    void disposeFun() override;

private:
    friend AreaQmSLGFts& rt::singleton<AreaQmSLGFts>();
    AreaQmSLGFts() = default;

    void onAreaChanged() { requestAreaFtObjs(UserData::getCurAreaKey()); }

    std::unordered_map<rt::Key, std::int64_t> open_; // since when
};

} // namespace game
