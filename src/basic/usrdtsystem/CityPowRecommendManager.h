// What the server recommends for an attack on each city of the player's own world. All is 0 for his own cities,
// and until the answer to the login's request has come.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class CityPowRecommendManager final : public UDtBase
{
public:
    static CityPowRecommendManager& instance() { return rt::singleton<CityPowRecommendManager>(); }

    void setup(const rt::Value& allCityPows) { all_ = allCityPows; } // by city key: {pow, hp, winners}

    int cityPowRecommend(const rt::Key& cityKey) const { return rt::toInt(all_[cityKey]["pow"]); }
    int cityHpRecommend(const rt::Key& cityKey) const { return rt::toInt(all_[cityKey]["hp"]); }
    int cityFightSucPlayerNum(const rt::Key& cityKey) const { return rt::toInt(all_[cityKey]["winners"]); }

protected:
    void disposeFun() override
    {
        all_ = {};
        UDtBase::disposeFun();
    }

private:
    friend CityPowRecommendManager& rt::singleton<CityPowRecommendManager>();
    CityPowRecommendManager() = default;

    rt::Value all_;
};

} // namespace game
