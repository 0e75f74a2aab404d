// The pop-up about one good of the shop. It tells the opener how many the player wants, and is closed by him.
#pragma once

#include "basic/usrdtsystem/good/Good.h"
#include "core/TypedParam.h"
#include "sections/prop/ItemBox.h"

namespace game {

class GoodDetail final : public ItemBox
{
public:
    static constexpr auto NAME = "GoodDetail";
    static GoodDetail& instance() { return rt::singleton<GoodDetail>(); }

    using Buy = rt::Handler<void(const rt::Ref<Good>& good, int times)>;
    // The handler receives the quantity chosen, not its index.
    static rt::Value createParam(const rt::Ref<Good>& good, const Buy& buy = {});
    static rt::Value createJustShowParam(const rt::Ref<Good>& good);

    bool reset(const rt::Value& actPar) override;

private:
    friend GoodDetail& rt::singleton<GoodDetail>();
    GoodDetail() : ItemBox(NAME) {}

    // What the opener passes in. The handler stays empty for a good that is just shown, whose only
    // button closes the box.
    struct Request
    {
        enum Type
        {
            TYPE_NORMAL,
            TYPE_JUST_SHOW
        } type;
        rt::Ref<Good> good;
        Buy touchEvtBackFun = {};
    };
    using Param = TypedParam<Request>;
    // Hands out a counted reference, so a caller that keeps it in a local can go on using the
    // request after the section has let it go.
    rt::Ref<Param> param() const { return sectionSwitch().as<Param>(); }

    Look draw(Sheet& sheet) override;
    static void describe(Sheet& sheet, const Good& good);
    void addPurchase(Sheet& sheet, const Good& good);
    void onCount(int index);
    int times() const;
    void onButton(const std::string& tag) override;

    // A position in the good's singleSalesShare, not a quantity.
    int timeSltIndex_ = -1;
    // Weak, so this doesn't keep the row alive; addPurchase sets it anew for each good on sale.
    rt::Weak<CostCmpt> price_;
};

} // namespace game
