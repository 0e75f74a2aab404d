// The quiz.
#include "basic/usrdtsystem/UMail.h"
#include "sections/shishuoxinyu/ShiShuoXinYu.h"
#include "tests/play/quests/Quester.h"
#include "utils/events/KeptPlace.h"

using namespace game;
using rt::Value;

namespace {

const struct
{
    const char* title;
    std::array<const char*, 4> choices;
} known[]{
#include "localserver/features/quizQuestions.inc"
};

struct Quiz : Quester
{
    static Value held() { return record("shishuoxinyu"); }
    void open()
    {
        begin();
        act("pick quiz\ntap 开始");
    }
    void startRound(const std::string& mode)
    {
        const Value before = held()["roundTimes"];
        tapUntil("tap " + mode, [&] { return held()["roundTimes"] != before; });
        EXPECT_FALSE(held().has("answers")) << "they would give the round away";
    }
    void awaitQuestion(int index)
    {
        const std::string title = held()["questions"][index]["title"].text();
        act(rt::textOf("until text ", index + 1, "、", title));
        EXPECT_TRUE(asked.insert(title).second) << title;
    }
    void answer(int index, bool isRight = true)
    {
        awaitQuestion(index);
        const Value question = held()["questions"][index];
        const auto row = std::ranges::find_if(known, [&](const auto& one) { return question["title"] == one.title; });
        const auto button = rt::textOf("Ssxy_answer", question["answers"].indexOf(row->choices[isRight ? 0 : 1]));
        const auto place = play::whereIs(button);
        act("frames 6\ntap " + button);
        EXPECT_TRUE(place && KeptPlace::holds(*place)) << "a second quick tap would answer what he has not read";
    }
    std::set<std::string> asked;
};

} // namespace

TEST_F(Quiz, AWrongAndATimedOutAnswerAreAnalysedAndABoxOpensAtItsThreshold)
{
    open();
    startRound("闲谈");
    picture("quiz-scroll");
    answer(0);
    answer(1, false);
    awaitQuestion(2);
    act("frames 310");
    answer(3);
    answer(4);
    act("until text 本周答对3题\nuntil text 再答对2题");
    picture("quiz-result");
    act("tap Ssxy_check\nuntil text 过时未答");
    for (const int index : {1, 2})
        act("until text " + held()["questions"][index]["title"].text());
    picture("quiz-analysis");
    act("tap 取消\ntap Ssxy_QmBoxButton\nuntil text 暂且打不开\ntap MsgBox_0");
    EXPECT_TRUE(refusesEvent("shishuoxinyu", "quiz", R"({"actType": 2})", "not reached"));
    EXPECT_TRUE(refusesEvent("shishuoxinyu", "quiz", R"({"actType": 1, "data": {"answers": []}})", "no round is open"));

    give("userMoney", 60);
    const int gold = Producer::held("userMoney"), copper = Producer::held("gameMoney");
    NetworkBasic::respond(false); // he taps again before the questions come
    act("tap ¤20雅辩\ntap ¤20雅辩");
    NetworkBasic::respond(true);
    act("expect personal@.9.atvList.shishuoxinyu.roundTimes 2");
    for (int index = 0; index < 5; ++index)
        answer(index, index == 0);
    act("until text 本周答对5题，宝箱可以开了\ntap Ssxy_QmBoxButton\nuntil text 再答对10题");
    EXPECT_EQ(Producer::held("userMoney"), gold - 20);
    EXPECT_EQ(Producer::held("gameMoney"), copper + 500);
}

// By commands, without the window.
TEST_F(Quiz, BoxesBeginAnewEachWeekAndThoseThatWereReachedAreSent)
{
    const auto ask = [](const Value& data) {
        send(86, rt::json::write(rt::record({{"name", "shishuoxinyu"}, {"missId", "quiz"}, {"data", data}})));
    };
    const auto playRound = [&](int mode, int right) {
        ask(rt::record({{"actType", 0}, {"data", rt::record({{"type", mode}})}}));
        until([] { return held()["isRun"] == true; });
        const Value answers = rt::array();
        for (const Value question : held()["questions"].items()) {
            const auto row =
                std::ranges::find_if(known, [&](const auto& one) { return question["title"] == one.title; });
            answers.push(answers.size() < right ? question["answers"].indexOf(row->choices[0]) : -1);
        }
        ask(rt::record({{"actType", 1}, {"data", rt::record({{"answers", answers}})}}));
        until([] { return held()["isRun"] == false; });
    };
    const auto boxesSent = [] {
        return std::ranges::count_if(UMail::instance().normalMailVec(),
                                     [](const auto& mail) { return mail->title() == "竹林清谈"; });
    };
    begin();
    playRound(0, 5);
    EXPECT_EQ(held()["totalRightNum"], 5);
    ask(rt::json::parse(R"({"actType": 0, "data": {"type": 0}})")); // which he leaves
    until([] { return held()["isRun"] == true; });
    nextWeek();
    until([&] { return boxesSent() == 1; });
    EXPECT_EQ(held()["totalRightNum"], 0);

    daysLater(1);
    give("userMoney", 80);
    for (int round = 0; round < 3; ++round)
        playRound(1, 5);
    daysLater(2);
    EXPECT_TRUE(refusesEvent("shishuoxinyu", "quiz", R"({"actType": 0, "data": {"type": 1}})", "no box is left"));
    for (const int box : {5, 15, 30}) {
        ask(rt::json::parse(R"({"actType": 2})"));
        until([&] { return held()["lastGetRwdTotalRightNum"] == box; });
    }
    playRound(0, 1);

    // On Sunday he begins a round that ends in the new week.
    waitUntil(GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_WEEK_END) - 30);
    ask(rt::json::parse(R"({"actType": 0, "data": {"type": 0}})"));
    until([] { return held()["isRun"] == true; });
    waitUntil(now() + 40);
    ask(rt::json::parse(R"({"actType": 1, "data": {"answers": []}})"));
    until([] { return held()["isRun"] == false && held()["totalRightNum"] == 0; });
    EXPECT_EQ(boxesSent(), 1) << "nothing was left this time";
}

TEST_F(Quiz, ARoundThatIsLeftOrLateCountsForNothingAndTheNextStillBegins)
{
    open();
    startRound("闲谈");
    answer(0);
    act("tap shishuoxinyu_close\ntap 开始");
    startRound("闲谈"); // "isRun" has stayed true, so it is not in the push
    answer(0);
    waitUntil(now() + 131);
    act("until text 席已散了\nback\nuntil text 竹林清谈");
    EXPECT_EQ(ShiShuoXinYu::instance().sectionSwitch()["state"], 0);
    EXPECT_EQ(logged("command", R"("actType":1)"), 0);
    EXPECT_TRUE(
        refusesEvent("shishuoxinyu", "quiz", R"({"actType": 1, "data": {"answers": []}})", "the round is over"));
    waitUntil(now() + 40);
    untilServed([] { return held()["isRun"] == false; });

    act("tap 开始");
    startRound("闲谈");
    EXPECT_EQ(ShiShuoXinYu::instance().getShiShuoXinYuConditionState(), 1);
    EXPECT_TRUE(refusesEvent("shishuoxinyu", "quiz", R"({"actType": 0, "data": {"type": 0}})", "no round is left"));
    act("home");
    waitUntil(now() + 131);
    act("frames 60");
    EXPECT_EQ(stack(), "worldMap") << "no word of a round that he has left";
    daysLater(1);
    EXPECT_EQ(ShiShuoXinYu::instance().getShiShuoXinYuConditionState(), 0);
    EXPECT_TRUE(refusesEvent("shishuoxinyu", "quiz", R"({"actType": 0, "data": {"type": 0}})", "is not running"));
}
