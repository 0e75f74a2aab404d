// The chat and the friends: the player in the real client, and others on bare connections.
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/USocial.h"
#include "basic/usrdtsystem/UsrInfoList.h"
#include "basic/usrdtsystem/general/General.h"
#include "runtime/app/Input.h"
#include "sections/chatroom/ChatMsgDrawManager.h"
#include "sections/chatroom/ChatMsgView.h"
#include "sections/chatroom/ChatRoom.h"
#include "sections/chatroom/ChatRoomMiniView.h"
#include "sections/user/UsrDetail.h"
#include "tests/localserver/TestClient.h"
#include "tests/play/post/AtHome.h"
#include "utils/ApplicationState.h"
#include "utils/user/UserData.h"

using namespace game;
using rt::Value;

namespace {

constexpr auto odd = "AA1f90000028", scholar = "AA1f90000003";

struct Other : test::TestClient
{
    Other(int port, const std::string& account) : TestClient(port) { join(account); }

    void say(int channel, std::string_view text, std::string_view to = "")
    {
        command(83, rt::record({{"channel", channel}, {"uid", to}, {"text", text}}));
    }
    void social(int type, const std::string& other)
    {
        command(82, rt::record({{"type", type}, {"otherUid", other}, {"otherUidArr", rt::array({other})}}));
    }
    // The texts of real players that have come since the last call, and what the system has told him.
    std::string heard()
    {
        command(83, rt::record({{"type", 1}, {"uid", "nobody"}}));
        std::string all;
        for (Value line; !(line = awaitPush(83)["value"][0]).has("lines");)
            if (line.has("sys") || line["text"].text().starts_with("AA1f1"))
                all += (line.has("sys") ? line["sys"].text() : rt::split(line["text"].text(), "#$").at(3)) + " ";
        return all;
    }
    std::string unread()
    {
        command(83, rt::record({{"type", 1}}));
        Value lines;
        while (!(lines = awaitPush(83)["value"][0]).has("lines")) {
        }
        return lines["unread"].join(" ");
    }
    std::string list(const char* name)
    {
        heard();
        askForBlocks();
        return areas["personal" + uid]["9"]["social"][name]["uidArr"].orElse(rt::array()).join(" ");
    }
};

struct Chat : AtHome
{
    int port() const { return rt::toInt(rt::json::parse(ask("/serverList.php", ""))["servers"][0]["port"]); }

    void openRoom() { act("tap BottomBar::chatShow\ntap TFTab::ChatRoom_tab0\nuntil screen ChatRoom"); }
    void pause(int seconds = 4)
    {
        act(rt::textOf(R"(control {"clock": ")", seconds, R"("})"));
        logged("");
    }
    void write(std::string_view text)
    {
        act(rt::textOf("tap ChatRoom::input\nframes 2\ntype ", text, "\nkey 13\nframes 2"));
    }
    bool shows(std::string_view markup)
    {
        return until([&] {
            return std::ranges::any_of(ChatRoom::instance().msgViews(),
                                       [&](const auto& view) { return view->chatMsgModel()->msg == markup; });
        });
    }
    static bool isFriend(const std::string& uid) { return USocial::instance().isInFriend(uid); }
};

} // namespace

TEST_F(Chat, TwoPlayersExchangeLinesOnAllChannelsAndAThirdHearsOnlyTheWorld)
{
    Other mate(port(), "mateAccount"), stranger(port(), "strangerAccount");
    openRoom();
    act("tap TFTab::ChatRoom_tab1\nuntil text 尚未加入帮会\ntap MsgBox_0");
    for (const std::string& uid : {UserData::uid(), mate.uid})
        act(R"(control {"guild": {"uid": ")" + uid + R"(", "id": "gang1_2", "position": 2}})");
    ASSERT_TRUE(until([] { return !UGang::instance().gangId().empty(); }));

    act("tap ChatRoom::emoj\ntap ChatMsgFeelView::face1\ntap ChatRoom_send");
    ASSERT_TRUE(shows("/大笑"));
    pause();
    act("tap TFTab::ChatRoom_tab1");
    write("帮里 好");
    mate.say(ChatMsgModel::GANG, "收到");
    ASSERT_TRUE(shows("帮里好") && shows("收到"));

    pause();
    mate.say(ChatMsgModel::PERSIONAL, "悄悄话", UserData::uid());
    stranger.say(ChatMsgModel::GANG, "没有盟");
    ASSERT_TRUE(until(&ChatRoom::isRedFriendPointFun));
    act("tap TFTab::ChatRoom_tab2\ntap 悄悄话");
    EXPECT_TRUE(shows("悄悄话"));
    EXPECT_TRUE(until(std::not_fn(&ChatRoom::isRedFriendPointFun)));

    act("tap TFTab::ChatRoom_tab3\nuntil screen USocialWindow\nback\nuntil screen ChatRoom");
    write("只告诉你");
    ASSERT_TRUE(shows("只告诉你")) << "the fourth tab leaves the conversation as it was";
    EXPECT_EQ(mate.heard(), "/大笑 帮里好 收到 悄悄话 只告诉你 ");
    EXPECT_EQ(stranger.heard(), "/大笑 主公不在帮会之中 ");
}

TEST_F(Chat, TheSameTextAndHasteAreRefusedAndOneEnterSendsOnce)
{
    openRoom();
    act("tap ChatRoom::input\nframes 2\ntype 一");
    driver.compose("ju");
    driver.key(rt::enterKey);
    driver.type("句");
    EXPECT_EQ(logged("text:"), 0) << "that Enter belonged to the input method";
    act("key 13\nframes 2");
    EXPECT_EQ(stack(), "worldMap ChatRoom");

    write("一 句");
    act("until text 已经说过\ntap MsgBox_0\nuntil screen ChatRoom");
    pause();
    write("二句");
    write("卖外挂");
    act("until text 太急\ntap MsgBox_0\nuntil text 卖外挂");
    pause();
    act("tap ChatRoom_send");
    EXPECT_EQ(logged("text:卖"), 1);
    EXPECT_EQ(logged("text:一句"), 1);
    EXPECT_EQ(logged("外挂"), 0);

    pause();
    act(R"(control {"fault": {"where": 83, "kind": "silence", "times": 1}})");
    write("三句");
    pause();
    write("三句");
    EXPECT_TRUE(shows("三句")) << "nobody has heard the first";
}

TEST_F(Chat, ARefusedLineWaitsForAnEmptyField)
{
    Other mate(port(), "mateAccount");
    mate.say(ChatMsgModel::PERSIONAL, "悄悄话", UserData::uid());
    openRoom();
    act("tap TFTab::ChatRoom_tab2\ntap 悄悄话");
    mate.social(2, UserData::uid());
    mate.heard();
    const std::string back = "tap TFTab::ChatRoom_tab2\ntap 悄悄话\nuntil text 在吗\n";
    write("在吗");
    act("tap TFTab::ChatRoom_tab0\nuntil text 黑名单");
    EXPECT_FALSE(reads("在吗")) << "the world need not know";
    act(back + "tap TFTab::ChatRoom_tab0\nframes 2");
    EXPECT_FALSE(reads("在吗")) << "nor what he has not sent yet";
    act(back);
    pause();
    act("tap ChatRoom::input\nframes 2");
    driver.keyDown(rt::enterKey);
    act("frames 2\nuntil text 在吗"); // it is back before he lets go of the key
    driver.keyUp(rt::enterKey);
    act("frames 2");
    EXPECT_EQ(stack(), "worldMap ChatRoom") << "it is not sent again";
    act(R"(control {"push": {"uid": "@", "number": 99, "values": {"": {"returned": {"text0": "还在吗"}}}}})"
        "\nframes 3\nuntil text 在吗\nhome");
    openRoom();
    act("until text 还在吗");
}

TEST_F(Chat, TheServerRefusesLongHastyAndUnwantedLines)
{
    Other one(port(), "oneAccount"), two(port(), "twoAccount");
    one.say(ChatMsgModel::WORLD, std::string(1001, 'x'));
    one.say(ChatMsgModel::WORLD, "first");
    one.say(ChatMsgModel::WORLD, "second");
    const std::string told = one.heard();
    EXPECT_TRUE(told.starts_with("一句话不可多于") && told.ends_with("first 说得太急了，且歇一口气。 ")) << told;

    two.social(2, one.uid);
    EXPECT_EQ(two.heard(), "first ");
    pause(2); // which a client's clock may count as three
    one.say(ChatMsgModel::PERSIONAL, "private", two.uid);
    one.say(ChatMsgModel::WORLD, "public");
    one.social(0, two.uid);
    one.social(0, one.uid);
    one.social(0, "AA1f19999999");
    EXPECT_EQ(one.heard(), "你们之中有人在对方的黑名单上 public 你们之中有人在对方的黑名单上 ");
    EXPECT_EQ(two.heard(), "");
    EXPECT_EQ(logged("what:refusal"), 2 + 4);

    two.command(82, rt::record({{"type", 10}, {"keyWord", "司马"}}));
    EXPECT_EQ(two.awaitPush(101)["value"][0].join(" "), scholar);
}

TEST_F(Chat, AFriendshipIsAskedForAcceptedAndEndedOnBothSides)
{
    Other other(port(), "otherAccount");
    other.say(ChatMsgModel::WORLD, "交个朋友");
    openRoom();
    ASSERT_TRUE(shows("交个朋友"));
    act("rest");
    const auto view = ChatRoom::instance().msgViews().back();
    const rt::Point head = view->localToStage(UiBaseConfig::px(56), UiBaseConfig::px(40));
    driver.tap(head.x, head.y);
    act("until screen UsrDetail\nframes 90");
    EXPECT_EQ(logged("uidArr:[" + other.uid), 2) << "his line asked for him, and his profile once more";
    act("tap UsrDetail_btn_addToAsk\nuntil screen ChatRoom");
    logged("");
    EXPECT_TRUE(other.list("ask").ends_with(UserData::uid()));
    other.social(1, UserData::uid());
    ASSERT_TRUE(until([&] { return isFriend(other.uid); }));
    EXPECT_EQ(other.list("friend"), UserData::uid());

    const std::string name = "主公" + other.uid.substr(other.uid.size() - 4);
    act("tap TFTab::ChatRoom_tab3\ntap " + name + "\ntap UsrDetail_btn_removeFromFriend\nuntil text 割席\nback");
    act("tap UsrDetail_btn_privateChat\nuntil screen ChatRoom");
    EXPECT_EQ(stack(), "worldMap ChatRoom");
    EXPECT_EQ(ChatRoom::instance().curOtherId, other.uid);
    act("tap TFTab::ChatRoom_tab3\ntap " + name +
        "\ntap UsrDetail_btn_removeFromFriend\nuntil text 割席\ntap MsgBox_1\nuntil text 还没有好友");
    EXPECT_EQ(stack(), "worldMap ChatRoom USocialWindow");
    EXPECT_EQ(other.list("friend"), "");
}

TEST_F(Chat, RequestsAreAnsweredByRowOrAllAtOnceAndTheOtherLordsAnswerToo)
{
    Other late(port(), "lateAccount");
    EXPECT_TRUE(ChatRoom::isAllRedPointFun()) << "two ask a new player";
    openRoom();
    act("tap TFTab::ChatRoom_tab3\ntap 请求\ntap 小卒过河\ntap UsrDetail_btn_addToBlack\nuntil text 黑名单吗\ntap "
        "MsgBox_1");
    act("until screen USocialWindow");
    ASSERT_TRUE(until([] { return !reads("小卒过河"); }));
    act("tap USocialWindow_acceptAll\nuntil text 全部结为好友");
    late.social(0, UserData::uid());
    ASSERT_TRUE(until([&] { return USocial::instance().isInAsk(late.uid); }));
    act("tap MsgBox_1");
    ASSERT_TRUE(until([] { return isFriend("AA1f90000029"); }));
    EXPECT_FALSE(isFriend(late.uid)) << "he came after the question";
    act("rest\ntap 回绝\nuntil text 没有人登门\ntap 黑名单\ntap 解除\nuntil text 空无一人");
    EXPECT_FALSE(ChatRoom::isAllRedPointFun());

    USocial::instance().tryAddToAsk(scholar);
    MsgListManager::instance().sendMsgPerson("在吗", odd);
    late.say(ChatMsgModel::PERSIONAL, "在吗", odd);
    late.social(2, odd);
    const auto& store = MsgListManager::instance();
    const std::size_t said = store.getCurMsgList(MsgListManager::WORLD_TAB)->size();
    logged("");
    act("control {\"clock\": \"2m\"}");
    EXPECT_TRUE(until([&] { return isFriend(scholar) && store.isUnread(scholar) && store.isUnread(odd); }));
    act("control {\"clock\": \"2m\"}");
    EXPECT_TRUE(until([&] { return store.getCurMsgList(MsgListManager::WORLD_TAB)->size() > said; }));
    EXPECT_EQ(late.unread(), "") << "he has blacklisted him meanwhile";
}

TEST_F(Chat, TheSystemTellsOfARareGeneralInTheStripEachTime)
{
    const std::string name = General::ofId("g1373")->name();
    const auto isTold = [&] { return ChatRoomMiniView::instance()->curChatMsgModel()->msg.find(name) != name.npos; };
    for (int time = 0; time < 2; ++time) {
        control("give", R"("rewards": {"type": 301, "id": "g1373", "num": 1})");
        EXPECT_TRUE(until(isTold)) << time;
        pause();
        control("say", rt::textOf(R"("from": ")", scholar, R"(", "text": "恭喜")"));
        EXPECT_TRUE(until(std::not_fn(isTold)));
        pause();
    }
}

TEST_F(Chat, NamesAndTextsShowAsTheyAreAndAreDrawnAgainAfterALoss)
{
    control("say", rt::textOf(R"("from": ")", scholar, R"(", "text": "旧话", "times": 60)"));
    control("say", rt::textOf(R"("from": ")", odd, R"(", "text": "<font color='#ff0000'>#$&", "times": 70)"));
    openRoom();
    const auto& views = ChatRoom::instance().msgViews();
    ASSERT_TRUE(until([&] { return views.size() == 50 && views.back()->chatMsgModel()->uid == odd; }));
    const auto line = views.back()->chatMsgModel();
    EXPECT_EQ(line->nickName, "<b>#$@uid@");
    EXPECT_EQ(rt::readFontTags(line->msg, {}), (rt::TextRuns{{"<font color='#ff0000'>#$&", {}}}));
    driver.step(2);
    EXPECT_NE(ChatRoomMiniView::instance()->curChatMsgModel()->msg.find("[&lt;b>#$@uid@]"), std::string::npos);

    const auto drawn = line->texture;
    act("lose gpu\nframes 10");
    EXPECT_TRUE(drawn->isDisposed() && line->texture && line->texture->isDataUploaded());
    ApplicationState::setState(ApplicationState::DEACTIVATE);
    MsgListManager::instance().setUpWorldMsg(rt::record({{"sys", "趁人不在"}, {"ts", line->ts + 1}}));
    EXPECT_FALSE(views.back()->chatMsgModel()->texture);
    ApplicationState::setState(ApplicationState::ACTIVATE);
    EXPECT_TRUE(views.back()->chatMsgModel()->texture);
}

TEST_F(Chat, TheLogoutEmptiesChatAndMailAndTheNextLoginBringsThemBack)
{
    const auto& store = MsgListManager::instance();
    control("say", rt::textOf(R"("from": ")", scholar, R"(", "channel": 1, "text": "在吗")"));
    ASSERT_TRUE(until([&] { return store.isUnread(scholar); }));
    UMail::instance().setLitterMailPrize("some");
    openRoom();
    UserData::cleanUser();
    act("until screen Login\nframes 70");
    EXPECT_TRUE(!store.lastModel() && store.partners().empty() && UMail::instance().normalMailVec().empty());

    act("enter");
    EXPECT_TRUE(
        until([&] { return store.isUnread(scholar) && ChatRoomMiniView::instance()->curChatMsgModel()->texture; }));
    EXPECT_FALSE(UMail::instance().getLitterMailPrize("some"));
}

TEST_F(Chat, AWireTextIsReadFieldByField)
{
    const std::pair<const char*, const char*> cases[]{{"u1#$1000#$0#$hi#$n#$#$g#$more", "u1_1000 hi n  g"},
                                                      {"u1#$12.9#$3", "u1_12    "},
                                                      {"u1#$-1", "u1_4294967295    "},
                                                      {"u1#$abc#$#$a#$b#$c", "u1_0 a b c "}};
    for (const auto& [text, read] : cases) {
        ChatMsgModel line;
        line.parse2(text);
        EXPECT_EQ(rt::textOf(line.id, " ", line.msg, " ", line.nickName, " ", line.chenghao, " ", line.gangName), read);
    }
    ChatMsgModel one, other;
    one.parseSys2("捷报", 1);
    other.parseSys2("捷报", 2);
    EXPECT_EQ(one.id, other.id);
}

TEST_F(Chat, ALineIsBrokenAtTheWidthWithItsColoursAndEndsAfterEight)
{
    auto& drawing = ChatMsgDrawManager::instance();
    ChatMsgModel line;
    const auto linesOf = [&](std::string text) {
        line.msg = std::move(text);
        drawing.refreshChatMsgModeTexture(line);
        return line.height / drawing.lineHeight[0];
    };
    const auto times = [](int count, std::string_view text) {
        return rt::replaceAll(std::string(std::size_t(count), '*'), "*", text);
    };
    int fitting = 1;
    while (linesOf(times(fitting + 1, "字")) == 1)
        ++fitting;
    EXPECT_EQ(linesOf(times(fitting, "字") + "，"), 1) << "one mark is pulled back";
    EXPECT_EQ(linesOf(times(fitting, "字") + "，。"), 2);
    EXPECT_EQ(linesOf(times(12 * fitting, "字")), 9);
    EXPECT_EQ(linesOf(times(fitting, "&lt;")), 1);

    const auto first = line.texture;
    EXPECT_EQ(linesOf("<font color=\"#ff0000\">" + times(fitting + 1, "■") + "</font>"), 2);
    EXPECT_TRUE(first->isDisposed());
    EXPECT_EQ(drawing.msgBmd()->pixel(int(UiBaseConfig::fontSize0() / 2), drawing.lineHeight[0] * 3 / 2), 0xFFFF0000);
    linesOf("字");
    EXPECT_EQ(drawing.msgBmd()->pixel(int(UiBaseConfig::fontSize0() / 2), drawing.lineHeight[0] * 3 / 2), 0);

    using Icon = ChatMsgDrawManager::Icon;
    std::vector<ChatMsgDrawManager::Segment> segments;
    drawing.TranslateTextToVector("a//喜欢好/abcdefghi" + times(5, "/大笑"), segments);
    ASSERT_EQ(segments.size(), 11);
    EXPECT_TRUE((segments[0] == decltype(segments)::value_type("a/") &&
                 segments[1] == decltype(segments)::value_type(Icon{1, 0})));
    EXPECT_EQ(std::get<std::string>(segments[2]), "好/abcdefghi");
    EXPECT_EQ(std::get<std::string>(segments[10]), "/大笑") << "beyond the fifth";
}
