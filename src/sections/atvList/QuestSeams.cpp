// The ways into the quest events from the main screen.
#include "sections/Screens.h"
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

} // namespace

void fillQuestSeams()
{
    MainBtn::add({.key = "yidaizhao", .redPoint = &calls<YiDaiZhao>});
    MainBtn::add({.key = "huangjinwushuang", .redPoint = &calls<HuangJinWuShuang>});
    MainBtn::add({.key = "yuedanping", .redPoint = &calls<YueDanPing>});
    MainBtn::add({.key = "jiemeiguiyuan", .redPoint = &calls<JieMeiGuiYuan>});
}

} // namespace game
