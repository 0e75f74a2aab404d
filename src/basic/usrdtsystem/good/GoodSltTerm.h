// Which goods a shop shows, and in what order. A good is shown in its days and to a player who is far enough for it;
// the shop says who is asking before each search. Of terms that are merged the later one overrides what it sets.
#pragma once

#include "basic/usrdtsystem/good/Good.h"
#include "basic/usrdtsystem/prop/PropSltTerm.h"

namespace game {

class GoodSltTerm
{
public:
    // --- Who is asking
    static inline int curUsrVipLv = 0, curUsrCityNum = 0, curGameRunDayIndex = 0;
    static inline std::array<int, 5> prizeTypeShopOpen{1, 1, 1, 1, 1}; // by currency; counts where no shop is named

    enum SortType
    {
        SORT_TYPE_NONE = -1,
        SORT_TYPE_NORMAL, // the higher "pow" first
        SORT_TYPE_PRICE   // by currency, then the cheaper first
    };

    static GoodSltTerm getShopType(int shopType);
    static GoodSltTerm getPreShowDays(int days); // also what will be sold within so many
    static GoodSltTerm getPropsSltTerm(int mainType, int extType = -1, const rt::Value& equTypes = {}); // items only
    static GoodSltTerm getSortTerm(int sortType);
    template <class... Terms>
    static GoodSltTerm getMultiTerm(GoodSltTerm first, const Terms&... others)
    {
        (first.add(others), ...);
        return first;
    }

    bool isGoodObjMatchSltTerm(const rt::Key& goodId, const rt::Value& row) const;
    static std::vector<rt::Ref<Good>>& getSortedGoodVec(std::vector<rt::Ref<Good>>& goods,
                                                        int sortType = SORT_TYPE_NORMAL);

    int sortType = SORT_TYPE_NORMAL;

private:
    void add(const GoodSltTerm& other);

    int shopType_ = -1, preShowDays_ = 0;
    std::optional<PropSltTerm> items_;
};

} // namespace game
