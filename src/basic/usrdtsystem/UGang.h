// The player's own place in a guild. Subscribers hear when he joins, leaves or founds one.
#pragma once

#include "basic/usrdtsystem/base/UDtBase.h"

namespace game {

class Gang;

class UGang final : public UDtBase
{
public:
    static constexpr auto NAME = "UGang";
    static UGang& instance() { return rt::singleton<UGang>(); }

    std::string gangId() const; // "" without a guild
    std::uint32_t expeledLastTime() const;
    std::string scoreTimes() const;

    // --- Each is -1 while the guild, or his place in it, is unknown
    int gangLv() const;
    int myScore() const;
    int myType() const; // a Gang::Position

    int gangMemNum() const;
    bool isGangMaster() const;

    // --- The guild's boss
    rt::Value bossOpen() const;
    bool hasGangBoss() const;
    std::string getGangBossHard() const; // the name of its difficulty; "" when none is open

    // --- Asking another guild to take in the whole of this one: once a day, and withdrawn once
    bool isCanGangJoin() const;
    bool isCanCancleGangJoin() const;

protected:
    void initEvtFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override { return isOfMainBlock(change, "gang"); }

private:
    friend UGang& rt::singleton<UGang>();
    UGang() = default;

    rt::Ref<Gang> gang() const;
    int mine(const rt::Key& key) const;
};

} // namespace game
