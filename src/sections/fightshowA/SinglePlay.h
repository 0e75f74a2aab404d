// Plays one command of a fight by starting the effect of its type, and keeps what all effects share.
#pragma once

#include "basic/fight/OwnParticle.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/effects/BaseEffect.h"

namespace game {

class SinglePlay final : public rt::Counted
{
public:
    static constexpr auto NAME = "SinglePlay";
    static SinglePlay& instance() { return rt::singleton<SinglePlay>(); }

    void init(const rt::Ref<rt::Sprite>& effectLayer, const rt::Ref<rt::scene::View>& view);
    void clear(); // ends every effect

    void play(const rt::Value& command);

    // --- For the effects
    void addOneEffect(const rt::Ref<BaseEffect>& effect) { dictionary_.push_back(effect); }
    void remOneEffect(const rt::Ref<BaseEffect>& effect) { std::erase(dictionary_, effect); }
    const std::vector<rt::Ref<BaseEffect>>& getAllEffect() const { return dictionary_; }

    rt::Sprite& contain() const { return *contain_; }
    const rt::Ref<rt::scene::Container>& contain3D() const { return contain3D_; }

    rt::Value playParticleCfg, bufferCfg, fightSoundEffect, skillCfg, actionLenCfg;
    rt::Value playCfg;  // of particles at the present speed
    bool canRun = true; // false where the game is reviewed: no names of skills, texts or particles
    void setFrameRateScale(int level);

    struct Blow // the latest
    {
        rt::Weak<Fighter> attacker;
        int frame = -1;
    };
    Blow blow;

    // --- The scene of a skill, for which the fight stands still
    enum PlayType
    {
        TURNTOPLAYTYPE, // before he runs to his target
        ACTIONPLAYTYPE  // as he strikes from afar
    };
    bool isSkillRemote(const rt::Key& skillId) const;
    bool canPlayRoleActionAni(const Fighter& role, const rt::Key& skillId) const;
    bool playActionAnimation(PlayType type, const rt::Ref<Fighter>& role, const rt::Key& skillId,
                             const rt::Ref<Fighter>& extRole = {}); // false while another is due
    bool isActionAnimationDue() const { return bool(tmpRole_); }
    int getRoleSkillElement(const rt::Key& skillId, const rt::Value& startData) const;

private:
    friend SinglePlay& rt::singleton<SinglePlay>();
    SinglePlay() = default;

    void runActionAnimation(const rt::Key& skillId, const rt::Ref<Fighter>& extRole);
    void endActionAnimation();
    void flash(const char* particle);

    std::vector<rt::Ref<BaseEffect>> dictionary_;
    rt::Ref<rt::Sprite> contain_;
    const rt::Ref<rt::scene::Container> contain3D_ = rt::make<rt::scene::Container>();

    rt::Ref<Fighter> tmpRole_;
    Appointment pending_{NAME};
    OwnParticle flash_;
};

} // namespace game
