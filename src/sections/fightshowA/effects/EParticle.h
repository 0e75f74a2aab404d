// Plays what the table "playParticle" has for the command's "skill", or else for what the fighter is doing. The table
// is read as EffectTagCache tells; an entry is that of a BaseParticle, with:
//
//     type     0: only on the attacker's side of a blow; 1: only on the target's; 2: as 0, but in a team's middle
//     team     true: that of the other team
//     delay    frames
#pragma once

#include "sections/fightshowA/effects/BaseEffect.h"

namespace game {

class EParticle final : public BaseEffect
{
public:
    enum Kind
    {
        COMMAND = -1,
        ATTACK,
        HIT
    };
    static bool isWanted(); // by the player, and at this speed; commands play in any case
    static bool createParticle(const rt::Value& command, const rt::Ref<Fighter>& fighter, Kind kind); // false: none
    static void playOne(const rt::Value& entry, const rt::Ref<Fighter>& fighter);

    void dispose() override;

private:
    struct Queued
    {
        rt::Value entry;
        int delay;
        OwnParticle particle = {};
        rt::Ref<rt::scene::Container> amidTeam = {};
    };
    Outcome begin() override;
    Outcome step() override;
    bool playParticleEffect(std::string_view name);
    void play(const rt::Value& entry) { queue_.push_back({entry, rt::toInt(entry["delay"])}); }
    void show(Queued& queued) const;

    Kind kind_ = COMMAND;
    std::vector<Queued> queue_;
};

} // namespace game
