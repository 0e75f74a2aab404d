// Which generals a list shows, and in what order.
//
//     UGenList::instance().getGenVecMatchTerm(
//         NAME, GenSltTerm::getMultiTerm(GenSltTerm::getPveUsrKingdom(),
//         GenSltTerm::getSortTerm(GenSltTerm::SORT_TYPE_POWER)));
//
// Of terms that are merged the later one overrides each field that it sets, so of two extra tests only the last counts.
// Without an area or an owner a term covers all of them. Assistants are never listed.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

struct GenSltTerm
{
    enum SortType // the highest first
    {
        SORT_TYPE_NONE = -1,
        SORT_TYPE_NORMAL,
        SORT_TYPE_CITY = SORT_TYPE_NORMAL, // the city with the most of them
        SORT_TYPE_POWER,
        SORT_TYPE_TOP_POWER, // the limits of their attributes
        SORT_TYPE_XDL,       // stamina
        SORT_TYPE_NAME,      // rising
        SORT_TYPE_QUALITY,
        SORT_TYPE_LAST_CHG_TIME
    };
    using Keys = std::vector<rt::Key>;
    using Generals = std::vector<rt::Ref<General>>;
    using Test = std::function<bool(const rt::Key& area, const std::string& masterId, const rt::Key& genKey,
                                    const rt::Value& genObj)>;

    // --- Conditions. None, "" and -1 leave one open.
    rt::Key area = {};
    std::string masterId = {};
    rt::Key cityKey = {};
    std::optional<Keys> cityKeyObj = {}, genIdObj = {}, genKeyObj = {};
    std::optional<Keys> inLegalGenKeyObj = {}; // all but these
    int sex = -1, roleType = -1;
    int minQlt = -1, maxQlt = -1, minPeriodIndex = -1, maxPeriodIndex = -1;
    int isStar = -1;            // his king sign
    int isTongxing = -1;        // any other value: he is not marked "isPvpTongXing"
    int genStarOpen = -1;       // 1: his star is lit; 0: it is not
    int isClearFM = -1;         // 1: its skill can still be cleared; 0: it has been
    int genStarLv = -1;         // at least
    int checkHidingCityGen = 0; // 1: also those in the hidden city of activities
    Test extSltCallFun = {};
    int sortType = SORT_TYPE_NONE;

    // --- Terms of one condition
    static GenSltTerm getTermAreaKingdom(const rt::Key& inArea = {}, const std::string& inMasterId = {})
    {
        return {.area = inArea, .masterId = inMasterId};
    }
    static GenSltTerm getPveUsrKingdom(); // the player's, in his own world
    static GenSltTerm getPvpUsrKingdom(); // and in the shared one
    static GenSltTerm getCityTerm(const rt::Key& inCityKey = {}) { return {.cityKey = inCityKey}; }
    static GenSltTerm getCityKeyListTerm(Keys cityKeyArr) { return {.cityKeyObj = std::move(cityKeyArr)}; }
    static GenSltTerm getGenIdListTerm(Keys inGenIdArr) { return {.genIdObj = std::move(inGenIdArr)}; }
    static GenSltTerm getGenKeyListTerm(Keys inGenKeyArr) { return {.genKeyObj = std::move(inGenKeyArr)}; }
    static GenSltTerm setInLegalKey(const rt::Key& inGenKey) { return {.inLegalGenKeyObj = Keys{inGenKey}}; }
    static GenSltTerm getSexTerm(int inSex = -1) { return {.sex = inSex}; }
    static GenSltTerm getRoleTypeTerm(int inRoleType = -1) { return {.roleType = inRoleType}; }
    static GenSltTerm getQltLmtArea(int minQlt = -1, int maxQlt = -1) { return {.minQlt = minQlt, .maxQlt = maxQlt}; }
    static GenSltTerm setPeriodLmt(int inMinPdIndex = -1, int inMaxPdIndex = -1)
    {
        return {.minPeriodIndex = inMinPdIndex, .maxPeriodIndex = inMaxPdIndex};
    }
    static GenSltTerm setGradeLmt(int /*inMinGrade*/ = -1, int /*inMaxGrade*/ = -1) { return {}; } // admits everybody
    static GenSltTerm setLvLmt(int /*inMinLv*/ = -1, int /*inMaxLv*/ = -1) { return {}; }          // and so does this
    static GenSltTerm getIsGenStar(int isStar = -1) { return {.isStar = isStar}; }
    static GenSltTerm getIsGenTongxing(int isTongxing = -1) { return {.isTongxing = isTongxing}; }
    static GenSltTerm getIsGenStarOpen(int genStarOpen = -1) { return {.genStarOpen = genStarOpen}; }
    static GenSltTerm getIsGenClearFM(int isClearFM = -1) { return {.isClearFM = isClearFM}; }
    static GenSltTerm getIsGenStarLv(int genStarLv = -1) { return {.genStarLv = genStarLv}; }
    static GenSltTerm getCheckHidingCityGen(bool includeHidingCityGen = true)
    {
        return {.checkHidingCityGen = includeHidingCityGen};
    }
    static GenSltTerm getExtSltCallFun(Test extSltCallFun = {}) { return {.extSltCallFun = std::move(extSltCallFun)}; }
    static GenSltTerm getSortTerm(int sortType = SORT_TYPE_NONE) { return {.sortType = sortType}; }

    template <class... Terms>
    static GenSltTerm getMultiTerm(GenSltTerm first, const Terms&... others)
    {
        (first.add(others), ...);
        return first;
    }

    bool isGenObjMatchSltTerm(const rt::Key& inGenKey, const rt::Value& genObj, const rt::Key& inAreaKey,
                              const std::string& inMasterId) const;

    // --- Sorting, in place. One whose key cannot be worked out keeps his position.
    static Generals& getSortedGenVec(Generals& genVec, int sortType = SORT_TYPE_NONE);
    static void setSortSuperCitys(const rt::Key& city0); // it comes first, until the next call
    static void clearSortPms() { setSortSuperCitys({}); }
    static double idWeight(const rt::Key& genId); // by which equals are ordered; NaN for an id that is too short

private:
    void add(const GenSltTerm& other);
    bool isWhereAsked(const rt::Key& genKey, const rt::Value& genObj, const rt::Key& inArea) const;
    bool isAsAsked(const rt::Value& genObj) const;
    bool hasStarAsAsked(const rt::Value& star) const;
};

} // namespace game
