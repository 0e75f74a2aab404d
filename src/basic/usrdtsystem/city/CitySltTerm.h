// Which cities somebody wants of UCityList, and in which order. What a term leaves open fits every city.
//
//     CitySltTerm::getMultiTerm(CitySltTerm::getPveUsrKingdom(), CitySltTerm::getSortTerm(CitySltTerm::SORT_TYPE_NAME))
#pragma once

#include "runtime/value/Value.h"

namespace game {

class City;

struct CitySltTerm
{
    static constexpr auto NAME = "CitySltTerm";
    enum SortType
    {
        SORT_TYPE_NONE = -1,
        SORT_TYPE_NORMAL, // as they come
        SORT_TYPE_NAME    // the player's seat, then by their owner's generals, then by name
    };

    static CitySltTerm getTermAreaKingdom(const rt::Key& inArea = {}, const std::string& inMasterId = {})
    {
        return {.area = inArea, .masterId = inMasterId};
    }
    static CitySltTerm getPveUsrKingdom();
    static CitySltTerm getPvpUsrKingdom();
    static CitySltTerm getGenKeyListTerm(std::vector<rt::Key> cityKeys) { return {.cityKeyObj = std::move(cityKeys)}; }
    static CitySltTerm getSortTerm(int sortType = SORT_TYPE_NORMAL) { return {.sortType = sortType}; }

    // A later term overrides an earlier one field by field. Having no order counts as one, so the sorting goes last.
    template <std::same_as<CitySltTerm>... More>
    static CitySltTerm getMultiTerm(const More&... terms)
    {
        CitySltTerm all;
        (all.add(terms), ...);
        return all;
    }

    bool isCityObjMatchSltTerm(const rt::Key& cKey, const rt::Value& cityObj, const rt::Key& inAreaKey) const;
    static void getSortedCityVec(std::vector<rt::Ref<City>>& cityVec, int sortType);
    void add(const CitySltTerm& later);

    rt::Key area = {};
    std::string masterId = {};
    rt::Key cityId = {}, cityKey = {};
    std::optional<std::vector<rt::Key>> cityKeyObj = {};
    int sortType = SORT_TYPE_NONE;
};

} // namespace game
