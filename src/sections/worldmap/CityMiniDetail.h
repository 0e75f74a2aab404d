// A ring of buttons and mission heads around one city of the map. It is no screen: the map goes on under it, and a tap
// beside it takes it away. Scripts tap its buttons by what they say.
#pragma once

#include "basic/component/cirIcon/CirIconBase.h"
#include "basic/usrdtsystem/city/City.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class CityMiniDetail final : public rt::Counted
{
public:
    static constexpr auto NAME = "CityMiniDetail";
    static CityMiniDetail& instance() { return rt::singleton<CityMiniDetail>(); }

    static void openDetail(const City& city); // the pop-up

    void init(rt::Sprite& layer) { layer_ = &layer; }
    void show(const rt::Ref<City>& city, const rt::Key& markedMission = {});
    void hideMissTag() const; // of its city
    void update() const;      // it follows its city
    void hide();
    bool showing() const { return bool(city_); }

private:
    friend CityMiniDetail& rt::singleton<CityMiniDetail>();
    CityMiniDetail() = default;

    void addButtons();
    void addMissions(const rt::Key& marked);
    void add(const rt::Ref<CirIconBase>& icon, std::function<void(const City&)> work);
    void arrange() const;

    rt::Weak<rt::Sprite> layer_;
    rt::Ref<City> city_;
    rt::Ref<rt::Sprite> ring_;
    BorrowedGroups icons_;
};

} // namespace game
