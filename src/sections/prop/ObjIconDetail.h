// What an icon stands for: the pop-up behind every tap on a reward, a cost or a lot.
//
//     ObjIconDetail::open(icon.iconObj(), NAME);
//
// Nothing can cover it: other screens wait until it is closed.
#pragma once

#include "core/Sections.h"
#include "sections/prop/ItemBox.h"

namespace game {

class ObjIcon;

class ObjIconDetail final : public ItemBox
{
public:
    static constexpr auto NAME = "PropMiniDetail";
    static ObjIconDetail& instance() { return rt::singleton<ObjIconDetail>(); }

    static rt::Value createParam(const rt::Value& inObj /*{type, id}*/, const std::string& downExtStr = "")
    {
        return rt::record({{"inObj", inObj}, {"downExtStr", downExtStr}});
    }
    static void open(const rt::Value& inObj, const rt::Key& requester)
    {
        Sections::show(NAME, requester, createParam(inObj));
    }

    bool dormant(const rt::Key&) override { return false; }

private:
    friend ObjIconDetail& rt::singleton<ObjIconDetail>();
    ObjIconDetail() : ItemBox(NAME, {TopBarType::HAS_NO_EFFECT, BotBarType::NONE}) {}

    Look draw(Sheet& sheet) override;
    static std::string describe(Sheet& sheet, const ObjIcon& icon); // gives the title
    static void describeItem(Sheet& sheet, const Prop& prop);
};

// The same for an amount of money, food or gold.
class MoneyFoodEtcDetail final : public ItemBox
{
public:
    static constexpr auto NAME = "MoneyFoodEtcDetail";
    static MoneyFoodEtcDetail& instance() { return rt::singleton<MoneyFoodEtcDetail>(); }

    static constexpr int TYPE_JUST_SHOW = 2;
    static rt::Value createJustShowParam(const std::string& id, int num)
    {
        return rt::record({{"type", TYPE_JUST_SHOW}, {"id", id}, {"num", num}});
    }

private:
    friend MoneyFoodEtcDetail& rt::singleton<MoneyFoodEtcDetail>();
    MoneyFoodEtcDetail() : ItemBox(NAME) {}

    Look draw(Sheet& sheet) override;
};

} // namespace game
