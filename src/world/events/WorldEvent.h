// The names of what happens in scenes. A sender may use one event and its data again, so listeners keep neither.
#pragma once

#include "runtime/value/Event.h"

namespace game::world {

// Gives senders and listeners one set of names to agree on, and holds no state of its own. The
// strings are what counts, and several differ from their constants in spelling:
// LOAD_ANIMATION_ERROE is "loadAnimationError", HIDE_ATTACK_ARRANGE is "hideAttackRange" and
// MIMMAPWARNING is "minmapwarning". So use the constant instead of typing the text again, and do
// not tidy up a string that data or scripts may know. A Name is a plain character pointer, so ==
// between two of them compares addresses and not letters. Effects listen for RELEASE on their
// target to end together with it.
struct WorldEvent : rt::Event
{
    using rt::Event::Event;
    using Name = const char*;

    // --- Of models, their parsers and effects
    static constexpr Name COMPLETE = "complete", CHANGE_ACTION = "changeAction", OBJECT_ROTATION = "rotationok",
                          OBJECT_ATTRI = "objectAttri", LOAD_ANIMATION_OK = "loadAnimationOk",
                          LOAD_ANIMATION_ERROE = "loadAnimationError", RELEASE = "release", LOAD_ERROR = "loadError";

    // --- Of the scene and its cameras
    static constexpr Name GAME_INIT_ERROR = "gameiniterror", PAUSE = "pause", RESTORE = "restore",
                          CAMERACHANGE = "camerachange", CAMERACLASSCHANGE = "cameraclasschange";

    // --- Of a level
    static constexpr Name MAP_COMPLETE = "mapComplete", MASTER_COMPLETE = "masterComplete",
                          MONSTER_COMPLETE = "monsterComplete", PARTICLE_COMPLETE = "particleComplete",
                          GAME_COMPLETE = "gameComplete", GAME_READY = "gameReady",
                          GAME_INIT_PROCESS_BAR_HIDE = "gameInitProcessbarHide", GAME_WIN = "gameWin",
                          GAME_FAILED = "gameFailed", GAME_QUIT = "gameQuit", SET_MAP = "setMap",
                          AREA_CLEAR = "areaClear", ACTIVE_MONSTER = "activeMonster", RESOURCE_CACHE = "resourceCache",
                          CATCH = "catch", GUIDE_PLAY_SKILL_OVER = "guidePlaySkillOver", SCRIPT_START = "scriptstart",
                          SCRIPT_OVER = "scriptover";

    // --- Of fighters and their controls
    static constexpr Name COMBOHIT = "comboHit", SKILLBUFFER = "skillbuffer", PROP_SCORE = "propScore",
                          CHANGE_MASTER = "changeMaster", HEADGETPROP = "headGetProp", HIT = "hit", HITED = "hited",
                          DIE = "die", SETDIE = "setdie", SETREVEAL = "setreveal", SCENE_LINE = "sceneLine",
                          SCENE_AREA = "sceneArea", STATIC = "static", ROAD_MOVE_STOP = "roadMoveStop",
                          CHANGE_LIFE = "changelife", BE_CATCH = "beCatch", FUTURESHOWSTATE = "futureshowstate",
                          HIDE_ATTACK_ARRANGE = "hideAttackRange", RIDE_HORSE = "rideHorse", RIDE = "ride",
                          DELBUFFER = "delbuffer", RELIFE = "relife", BOSSARMOR = "bossarmor", JUMP_DOWN = "jumpDown",
                          COMBINE_KEY = "combineKey", AUTOFIGHTSTATE = "autofightstate";

    // --- Sent by nobody; level scripts may know them
    static constexpr Name UI_COMPLETE = "uiComplete", GAME_FAILED_SELF = "gameFailedSelf", MASTER_DIE = "masterDie",
                          MONSTER_DIE = "monsterDie", SCORE = "score", PHP_CALLBACK = "phpcallback",
                          TEAMSPECIAL = "teamspecial", SYN_GAME_PARAM = "synGameParam", INPRISION = "inprision",
                          WUSHUANG_POWER = "wushuangPower", OBJECT_SCALE = "changeObjectScale", CLICK = "click",
                          TEAMSKILLCHANGE = "teamskillchange", FIGHTOVERDATA = "fightoverdata",
                          MODULESTATE = "modulestate", WUSHUANGMINUS = "wuShuangMinus",
                          WUSHUANGMINUSOK = "wuShuangMinusok", GAMETIMECHANGE = "gametimechange",
                          GAMELEVELSTATE = "gamelevelstate", GAMEADDOBJSTART = "gameaddobjstart",
                          GAMEADDOBJ = "gameaddobj", BOSSACTIVE = "bossactive", MASTERRELIFE = "masterrelife",
                          TYPECHANGE = "typechange", MIMMAPWARNING = "minmapwarning", AREAMONSTERDIE = "areaMonsterDie",
                          REMOVELINE = "removeLine", BOSSCAREAAREA = "bosscameraarea", SELECTKEY = "selectkey",
                          TIMEZHOUOVER = "timezhouover", BOSSCAMERAOVER = "bosscameraover", SHUNYI = "shunyi",
                          ENDPVPTIME = "endPVPTime", ONLINE_LEAVE = "onlineLeave", GAME_DRIVER = "gameDriver";
};

} // namespace game::world
