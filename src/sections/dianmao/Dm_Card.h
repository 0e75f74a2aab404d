// The card of a month, a season or a year: what it pays each day, how long it still runs, and two buttons. Its window
// does not follow the player's data while cards are shown, so it does that itself.
#pragma once

#include "basic/component/icon/ObjIcon.h"
#include "component/base/BorrowedGroups.h"
#include "component/base/PooledSprite.h"
#include "utils/Subscriptions.h"

namespace game {

class Dm_Card final : public PooledSprite<Dm_Card>, private Subscriptions
{
public:
    static constexpr auto NAME = "Dm_Card";

    // By kind: the place in rules::RollCall::cards.
    static bool isHeld(int kind);
    static bool isTaken(int kind); // today's reward

    using Action = rt::Handler<void(int kind)>;
    void resetCard(int kind, const Action& takeReward, const Action& renew, const rt::Point& size);
    void sclear() override;

private:
    void refresh();

    int kind_ = 0;
    Action takeReward_, renew_;
    rt::Point size_;
    BorrowedGroups widgets_;
};

} // namespace game
