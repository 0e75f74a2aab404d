// What one answer of the server says about several generals: a row for each, with his head, his line and his rewards.
#pragma once

#include "core/ModWinBase.h"
#include "core/TopBars.h"

namespace game {

class KivChildItem;

class GenMsgListMod final : public ModWinBase
{
public:
    static constexpr auto NAME = "GenMsgListMod";
    static GenMsgListMod& instance() { return rt::singleton<GenMsgListMod>(); }

    enum Type
    {
        TYPE_MOVE,
        TYPE_BANQUET
    };
    // The value is {msgArr: [{gid, msg or msgl, rewardList}]}.
    static rt::Value createParam(const rt::Value& value, int type = TYPE_MOVE)
    {
        return rt::record({{"value", value}, {"type", type}});
    }

    bool isExcuteEnable() override;
    bool dormant(const rt::Key& /*nextSecName*/) override { return false; }
    void stop(bool /*dispose*/) override { release(); }
    TopBarType::Word getTopBarValue() const override { return TopBars::WEALTH; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }

private:
    friend GenMsgListMod& rt::singleton<GenMsgListMod>();
    GenMsgListMod() : ModWinBase(NAME) {}

    void initUiFun() override;
    void addGround();
    void doSecAutoStart() override;
    void fill(KivChildItem& cell) const;
    void pick(const rt::Key& key, const rt::Key& type, int x, int y, KivChildItem& cell) const;

    rt::Value shown_;
};

} // namespace game
