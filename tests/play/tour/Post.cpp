// Help and pages, mail and guide rewards, chat and friends.
#include "tests/play/tour/Tour.h"

namespace {

// The second stop reaches the same HelpView from the mail window, so its picture needs a name of
// its own; otherwise it would overwrite the first.
const Tour pages("Pages", "",
                 {
                     {.screen = "HelpView", .way = "tap GBtnList_help", .out = "tap 关闭"},
                     {.screen = "HelpView",
                      .picture = "entry",
                      .way = "tap GBtnList_mail\nuntil screen MailListWindow\nframes 3\ntap TopBar_help",
                      .out = "tap 关闭"},
                     {.screen = "WebView",
                      .way = "tap GBtnList_atvlist\ntap GBtnList_libaoma\nuntil screen WebView\nframes 30",
                      .out = "tap 关闭"},
                 });

// The line break inside the raw literal is a real one and parts two commands.
constexpr auto letters =
    R"(control {"mail": {"uid": "@", "title": "借粮", "sender": "AA1f90000003", "days": 1, "text": "兄台：我军粮尽，可否暂借五千石？秋后奉还。"}}
control {"deed": {"uid": "@", "key": "userMoneyCost", "num": 40}})";
// Ends in a newline, so that each stop can add its lines directly.
const std::string ownMail = "tap GBtnList_mail\ntap TFTab::MailListWindow_tab1\n";

// The order counts for the two stops on the letter 主公亲启: the first leaves it by MailDetail_1, and
// "claimed" opens it again and waits for 已领取, which tells that its gift has been taken.
const Tour mail("Mail", letters,
                {
                    {.screen = "MailListWindow", .way = ownMail + "until text 借粮"},
                    {.screen = "MailDetail", .way = ownMail + "tap 主公亲启", .out = "tap MailDetail_1"},
                    {.screen = "MailDetail",
                     .picture = "claimed",
                     .way = ownMail + "tap 主公亲启\nuntil text 已领取",
                     .out = "tap MailDetail_0"},
                    {.screen = "MailDetail", .picture = "player", .way = ownMail + "tap 借粮\nuntil text 青衫司马"},
                    {.screen = "ShowMissList", .way = "tap GBtnList_cityMissions\nframes 25"},
                    {.screen = "ShowMissList", .picture = "fights", .way = "tap GBtnList_cityMissions\ntap 战事"},
                });

// Four commands, one to a line: three messages, of the player himself and of two others, and a
// general given to him. The message with channel 1 comes from the partner whom the last stop looks
// for under 私聊.
constexpr auto lines = R"(control {"say": {"uid": "@", "from": "@", "text": "初来乍到，请多关照/抱拳/微笑"}}
control {"say": {"uid": "@", "from": "AA1f90000028", "text": "<b>#$大家好，我的名字有点怪，说的话也很长，长到一行放不下，只好换一行接着说。"}}
control {"say": {"uid": "@", "from": "AA1f90000003", "channel": 1, "text": "兄台可愿来我们江左风流？/干杯"}}
control {"give": {"uid": "@", "rewards": {"type": 301, "id": "g1373", "num": 1}}})";
// The second string is made from the first. Within one declaration they are initialised from left
// to right, so room is ready when lists needs it.
const std::string room = "tap BottomBar::chatShow\ntap TFTab::ChatRoom_tab0\n",
                  lists = room + "tap TFTab::ChatRoom_tab3\n";

// The stops on friends build on each other. "requests" shows 小卒过河 among those who ask, UsrDetail
// leaves by the button that adds him, and the USocialWindow after it waits for his name without
// opening 请求. Moved ahead of UsrDetail, it would look for a friend who is not there yet.
const Tour
    chat("Chat", lines,
         {
             {.screen = "worldMap", .picture = "strip", .out = ""},
             {.screen = "ChatRoom", .way = room + "frames 15"},
             {.screen = "ChatRoom", .picture = "faces", .way = room + "tap ChatRoom::emoj\ntap ChatMsgFeelView::face1"},
             {.screen = "USocialWindow", .picture = "requests", .way = lists + "tap 请求\nuntil text 小卒过河"},
             {.screen = "UsrDetail", .way = lists + "tap 请求\ntap 小卒过河", .out = "tap UsrDetail_btn_addToFriend"},
             {.screen = "USocialWindow", .way = lists + "until text 小卒过河"},
             {.screen = "ChatRoom", .picture = "partners", .way = room + "tap 私聊\nuntil text 青衫司马"},
         });

} // namespace
