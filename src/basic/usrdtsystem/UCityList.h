// The cities of every area: one shared view of each, questions over all of them, and whom the player should attack
// next. Its subscribers hear of every change of a city, when the view shows it already.
#pragma once

#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/city/CitySltTerm.h"

namespace game {

class UCityList final : public UDtBase
{
public:
    static constexpr auto NAME = "UCityList";
    static UCityList& instance() { return rt::singleton<UCityList>(); }

    // --- Views. None without a record, and while the store does not run. Asking opens no area.
    rt::Ref<City> getCity(const rt::Key& area, const rt::Key& cityKey, bool createIfNull = true);
    std::vector<rt::Ref<City>> getCityVecMatchTerm(const CitySltTerm& term);
    static rt::Value getCityObj(const rt::Key& area, const rt::Key& cityKey); // null when there is none
    static bool isCityObjLegal(const rt::Value& cityObj);

    // --- Questions
    int getCityNum(const rt::Key& area, const std::string& masterId = {}) const; // of one owner, or of all
    int getUsrCityNum(const rt::Key& area = {}) const; // in his own world unless another is named
    std::string getCityName(const rt::Key& area, const rt::Key& cityKey);
    rt::Key getMainCityKey(const rt::Key& area, const std::string& masterId) const;
    rt::Key getCityKeyFromCityId(const rt::Key& cityId);
    rt::Key getPvpCityKeyFromCityId(const rt::Key& cityId);
    bool getAgricSecGenKey(const rt::Key& area, const rt::Key& cityKey,
                           const rt::Key& genKey); // he is either secretary

    // --- The way into the shared world
    bool hasPvpKongCity() const; // an ordinary city is free
    bool pvpCanFightIn() const;  // he is outside, and so few are free that he has to fight for one

    // --- The next target in his own world
    rt::Key getAttackCityId() const; // the key of the one that he has chosen
    std::int64_t getAttackCityTs() const;
    rt::Key getSureAttackCityId();                  // the first of the campaign that he can reach
    static bool getCanFightState(const City& city); // one of its neighbours is his

    // --- How many generals of its owner a city holds: counted for a whole area, and kept until somebody moves
    int getCacheAreaCityGenNum(const rt::Key& areaKey, const rt::Key& cityKey);
    void dispatchAreaCityGenRefresh(const rt::Key& areaKey);

protected:
    void initEvtFun() override;
    void disposeFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;
    void dispatchDtChangedEvt(const DataChange& change) override;

private:
    friend UCityList& rt::singleton<UCityList>();
    UCityList() = default;

    using Counts = std::unordered_map<rt::Key, int>;
    struct Area
    {
        std::unordered_map<rt::Key, rt::Ref<City>> views;
        std::unordered_map<rt::Key, rt::Key> keysById;
        std::optional<Counts> generals; // none while they have to be counted
    };
    rt::Key keyInArea(const rt::Key& area, const rt::Key& cityId);
    static Counts countGenerals(const rt::Key& areaKey);
    void onOtherPvpArea(const rt::Key& notice, const rt::Value& keys);
    void forget(const rt::Key& areaKey);

    std::unordered_map<rt::Key, Area> areas_;
};

} // namespace game
