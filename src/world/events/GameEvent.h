// The kinds of happenings to which the data of a level attach actions.
#pragma once

#include "world/events/WorldEvent.h"

namespace game::world {

// Adds to the general event names those to which level data attach actions. It holds constants and
// no state, and takes over the constructors of WorldEvent, whose own names can be reached through
// it as well.
struct GameEvent : WorldEvent
{
    using WorldEvent::WorldEvent;

    // Names alike do not mean equal text. EVENT_HIT and the inherited HIT are both "hit", but
    // EVENT_SCENE_LINE is "sceneStop" where SCENE_LINE is "sceneLine", and EVENT_STATIC is
    // "staticTime" where STATIC is "static". One cannot stand in for the other without a look at
    // the string.
    static constexpr Name EVENT_GAME_INIT = "gameInit", EVENT_INIT = "init", EVENT_DIE = "die",
                          EVENT_AREA_CLEAR = "areaClear", EVENT_HIT = "hit", EVENT_HITED = "hited",
                          EVENT_SCENE_LINE = "sceneStop", EVENT_WIN = "win", EVENT_FAILED = "failed",
                          EVENT_TIMER = "timer", EVENT_STATIC = "staticTime", EVENT_SCENE_AREA = "sceneArea",
                          EVENT_QUIT = "quit", EVENT_PLAY_SCRIPT = "playScript",
                          EVENT_PLAY_SCRIPT_OVER = "playScriptOver", EVENT_GUIDE_PLAY_SKILL_OVER = "guidePlaySkillOver",
                          EVENT_SET_MAP = "setMap", EVENT_GAME_INIT_PROCESS_BAR_HIDE = "gameInitProcessbarHide",
                          EVENT_INPUT = "input", EVENT_CHANGE_OBJECT_ATTRI_OVER = "changeObjectAttriOver",
                          EVENT_CATCH = "catch", EVENT_OBJECTCHAT = "objrctchat", EVENT_FIGHTAOTU = "firstaotu",
                          EVENT_TEAM_RELIFE = "teamrelife", EVENT_USEDAN = "usedan", EVENT_HORSEDIE = "horsedie";
};

} // namespace game::world
