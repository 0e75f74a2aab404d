// Formations and the two pickers, as a player handles them and a caller reads them.
#include "basic/component/ftTeam/GenTeam.h"
#include "sections/general/slt/GenSltWindow.h"
#include "sections/general/slt/SltFtTeams.h"
#include "sections/general/slt/SltToMiniBattle.h"
#include "sections/message/FlyBox.h"
#include "tests/play/roster/Mustered.h"
#include "utils/configure/Configures.h"

using namespace game;

namespace {

struct Pickers : Mustered
{
    Pickers()
    {
        std::filesystem::create_directories("build/pictures");
        enter();
        men = commoners();
        men.resize(7);
    }

    void open(const rt::Value& param, const rt::Key& name = GeneralSltWindow::NAME)
    {
        ASSERT_TRUE(Sections::actSection(name, param, "test"));
        driver.step(12);
    }
    void openTeams(int fighters, int teams)
    {
        Generals offered = men;
        offered.push_back(king());
        const auto take = [this] {
            taken = keysOf(picker().getSltFtTeamMembers());
            GeneralSltWindow::close();
        };
        open(GeneralSltWindow::createReadyToFightParam(
            {.genVec = offered, .maxSltNum = fighters, .confirmClickFun = rt::handler(this, take), .teamNum = teams}));
    }

    static rt::Point at(const rt::Key& key) { return TouchObjects::whereToTap("FtTeams", key).value(); }
    void hold(const rt::Key& seat)
    {
        driver.step(12);
        driver.touchBegin(1, at(seat).x, at(seat).y);
        driver.step(5);
    }
    void carry(const rt::Key& to, int frames = 1)
    {
        finger = at(to);
        driver.touchMove(1, finger.x, finger.y);
        driver.step(frames);
    }
    void letGo()
    {
        driver.touchEnd(1, finger.x, finger.y);
        driver.step();
    }
    void drag(const rt::Key& from, const rt::Key& to)
    {
        hold(from);
        carry(to);
        letGo();
    }
    static std::string formation() { return keysOf(picker().getSltFtTeamMembers()); }
    static std::string selection() { return keysOf(picker().selectVec()); }

    Generals men;
    std::string taken;
    rt::Point finger;
};

TEST_F(Pickers, AFlatListMakesTeamsWhosePowerLeavesOutLeaderAndFallen)
{
    EXPECT_EQ(FtTeams::createMultiTeamsFromFtMembers({}).teams.size(), 1u);
    EXPECT_EQ(FtTeams::createMultiTeamsFromFtMembers({king()}).teams.size(), 0u);
    const auto team = FtTeams::borrow();
    const FtMembers six{king(), men[0], nullptr, men[1], men[2], men[3]};
    men[2]->genObj().set("hp", 0);
    team->resetFtTeam(FtTeams::createMultiTeamsFromFtMembers(six));
    ASSERT_EQ(team->teamNum(), 2);
    EXPECT_EQ(team->getGenFromTeamPst(TeamPst::member(1, 0)), men[3]);
    EXPECT_EQ(team->getNextGenTeamPst(*king()), TeamPst::member(0, 1));
    const auto power = [&](int i) { return men[std::size_t(i)]->genStatus().getFightPowerIncludeStar(); };
    EXPECT_EQ(team->getFtTeamsTotalPow(), power(0) + power(1) + power(3));

    team->gotoNextTeam();
    team->resetFtTeam(FtTeams::createMultiTeamsFromFtMembers(six), {}, {}, team->width());
    EXPECT_EQ(team->curTeamIndex(), 1) << "with its width it keeps its page";
    team->removeFtTeamFromList(1);
    EXPECT_EQ(team->curTeamIndex(), 0);
    driver.step();
    EXPECT_EQ(team->getFtTeamsTotalPow(), power(0) + power(1));
    team->addFtTeamToList();
    team->gotoNextTeam();
    team->resetFtTeam(FtTeams::createEmptyMultiTeamsPm(3));
    EXPECT_EQ(team->curTeamIndex(), 0) << "without one it begins anew";
}

TEST_F(Pickers, ATeamThatIsLookedAtTellsOfTapsOnItsEmptySeats)
{
    const auto team = GenTeam::borrow();
    team->resetData("将星", 600, 1, rt::handler(this, [this](const rt::Ref<General>& one) { taken += keysOf({one}); }),
                    rt::handler(this, [this](int position) { taken += rt::textOf(position); }));
    team->setY(300);
    Sections::getSecContian(SectionType::TOP).topSprite->addChild(team.ref());
    team->setIconExtText(2, "破军");
    act("until text 破军\ntap FtTeams::starGen\ntap FtTeams::seat0_3");
    team->setReadyArr({king(), men[0]});
    act("until text 将星\ntap FtTeams::starGen");
    EXPECT_EQ(taken, "-3" + keysOf({king()}));
}

TEST_F(Pickers, TicksOneKeyAndDraggingFillTwoTeams)
{
    openTeams(5, 2);
    act("tap 确定");
    expectText("sltGen_toFight_teamMember_null");
    tapCard(men[3]);
    act("tap 一键出战");
    EXPECT_EQ(formation(), keysOf({king(), men[0], men[1], men[2], men[3]}));

    drag("seat0_0", "starGen");
    expectText("ftTeam_onlyKingSignGenToStarGen");
    drag("seat0_0", "seat0_3");
    hold("seat0_1");
    carry("right", 9);
    EXPECT_EQ(SltFtTeams::instance().curTeamIndex(), 0);
    driver.touchBegin(2, 5, 5); // a second finger comes and goes
    driver.touchEnd(2, 5, 5);
    driver.step(15);
    picker().setFtTeamTjPow(12000);
    carry("seat1_2");
    driver.savePicture("build/pictures/picker-drag.png");
    letGo();
    tapCard(men[4]);
    tapCard(men[5]);
    expectText("genSlt_maxGenNumLmt", rt::record({{"numLmt", 5}}));
    drag("starGen", "right"); // no seat
    act("tap FtTeams::right");
    driver.step(12);
    drag("starGen", "seat1_0"); // he would be a sixth fighter
    act("tap 确定");
    EXPECT_EQ(taken, keysOf({king(), men[3], men[4], men[2], men[0], {}, {}, men[1], {}}));
}

TEST_F(Pickers, OneKeySeatsALeaderUnlessAManWouldFightAlone)
{
    const auto teamOf = [this](const Generals& offered) {
        open(GeneralSltWindow::createReadyToFightParam({.genVec = offered, .maxSltNum = 4, .teamNum = 1}));
        act("tap 一键出战");
        const std::string team = formation();
        GeneralSltWindow::close();
        return team;
    };
    EXPECT_EQ(teamOf({king()}), keysOf({{}, king(), {}, {}, {}}));
    EXPECT_EQ(teamOf({king(), men[0]}), keysOf({{}, men[0], king(), {}, {}}));
    EXPECT_EQ(teamOf({king(), men[0], men[1]}), keysOf({king(), men[0], men[1], {}, {}}));
}

TEST_F(Pickers, OneKeyFillsAllTeamsWithoutAWord)
{
    men[0]->genObj().set("tl", 0);
    men[1]->genObj().set("hp", 1);
    open(GeneralSltWindow::createReadyToFightParam(
        {.genVec = men, .maxSltNum = 8, .extLmts = {GenExtLmt::getMinXdlLmt(1)}, .teamNum = 2, .oneKeyToFight = 8}));
    act("tap 一键出战");
    EXPECT_EQ(picker().selectVec().size(), men.size() - 1);
    EXPECT_FALSE(FlyBox::instance().isFlying());
}

TEST_F(Pickers, ALockedLeaderStaysAndAForcedListIsCutToTheTeams)
{
    men[1]->genObj().set("hp", 1);
    openTeams(8, 1);
    picker().forceSetSelectedFtTeamMembers({king(), {}, men[5], {}, men[6], men[0]});
    picker().lockStarGenPst("主帅已定");
    EXPECT_EQ(formation(), keysOf({king(), {}, men[5], {}, men[6]}));
    EXPECT_EQ(selection(), keysOf({king(), men[5], men[6]}));

    drag("starGen", "seat0_0");
    act("until text 主帅已定");
    drag("seat0_1", "starGen");
    act("tap 一键出战");
    EXPECT_EQ(formation(), keysOf({king(), men[0], men[2], men[3], {}}))
        << "he counts towards the four, and a beaten man stays at home";
    tapCard(men[1]);
    tapCard(men[4]);
    expectText("sltFtTeam_hasNoPst");
}

TEST_F(Pickers, LimitsHoldInABatchAndSilenceEndsWhateverTheCallerThrows)
{
    const auto all = own();
    const auto refuseFirst = [&](const rt::Ref<General>& general) { return general != all[0]; };
    const auto change = [this] {
        taken += "!";
        throw rt::Error("a caller's fault");
    };
    open(GeneralSltWindow::createParam({.genVec = all,
                                        .maxSltNum = 999,
                                        .sltChangeFun = rt::handler(this, change),
                                        .isSltGenLegal = rt::handler(this, refuseFirst),
                                        .canSltAll = true,
                                        .extLmts = {GenExtLmt::getMinXdlLmt(1), GenExtLmt::getCityMinGenLmt(3),
                                                    GenExtLmt::getSameGenIdSltOnceLmt()}}));
    act("tap 全选");
    EXPECT_EQ(taken, "!");
    EXPECT_FALSE(Sections::silent);
    std::map<std::string, int> staying, kinds;
    for (const auto& general : all) {
        const bool goes = std::ranges::count(picker().selectVec(), general);
        staying[general->cityKey().text()] += !goes;
        EXPECT_LE(kinds[general->id().text()] += goes, 1);
        EXPECT_FALSE(goes && (general->tl() == 0 || general == all[0]));
    }
    for (const auto& [city, count] : staying)
        EXPECT_GE(count, 3) << city;
    EXPECT_GT(picker().selectVec().size(), 20u);
}

TEST_F(Pickers, ASortKeepsTheSelectionAndAFilterClearsIt)
{
    open(GeneralSltWindow::createParam({.genVec = men, .maxSltNum = 2}));
    tapCard(men[1]);
    const auto places = [this] {
        std::vector<std::optional<rt::Point>> cards;
        for (const auto& general : men)
            cards.push_back(play::whereIs(rt::textOf("KivMltUiItem::icon_", general->id())));
        return cards;
    };
    const auto before = places();
    act("tap GenReadyFightWindow_set\ntap 姓氏\nback\nframes 10");
    EXPECT_EQ(selection(), keysOf({men[1]}));
    EXPECT_NE(places(), before);
    act("tap GenReadyFightWindow_set\ntap 良材\nback");
    EXPECT_EQ(selection(), "");
    picker().setGenSelected(men[1]);
    EXPECT_EQ(selection(), "") << "he is not on show";
    act("back");
    EXPECT_EQ(picker().screenType(), ScreenType::FULL);
}

TEST_F(Pickers, ForABattleTheOldestMakesRoomAndEachHasHisPlace)
{
    const rt::Value fixed = rt::array({men[1]->id(), men[2]->id()}), tables = rt::record();
    tables.ensure("bioBat").set("b1", rt::record({{"name", "渡口之战"}, {"fixedGen", fixed}}));
    Configures::forceWriteConfig("biography", tables);
    open(GeneralSltWindow::createToMiniBattleParam("b1", {.genVec = men, .maxSltNum = 2}));
    picker().setFtTeamTjPow(9000);
    for (int i : {0, 1, 2})
        tapCard(men[std::size_t(i)]);
    act("until text 渡口之战\nuntil text 推荐 9000");
    driver.savePicture("build/pictures/picker-battle.png");
    EXPECT_EQ(selection(), keysOf({men[1], men[2]}));
    EXPECT_EQ(SltToMiniBattle::instance().getGenCityKey(*men[2]).text(), "p1");
    EXPECT_FALSE(SltToMiniBattle::instance().getGenCityKey(*men[0]));
}

TEST_F(Pickers, TheSimpleOneKeepsItsSelectionThroughItsQuestion)
{
    const auto take = [this](const Generals& selection) {
        taken = keysOf(selection);
        return true;
    };
    const auto request = [&](int limit) {
        return GenSltWindow::createParam(
            {.genVec = men, .selectLmt = limit, .confirmFun = rt::handler(this, take), .confirmMsg = "当真？"});
    };
    open(request(2), GenSltWindow::NAME);
    for (int i : {2, 0, 1})
        tapCard(men[std::size_t(i)]);
    expectText("genSlt_maxGenNumLmt", rt::record({{"numLmt", 2}}));
    act("tap 确定\nuntil text 当真？\ntap MsgBox_0\nframes 20\ntap 确定\ntap MsgBox_1");
    EXPECT_EQ(taken, keysOf({men[2], men[0]}));
    EXPECT_EQ(screen(), "worldMap");

    open(request(1), GenSltWindow::NAME);
    tapCard(men[0]);
    tapCard(men[1]);
    act("tap 确定\ntap MsgBox_1");
    EXPECT_EQ(taken, keysOf({men[1]}));
}

} // namespace
