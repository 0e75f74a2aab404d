#include "basic/usrdtsystem/GGoodList.h"

namespace game {

rt::Ref<Good> GGoodList::getGood(const rt::Key&, const rt::Key& goodId, bool createIfNull)
{
    if (!isGoodObjExist(goodId)) return nullptr;
    return views_.lend(goodId, createIfNull, [&](Good& view) { view.resetGood(goodId); });
}

GGoodList::Goods GGoodList::getGoodVecMatchTerm(const rt::Key& module, const GoodSltTerm& goodTerm)
{
    static const rt::Key notes[] = {"ver", "finished", "nodeExplain"};
    Goods found;
    for (const auto& [id, row] : conGoodBase->getTotalGoodCfg().entries())
        if (!std::ranges::count(notes, id) && goodTerm.isGoodObjMatchSltTerm(id, row))
            found.push_back(getGood(module, id));
    GoodSltTerm::getSortedGoodVec(found, goodTerm.sortType);
    return found;
}

void GGoodList::disposeFun()
{
    views_.clear();
    UDtBase::disposeFun();
}

} // namespace game
