// Lets the player choose among items. CardPicker.h tells what all pickers do.
//
//     Sections::show(PropSltWindow::NAME, NAME,
//                    PropSltWindow::createParam(candidates, 3, title, hint, {}, rt::handler(this, &Forge::take),
//                                               rt::handler(&PropSltWindow::close)));
//     PropSltWindow::instance().setPropSelected(chosen);              it is showing by now
//     ...
//     const auto choice = PropSltWindow::instance().selectVec();      before it is closed
//
// Scripts tap a card as "KivMltUiItem::icon_ID", and the cell with the plus as "KivMltUiItem::addSign".
#pragma once

#include "basic/usrdtsystem/prop/Prop.h"
#include "sections/prop/CardPicker.h"

namespace game {

class PropSltWindow final : public CardPicker
{
public:
    static constexpr auto NAME = "PropSltWindow";
    static PropSltWindow& instance() { return rt::singleton<PropSltWindow>(); }

    using Props = std::vector<rt::Ref<Prop>>;
    using Test = rt::Handler<bool(const rt::Ref<Prop>& prop)>;

    // With clickOtherFun the cards end with a plus, for what is not among them.
    static rt::Value createParam(const Props& propVec, int maxSltNum = 1, const std::string& upTitle = "",
                                 const std::string& downTitle = "", const Call& sltChangeFun = {},
                                 const Call& sureClickFun = {}, const Call& cancelClickFun = {},
                                 const Test& isSltPropLegal = {}, const Call& clickOtherFun = {});
    static void close();

    Props selectVec() const { return selection<Prop>(); } // the oldest first
    void setPropSelected(const rt::Ref<Prop>& prop, bool selected = true) { preset(prop, selected); } // nobody is told

private:
    friend PropSltWindow& rt::singleton<PropSltWindow>();
    PropSltWindow();

    void fillCell(KivChildItem& cell) override;
};

} // namespace game
