// Which items a list shows, and in what order.
//
//     UPropList::instance().getPropVecMatchTerm(
//         NAME, PropSltTerm::getMultiTerm(PropSltTerm::getMainAndExtType(1), PropSltTerm::getQltLmtArea(2, 4)));
//
// Of several main types an item must have one; all other conditions must all hold.
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"

namespace game {

class PropSltTerm
{
public:
    enum SortType
    {
        SORT_TYPE_NORMAL, // by main type, then the best quality first
        SORT_TYPE_LEAST_VALUABLE,
        SORT_TYPE_MOST_VALUABLE
    };
    using Test = std::function<bool(const rt::Key& propKey, const rt::Value& propObj)>;

    // --- Terms. -1 is any.
    static PropSltTerm getMainAndExtType(int mainType, int extType = -1);
    static PropSltTerm getEquTypeList(const rt::Value& equTypes);
    static PropSltTerm getQltLmtArea(int minQlt = -1, int maxQlt = -1);
    static PropSltTerm getPropIdsTerm(const rt::Value& propIds);
    static PropSltTerm getGYProp(bool hasMark);
    static PropSltTerm getVisibleType(); // what the bag shows
    static PropSltTerm getExtSltCallFun(Test test);
    static PropSltTerm getSortTerm(int sortType);

    template <class... Terms>
    static PropSltTerm getMultiTerm(PropSltTerm first, const Terms&... others)
    {
        (first.add(others), ...);
        return first;
    }

    bool isPropObjMatchSltTerm(const rt::Key& propKey, const rt::Value& propObj) const;
    static std::vector<rt::Ref<Prop>>& getSortedPropVec(std::vector<rt::Ref<Prop>>& props,
                                                        int sortType = SORT_TYPE_NORMAL);

    int sortType = SORT_TYPE_NORMAL;

private:
    struct Kind
    {
        int mainType, extType;
    };
    using Condition = std::function<bool(const rt::Key& propKey, const rt::Value& propObj, const rt::Value& row)>;
    static PropSltTerm of(Condition condition);
    void add(const PropSltTerm& other);

    std::vector<Kind> kinds_;
    std::vector<Condition> conditions_;
};

} // namespace game
