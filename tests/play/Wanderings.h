// Where a wanderer sets out, and what happens to him on his way.
#pragma once

#include "runtime/value/Text.h"
#include "tests/play/growth/Ways.h"

namespace wandering {

inline std::string control(std::string_view verb, std::string_view fields = "")
{
    return rt::textOf(R"(control {")", verb, R"(": {"uid": "@")", fields.empty() ? "" : ", ", fields, "}}");
}

// --- Lines that lead from the start of the program to a point of the game

// No wizard or story is skipped.
inline std::string newPlayer() { return "until screen Login\ntap LoginMainUI_quick\n"; }

// For him who is on the map: every city is his and the story is told.
inline std::string endOfCampaign()
{
    return control("conquer", R"("num": 99)") + "\n" + control("chapters", R"("num": 99)") + "\n";
}

inline std::string midGame()
{
    return rt::textOf("enter\n", control("conquer", R"("num": 5)"), "\n", control("chapters", R"("num": 3)"), "\n",
                      control("muster", R"("num": 14)"), "\n", control("recharge", R"("key": "gold30")"), "\n",
                      ways::wealthy, ways::veteran("g1280"));
}

inline std::string endGame()
{
    return rt::textOf("enter\n", endOfCampaign(), control("muster", R"("num": 60)"), "\n",
                      control("recharge", R"("key": "gold648")"), "\n", control("guild"), "\n",
                      control("enfeoff", R"("cityKey": "cC1_0")"), "\n", control("workshops", R"("exp": 6)"), "\n",
                      ways::berserkers(), ways::wealthy, ways::wealthy, ways::veteran("g1280"),
                      ways::veteran("g1224", R"({"starSkill": {"lv": 9}})"));
}

// --- What happens meanwhile: some lines each

using Happenings = std::vector<std::string>;

// What takes no time: gifts, letters, and a look at his cities, his neighbours' and the families of screens.
inline Happenings company()
{
    return {
        ways::wealthy + "home\ntap GBtnList_shop",
        "home\ntap KivBottomBar::back2",
        control("mail", R"("title": "犒军", "text": "薄礼。", "rewards": [{"type": 9, "id": "food", "num": 500}])") +
            "\nhome\ntap GBtnList_mail",
        "home\ncity cC4_5",
        "home\ntap KivBottomBar::back1\ntap KivMltUiItem::icon_g1001\ntap 培养",
        control("say", R"("from": "AA1f90000003", "channel": 1, "text": "别来无恙？/干杯")"),
        "home\ntap KivBottomBar::back3",
        "home\npick jieliang\ntap FightDetailUi_ok\ntap MsgBox_1\nrest\ntap 一键出战\ntap 确定",
        control("besiege", R"("cityKey": "cC1_0")") + "\nminimise\nframes 30\nrestore",
        "home\ntap KivBottomBar::back4",
        "home\ncity cC5_4",
    };
}

inline std::string meanwhile(const Happenings& happenings)
{
    std::string lines;
    for (const std::string& happening : happenings)
        lines += rt::textOf("meanwhile ", rt::replaceAll(rt::trim(happening), "\n", " ; "), "\n");
    return lines;
}

} // namespace wandering
