// The icon of a city, with its level.
//
//     const auto icon = keep(CityIcon::borrow());
//     icon->resetCityIcon(city, IconBase::SIZE_TYPE1);
#pragma once

#include "basic/TextureID.h"
#include "basic/component/icon/IconBase.h"
#include "basic/usrdtsystem/city/City.h"

namespace game {

// Shows a city's picture and level on a pooled icon; setCity swaps the city and keeps the current
// size.
class CityIcon final : public PooledDisplay<CityIcon, IconBase>
{
public:
    static constexpr auto NAME = "CityIcon";

    void resetCityIcon(const rt::Ref<City>& city = {}, int sizeType = 0)
    {
        city_ = city;
        resetIconBase(sizeType);
        setIconImg(city ? city->iconUrl() : "");
        // The shown level is one above the stored one, so a city with lv() 0 reads 1. Without a
        // city no level is set here.
        if (city) setLv(city->lv() + 1);
    }
    const rt::Ref<City>& city() const { return city_; }
    void setCity(const rt::Ref<City>& city) { resetCityIcon(city, sizeType()); }

protected:
    std::string getBackSytle() const override { return TextureID::PropBack_Square(); }

private:
    rt::Ref<City> city_;
};

} // namespace game
