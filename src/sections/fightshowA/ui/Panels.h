// The two small panels that the controls open.
#pragma once

#include "sections/fightshowA/role/FighterTeam.h"
#include "sections/fightshowA/ui/ControlParts.h"

namespace game {

// The order of attack. A tap on a general lets him strike one earlier; the first goes to the end.
class GenListUI final : public PopPanel
{
public:
    static constexpr auto NAME = "GenListUI";

    struct Order // one for each place in the line; they last from fight to fight
    {
        rt::Key wuId;
        int index;
    };
    static inline std::array<Order, 4> sortArr{{{{}, 0}, {{}, 1}, {{}, 2}, {{}, 3}}};
    static void number(const Fighters& fighters); // gives each a record of his own, and his atkIndex by it

    void setDataFun(const Fighters& fighters, const rt::Handler<void()>& changed);
    void show();

private:
    void advance(std::size_t row);

    Fighters fighters_;
    rt::Handler<void()> changed_;
};

class ResetUI final : public PopPanel // what the player wants to see of fights
{
public:
    static constexpr auto NAME = "ResetUI";
    void show();
};

} // namespace game
