// The choice of a team for a ladder or for the ennoblement war, among the player's generals of all his cities. The
// callback hears of one that he has confirmed, and sends the request itself.
#pragma once

#include "basic/component/ftTeam/FtTeams.h"
#include "basic/usrdtsystem/rules/Arena.h"

namespace game {

class GoFightArena final : public rt::Counted
{
public:
    static constexpr auto NAME = "GoFightArena";
    static GoFightArena& instance() { return rt::singleton<GoFightArena>(); }

    using Chosen = rt::Handler<void(const FtMembers& members, int totalPower)>;
    void chooseGeneralForFight(const std::string& cityKey, const rules::Ladder& ladder, const Chosen& chosen);
    void chooseGeneralForFight(const std::string& cityKey, const Chosen& chosen); // for the war

private:
    friend GoFightArena& rt::singleton<GoFightArena>();
    GoFightArena() = default;

    void choose(const std::string& cityKey, const std::string& title, const rules::Ladder& ladder,
                const Chosen& chosen);
    void confirm();
    void tellWhoIsNeeded(const rt::Key& textKey, bool onlyTheFirst) const;

    rules::Ladder ladder_;
    Chosen chosen_;
};
using GoFightYanWuTai = GoFightArena;
using GoFightFengHou = GoFightArena;

} // namespace game
