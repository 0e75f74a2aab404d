// The notices by which screens hear of the server's answers, by the number of the push. Each brings the pushed value,
// unless its line says otherwise.
//
//     listen(Logic16Editor::EVENT, rt::handler(this, &GenMainDetailWindow2::onWine));
#pragma once

namespace game {

// clang-format off
struct Logic11Editor { static constexpr auto EVENT = "Logic11Editor"; }; // generals have marched
struct Logic16Editor { static constexpr auto EVENT = "Logic16Editor"; }; // wine
struct Logic17Editor { static constexpr auto EVENT = "Logic17Editor"; }; // pills
struct Logic25Editor { static constexpr auto EVENT = "fightCommand"; };
struct Logic27Editor { static constexpr auto EVENT = "fightChangePos"; };
struct Logic32Editor { static constexpr auto EVENT_NAME = "Logic32Editor"; }; // a skill is awake
struct Logic33Editor { static constexpr auto EVENT_NAME = "Logic33Editor"; }; // skills are drawn anew
struct Logic34Editor { static constexpr auto EVENT_NAME = "Logic34Editor"; }; // a skill has risen
struct Logic40Editor { static constexpr auto GOOD_BUY_COMPLETE = "goodBuyComplete"; };
struct Logic52Editor { static constexpr auto EVENT = "Logic52Editor"; }; // spying
struct Logic75Editor { static constexpr auto EVENT = "Logic75Editor"; }; // the arena: {type: the pair's key, value}
struct Logic86Editor { static constexpr auto EVENT = "Logic86EditorEvent"; }; // the auction
struct Logic87Editor { static constexpr auto EVENT = "Logic87EditorEvent"; }; // a proposed name
struct Logic92Editor { static constexpr auto EVENT = "Logic92Editor"; }; // about a city
struct Logic94Editor { static constexpr auto EVENT = "Logic94EditorEvent"; }; // the world boss
struct Logic95Editor { static constexpr auto EVENT = "Logic95EditorEvent"; }; // stars
struct Logic96Editor { static constexpr auto EVENT = "Logic96EditorEvent"; }; // a guild's boss
struct Logic99Editor { static constexpr auto FIGHT_REFUSED = "fightRefused"; }; // the one that he has asked for
struct Logic101Editor { static constexpr auto EVENT = "Logic101EditorEvent"; }; // the uids that a search has found
struct Logic105Editor { static constexpr auto ATV_LIST_DISPATCH_EVT = "atvlistdispatchevt"; }; // {atvId, data}
struct Logic106Editor { static constexpr auto ARPG_DISPATCH_EVT = "arpgdispatchect"; };
struct Logic107Editor { static constexpr auto USR_MAIL_DATA_REFRESH = "userMailDataRefreshed"; };
struct Logic110Editor { static constexpr auto LOGEVENT = "PVPLOGsEVENT"; }; // the list of entries
struct Logic113Editor { static constexpr auto ENTER_BATTLE_FAIL = "ENTER_BATTLE_FAIL",
                                              ENTER_BATTLE_SUCCESS = "ENTER_BATTLE_SUCCESS"; };
struct Logic115Editor { static constexpr auto EVENT = "Logic115EditorEvent"; }; // the record of a newer client
struct Logic116Editor { static constexpr auto EVENT = "Logic116EditorEvent"; }; // the limited draw
struct Logic208Editor { static constexpr auto EVENT = "Logic208EditorEvent"; }; // one for each reward
struct Logic214Editor { static constexpr auto EVT_SLG_FIGHT_CREATE = "EVT_SLG_FIGHT_CREATE"; }; // {area, fightId}
struct Logic220Editor { static constexpr auto EVENT = "Logic220EditorEvent"; }; // daily gifts
struct Logic223Editor { static constexpr auto EVENT = "Logic223Editor"; }; // the furnace
struct Logic224Editor { static constexpr auto EVENT = "Logic224Editor"; }; // the brewery
struct Logic1012Editor { static constexpr auto EVENT = "fightResult"; };
// clang-format on

} // namespace game
