// Trials and bosses by taps, and what the server refuses of them.
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/net/command/Send.h"
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/gcondt/ConAtiveFightBase.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/atvList/fight/EnemyTeamData.h"
#include "sections/atvList/ui/worldboss/WorldBoss.h"
#include "sections/fightshowA/data/FightData.h"
#include "tests/play/activities/Activities.h"

using namespace game;
using rt::Value;
using rt::json::parse;

namespace {

struct ActivityFights : AmongActivities
{
    std::string refusalOf(NetCCmdType::Number command, std::string_view fields)
    {
        const auto before = journal("refusal").size();
        NetworkBasic::putCommand(UserData::getCurAreaKey(), command, parse(fields));
        const auto all = journal("refusal");
        return all.size() > before ? all.back()["why"].text() : "";
    }
    std::string refusalOfFight(const char* mission, const char* fight, const char* team = R"("roleArr": ["r1"])")
    {
        return refusalOf(NetCCmdType::START_MISSION_KEY,
                         rt::textOf(R"({"missionId": ")", mission, R"(", "fightId": ")", fight, "\", ", team, "}"));
    }
    void listenTo(const rt::Key& notice)
    {
        LiveGame::listen(notice, rt::handler(this, [this](const rt::Key&, const Value& reply) {
                             replies.push_back(reply);
                             if (reply.has("lifeObj")) state = reply;
                         }));
    }
    double lifeLeft() const
    {
        double sum = 0;
        for (const Value hp : state["lifeObj"].items())
            sum += hp.number();
        return sum;
    }
    static bool reads(std::string_view words)
    {
        return std::ranges::any_of(play::look(), [&](const play::Seen& one) {
            return one.isReadable() && one.text.find(words) != one.text.npos;
        });
    }

    std::vector<Value> replies;
    Value state;
};

} // namespace

TEST_F(ActivityFights, EnemiesTakeTheirSeatsAndKeys)
{
    enter();
    const auto seats = [](std::string_view group, const Value& source = {}) {
        const auto team = EnemyTeamData::getFightTeam(rt::record({{"enemy0", parse(group)}}), source);
        std::string seen;
        for (const auto& enemy : team.list)
            seen += enemy ? rt::textOf(enemy->hp(), " ") : "- ";
        return seen;
    };
    const Value source = parse(R"({"x": {"id": "g1007", "hp": 10}})");
    std::string six;
    for (int i = 1; i <= 6; ++i)
        six += rt::textOf(i > 1 ? "," : "", R"({"id": "x", "hpRatio": )", i, "}");
    EXPECT_EQ(seats(rt::textOf(R"({"member": [)", six, "]}"), source), "- 10 20 - - 30 40 50 60 ");
    EXPECT_EQ(seats(rt::textOf(R"({"master": {"id": "x"}, "scene": [[5, 3, 3, 0, 3, 2, 9]], "member": [)", six, "]}"),
                    source),
              "10 10 30 60 - ");
    EXPECT_EQ(seats(R"({"member": [{"id": "nobody"}, {"id": "kou5_0", "hpRatio": 1.5}]})"), "- - 825 - - ");

    for (const auto& [id, entry] : ConAtiveFightBase::instance().getActiveFightCfg().entries())
        EXPECT_EQ(EnemyTeamData::getFightTeam(entry).map.size(), entry["enemy0"]["member"].size()) << id.text();
}

TEST_F(ActivityFights, ATrialRemembersItsDifficultyAndCountsAllUnderOne)
{
    enter();
    act(R"(control {"drill": {"uid": "@"}})"
        "\n"
        R"(control {"give": {"uid": "@", "rewards": [{"type": 9, "id": "food", "num": 900000}]}})"
        "\nevent jieliang");
    const int food = held("food"); // more than his barn holds, and yet the prize is his
    act("pick jieliang\nuntil text 今日已战：0/2\nrest\ntap 死斗\nrest\ntap FightDetailUi_ok\nuntil text 「死斗」\ntap "
        "MsgBox_1");
    sendAll();
    fightOut();
    act("until text 获得"); // only now, or it would tell the end of a fight that he is still watching
    EXPECT_GT(held("food"), food + 15000);
    EXPECT_EQ(UAny::instance().getDayAny("jieliang0"), 1);

    act("pick jieliang\nuntil text 今日已战：1/2\ntap FightDetailUi_ok\nuntil text 「死斗」\ntap MsgBox_1\nuntil "
        "screen GenReadyFightWindow\nrest\nback");
    EXPECT_EQ(stack(), "worldMap AtvListWindow");

    EXPECT_EQ(refusalOfFight("jieliang", "hubiao0"), "no fight of this mission");
    EXPECT_EQ(refusalOfFight("jieliang", "jieliang0", R"("roleArr": [])"), "nobody is to fight");
    EXPECT_EQ(refusalOfFight("jiaochang", "jiaochang0", R"("roleArr": ["r1"], "masterId": "r2")"),
              "genSelect_noGenStar");
    EXPECT_EQ(refusalOfFight("m1005", "chuzhen"), "m1005 is not running");
    for (const int type : {0, 20}) // of his own world, and of the shared one
        EXPECT_EQ(refusalOf(NetCCmdType::MISSION_ACTION, rt::textOf(R"({"missId": "jieliang", "type": )", type, "}")),
                  "jieliang has to be fought");
    ASSERT_EQ(refusalOfFight("jieliang", "jieliang0"), "");
    fightOut();
    EXPECT_EQ(refusalOfFight("jieliang", "jieliang1"), "trainFight_detail_useover");
    act("pick jieliang\ntap FightDetailUi_ok\nuntil text 今日已战够了");
}

TEST_F(ActivityFights, ThePickerNamesThoseElsewhereWhoMayCome)
{
    enter();
    act(R"(control {"muster": {"uid": "@", "num": 5, "city": "cC4_6"}})"); // of whom one holds an office there
    act(R"(control {"muster": {"uid": "@", "num": 1, "city": "cC5_5"}})"); // and has to stay
    act("event jieliang\npick jieliang\nuntil text 今日已战：0/2\nrest\ntap FightDetailUi_ok\ntap MsgBox_1");
    act("until text 樊城4员，须先调来");
}

TEST_F(ActivityFights, AnEscortOnlyHasToHoldOut)
{
    enter();
    act("tap GBtnList_pvpArea\nuntil text 调兵"); // it leads home, where his cities are
    act("pick hubiao\nuntil text 战场：新野\nuntil text 坚守8回合");
    EXPECT_EQ(stack(), "worldMap Training FightDetailUi");
    act("home");
    ASSERT_EQ(refusalOfFight("hubiao", "hubiao0"), "");
    const auto fights = [] { return UserData::getAreaData(UserData::pveKey(), "fightDataAll"); };
    ASSERT_TRUE(until([&] { return fights().size() > 0; }));
    EXPECT_EQ((*fights().items().begin())["maxTurnType"], 1);
}

TEST_F(ActivityFights, AWorldBossIsWoundedRankedPaidAndGoneTomorrow)
{
    enter();
    listenTo("Logic94EditorEvent");
    act("event shanxiao\npick shanxiao\nuntil text 我的名次：无\nrest");
    const double before = lifeLeft();
    EXPECT_EQ(state["rankIndex"], -1);
    EXPECT_EQ(state["lifeObj"]["kou5_10"], 0) << "others were there first";
    act("tap WorldBoss_ok");
    sendAll();
    act("until screen FightShowA 3000\nuntil text 回合\nframes 60");
    EXPECT_LT(FightData::startTeamArr()[1]["member"].size(), 5);
    saveHere("boss");
    fightOut();

    act("pick shanxiao\nuntil text 今日已战：1/3\nrest");
    saveHere("wounded");
    const double dealt = before - lifeLeft();
    const int place = rt::toInt(state["rankIndex"]) + 1;
    EXPECT_GT(dealt, 0);
    EXPECT_TRUE(reads(rt::textOf("我的名次：", place)));
    replies.clear();
    act(rt::textOf("tap WorldBoss_can\nuntil screen WorldBossRank\nuntil text ", dealt, "\nframes 15"));
    saveHere("ranking");
    act(rt::textOf("back\nuntil text 我的名次：", place));
    ASSERT_EQ(replies.size(), 1u) << "it is not filled anew";
    EXPECT_EQ(replies[0]["self"]["index"], place - 1);

    act("rest\ntap WorldBoss_ok");
    sendAll();
    act("until screen FightShowA 3000\nuntil text 回合\n"
        R"(control {"opening": {"uid": "@", "missId": "shanxiao_rank"}})");
    fightOut();
    act("home\npick shanxiao_rank\nuntil screen WorldBoss\nrest");
    EXPECT_FALSE(play::whereIs("WorldBoss_ok"));
    EXPECT_LE(lifeLeft(), before - dealt);
    EXPECT_EQ(refusalOfFight("shanxiao", "shanxiao"), "shanxiao is not running");
    replies.clear();
    act("tap WorldBoss_can\nuntil screen WorldBossRank\nframes 15");
    const double inAll = replies[0]["self"]["life"].number();
    EXPECT_GT(inAll, dealt) << "who has begun in time counts, too";
    act(rt::textOf("home\ncontrol {\"clock\": \"+10m\"}\ntap GBtnList_mail\ntap TFTab::MailListWindow_tab1\n"
                   "tap 讨伐山魈王·论功行赏\nuntil text 歼敌",
                   inAll));

    act("home\nevent tongmian\ntap GBtnList_newActList\nuntil text 山口护镖");
    EXPECT_FALSE(UMission::instance().isMissStart("shanxiao"));
    act("home\nevent shanxiao\npick shanxiao\nuntil text 今日已战：0/3\nrest");
    EXPECT_EQ(state["rankIndex"], -1);
}

TEST_F(ActivityFights, AGuildOpensItsBossAndFightsIt)
{
    enter();
    listenTo("Logic96EditorEvent");
    act(R"(control {"guild": {"uid": "@", "id": "gang1_2", "with": {"level": 2}}})"
        "\nevent gangBoss");
    EXPECT_EQ(refusalOf(NetCCmdType::GANGBOSS_INFO, R"({"type": 2, "hardLevel": 0})"),
              "only its master opens a guild's boss");
    act(R"(control {"guild": {"uid": "@", "position": 0}})");
    EXPECT_EQ(refusalOf(NetCCmdType::GANGBOSS_INFO, R"({"type": 2, "hardLevel": 2})"), "openGangBoss_lv_tip");

    const int money = held("gameMoney");
    act("pick openGangBoss\nrest\ntap 死斗\nrest\ntap OpenGangBoss_ok\nuntil text "
        "须帮会达到5级，如今是3级\nrest\nback");
    act("rest\ntap 艰险\nrest\ntap OpenGangBoss_ok\ntap MsgBox_1\nframes 20");
    EXPECT_EQ(held("gameMoney"), money - 10000);
    EXPECT_EQ(refusalOf(NetCCmdType::GANGBOSS_INFO, R"({"type": 2, "hardLevel": 0})"), "a boss is open already");

    act("pick gangBoss\nuntil text 讨伐赤发魔（艰险）\nrest\ntap GangBoss_ok\nuntil text 帮会贡献满200\nrest\nback");
    EXPECT_EQ(refusalOfFight("gangBoss", "chifa1"), "enterGangBoss_score");
    EXPECT_EQ(refusalOfFight("gangBoss", "chifa0"), "no fight of this mission");
    const double before = lifeLeft();
    DoGangAction::donate();
    act(R"(control {"drill": {"uid": "@"}})");
    act("rest\ntap GangBoss_ok");
    sendAll();
    fightOut();
    act("pick gangBoss\nuntil text 今日已战：1/3\nrest");
    EXPECT_LT(lifeLeft(), before);
    act(rt::textOf("until text 我的名次：", rt::toInt(state["rankIndex"]) + 1, "\ntap GangBoss_can\nuntil text ",
                   before - lifeLeft()));
}

TEST_F(ActivityFights, TheBossOfTheSharedWorldComesFromTheServerAndGoesWhenItDies)
{
    enter();
    listenTo("Logic94EditorEvent");
    act(R"(control {"drill": {"uid": "@"}})");
    act(rt::textOf(R"(control {"clock": ")", mapWar::in(UserData::pvpKey()).season().end() - now() + 3600, "\"}"));
    act("frames 30\ntap GBtnList_pvpArea\nuntil text 调兵\nevent tongmian");
    DoPvpAction::sendIn("cC1_0", rt::array({"r1", "r2"}));
    act("frames 20\nhome\ntap GBtnList_zhugongboss\nuntil screen WorldBoss\nrest");
    ASSERT_EQ(replies.size(), 2u);
    EXPECT_TRUE(replies[0].has("roleCfg") && replies[1].has("lifeObj"));
    EXPECT_GT(WorldBoss::getBossAttriCfg()["ju1_2"]["hp"].number(), 2100) << "it has grown with the weeks";
    act("back\ntap GBtnList_zhugongboss\nuntil screen WorldBoss\nrest");
    EXPECT_FALSE(replies.at(2).has("roleCfg"));
    EXPECT_TRUE(WorldBoss::isMissBossExist("tongmian"));

    act("tap WorldBoss_ok");
    sendAll();
    act(R"(until screen FightShowA 3000
control {"besiege": {"uid": "@", "cityKey": "cC1_0"}})");
    int defenders = 0;
    for (const rt::Value fight : UserData::getAreaData(UserData::pvpKey(), "fightDataAll").items())
        if (fight["startTeam"][1]["id"] == UserData::uid()) defenders = fight["startTeam"][1]["member"].size();
    EXPECT_EQ(defenders, 2) << "who may leave a fight for good still has his garrison";
    fightOut();
    act("tap GBtnList_zhugongboss\nuntil text 我的名次：1\nuntil text 已伏诛\nrest");
    EXPECT_TRUE(play::whereIs("WorldBoss_can") && !play::whereIs("WorldBoss_ok"));
    act("back");
    EXPECT_EQ(lifeLeft(), 0);
    EXPECT_FALSE(WorldBoss::isMissBossExist("tongmian"));
    EXPECT_EQ(refusalOfFight("tongmian", "tongmian"), "the boss is dead or gone");
}

TEST_F(ActivityFights, OneOfTheStoryLeadsFromItsWordsOverCityAndGeneralsToItsReward)
{
    enter(4);
    act(R"(control {"drill": {"uid": "@"}, "finish": {"uid": "@", "missIds": ["m1403"]}})");
    act("until screen RewardListBox\nframes 60\nback\nrest"); // whoever joins is shown
    const int money = held("gameMoney");
    ASSERT_TRUE(AtvRunning::runUsrMission("m1404"));
    act("until text 就是那几辆\nhear\nuntil text 10回合内\nuntil text 可自邻城出兵\ntap FightDetailUi_ok\nuntil screen "
        "ChoseCity");
    act("city cC3_6");
    expectText("map_fight_noSelfCity");
    act("city cC3_5");
    expectText("map_fight_noConnet");
    saveHere("city");
    act("city cC4_5");
    sendAll();
    fightOut();
    EXPECT_TRUE(UMission::instance().isMissComplete("m1404"));
    EXPECT_GT(held("gameMoney"), money + 2000);
    EXPECT_EQ(stack(), "worldMap");

    act(R"(control {"finish": {"uid": "@", "missIds": ["m1203"]}})");
    act("until screen RewardListBox\nframes 60\nback\nrest");
    EXPECT_EQ(refusalOfFight("m1204", "chuaimen"), "trainFight_donotgen");
    ASSERT_TRUE(AtvRunning::runUsrMission("m1204"));
    act("hear\nuntil text 须派武将：蒙啸\ntap FightDetailUi_ok\nrest\ntap KivMltUiItem::icon_g1001\ntap "
        "KivMltUiItem::icon_g1002");
    act("tap KivMltUiItem::icon_g1003\nuntil text 余下的位子须留给蒙啸\nrest\nback\nrest\ntap 确定\nuntil text "
        "此战少不得蒙啸");
}
