// The boxes that tell of a lack, in the game's own words and with its own buttons.
#include "basic/GameShell.h"
#include "basic/usrdtsystem/GRwdCostMsg.h"
#include "sections/Screens.h"
#include "sections/message/MsgBoxV1.h"
#include "tests/play/windows/Hall.h"

using namespace game;

TEST(Lacks, TheButtonsOfTheirBoxesLeadOn)
{
    const auto hall = rt::make<Hall>(1280, 720);
    Sections::regist<MsgBoxV1>();
    fillMessageSeams();
    std::string asked;
    GameShell::showSection = rt::handler(hall.get(), [&](const rt::Key& screen) { asked += screen.text() + " "; });

    for (const auto& [wealth, button] :
         {std::pair("gameMoney", 0), {"gameMoney", 1}, {"userMoney", 0}, {"userMoney", 1}})
    {
        GRwdCostMsg::instance().reportWealthLackMsg({{GRwdCost::TYPE_WEALTH, wealth, 1200, 450}});
        hall->driver.step(10);
        if (button == 0) hall->save(rt::textOf("lack-", wealth));
        EXPECT_TRUE(hall->tap(rt::textOf("MsgBox_", button)));
        hall->driver.step(10);
    }
    EXPECT_EQ(asked, "TongqianBaocang Shop PayList ");
}
