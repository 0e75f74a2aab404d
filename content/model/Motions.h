// All that a general does in a fight, at 30 frames a second. Each action has the same length with every weapon, on foot
// and mounted, and for the horse, since the lists of commands are laid out before anybody knows who will play them.
#pragma once

#include "content/model/Rig.h"

namespace content::model {

enum class Weapon
{
    sabre,
    spear,
    sword,
    halberd,
    fan
};

struct Timing
{
    enum Pack
    {
        weapon,
        bow,
        skill
    };
    enum Mount // what his horse does meanwhile
    {
        stands,
        walks,
        gallops,
        rears,
        shies,
        falls,
        lies
    };
    std::string_view name;
    Pack pack;
    int frames, blow; // without a blow: 0
    Mount mount;
    bool loops = false;
};
std::span<const Timing> timings();

inline constexpr std::string_view mounted = "_fightHorse";
inline constexpr int gatheringFrames = 36;

using Clips = std::vector<rt::scene::SkeletonClip::Data>;
Clips clipsOf(Timing::Pack pack, Weapon weapon, bool withMounted = true);

// Under that name, on foot and mounted: he gathers his strength for that action.
Clips gathering(const std::string& name, std::string_view action);

// Of a rider, for clips that are put together otherwise: at that frame of an action, or that share of a loop.
struct Stance;
Stance mountedStance(std::string_view action, Weapon weapon, double frame);

} // namespace content::model
