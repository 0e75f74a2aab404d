// A fighter turns to his target and makes ready. With "turnType" 2 that opens his attack: marks, camera, the skill's
// name or scene. With 3 it closes his turn, and shows what he has gained in it.
#pragma once

#include "ani2d/Ani.h"
#include "sections/fightshowA/effects/BaseEffect.h"

#include <deque>

namespace game {

class ETurnTo final : public BaseEffect
{
public:
    static constexpr const char* TURNACTION[] = {"atk_ready",  "ats_ready", "rAtk_ready",
                                                 "rAts_ready", "locked",    "ready"};

    void dispose() override;

private:
    Outcome begin() override;
    Outcome step() override;

    void turn() const;
    void openAttack() const;
    void chooseCamera(const rt::Ref<Fighter>& foe) const;
    void closeUp() const;
    void closeTurn();
    void show(const Fighter::UpAction& gain);

    std::deque<Fighter::UpAction> gains_;
    std::vector<rt::Ref<Ani>> shown_;
    int frame_ = 0;
};

} // namespace game
