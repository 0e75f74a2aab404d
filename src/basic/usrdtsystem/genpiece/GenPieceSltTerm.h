// Which pieces of generals a list shows, and in what order. Of terms that are merged, the later one overrides what it
// sets.
#pragma once

#include "basic/usrdtsystem/genpiece/GenPiece.h"

namespace game {

struct GenPieceSltTerm
{
    enum SortType // the best quality first, and among equals
    {
        SORT_TYPE_NONE = -1,
        SORT_TYPE_NORMAL, // the higher id
        SORT_TYPE_NUM     // the higher count
    };
    using Test = std::function<bool(const rt::Key& genId, int num)>;

    rt::Key genId = {};
    int minQlt = -1, maxQlt = -1;
    int sortType = SORT_TYPE_NORMAL;
    Test extSltCallFun = {};

    static GenPieceSltTerm getQltLmtArea(int minQlt = -1, int maxQlt = -1)
    {
        return {.minQlt = minQlt, .maxQlt = maxQlt};
    }
    static GenPieceSltTerm getExtSltCallFun(Test test = {}) { return {.extSltCallFun = std::move(test)}; }
    static GenPieceSltTerm getSortTerm(int sortType = SORT_TYPE_NORMAL) { return {.sortType = sortType}; }
    template <class... Terms>
    static GenPieceSltTerm getMultiTerm(GenPieceSltTerm first, const Terms&... others)
    {
        (first.add(others), ...);
        return first;
    }

    bool isGenPieceObjMatchSltTerm(const rt::Key& id, int num) const;
    static std::vector<rt::Ref<GenPiece>>& getSortedGenPieceVec(std::vector<rt::Ref<GenPiece>>& pieces,
                                                                int sortType = SORT_TYPE_NORMAL);

private:
    void add(const GenPieceSltTerm& other);
};

} // namespace game
