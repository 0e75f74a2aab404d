// One member of a fight on a grid. His numbers are a node of 23 bytes in a store that all members share, so that a
// situation is copied cheaply. The node serves the next member when he is gone.
//
//     const auto member = BINMember::getObject(record);
//     member->set(BINMember::hp, member->get(BINMember::hp) - damage);
#pragma once

#include "runtime/prelude.h"

namespace game {

class BINMember final : public rt::Counted
{
public:
    enum Field
    {
        state,
        cell,
        hp,
        cmd,
        frc,
        iq,
        agi,
        str,
        dfs,
        ats,
        adf
    };

    static rt::Ref<BINMember> getObject(const rt::Value& record); // what it lacks is 0
    static int objCreateNum();                                    // the nodes of the store
    BINMember();
    ~BINMember() override;
    rt::Ref<BINMember> clone() const;

    // Only hp has a sign. A field keeps as many low bits as it has room for.
    int get(Field field) const;
    void set(Field field, int value);
    int getFightPower() const;

    // All are, as far as the store knows: who has fallen tells hp, and who may act tell the game's rules.
    bool isDie() const { return true; }
    bool isFree() const { return true; }

private:
    const std::size_t pos_;
};

} // namespace game
