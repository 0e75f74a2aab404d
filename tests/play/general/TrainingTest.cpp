// A general's growth as the server judges it, asked by the client's own senders.
#include "basic/usrdtsystem/rules/Training.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/net/command/Send.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/USelling.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/War.h"
#include "sections/general/GenCommands.h"
#include "sections/general/GenFightDetail.h"
#include "sections/general/detail/GenActionBar.h"
#include "tests/play/data/InGame.h"

namespace {

using namespace game;

struct Training : InGame
{
    static rt::Ref<General> general(const char* key) { return UGenList::instance().getMyGeneral("Test", key); }
    static int held(const char* id)
    {
        return GRwdCost::getStockNum(
            std::string_view(id).starts_with("prop") ? GRwdCost::TYPE_PROP : GRwdCost::TYPE_WEALTH, id);
    }
    void give(int type, std::string_view id, int num)
    {
        control(rt::textOf(R"({"give":{"uid":"@","rewards":[{"type":)", type, R"(,"id":")", id, R"(","num":)", num,
                           "}]}}"));
    }
    // Why the server refused what was sent since the last question; "" when it did not.
    std::string answer()
    {
        sync();
        const rt::Value all = log("refusal");
        return std::exchange(refusals, all.size()) < all.size() ? rt::json::write(all[all.size() - 1]) : "";
    }
    std::string ask(int command, std::string_view members)
    {
        NetworkBasic::putCommand(UserData::pveKey(), command, rt::json::parse(members));
        return answer();
    }
    std::string task(int act, int status = 0)
    {
        return ask(22, rt::textOf(R"({"tasks":[{"gid":"r1","act":)", act, R"(,"statusType":)", status, "}]}"));
    }
    void serveLongest(int times)
    {
        for (int i = 0; i < times; ++i) {
            give(9, "gameMoney", 20000);
            ASSERT_EQ(task(0, 40), "");
            moveClock("+12h");
            ASSERT_EQ(task(20), "");
        }
    }

    const rt::Key& home = UserData::pveKey();
    int refusals = 0;
};

#define EXPECT_REFUSED(said, why) EXPECT_NE((said).find(why), std::string::npos)

TEST_F(Training, WineStopsAtStockStaminaAndPeriodAndARestBringsStaminaBack)
{
    const auto he = general("r1");
    const int power = he->getFightPower();
    GenCommands::startCommand(he, 16, false, GenCommands::allPar());
    GenCommands::stopCommand(true);
    GenCommands::stopCommand(true);
    EXPECT_EQ(answer(), "");
    EXPECT_EQ(held("prop1008"), 0);
    EXPECT_EQ(he->tl(), 15);
    EXPECT_GT(he->getFightPower(), power);
    EXPECT_REFUSED(ask(16, R"({"gids":[{"gid":"r1","num":1}]})"), "eatWine_meiyoujiu");
    EXPECT_REFUSED(ask(17, R"({"gids":[{"gid":"r1","num":1}]})"), "chibuliaodan");

    give(3, "prop1050", 100);
    for (const int price : {0, 99, 99, 99}) {
        const int gold = held("userMoney");
        DoGenAction::resetGenTL(home, "r1");
        EXPECT_EQ(answer(), "");
        EXPECT_EQ(gold - held("userMoney"), price);
        EXPECT_EQ(he->tl(), he->tlTopLmt());
        EXPECT_EQ(ask(16, R"({"gids":[{"gid":"r1","num":1,"isSuper":1}]})"), "");
    }
    DoGenAction::resetGenTL(home, "r1");
    EXPECT_REFUSED(answer(), "rested enough");

    EXPECT_EQ(ask(16, R"({"gids":[{"gid":"r1","num":99,"isSuper":1}]})"), "");
    EXPECT_REFUSED(ask(16, R"({"gids":[{"gid":"r1","num":99,"isSuper":1}]})"), "eatWine_"); // tired, or of a new period
    EXPECT_LE(std::max(he->genStatus().getCmdBase(), he->genStatus().getFrcBase()), 200);
}

TEST_F(Training, TasksEarnAPostAndAGradeWhichAResetTakesBack)
{
    const auto he = general("r1");
    const int food = held("food");
    EXPECT_REFUSED(task(0, 50), "no such task");
    EXPECT_EQ(task(0, 40), "");
    EXPECT_EQ(food - held("food"), 300);
    EXPECT_REFUSED(task(0, 10), "not free");
    EXPECT_REFUSED(task(20), "not at this time");
    EXPECT_EQ(task(10), "");
    EXPECT_NEAR(he->genTask().remainTime(), 9 * 3600, 30);
    EXPECT_EQ(task(30), "");
    EXPECT_EQ(he->exp(), 0);
    EXPECT_REFUSED(ask(36, R"({"genKey":"r1"})"), "too low");

    serveLongest(2);
    EXPECT_EQ(ask(35, R"({"genKey":"r1"})"), "");
    EXPECT_EQ(he->govPst().govPstLv(), 2);
    EXPECT_REFUSED(ask(35, R"({"genKey":"r1"})"), "no higher post");
    control(R"({"veteran":{"uid":"@","id":"g1004","with":{"srvPt":9999,"govPst":9000,"grade":7}}})");
    EXPECT_REFUSED(ask(35, R"({"genKey":"r4"})"), "the highest post");
    EXPECT_REFUSED(ask(36, R"({"genKey":"r4"})"), "the top grade");

    const int limit = he->genStatus().cmdRealLmt();
    give(300, "g1001", 2);
    EXPECT_EQ(ask(36, R"({"genKey":"r1"})"), "");
    EXPECT_EQ(he->grade(), 1);
    EXPECT_GT(he->genStatus().cmdRealLmt(), limit);

    give(3, "prop1316", 3);
    for (const char* refusal : {"", "", "no more resets"}) {
        EXPECT_EQ(task(0, 10), "");
        EXPECT_EQ(task(10), "");
        EXPECT_EQ(task(20), "");
        DoGenAction::resetGenLvAndGrade(home, "r1");
        const std::string said = answer();
        EXPECT_TRUE(*refusal ? said.find(refusal) != said.npos : said.empty()) << said;
    }
    EXPECT_EQ(he->grade(), 0);
    EXPECT_EQ(he->genStatus().cmdRealLmt(), limit);
    EXPECT_EQ(GRwdCost::getStockNum(300, "g1001"), 2);

    const int before = he->exp();
    for (const int act : {0, 10, 30})
        EXPECT_EQ(task(act, 10), "");
    EXPECT_GT(he->exp(), before) << "his task was over before he was called back";
}

TEST_F(Training, ARedrawKeepsWhatIsLockedAndAResetGivesMostBack)
{
    give(301, "g1080", 1);
    give(9, "userMoney", 1000);
    const auto he = general("r4");
    const rt::Value first = he->skillList()[0][0];
    const std::string ofFirst = rt::textOf(R"({"gid":"r4","skillId":")", first, "\"}");
    const int money = held("gameMoney");
    EXPECT_EQ(ask(34, ofFirst) + ask(31, ofFirst), "");
    EXPECT_REFUSED(ask(34, R"({"gid":"r4","skillId":"sk11000"})"), "not his skill");
    EXPECT_REFUSED(ask(33, R"({"gid":"r1"})"), "one list");

    const std::string before = rt::json::write(he->skillList());
    for (int i = 0; i < 3; ++i)
        EXPECT_EQ(ask(33, R"({"gid":"r4"})"), "");
    EXPECT_NE(rt::json::write(he->skillList()), before);
    EXPECT_EQ(he->skillList()[0][0], first);
    EXPECT_EQ(he->skillDtList()[first]["lv"], 2);

    DoGenAction::resetGenSkill(home, "r4");
    EXPECT_EQ(answer(), "");
    EXPECT_EQ(he->skillDtList()[first]["lv"], 1);
    EXPECT_EQ(money - held("gameMoney"), 100);

    EXPECT_REFUSED(ask(88, R"({"genKey":"r4","skillSelectIndex":3})"), "no choice");
    const int purse = held("gameMoney");
    EXPECT_EQ(ask(88, R"({"genKey":"r4","skillSelectIndex":2})") + ask(32, R"({"gid":"r4"})"), "");
    const std::string price = rt::textOf("须铜钱", purse - held("gameMoney"), "。");
    const auto chosen = he->genSkillList().getFightSkillList(2);
    EXPECT_TRUE(std::ranges::any_of(chosen, [&](const auto& skill) {
        return skill && skill->lv() == 1 && skill->skillCfg()["levInfo0"].text().find(price) != price.npos;
    }));
}

TEST_F(Training, AssistantsAndPiecesAreInOnePlaceAndComeBackWhole)
{
    give(301, "g1115", 1);
    give(301, "g1014", 1);
    const auto chief = general("r4");
    const int power = chief->getFightPower();
    const std::string lists = rt::json::write(chief->skillList());
    EXPECT_REFUSED(ask(19, R"({"act":0,"gid":"r1","type":0,"genKey":"r2"})"), "may not serve");
    EXPECT_REFUSED(ask(19, R"({"act":0,"gid":"r4","type":10,"genKey":"r2"})"), "may not serve");
    EXPECT_EQ(ask(19, R"({"act":0,"gid":"r4","type":0,"genKey":"r1"})"), "");
    EXPECT_REFUSED(ask(19, R"({"act":0,"gid":"r4","type":1,"genKey":"r1"})"), "not free");
    EXPECT_REFUSED(task(0, 10), "not free");
    EXPECT_EQ(ask(19, R"({"act":0,"gid":"r4","type":10,"genKey":"r5"})"), "");
    EXPECT_GT(chief->getFightPower(), power);
    const std::string withLent = rt::json::write(chief->skillList());
    EXPECT_NE(withLent, lists);
    DoGenAction::refreshQiQieSkill(home, "r4", 10);
    DoGenAction::changeQiQiePXFun(home, "r4");
    EXPECT_EQ(answer(), "");
    EXPECT_NE(rt::json::write(chief->skillList()), withLent);
    EXPECT_EQ(chief->genAsstList().asstStType(), 1);

    const int gold = held("userMoney");
    EXPECT_EQ(ask(19, R"({"act":1,"gid":"r4","type":10})"), "");
    moveClock("+3h");
    EXPECT_EQ(ask(19, R"({"act":1,"gid":"r4","type":0})"), "");
    EXPECT_EQ(gold - held("userMoney"), 20);
    EXPECT_EQ(rt::json::write(chief->skillList()), lists);
    EXPECT_EQ(chief->getFightPower(), power);

    const rt::Key armour = UPropList::instance().getPropKeyFromId("prop22011");
    GenCellEquCmd::genCellEquipInstall(home, "r4", "horse", armour);
    EXPECT_REFUSED(answer(), "cannot wear");
    GenCellEquCmd::genCellEquipInstall(home, "r4", "cloth", armour);
    GenCellEquCmd::genCellEquipFm(home, "r4", "cloth");
    EXPECT_REFUSED(answer(), "nothing is enchanted"); // no blow takes its element from there
    GenCellEquCmd::genCellEquipFm(home, "r1", "mainWpn");
    GenCellEquCmd::genCellEquipStrengthen(home, "r4", "cloth");
    EXPECT_EQ(answer(), "");
    EXPECT_EQ(held("prop22011"), 0);
    GenCellEquCmd::genCellEquipUninstall(home, "r4", "cloth");
    GenCellEquCmd::genCellEquipUninstall(home, "r1", "mainWpn");
    EXPECT_EQ(answer(), "");
    const auto back = [](const char* id) {
        return UPropList::instance().getProp("Test", UPropList::instance().getPropKeyFromId(id));
    };
    EXPECT_EQ(back("prop22011")->lv(), 1);
    EXPECT_EQ(
        ConRwdListBase::instance().getStrByArr(USelling::instance().getPropObjSellRwd(back("prop22011")->propObj(), 1)),
        "▽96 生铁1"); // with a part of what its level has cost
    EXPECT_NE(back("prop20111")->equFm().element(), 0);
    EXPECT_EQ(chief->getFightPower(), power);
}

TEST_F(Training, NamesAndBanquetsKeepTheirLimits)
{
    const std::pair<const char*, bool> names[] = {
        {"<#ff0000>", false}, {"一二三四五六七", false}, {"飞将", true}, {"", true}};
    for (const auto& [name, isTaken] : names) {
        DoGenAction::changeGenNameFun(home, "r1", name);
        EXPECT_EQ(answer().empty(), isTaken) << name;
    }
    EXPECT_EQ(held("userMoney"), 500); // he has not changed his own name yet, which comes first and is free
    EXPECT_REFUSED(ask(210, R"({"gids":["r1","r2","r3","r1","r2","r3"],"cmdType":0})"), "too many");

    give(3, "prop1008", 100);
    EXPECT_EQ(ask(210, R"({"gids":["r1"],"cmdType":0})"), "");
    EXPECT_EQ(general("r1")->tl(), rules::attackPoints) << "he can go into a fight";

    control(R"({"veteran":{"uid":"@","id":"g1014","with":{"cmd":199,"frc":200,"iq":200,"agi":200}}})");
    give(3, "prop1009", 100);
    EXPECT_EQ(ask(210, R"({"gids":["r4"],"cmdType":0})"), "");
    EXPECT_LT(held("prop1009"), 100) << "he goes on with the wine of his next period";
}

TEST(GenActionBar, AShortWaitIsShownAPeriodLongerWhileMorePointsAreMissing)
{
    for (const auto& [toFull, shown] : {std::pair{0, 0}, {7, 7}, {300, 300}, {450, 150}, {600, 300}, {605, 305}})
        EXPECT_EQ(GenActionBar::countDownOf(toFull, 300), shown) << toFull;
}

TEST_F(Training, ChangesInAFightAreSharesButThoseOfTroopsAreNumbers)
{
    const rt::Value now = rt::json::parse(R"({"buffer": [{"action": [
        {"type": "attri", "op": "+", "name": "hp", "value": 350.4},
        {"type": "attri", "op": "+", "name": "hp", "value": -120},
        {"type": "attri", "op": "+", "name": "bnsStr", "value": 0.29},
        {"type": "attri", "op": "-", "name": "bnsDfs", "value": 0.155}]}]})");
    EXPECT_EQ(GenFightDetail::getBufferStr(now, GenFightDetail::RAISED), "每回合兵力350↑  攻击29%↑  ");
    EXPECT_EQ(GenFightDetail::getBufferStr(now, GenFightDetail::LOWERED), "每回合兵力120↓  防御15%↓  ");
}

} // namespace
