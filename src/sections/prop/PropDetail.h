// The pop-up about one item of the bag or of a general's cell. It sends nothing and stays open: its buttons tell the
// opener what the player wants, and the opener closes it.
//
//     Sections::show(PropDetail::NAME, NAME, PropDetail::createNormalParam(prop, rt::handler(this, &Bag::onAction)));
#pragma once

#include "core/TypedParam.h"
#include "sections/prop/ItemBox.h"

namespace game {

class PropDetail final : public ItemBox
{
public:
    static constexpr auto NAME = "PropDetail";
    static PropDetail& instance() { return rt::singleton<PropDetail>(); }

    static constexpr auto ACT_TYPE_USE = "use", ACT_TYPE_SELL = "sell", ACT_TYPE_UNINSTALL = "uninstall",
                          ACT_TYPE_UP_LEVEL = "upLevel", ACT_TYPE_FM = "fm";
    using Action = rt::Handler<void(const rt::Ref<Prop>& prop, const std::string& action)>;

    static rt::Value createNormalParam(const rt::Ref<Prop>& prop, const Action& action = {},
                                       const std::string& downExtStr = "");
    static rt::Value createGenEquipParam(const rt::Ref<Prop>& prop, const rt::Key& cellKey, const Action& action = {},
                                         const std::string& downExtStr = "");
    static rt::Value createJustShowParam(const rt::Ref<Prop>& prop, const std::string& downExtStr = "");

    static rt::Value levelUpCost(const Prop& piece); // vouchers stand in for gold as far as the player has them

    bool reset(const rt::Value& actPar) override { return actPar.as<Param>() && ItemBox::reset(actPar); }
    rt::Value getGuidePar(const rt::Key& key, const rt::Key& module, int x, int y) override;
    std::optional<rt::Rect> getGuideRect(const rt::Value& step) override;

private:
    friend PropDetail& rt::singleton<PropDetail>();
    PropDetail() : ItemBox(NAME) {}

    struct Request
    {
        enum Type
        {
            TYPE_NORMAL,
            TYPE_GEN_EQUIP,
            TYPE_JUST_SHOW
        } type;
        rt::Ref<Prop> prop;
        Action touchEvtBackFun;
        rt::Key cellKey;
        std::string downExtStr;
    };
    using Param = TypedParam<Request>;
    static rt::Value paramOf(Request request);
    rt::Ref<Param> param() const { return sectionSwitch().as<Param>(); }

    void runCurModFun() override;
    bool isGone() const;
    void followBag();
    Look draw(Sheet& sheet) override;
    void decorate(DownPubWin& frame, Sheet&) override { frameHeight_ = frame.height(); }
    void addElement(Sheet& sheet, const Request& asked);
    static void addWorth(Sheet& sheet, const Request& asked);
    static void addFootnotes(Sheet& sheet, const Request& asked);
    rt::Value buttons(const Request& asked) const;
    void onButton(const std::string& tag) override;

    double frameHeight_ = 0;
};

} // namespace game
