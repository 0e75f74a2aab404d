// The pickers of generals, with a player who has enough of them.
#include "tests/play/growth/Ways.h"
#include "tests/play/tour/Tour.h"

namespace {

using namespace ways;

// Taps the city to be attacked, then the one from which the generals come, and ends at rest in the
// picker.
const std::string attack =
    "city cC3_6\ntap 攻打\nuntil screen ChoseCity\ncity cC4_6\nuntil screen GenReadyFightWindow\nrest\n";

// For those stops that end in the picker itself.
Stop picker(const char* picture, const std::string& way)
{
    // The picker is left by its own button 取消, not by the back key.
    return {.screen = "GenReadyFightWindow", .picture = picture, .way = way, .out = "tap 取消"};
}

// The finished missions bring up a RewardListBox, which has to be closed before the lines of
// veteran are played. The lone "\n" parts the two: the literals before the plus are joined first,
// and the string is added to them.
const Tour tour(
    "Pickers",
    R"(control {"muster": {"uid": "@", "num": 40}, "finish": {"uid": "@", "missIds": ["m1203", "m1204"]}})"
    "\nuntil screen RewardListBox\nframes 60\nback\nrest" // the story has come to the city that he attacks
    "\n" +
        veteran("g1080", R"({"grade": 3})"),
    {
        picker("teams", attack + "tap 一键出战\ntap FtTeams::seat0_1"),
        picker("no-team", attack + "tap FtTeams::seat0_2"),
        picker(
            "battle",
            lives +
                "tap BiographyEntry::touchQuad\ntap KivMltUiItem::bio_g1080\nrest\ntap KivMltUiItem::battle_bat1080_1"),
        {.screen = "GenSltSetting", .way = attack + "tap GenReadyFightWindow_set"},
        {.screen = "GenSltWindow",
         .picture = "simple",
         .way = starBox("dianliangAni") + "tap FtTeams::starGen",
         .out = "tap 取消"},
    });

} // namespace
