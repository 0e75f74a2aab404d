// Loads all that a fight will show, also of its later waves, and then takes the progress bar down.
#pragma once

#include "basic/fight/GenBase.h"
#include "sections/fightshowA/Appointment.h"

namespace game {

class FightLoadProcess final : public rt::Counted
{
public:
    static constexpr auto NAME = "FightLoadProcess";
    static FightLoadProcess& instance() { return rt::singleton<FightLoadProcess>(); }

    void showLoad(const rt::Value& fight, const rt::Handler<void()>& ready); // once; also if something never comes
    void dispose();

private:
    friend FightLoadProcess& rt::singleton<FightLoadProcess>();
    FightLoadProcess() = default;

    void loadFigure(const rt::Value& member);
    void onFrame();
    void finish();

    std::vector<rt::Ref<world::DisplayObject>> models_; // unseen: they keep what they are made of in the cache
    bool lacksParticles_ = false;
    rt::Handler<void()> ready_;
    Appointment polling_{NAME}, deadline_{NAME};
};

} // namespace game
