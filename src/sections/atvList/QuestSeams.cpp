// The ways into the quest events from the main screen, and the way back from a level.
#include "sections/Screens.h"
#include "sections/arpgFight/ARPGFight.h"
#include "sections/horsewushuang/HorseWuShuang.h"
#include "sections/huangjinwushuang/HuangJinWuShuang.h"
#include "sections/jiemeiguiyuan/JieMeiGuiYuan.h"
#include "sections/mainWindow/MainBtn.h"
#include "sections/yidaizhao/YiDaiZhao.h"
#include "sections/yuedanping/YueDanPing.h"

namespace game {

namespace {

template <class Window>
bool calls()
{
    return Window::instance().getHuodongState() == 1;
}

template <class Window>
void reportTo(const rt::Value& result)
{
    Window::instance().overFight(result);
}

} // namespace

void fillQuestSeams()
{
    MainBtn::add({.key = "yidaizhao", .redPoint = &calls<YiDaiZhao>});
    MainBtn::add({.key = "huangjinwushuang", .redPoint = &calls<HuangJinWuShuang>});
    MainBtn::add({.key = "yuedanping", .redPoint = &calls<YueDanPing>});
    MainBtn::add({.key = "jiemeiguiyuan", .redPoint = &calls<JieMeiGuiYuan>});
    MainBtn::add({.key = "rixingqianli"}); // these two never have a red point
    MainBtn::add({.key = "shishuoxinyu"});

    ARPGNetAction::overHuangJinWuShuang = rt::handler(&reportTo<HuangJinWuShuang>);
    ARPGNetAction::overHorseWuShuang = rt::handler(&reportTo<HorseWuShuang>);
}

} // namespace game
