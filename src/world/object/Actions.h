// The actions that the game knows by name, and how a model is asked to play one.
#pragma once

#include "runtime/value/Handler.h"

namespace game::world {

class DisplayObject;

constexpr double notGiven = std::numeric_limits<double>::quiet_NaN();

struct ActionPlay
{
    using Callback = rt::Handler<void(DisplayObject& model, const std::string& action, int angle, int frame)>;

    static constexpr int FOR_EVER = -1, ONCE = 0;

    double angle = notGiven;     // degrees from +x towards -z; else it keeps its facing
    int beginFrame = -2;         // below 0: the first. -1 also forces it, and ends a freeze
    bool forcePlay = false;      // begins anew what is being played
    int times = FOR_EVER;        // or how often after the first
    Callback callback{};         // at the last frame of the last play
    int endFrame = -1;           // the last one that is played. The same as the first: it freezes there
    double angleOnce = notGiven; // added to the facing, for this action only
    bool goOn = false;           // after the last play, the rest of the action repeats
    int forceBeginFirst = -1;    // where the plays after the first one begin
    bool sync = true;            // for subclasses
    bool turn = false;           // it starts in its old facing
    bool effect = false;         // for subclasses: with the action's sounds
};

struct Actions
{
    using Name = const char*;
    static constexpr Name ACTION_READY = "ready", ACTION_READYSIDE = "ready", ACTION_READYCATCH = "catchReadySide",
                          ACTION_SHOW_VILLAGE = "K_show_village0", ACTION_TURNWALK = "turnWalk", ACTION_WALK = "walk",
                          ACTION_WIN = "win", ACTION_RUN = "run", ACTION_FASTRUN = "fastRun",
                          ACTION_WALK_CATCH = "catchWalk", ACTION_ATTACK0 = "attack0", ACTION_ATTACK1 = "attack1",
                          ACTION_ATTACK2 = "attack2", ACTION_ATTACK3 = "attack3", ACTION_DIE = "die",
                          ACTION_LIE = "lie", ACTION_DEFENCE = "defense", ACTION_GATHER = "gather",
                          ACTION_MOVE = "move", ACTION_SHOW = "show", ACTION_SHOW_UP = "show_up",
                          ACTION_SHOW_DOWN = "show_down", ACTION_JUMP = "jump", ACTION_JUMPPOU = "jump",
                          ACTION_FALLDOWN = "jump1", ACTION_STUN0 = "stun0", ACTION_CATCH = "catch",
                          ACTION_THROW = "throw", ACTION_PICKUP_THROW = "pickUpThrow";

    static constexpr std::string_view READY_ACTIONS[] = {"K_show_village0_readySide",
                                                         "show_readySide",
                                                         "readySideAFK",
                                                         "ready",
                                                         "readyHorse",
                                                         "readySide",
                                                         "readySide1",
                                                         "ready1",
                                                         "rest",
                                                         "catchReadySide",
                                                         "attack0_readySide",
                                                         "attack0_readySide_up",
                                                         "attack0_readySide_down",
                                                         "attack1_readySide",
                                                         "attack2_readySide",
                                                         "readySideHorse",
                                                         "readySideHorseLs",
                                                         "readySideHorseCz"};
    static constexpr std::string_view RUN_ACTIONS[] = {"K_show_village0_run",
                                                       "show_walk",
                                                       "turnWalk",
                                                       "attack0_walk",
                                                       "attack0_walk_up",
                                                       "attack0_walk_down",
                                                       "attack1_walk",
                                                       "attack2_walk",
                                                       "walk",
                                                       "run",
                                                       "fastRun",
                                                       "move",
                                                       "FastRun",
                                                       "walkLeft",
                                                       "walkBack",
                                                       "walkRight",
                                                       "runLeft",
                                                       "runBack",
                                                       "runRight",
                                                       "catchWalk",
                                                       "walkHorse",
                                                       "runHorse",
                                                       "fastRunHorse"};
    static constexpr std::string_view PICKUP_ACTIONS[] = {"pickUp", "pickUp1", "pickUp_fk", "die"};
    static constexpr std::string_view HIT_ACTIONS[] = {"hit", "hit1"};
};

} // namespace game::world
