// What the server allows in guilds, what it charges, and what its sample players do there: over the socket.
#include "basic/net/command/DoGangAction.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/UMoneyFoodEtc.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/rules/Guilds.h"
#include "tests/play/data/InGame.h"

namespace {

using namespace game;
using rt::Value;
using Do = DoGangAction;

struct Guilds : InGame
{
    Guilds()
    {
        control(R"({"dice":1})"); // time stands still, so nobody joins, gives or applies while a test looks at the list
        control(R"({"give":{"uid":"@","rewards":{"type":9,"id":"userMoney","num":1500}}})");
        Notice::addEventListener("Test", "userMailDataRefreshed",
                                 rt::handler(client.get(), [this](const rt::Key&, const Value& news) {
                                     for (const auto& [id, mail] : news["persionalMail"]["mailList"].entries())
                                         mail.isRecord() ? void(mails.set(id, mail)) : void(mails.erase(id));
                                 }));
    }

    static std::string resident(int index) { return rt::textOf("AA1f", 90'000'001 + index); }
    static rt::Ref<Gang> guild(const rt::Key& id = UGang::instance().gangId())
    {
        return GGangList::instance().getGangDt(id);
    }
    static int gold() { return UMoneyFoodEtc::instance().getUserMoney(); }

    void enrol(const std::string& uid, std::string_view fields = "")
    {
        control(rt::textOf(R"({"guild":{"uid":")", uid, "\"", fields.empty() ? "" : ",", fields, "}}"));
    }
    void wait(std::string_view span) { control(rt::textOf(R"({"clock":")", span, R"(","guildLife":{"uid":"@"}})")); }

    std::string refusalOf(const std::function<void()>& act) // "" when it was carried out
    {
        const int before = log("refusal").size();
        act();
        sync();
        return rules::textOrEmpty(log("refusal")[before]["why"]);
    }
    std::string mailTitled(std::string_view title) const
    {
        for (const auto& [id, mail] : mails.entries())
            if (mail["title"] == title) return id.text();
        return {};
    }

    // What the pushes have made of the list, against all of it asked for anew.
    void expectListAsOnServer()
    {
        const Value list = GGangList::instance().gangListObj(), held = rt::deepCopy(list);
        for (const Value record : held.items())
            record.erase("log"), record.erase("logTimeStamp");
        list.clear();
        Do::getGangList(true);
        sync();
        EXPECT_TRUE(rt::deepEquals(held, list)) << rt::json::write(held) << "\n" << rt::json::write(list);
    }

    const Value mails = rt::record();
};

struct GuildRights : Guilds, testing::WithParamInterface<int>
{};

} // namespace

TEST_P(GuildRights, EveryActIsAllowedAsTheSettingsSay)
{
    const int position = GetParam();
    const auto seat = [&] {
        if (position != Gang::NO_GANG) enrol("@", rt::textOf(R"("id":"gang1_2","position":)", position));
    };
    const auto by = [](const char* right) { return GGangList::gangCfg()[right]; };
    const Value master = rt::array({0}), members = rt::array({0, 1, 2}), nobody = rt::array();
    const struct
    {
        const char* name;
        Value allowed;
        std::function<void()> act;
    } acts[]{
        {"log", members, [] { Do::getGangLog("gang1_2"); }},
        {"another's log", nobody, [] { Do::getGangLog("gang1_1"); }},
        {"donate", by(GGangList::DONATEPOW), &Do::donate},
        {"rise", by(GGangList::LVUPPOW), [&] { enrol(resident(2), R"("with":{"score":6000})"), Do::upGangLevel(); }},
        {"name", by(GGangList::CHANGENAMEPOW), [] { Do::changeName("Red 山河"); }},
        {"emblem", by(GGangList::CHANGEICONPOW), [] { Do::changeIcon("30_0"); }},
        {"notice", by(GGangList::CHANGENOTICEPOW), [] { Do::changeNotice("今夜点兵"); }},
        {"mail", by(GGangList::MAILPOW), [] { Do::sendMailToAllMem("诸位好"); }},
        {"welfare", by(GGangList::WELFAREPOW), [] { Do::sendWelfare(0); }},
        {"invite", by(GGangList::DEALAPPLYPOW), [] { Do::inviteGang(resident(14), "gang1_2"); }},
        {"uninvited", nobody, [] { Do::agreeInvite("mail1"); }},
        {"accept", by(GGangList::DEALAPPLYPOW), [] { Do::dealApply(resident(25), 0); }},
        {"demote", by(GGangList::APPOINTPOW), [] { Do::appointDeputyMaster(resident(5), 2); }},
        {"expel", by(GGangList::KICKMEM), [] { Do::kickOrExitGang(resident(16)); }},
        {"ask to join", master, [] { Do::sendJoinMail("gang1_3"); }},
        {"withdraw", master, &Do::cancleJoinMail},
        {"retake", nobody, [] { Do::retakeMaster(resident(2)); }},
        {"hand over", by(GGangList::TRANMASTERPOW), [] { Do::tranMaster(resident(7)); }},
        {"apply", by(GGangList::APPLYPOW), [] { Do::applyGang("gang1_1"); }},
        {"leave", rt::array({1, 2}), [] { Do::kickOrExitGang(UserData::uid()); }},
        {"dissolve", by(GGangList::DISPOW), &Do::dissolveGang},
    };
    for (const auto& [name, allowed, act] : acts) {
        seat();
        const std::string why = refusalOf(act);
        EXPECT_EQ(why.empty(), allowed.indexOf(position) >= 0) << name << ": " << why;
    }
    EXPECT_EQ(bool(guild("gang1_2")), position != Gang::MASTER);
    EXPECT_EQ(refusalOf([] { Do::createGang("山河盟", "0_0"); }).empty(),
              position == Gang::NO_GANG || position == Gang::MASTER);
    EXPECT_EQ(guild("gang1_1")->pendingList().size(), 0) << "a founder's application ends";
    expectListAsOnServer();
}
INSTANTIATE_TEST_SUITE_P(Guilds, GuildRights, testing::Values(-2, 0, 1, 2));

TEST_F(Guilds, NamesTextsAndPricesAreJudged)
{
    for (const auto& [name, icon] : {std::pair{"凌烟阁", "1_1"},
                                     {"盟", "1_1"},
                                     {"一二三四五六a", "1_1"},
                                     {"山-河", "1_1"},
                                     {" 山河", "1_1"},
                                     {"代练之家", "1_1"},
                                     {"山河盟", "31_0"},
                                     {"山河盟", "-1_0"},
                                     {"山河盟", "1"}})
        EXPECT_NE(refusalOf([name = name, icon = icon] { Do::createGang(name, icon); }), "") << name << " " << icon;
    EXPECT_EQ(gold(), 2000);

    std::string nameOnJoining;
    UGang::instance().rgstUDtChangeEvt(rt::handler(client.get(), [&] { nameOnJoining = guild()->gangName(); }));
    EXPECT_EQ(refusalOf([] { Do::createGang("Ab 山河", "4_17"); }), "");
    EXPECT_EQ(nameOnJoining, "Ab 山河") << "the guild comes before his place in it";
    EXPECT_EQ(gold(), 2000 - 498);
    EXPECT_EQ(refusalOf([] { Do::changeName("aB 山河"); }), "the name is taken");
    EXPECT_EQ(refusalOf([] { Do::changeNotice(std::string(119, 'a') + "长"); }), "the text is too long");
    EXPECT_EQ(refusalOf([] { Do::sendWelfare(0, true, std::string(31, 'a')); }), "the text is too long");
    EXPECT_EQ(refusalOf([] { Do::sendWelfare(3); }), "there is no gift 3");
    EXPECT_EQ(refusalOf(&Do::upGangLevel), "the guild is not ready to rise");

    EXPECT_EQ(refusalOf([] { Do::sendWelfare(1, true, "同喜"); }), "");
    EXPECT_EQ(gold(), 2000 - 498 - 100);
    EXPECT_EQ(mails[mailTitled("帮会福利")]["extDt"][0]["num"], 40);
    control(R"({"take":{"uid":"@","costs":{"type":9,"id":"userMoney","num":1300}}})");
    EXPECT_EQ(refusalOf([] { Do::changeName("山河盟"); }), "not enough userMoney");
    EXPECT_EQ(guild()->gangName(), "Ab 山河");
}

TEST_F(Guilds, LimitsHoldForTheDayAndForTheSeats)
{
    enrol("@", R"("id":"gang1_3","position":0)"); // one too many for it
    for (int i = 0; i < 5; ++i)
        Do::donate();
    EXPECT_EQ(refusalOf(&Do::donate), "he has donated enough today");
    EXPECT_EQ(std::tuple(guild()->score(), UGang::instance().myScore()), std::tuple(1800U, 1000));
    EXPECT_EQ(std::pair(UPropList::instance().getPropNum("prop1000"), UPropList::instance().getPropNum("prop1001")),
              std::pair(50, 200));

    EXPECT_EQ(refusalOf([] { Do::appointDeputyMaster(resident(17), 1); }), "the guild has all its deputies");
    EXPECT_EQ(refusalOf([] { Do::kickOrExitGang(resident(17)); }), "");
    EXPECT_EQ(refusalOf([] { Do::kickOrExitGang(resident(18)); }), "no more may be expelled today");
    wait("+26h");
    EXPECT_EQ(refusalOf(&Do::donate), "the guild has to rise first") << "the others have filled the bar";
    EXPECT_EQ(refusalOf([] { Do::kickOrExitGang(resident(18)); }), "");

    // Two apply for what was one seat more.
    enrol("@", rt::textOf(R"("with":{"server":{"pendingList":[{"uid":")", resident(25), R"("},{"uid":")", resident(26),
                          "\"}]}}"));
    EXPECT_EQ(refusalOf([] { Do::dealMultiApply({resident(25), resident(25), resident(26)}, 0); }), "");
    EXPECT_EQ(std::tuple(guild()->curNum(), guild()->pendingList().size()), std::tuple(10, 1));
    EXPECT_EQ(guild("gang1_2")->pendingList().size(), 0) << "who joins one waits for no other";

    // A master who never comes loses his place to a deputy.
    enrol(resident(23), R"("position":0)");
    enrol("@", R"("position":1)");
    EXPECT_EQ(refusalOf([] { Do::kickOrExitGang(resident(11)); }), "that one does not stand below him");
    EXPECT_EQ(refusalOf([] { Do::retakeMaster(resident(23)); }), "the master has not been away for long");
    wait("+1d");
    EXPECT_EQ(refusalOf([] { Do::retakeMaster(resident(23)); }), "");
    EXPECT_TRUE(UGang::instance().isGangMaster());
    EXPECT_FALSE(rules::guilds::hasStayedAway(2, 1, 30 * rules::Calendar::day)) << "who is back keeps his place";
    expectListAsOnServer();
}

TEST_F(Guilds, TheSamplePlayersLiveInThem)
{
    EXPECT_EQ(refusalOf([] { Do::applyGang("gang1_3"); }), "the guild is full");
    Do::applyGang("gang1_1");
    Do::applyGang("gang1_4");
    sync();
    wait("+1m");
    ASSERT_EQ(UGang::instance().gangId(), "gang1_1");
    EXPECT_FALSE(guild("gang1_4")->memList().has(UserData::uid()));

    const auto entries = [&] { return Do::getGangLog("gang1_1"), sync(), guild()->logData().size(); };
    const int past = entries();
    const auto score = guild()->score();
    EXPECT_GT(past, 30);
    wait("+2d");
    const int donations = int(guild()->score() - score) / 200;
    EXPECT_NEAR(donations, 2 * 5, 5) << "each at an hour of his own";
    EXPECT_NE(guild()->logTimeStamp(), guild()->timeStamp());
    EXPECT_EQ(entries(), past + donations);
    for (int week = 0; week < 5; ++week)
        wait("+7d");
    EXPECT_EQ(entries(), 200);
    EXPECT_GT(guild()->level(), 3);

    Do::kickOrExitGang(UserData::uid());
    Do::createGang("山河盟", "0_0");
    sync();
    wait("+1m");
    EXPECT_TRUE(GGangList::instance().hasNewApply());
    Do::dealApply(resident(14), 1);
    wait("+10m");
    EXPECT_EQ(rt::json::write(guild()->pendingList()).find(resident(14)), std::string::npos) << "not again at once";
    Do::dealApply(resident(25), 0);
    Do::sendJoinMail("gang1_4");
    EXPECT_EQ(refusalOf([] { Do::sendJoinMail("gang1_1"); }), "the guild has asked today");
    wait("+1m");
    EXPECT_EQ(UGang::instance().gangId(), "gang1_4");
    EXPECT_EQ(guild()->curNum(), 5);
    EXPECT_FALSE(guild("gang1_6"));
    expectListAsOnServer();
}

TEST_F(Guilds, ASamplePlayerWhomHeInvitesJoins)
{
    enrol("@", R"("position":0)");
    ASSERT_FALSE(guild()->memList().has(resident(27)));
    control(rt::textOf(R"({"guildAct":{"uid":"@","act":7,"data":{"uid":")", resident(27), R"(","gangId":")",
                       UGang::instance().gangId(), "\"}}}"));
    EXPECT_TRUE(guild()->memList().has(resident(27)));
}

TEST_F(Guilds, InvitationsAndRequestsComeByMail)
{
    const auto ask = [&](int index, std::string_view request) {
        control(rt::textOf(R"({"guildAct":{"uid":")", resident(index), "\",", request, "}}"));
    };
    const auto accept = [&] { return refusalOf([&] { Do::agreeInvite(mailTitled("入帮之邀")); }); };
    const auto leave = rt::textOf(R"("act":)", int(Do::KICK_OR_EXIT), R"(,"data":{"uid":")", resident(24), "\"}");
    ask(24, leave);
    ask(11, R"("act":7,"data":{"uid":"@","gangId":"gang1_3"})");
    enrol(resident(24), R"("id":"gang1_3")");
    EXPECT_EQ(accept(), "the guild is full") << "another has the seat that was free when he was invited";
    ask(24, leave);
    EXPECT_EQ(accept(), "");
    EXPECT_EQ(UGang::instance().gangId(), "gang1_3");
    EXPECT_EQ(mailTitled("入帮之邀"), "");
    Do::kickOrExitGang(UserData::uid());
    sync();

    const auto press = [&](std::string_view title) {
        return refusalOf([&] {
            DoMailAction::dispatchDoMailAction(mailTitled(title), mails[mailTitled(title)]["button"].size() - 1);
        });
    };
    ask(13, R"("act":7,"data":{"uid":"@","gangId":"gang1_5"})");
    EXPECT_EQ(press("入帮之邀"), "");
    enrol("@", R"("position":0)");

    ask(0, R"("act":20,"data":{"gangId":"gang1_5"})");
    ask(0, R"("act":21)");
    EXPECT_EQ(mailTitled("举帮来投"), "");
    ask(11, R"("act":20,"data":{"gangId":"gang1_5"})");
    EXPECT_EQ(press("举帮来投"), "there is no room for them all");
    ask(11, R"("act":21)");
    ask(6, R"("act":20,"data":{"gangId":"gang1_5"})");
    EXPECT_EQ(press("举帮来投"), "");
    EXPECT_EQ(std::pair(guild()->curNum(), guild()->masterID()), std::pair(6, UserData::uid()));
    EXPECT_FALSE(guild("gang1_4"));
    expectListAsOnServer();
}
