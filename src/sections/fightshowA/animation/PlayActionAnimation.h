// The short scene of a skill: the fight is dimmed, and above it the camera sweeps round the general while his power
// gathers and the skill's name is written across the stage. It runs on the scheduler, as the fight's clock stands.
#pragma once

#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/animation/TrackItems.h"

namespace game {

class PlayActionAnimation final : public rt::Counted
{
public:
    static constexpr auto NAME = "PlayActionAnimation";
    static PlayActionAnimation& instance() { return rt::singleton<PlayActionAnimation>(); }

    // The call comes once in any case: at once when there is no such scene, or while another plays.
    using View3D = rt::Ref<rt::scene::View>;
    void play(const View3D& view, const rt::Key& skillId, const rt::Ref<General>& general,
              const rt::Handler<void()>& ended = {}, int weaponElement = -1, const rt::Ref<General>& partner = {});
    void playByData(const View3D& view, const rt::Key& skillId, const rt::Value& scene, const rt::Ref<General>& general,
                    const rt::Handler<void()>& ended = {}, const rt::Ref<General>& partner = {});
    void dispose(); // ends it now
    bool isPlay() const { return playData_.truthy(); }

    void stop() { isStopped_ = true; }
    void start() { isStopped_ = false; }
    void gotoAndStop(int frame);

    static rt::Value getParticleDataBySkill(const General& general, const rt::Key& skillId);
    rt::Ref<GenBase> showGen() const;
    const rt::Ref<rt::scene::Container>& contain3D() const { return contain3D_; }

private:
    friend PlayActionAnimation& rt::singleton<PlayActionAnimation>();
    PlayActionAnimation() = default;

    void dimAndTitle(const rt::Key& skillId);
    void onFrame();

    rt::Value playData_;
    int frameNum_ = 0;
    bool isStopped_ = false;
    rt::Handler<void()> ended_;
    Appointment ticking_{NAME};
    std::vector<rt::Ref<PlayABase>> playIteamVec_;
    const rt::Ref<rt::scene::Container> contain3D_ = rt::make<rt::scene::Container>();
    rt::Ref<rt::Quad> backdrop_;
    rt::Ref<Ani> title_;
};

} // namespace game
