// A lord's correspondence from end to end, by taps alone, and over a restart.
#include "tests/play/Play.h"

TEST(Correspondence, MailPrizesFriendsAndTalkAreStillThereAfterARestart)
{
    const Play game;
    ASSERT_EQ(game.play(R"(enter
tap GBtnList_mail
tap TFTab::MailListWindow_tab1
tap 主公亲启
tap MailDetail_1
expect personal@.9.food 23000
tap TopBar_help
until screen HelpView
tap 关闭
home
tap GBtnList_cityMissions
tap ShowMissList_yijian
expect personal@.9.food 25000
home
tap BottomBar::chatShow
tap TFTab::ChatRoom_tab3
tap 请求
tap 小卒过河
tap UsrDetail_btn_addToFriend
tap TFTab::USocialWindow_tab0
tap 小卒过河
tap UsrDetail_btn_privateChat
tap ChatRoom::input
frames 2
type 久仰久仰
key 13
tap TFTab::ChatRoom_tab0
tap TFTab::ChatRoom_tab2
until text 久仰久仰
check)",
                        Play::tall),
              0)
        << game.output();

    EXPECT_EQ(game.play(R"(enter
tap GBtnList_mail
tap TFTab::MailListWindow_tab1
tap 主公亲启
until text 已领取
home
tap BottomBar::chatShow
tap TFTab::ChatRoom_tab0
tap TFTab::ChatRoom_tab2
until text 小卒过河
tap TFTab::ChatRoom_tab3
until text 小卒过河
expect personal@.9.food 25000
check)",
                        Play::tall),
              0)
        << game.output();
}
