// The store of mail against the server's post, without a window.
#include "basic/net/command/MissionCommands.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/MissCondition.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "tests/play/data/InGame.h"

using namespace game;
using rt::Value;

namespace {

struct MailStore : InGame
{
    void post(std::string_view fields) { control(rt::textOf(R"({"mail":{"uid":"@",)", fields, "}}")); }
    std::string titles() const
    {
        std::string all;
        for (const auto& mail : store.normalMailVec())
            all += mail->title() + " ";
        return all;
    }
    rt::Ref<Mail> mail(std::string_view title) const
    {
        for (const auto& one : store.normalMailVec())
            if (one->title() == title) return one;
        return {};
    }
    static int gold() { return UMoneyFoodEtc::instance().getUserMoney(); }

    UMail& store = UMail::instance();
    static constexpr auto tenGold = R"("rewards":[{"type":9,"id":"userMoney","num":10}])";
};

} // namespace

TEST_F(MailStore, ANewPlayerFindsThreeLettersAndConquestsBringMore)
{
    EXPECT_EQ(store.normalMailVec().size(), 2);
    EXPECT_EQ(mail("告天下诸侯书")->mainType(), Mail::OF_SERVER);
    EXPECT_EQ(mail("主公亲启")->button().size(), 2);
    EXPECT_EQ(store.getGuideMissMailVec().size(), 1);
    EXPECT_FALSE(store.isMailBtnRedPoint()) << "below six cities";

    control(R"({"conquer":{"uid":"@","num":5}})");
    ASSERT_TRUE(client->until([&] { return store.getGuideMissMailVec().size() == 3; }));
    EXPECT_TRUE(store.isMailBtnRedPoint());
    push(107, R"({"type":10,"serverMail":{"mailList":{"old":{"title":"old","timeStamp":5}}}})");
    std::vector<std::string> ids;
    for (const auto& one : store.normalMailVec())
        ids.push_back(one->id().text());
    DoMailAction::dispatchSetMailReadCmd(ids);
    sync();
    EXPECT_FALSE(store.isMailBtnRedPoint()) << "neither guide mails count nor what is older than he";
    EXPECT_FALSE(store.getFirstUnreadMail());
}

TEST_F(MailStore, UnreadOnesStandFirstThenTheHeavierAndReadingMovesNothingUntilTheNextMail)
{
    post(R"("title":"light","weight":1)");
    post(R"("title":"heavy","weight":5)");
    EXPECT_TRUE(titles().starts_with("heavy light "));
    DoMailAction::dispatchSetMailReadCmd({mail("heavy")->id().text()});
    sync();
    EXPECT_TRUE(mail("heavy")->r());
    EXPECT_TRUE(titles().starts_with("heavy light "));
    EXPECT_EQ(store.getFirstUnreadMail()->title(), "light");
    post(R"("title":"new")");
    EXPECT_TRUE(titles().starts_with("light ") && titles().ends_with(" heavy ")) << titles();
}

TEST_F(MailStore, TermsDecideWhichClientHoldsAMail)
{
    const std::pair<const char*, bool> cases[]{{R"({"ver":"1.3.4","par":">="})", true},
                                               {R"({"ver":"1.3.10","par":"<"})", false},
                                               {R"({"ver":"9"})", true},
                                               {R"({"ver":"1.3.4","par":"~"})", false},
                                               {R"({"sys":["ios","windows"]})", true},
                                               {R"({"sys":["ios"]})", false},
                                               {R"({"source":[]})", false},
                                               {R"({"gametype":["qmr"]})", true}};
    for (int i = 0; const auto& [terms, isHeld] : cases) {
        post(rt::textOf(R"("title":"t)", ++i, R"(","terms":)", terms));
        EXPECT_EQ(bool(mail(rt::textOf("t", i))), isHeld) << terms;
    }
}

TEST_F(MailStore, AMailAppearsAtItsShowTimeAndGoesWhenItExpires)
{
    post(rt::textOf(R"("title":"later","days":2,)", tenGold, R"(,"terms":{"showTime":)", now() + 3 * 86'400, "}"));
    post(R"("title":"notice","all":1,"days":1)");
    EXPECT_FALSE(mail("later"));
    EXPECT_EQ(mail("notice")->validityText(), "还可保留1天");
    const int before = gold();
    DoMailAction::dispatchDoMailAction(rt::textOf("mail", rt::plainIndex(mail("notice")->id().text().substr(4)) - 1),
                                       1);
    sync();
    EXPECT_EQ(gold(), before) << "it cannot be claimed early";

    moveClock("+73h");
    EXPECT_TRUE(client->until([&] { return bool(mail("later")); }));
    moveClock("+3d");
    EXPECT_TRUE(client->until([&] { return !mail("later") && !mail("notice"); }));
    EXPECT_TRUE(mail("主公亲启"));
}

TEST_F(MailStore, AClaimPaysOnceByWhateverWayAndTheConditionFollows)
{
    const auto isWaiting = [] { return MissCondition::standing().isRwdMailWaiting; };
    post(rt::textOf(R"("title":"all","all":1,)", tenGold, R"(,"buttons":[{"name":"btn_sure","actType":1}])"));
    EXPECT_TRUE(isWaiting());
    const int before = gold();
    const std::string shared = mail("all")->id().text(), own = mail("主公亲启")->id().text();
    const std::string guide = store.getGuideMissMailVec()[0]->id().text();
    DoMailAction::dispatchDoMailAction(shared, 1);
    DoMailAction::dispatchDoMailAction(shared, 1);
    DoMailAction::dispatchSetMailReadCmd({shared, own, own, guide}, true);
    DoGuideMissAction::getGuideMailRwd(own);
    sync();
    EXPECT_EQ(gold(), before + 10 + 20);
    EXPECT_EQ(mail("all")->type(), UMail::TYPE_NORMAL);
    EXPECT_EQ(mail("all")->rwdArrGot().size(), 1);
    EXPECT_EQ(mail("all")->button()[1]["name"], "btn_sure");
    EXPECT_EQ(mail("主公亲启")->validityText(), "还可保留15天") << "as if it had held nothing";
    EXPECT_FALSE(isWaiting());

    const int food = UMoneyFoodEtc::instance().getFood();
    DoGuideMissAction::getGuildAllRwd({guide, guide}, {}, {});
    sync();
    EXPECT_EQ(UMoneyFoodEtc::instance().getFood(), food + 2000);
    EXPECT_TRUE(store.getGuideMissMailVec().empty());
}

TEST_F(MailStore, AFullBoxGivesUpItsOldestWithoutAReward)
{
    post(rt::textOf(R"("title":"unclaimed",)", tenGold));
    post(R"("title":"idle","times":200)");
    sync();
    EXPECT_TRUE(mail("unclaimed"));
    EXPECT_LE(store.normalMailVec().size(), 203U);
}

TEST_F(MailStore, WhatWasMissedComesWithTheNextRequestAndOldNoticesAreNotForNewcomers)
{
    const rt::Key own = mail("主公亲启")->id();
    control(R"({"fault":{"where":81,"kind":"lose","times":1}})");
    push(
        107,
        R"({"type":10,"serverMail":{"mailList":{"old":{"title":"old","timeStamp":5},"ghost":{"title":"ghost","timeStamp":4000000000}}}})");
    EXPECT_TRUE(mail("ghost") && !mail("old"));
    push(107, rt::textOf(R"({"type":10,"persionalMail":{"mailList":{")", own, R"(":null}}})"));
    EXPECT_FALSE(mail("主公亲启"));

    push(107, R"({"type":12})");
    sync();
    EXPECT_FALSE(mail("主公亲启")) << "that answer was lost";
    store.forceReqtRefreshMailList();
    sync();
    EXPECT_TRUE(mail("主公亲启") && !mail("ghost")) << titles();
}
