// The actions of fighters in levels. Each shows a clip at a pace of its own, so a blow is one row: its frame of
// striking is the one in which its clip has the blade come down.
#pragma once

#include "content/make/Roles.h"

namespace content {

// Of a clip that was made at 30 frames a second.
struct Footage
{
    std::string clip;
    int frames, blow = 0;
};
// By the name of a row in model/Motions.h. The clip may have another one.
Footage footageOf(std::string_view timing, std::string_view clip = {});

struct Box // as the fighter faces +x
{
    double from, to, halfWidth, bottom = 0, top = 190;
    rt::Value record(double weight = 1) const;
};

enum class Force
{
    light,   // he flinches
    heavy,   // and is pushed back
    finisher // he is thrown
};
rt::Value blowTrigger(Force force, bool stopsBoth = true);
rt::Value trigger(const char* id, const Fields& fields = {});
rt::Value particleAt(const char* effect, const Fields& more = {});
rt::Value soundOf(const char* name);
rt::Value oneOf(const char* sound); // of its three variants

struct Strike
{
    Footage footage;
    int windUp, after; // steps before the blow, and from it to the end
    std::vector<Box> areas = {};
    double weight = 1;
    Force force = Force::light;
    double lunge = 0;                  // how far it carries him
    const char* range = nullptr;       // the shape that warns of it
    std::vector<rt::Value> shows = {}; // triggers of the blow's frame
    const char* next = nullptr;        // the blow to which another press leads,
    int opens = 1;                     // from so many steps after this one
};

// Builds the actions of one role. All frames can be struck in its body, but for those that are cleared.
class Moves
{
public:
    Moves(const Box& body, bool yieldsToSkills);

    using Beats = std::vector<std::pair<int, double>>;                        // by step: the frame of the clip
    Action& loop(const std::string& name, const Footage& footage, int steps); // in which he is steered
    Action& once(const std::string& name, const Footage& footage, const Beats& beats, const char* then = "ready");
    Action& strike(const std::string& name, const Strike& row);
    void addSuffering(); // hit, pickUp and the getting up, stun0, die and lie

    static void at(Action& action, int step, const Fields& logic) { action.logic.emplace_back(step, logic); }
    static void untouchable(Action& action, int from, int to);
    static rt::Value onPress(const char* action); // for "input_goto"
    Role role(std::string mesh, Fields more) const;

private:
    Action& add(const std::string& name, const Footage& footage, const Beats& beats);

    Box body_;
    bool yieldsToSkills_;
    double reach_;
    std::deque<Action> actions_;
};

} // namespace content
