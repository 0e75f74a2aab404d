#include "sections/leijichongzhi/LeichongRwdItem.h"

#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/rules/Recharge.h"
#include "basic/usrdtsystem/rules/RechargeRewards.h"
#include "sections/pei/RewardWidgets.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
constexpr auto iconSize = IconBase::SIZE_TYPE13;
constexpr std::string_view claimText = "pay_claim";

std::string_view stateOf(const rt::Value& row)
{
    if (row["isLingqu"].truthy()) return "mail_rwdGetComplete";
    if (!row["realCanLingqu"].truthy()) return "pay_notReached";
    if (row["lingquType"] == int(rules::recharge::WEEKLY) && !row["canZhouLing"].truthy()) return "ljczh_nextWeek";
    return row["canLingqu"].truthy() ? claimText : "ljczh_earlierFirst";
}

} // namespace

rt::Point LeichongRwdItem::size()
{
    return {Ui::rightSideModStageW(), Ui::getIconHeight(iconSize) + 6 * Ui::verSpace1() + Ui::verSpace0()};
}

void LeichongRwdItem::show(const rt::Value& row)
{
    row_ = row;
    button_.reset();
    removeAll();
    const rt::Rect card{Ui::leftGap4(), 0, size().x - 2 * Ui::leftGap4(), size().y - Ui::verSpace0()};
    addChild(makeImage("pay_item", NAME, card));

    const rt::Rect head{card.x + Ui::leftGap2(), Ui::px(11), card.width / 2, Ui::px(38)};
    addLeftLine(*this, QmTFStyle::Pay_desTF, say("ljczh_tier", rt::record({{"num", row["maxNum"]}})), head,
                row["enabled"].truthy() ? OnLacquer::GOLD : OnLacquer::FAINT);
    const auto rewards = RewardStrip::ofId(row["rwdId"], iconSize);
    rewards->moveTo(head.x, head.bottom());
    addChild(rewards);

    const double side = Ui::px(190);
    addLine(*this, QmTFStyle::Pay_tipTF,
            rt::textOf(std::min(row["nowNum"].number(), row["maxNum"].number()), "/", row["maxNum"]),
            {card.right() - side, head.y, side, head.height}, OnLacquer::FAINT);
    const std::string_view state = stateOf(row);
    button_ = borrowButton(*this, QmButtonStyle::BtnTgzgBuy_V2, rt::textOf("tier", row["zhouType"]), say(state),
                           {card.right() - side, head.bottom(), side, rewards->height()},
                           state == claimText ? rt::handler(this, &LeichongRwdItem::claim) : rt::Handler<void()>());
}

void LeichongRwdItem::claim() const
{
    whenClaimed();
    sendHome(
        NetCCmdType::VIP,
        {{"type", int(rules::recharge::TIER)}, {"lingquType", row_["lingquType"]}, {"zhouType", row_["zhouType"]}});
}

} // namespace game
