// The bag: the player's items by their kinds, from where he sells equipment and uses what can be used.
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"
#include "sections/prop/CardShelf.h"

namespace game {

class UPropStore final : public CardShelf
{
public:
    static constexpr auto NAME = "UPropStore";
    static UPropStore& instance() { return rt::singleton<UPropStore>(); }

    static rt::Value createParam(int type = 0, int tabIndex = 0)
    {
        return rt::record({{"type", type}, {"tabIndex", tabIndex}});
    }

    // --- Using an item, also for other screens. A box tells why it cannot be done.
    static bool tryPropUsing(const rt::Ref<Prop>& prop, int num = 1); // true: the server has been asked
    void doPropUseAction(const rt::Ref<Prop>& prop, int num); // asks first if the item wants it; closes its detail

private:
    friend UPropStore& rt::singleton<UPropStore>();
    UPropStore() : CardShelf(NAME) {}

    void initEvtFun() override;
    void runCurModFun() override;
    void onCard(const rt::Value& item) override;
    void onAction(const rt::Ref<Prop>& prop, const std::string& action);
    void askToSell(const rt::Ref<Prop>& prop, int num);
};

} // namespace game
