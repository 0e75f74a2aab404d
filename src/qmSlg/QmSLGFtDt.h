// What is known of the running fight on a grid: the situation that the player sees. It follows the server's record
// order by order, by the same rules, so that each can be shown.
#pragma once

#include "basic/usrdtsystem/rules/GridFight.h"
#include "slg/extInterface/ISLGExtFtInterface.h"

namespace game {

class QmSLGFtDt final : public rt::Counted, public ISLGExtFtDt
{
public:
    static QmSLGFtDt& instance() { return rt::singleton<QmSLGFtDt>(); }

    rt::Value getFightObj(const rt::Key& fightId) const override;
    void resetSituation(const rt::Value& fightObj) override;
    bool follow(const rt::Value& fightObj) override;
    void dispose() override;

    const rules::GridFight& fight() const { return *fight_; } // as it is shown
    bool isOwn(int team) const;
    rt::Value beginningOf(rules::GridFight::Who who) const; // his record, with who he is

private:
    void showToAll() const;

    std::optional<rules::GridFight> fight_; // on a copy of the record
    rt::Value stamp_;                       // of the record that it has reached
};

} // namespace game
