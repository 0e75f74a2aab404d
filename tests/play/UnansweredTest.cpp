// Requests that the server passes over. Where the game waits for the answer, the player can soon go on without it.
#include "basic/component/ShowMapLoad.h"
#include "sections/choujiang/Choujiang.h"
#include "sections/fightshowA/data/FightData.h"
#include "tests/play/production/Producer.h"

namespace {

using namespace game;

struct Unanswered : Producer
{};

std::string silence(int command)
{
    return rt::textOf(R"(control {"fault": {"where": )", command, R"(, "kind": "silence", "times": 1}})", "\n");
}

struct Wait
{
    const char *what, *way; // from the map
    bool (*isReady)();
    std::string ask;
    bool (*lasts)(); // none where there is no end to wait for
    const char* again;
};
const Wait waits[]{{"a battle of a biography", R"(open BiographyWindow {"bioId": "g1001"})", nullptr,
                    R"(tap KivMltUiItem::battle_bat1001_1
until text 须出阵
tap KivMltUiItem::icon_g1001
tap KivMltUiItem::icon_g1002
tap KivMltUiItem::icon_g1003
until text 3员武将出征
tap 确定
until text 不再退还
)" + silence(119) + "tap MsgBox_1",
                    &ShowMapLoad::isShown, "tap KivMltUiItem::battle_bat1001_1\nuntil text 须出阵"},
                   {"the wares of the day", "event pond", nullptr, silence(86) + "pick pond\ntap 前去看看\nback",
                    nullptr, "pick pond\ntap 前去看看\nuntil text ¤30"},
                   {"the list of guilds", R"(control {"clock": "1m"})", nullptr,
                    silence(80) + "tap KivBottomBar::back5", nullptr,
                    "tap GangMainWindow::animationKeyClick3\nuntil screen GangListWindow"},
                   {"the box at the end of a walk",
                    R"(control {"give": {"uid": "@", "rewards": {"type": 3, "id": "prop1302", "num": 9}}}
event boardGame
pick boardGame)",
                    [] { return Choujiang::instance().board() != nullptr; },
                    "tap 行军\ntap 顺行\nuntil text 停止 5s\n" + silence(200) + "tap Choujiang_tingzhiBtn",
                    [] { return rt::toInt(Producer::own("choujiang")["step"]) > 0; },
                    "tap 行军\ntap 顺行\nuntil text 停止 5s"},
                   {"a retreat, and the next move",
                    R"(control {"fight": {"uid": "@", "fightId": "heifengzhai", "turn": 0}}
join)",
                    [] { return FightData::state() == FightData::WAITC; },
                    silence(26) + silence(25) + "tap FightUI_escape\nuntil screen MsgBoxV1\ntap MsgBox_1",
                    [] { return FightData::isGiveUpFlag(); },
                    "until text 退兵\ntap FightUI_fight\nuntil text 再擂鼓\ntap FightUI_fight\nuntil text 合 2/"}};

} // namespace

TEST_F(Unanswered, APlayerGoesOnWithoutTheAnswer)
{
    start();
    act("enter");
    for (const auto& [what, way, isReady, ask, lasts, again] : waits) {
        SCOPED_TRACE(what);
        act("home");
        act(way);
        if (isReady) until(isReady);
        act(ask);
        if (lasts) {
            until(lasts);
            until([lasts = lasts] { return !lasts(); });
        }
        act(again);
    }
}
