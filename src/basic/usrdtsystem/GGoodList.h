// The goods of the shops, with one view for each.
#pragma once

#include "basic/usrdtsystem/base/SharedViews.h"
#include "basic/usrdtsystem/good/GoodSltTerm.h"

namespace game {

class GGoodList final : public UDtBase
{
    using Views = SharedViews<Good>;

public:
    static constexpr auto NAME = "GGoodList";
    static GGoodList& instance() { return rt::singleton<GGoodList>(); }
    using Goods = std::vector<rt::Ref<Good>>;

    // --- Views; none for a good that does not exist. They last as long as they are held.
    rt::Ref<Good> getGood(const rt::Key& module, const rt::Key& goodId, bool createIfNull = true);
    Goods getGoodVecMatchTerm(const rt::Key& module, const GoodSltTerm& goodTerm);
    rt::Ref<Good> getGoodClone(const rt::Key&, const rt::Ref<Good>& inGood) { return Views::use(inGood); }
    Goods getGoodVecClone(const rt::Key&, const Goods& inGoodVec) { return Views::use(inGoodVec); }
    void disposeGood(const rt::Key&, const rt::Ref<Good>& good) { Views::giveBack(good); }
    void disposeGoodVec(const rt::Key&, Goods& goodVec) { Views::giveBack(goodVec); }

    rt::Value getGoodObj(const rt::Key& goodId) const { return conGoodBase->getGoodConfig(goodId); }
    bool isGoodObjExist(const rt::Key& goodId) const { return conGoodBase->isGoodIdLegal(goodId); }

protected:
    void disposeFun() override;

private:
    friend GGoodList& rt::singleton<GGoodList>();
    GGoodList() = default;

    Views views_;
};

} // namespace game
