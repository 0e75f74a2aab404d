// What each sender puts on the wire, as it arrives at the server.
#include "basic/ApplicationConfigure.h"
#include "basic/net/command/CityCommands.h"
#include "basic/net/command/DataRequests.h"
#include "basic/net/command/DoGangAction.h"
#include "basic/net/command/DoQmSLGFight.h"
#include "basic/net/command/EventCommands.h"
#include "basic/net/command/FightCmd.h"
#include "basic/net/command/GeneralCommands.h"
#include "basic/net/command/ItemCommands.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/net/command/PlayerCommands.h"
#include "basic/shells/FightShell.h"
#include "basic/usrdtsystem/AreaQmSLGFts.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "tests/client/account/Client.h"
#include "tests/client/user/GameFolders.h"
#include "tests/localserver/TestWorld.h"

using namespace game;
using rt::Value;
using rt::json::parse;

namespace {

// Logs a client in to a world of its own and reads back what reached the server. A test makes its
// calls and then compares arrived() with the lines it expects.
struct Senders : testing::Test
{
    // The services have to be read before the client looks for servers, and the servers found
    // before it logs in. Failures use EXPECT here and in arrived(), because ASSERT returns without
    // a value and so fits neither a constructor nor a function that gives a string.
    Senders()
    {
        ApplicationConfigure::readServices(world.state() + "/services.json");
        client->findServers();
        enter();
    }
    void enter()
    {
        client->quickLogin();
        // Both are awaited: the stores must run and the main block must have its data, because
        // some senders read their values from it.
        EXPECT_TRUE(client->until([] { return UsrDtSystem::instance().running() && mainBlock().has("food"); }));
        // Drops what the login itself has sent, so that a test starts with an empty list.
        arrived();
    }

    // Since the last time, one a line, with @ for the uid and without the name of his own world. A request for the
    // time marks the end.
    std::string arrived()
    {
        // The marker goes out after everything sent so far, so once it is in the log the earlier
        // commands are there too.
        NetworkBasic::putCommand("end", 91);
        Value log;
        EXPECT_TRUE(client->until([&] {
            log = world.log("command");
            // The size is compared as well, because the last entry may still be the marker of the
            // previous call, which would end the wait too early.
            return log.size() > seen && log[log.size() - 1]["area"] == "end";
        }));
        std::string lines;
        // Takes the entries from the old position up to the marker, which the -1 leaves out, and
        // moves seen behind it. The next call therefore starts with the first command after this
        // marker.
        for (const Value command : log.slice(std::exchange(seen, log.size()), -1).items()) {
            // The area is left out for his own world, so "60 {missId:m,type:1}" went there and "60
            // A {missId:m,type:20}" went to area A.
            const bool isHome = command["area"] == UserData::pveKey().text();
            lines += rt::textOf(lines.empty() ? "" : "\n", command["number"],
                                isHome ? "" : " " + command["area"].text(), " ", rt::json::write(command["ask"]));
        }
        // The uid is replaced wherever it occurs, also inside an area, which turns the name of his
        // own world into qmPve@. Dropping the quotes keeps the expected lines readable, but an
        // empty text then shows as nothing, as in "masterId:,".
        return rt::replaceAll(rt::replaceAll(lines, UserData::uid(), "@"), "\"", "");
    }

    // For requests whose answers change what the client sends next. What has arrived until then is
    // thrown away, so a test has to call arrived() first if it wants to see it.
    void hearAnswers() // to all that he has asked
    {
        client->sync();
        arrived(); // the question of sync()
    }

    test::TestWorld world; // before any thread
    const GameFolders folders;
    // Declared after the world and the folders, so it is destroyed before them and has both for as
    // long as it lives.
    const rt::Ref<Client> client = rt::make<Client>();
    // The position in the server's command log behind the last marker. The constructor's body
    // already uses it through enter().
    int seen = 0;
};

bool has(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }
// Parsed anew for each call, so no two rows of the table share a value that a sender could alter.
Value some() { return parse(R"({"x":1})"); }
Value list() { return parse("[1]"); }

// clang-format off
#define SENDS(call, wire) {[] { call; }, wire}
// One row is one line on the wire, and the rows run in order because some rely on what went
// before. The 60 of type 100 repeats the group of the list asked for just before it, and the 87s
// gather nickName, iconId and iconData from row to row. Where a row has two calls to getGangLog or
// retakeMaster, the one with an empty text must send nothing. The rows for 89 set up the main
// block first: without cofferLv the level sent is 0, with barnLv at 3 it is 3.
const std::pair<void (*)(), const char*> calls[] = {
    SENDS(DoMissionAction::dispatchMissCompleteCmd("m", list()), "60 {missId:m,type:0,extActPms:[1]}"),
    SENDS(DoMissionAction::dispatchMissCompleteCmd("m", nullptr), "60 {missId:m,type:0}"),
    SENDS(DoMissionAction::dispatchMissAbortCmd("m"), "60 {missId:m,type:1}"),
    SENDS(DoMissionAction::dispatchCheckMissionTermCmd("m"), "60 {type:11,missId:m,custTs:0}"),
    SENDS(DoMissionAction::dispatchCityRfMissListCommand("g"), "60 {type:10,gpKeyLmt:g}"),
    SENDS(DoMissionAction::dispatchCheckRFTimeCmd(), "60 {type:100,gpKeyLmt:g}"),
    SENDS(DoMissionAction::dispatchCityRfMissListCommand(""), "60 {type:10}"),
    SENDS(DoMissionAction::dispatchCheckRFTimeCmd(), "60 {type:100}"),
    SENDS(DoMissionAction::tryDoAreaMissComplete("A", "m"), "60 A {missId:m,type:20}"),
    SENDS(DoMissionAction::doCheckAreaMissTermList("A", "m", 5), "60 A {type:211,missId:m,custTs:5}"),
    SENDS(DoGuideMissAction::getGuideMissRwd("m", "r"), "208 {type:0,missId:m,rwdId:r}"),
    SENDS(DoGuideMissAction::getGuideMailRwd("l"), "208 {type:1,mailId:l}"),
    SENDS(DoGuideMissAction::getGuildAllRwd({"l"}, {"m"}, {"r"}), "208 {type:2,mailList:[l],missList:[m],missRwdList:[r]}"),
    SENDS(DoChapterMiss::getPrize(2), "130 {type:0,index:2}"),

    SENDS(DoCityAction::removeCityPlunder("A", "c"), "92 pvpAllUser {cityArea:A,cityKey:c,type:101}"),
    SENDS(DoCityAction::setCityFightScene("A", "c", list(), some()), "92 A {cityArea:A,cityKey:c,type:102,masterId:,rolesArr:[1],scene:{x:1}}"),
    SENDS(DoCityAction::setPvpCityName("A", "c", "n"), "92 A {cityArea:A,cityKey:c,type:103,name:n}"),
    SENDS(DoCityAction::getCityPowRecommend(), "92 {type:104,cityArea:qmPve@,cityKey:cC4_6}"),
    SENDS(DoCityAction::checkCityGenIllegal("A", "c", "u"), "93 A {cityId:c,masterId:u}"),
    SENDS(DoCityAction::checkCityLv("A", "c"), "92 A {type:200,cityArea:A,cityKey:c}"),
    SENDS(DoPvpAction::getPvpLogs(), "110 pvpAllUser {type:0}"),
    SENDS(DoPvpAction::clearFightMZTs(), "110 pvpAllUser {type:1}"),
    SENDS(DoPvpAction::setMedicGen("c", "g"), "110 pvpAllUser {type:2,cityKey:c,genKey:g}"),
    SENDS(DoPvpAction::setStarGen("c"), "110 pvpAllUser {type:3,cityKey:c}"),
    SENDS(DoPvpAction::setAdviserGen("c"), "110 pvpAllUser {type:4,cityKey:c}"),

    SENDS(FightCmd::goMapFight("A", some()), "12 A {x:1}"),
    SENDS(FightCmd::sendFightController(some()), "25 F {x:1}"),
    SENDS(FightCmd::giveUpFight("A", some()), "26 A {x:1}"),
    SENDS(FightCmd::changePos("A", some()), "27 A {x:1}"),
    SENDS(FightCmd::enterWitness("A", some()), "28 A {x:1}"),
    SENDS(FightCmd::exitWitness("A"), "29 A {}"),
    SENDS(FightCmd::controlMyself(), "39 F {city:c,id:f,team:1}"),
    SENDS(FightCmd::goTrainFight("A", some()), "70 A {x:1}"),
    SENDS(FightCmd::fightDataError("A", "c", "f"), "117 A {type:0,area:A,cityId:c,fightId:f}"),
    SENDS(FightCmd::getFightData("A", "c", "f"), "117 A {type:1,area:A,cityId:c,fightId:f}"),
    SENDS(DoFightPowReCmdAction::getBiographyFightPowReCmd(), "209 {type:0}"),
    SENDS(DoQmSLGFight::createDebugFight("A", {"huogong"}), "214 A {type:1,area:A,skills:[huogong]}"),

    SENDS(DoGangAction::createGang("n", "1_2"), "80 {act:1,data:{name:n,icon:1_2}}"),
    SENDS(DoGangAction::dissolveGang(), "80 {act:2,data:{}}"),
    SENDS(DoGangAction::changeName("n"), "80 {act:3,data:{name:n}}"),
    SENDS(DoGangAction::changeIcon("i"), "80 {act:4,data:{icon:i}}"),
    SENDS(DoGangAction::applyGang("g"), "80 {act:6,data:{gangId:g}}"),
    SENDS(DoGangAction::inviteGang("u", "g"), "80 {act:7,data:{uid:u,gangId:g}}"),
    SENDS(DoGangAction::agreeInvite("e"), "80 {act:8,data:{EmailId:e}}"),
    SENDS(DoGangAction::dealApply("u", 1), "80 {act:9,data:{uid:u,type:1}}"),
    SENDS(DoGangAction::dealMultiApply({"u"}, 0), "80 {act:9,data:{uidArr:[u],type:0}}"),
    SENDS(DoGangAction::appointDeputyMaster("u", 2), "80 {act:10,data:{uid:u,targetPov:2}}"),
    SENDS(DoGangAction::tranMaster("u"), "80 {act:11,data:{uid:u}}"),
    SENDS(DoGangAction::changeNotice("t"), "80 {act:12,data:{notice:t}}"),
    SENDS(DoGangAction::sendMailToAllMem("t"), "80 {act:13,data:{mailMsg:t}}"),
    SENDS(DoGangAction::upGangLevel(), "80 {act:14,data:{}}"),
    SENDS(DoGangAction::sendWelfare(2), "80 {act:15,data:{type:2,needCheck:true,msg:}}"),
    SENDS(DoGangAction::donate(), "80 {act:16,data:{}}"),
    SENDS(DoGangAction::getGangLog(""); DoGangAction::getGangLog("g"), "80 {act:17,data:{gangId:g}}"),
    SENDS(DoGangAction::kickOrExitGang("u"), "80 {act:18,data:{uid:u}}"),
    SENDS(DoGangAction::retakeMaster(""); DoGangAction::retakeMaster("u"), "80 {act:19,data:{uid:u}}"),
    SENDS(DoGangAction::sendJoinMail("g"), "80 {act:20,data:{gangId:g}}"),
    SENDS(DoGangAction::cancleJoinMail(), "80 {act:21,data:{}}"),

    SENDS(DoUsrAction::dispatchSetNickNameCommand("n", 1), "87 {type:0,nickName:n,createKing:1}"),
    SENDS(DoUsrAction::dispatchSetHeadIconCommand(4), "87 {type:1,nickName:n,iconId:4}"),
    SENDS(DoUsrAction::dispatchSetHeadUrlCommand("d"), "87 {type:3,nickName:n,iconId:4,iconData:d}"),
    SENDS(DoUsrAction::dispatchGetNickNameCommand(), "87 {type:2,nickName:n,iconId:4,iconData:d}"),
    SENDS(DoSocialing::addToAsk("u"), "82 {type:0,otherUid:u}"),
    SENDS(DoSocialing::addToFriend("u"), "82 {type:1,otherUidArr:[u]}"),
    SENDS(DoSocialing::addToBlack("u"), "82 {type:2,otherUid:u}"),
    SENDS(DoSocialing::removeFromFriend("u"), "82 {type:3,otherUid:u}"),
    SENDS(DoSocialing::removeFromAsk("u"), "82 {type:4,otherUidArr:[u]}"),
    SENDS(DoSocialing::removeFromBlack("u"), "82 {type:5,otherUid:u}"),
    SENDS(DoSocialing::searchUidListFromKeyWord("w"), "82 {type:10,keyWord:w}"),
    SENDS(DoMailAction::dispatchRfMailListCmd(some(), list()), "81 {type:0,server:{x:1},personal:[1]}"),
    SENDS(DoMailAction::dispatchSetMailReadCmd({"l"}, true), "81 {type:1,ids:[l],all:true}"),
    SENDS(DoMailAction::dispatchDoMailAction("l", 1), "81 {type:2,mailId:l,index:1}"),
    SENDS(mainBlock().erase("cofferLv"); DoCofferBarnAction::dispatchCofferUpLv(), "89 {type:0,curLv:0}"),
    SENDS(mainBlock().set("barnLv", 3); DoCofferBarnAction::dispatchBarnUpLv(), "89 {type:1,curLv:3}"),
    SENDS(DoTongjiAction::activateTongji(DoTongjiAction::TYPE_SENDMSG), "204 {type:2,value:0,msgPhone:}"),
    SENDS(DoNewPlayerActAny::newPlayerActAny("s"), "205 {mark:s}"),
    SENDS(DoNewPlayerActAny::sendCreateMasterTime(9), "205 {time:9}"),
    SENDS(DoPlayerCustom::setPlayerCustom("autoFight", 1), "131 {name:autoFight,value:1}"),

    SENDS(ShoppingCmd::dispatchBuyCmd("s", 2), "40 {goodId:s,times:2}"),
    SENDS(ShoppingCmd::dispatchBuyAndInstall("s", 1, "A", "g", "horse"), "40 {goodId:s,times:1,genArea:A,genKey:g,cellKey:horse}"),
    SENDS(SellingCmd::dispatchSellCmd("p"), "41 {type:0,propKey:p,num:1}"),
    SENDS(PropUsingCmd::dispatchUseCmd("p", 2), "45 {propKey:p,num:2}"),
    SENDS(GenCellEquCmd::genCellEquipStrengthen("A", "g", "horse"), "37 A {type:0,genKey:g,genArea:A,cellKey:horse}"),
    SENDS(GenCellEquCmd::genCellEquipFm("A", "g", "horse"), "37 A {type:1,genKey:g,genArea:A,cellKey:horse}"),
    SENDS(DelErrPropKey::delErrorPropKey("p"), "100 {propKey:p}"),
    SENDS(DelErrPropKey::delErrEquipFromGeneral("A", "g"), "100 {type:1,genArea:A,genKey:g}"),
    SENDS(DoGenPieceAction::tryDoGenPieceCmp("g"), "203 {pieces:{g:1}}"),

    SENDS(DoGenAction::changeGenNameFun("A", "g", "n"), "38 A {act:changeGenNameFun,genArea:A,genKey:g,name:n}"),
    SENDS(DoGenAction::resetGenTL("A", "g"), "38 A {act:resetGenTL,genArea:A,genKey:g}"),
    SENDS(DoGenAction::resetGenSkill("A", "g"), "38 A {act:resetGenSkill,genArea:A,genKey:g}"),
    SENDS(DoGenAction::resetGenLvAndGrade("A", "g"), "38 A {act:resetGenLvAndGrade,genArea:A,genKey:g}"),
    SENDS(DoGenAction::changeQiQiePXFun("A", "g"), "38 A {act:changeQiQiePXFun,genArea:A,genKey:g}"),
    SENDS(DoGenAction::refreshQiQieSkill("A", "g", 10), "38 A {act:refreshQiQieSkill,genArea:A,genKey:g,asstType:10}"),
    SENDS(DoGenAction::checkGenCityMasterErrOrNot("A", "u", "g"), "38 A {act:checkGenCityMasterErrOrNot,genArea:A,genKey:g,masterId:u}"),
    SENDS(DoGenAction::checkErrGenAndDelete("A", "g"), "38 A {act:checkErrGenAndDelete,genArea:A,genKey:g}"),
    SENDS(DoGenAction::doGensBatchDestory("A", {"g"}), "14 A {area:A,gids:[g]}"),
    SENDS(DoCreateCustGeneralAction::createCustKingGeneral(some(), 1, list(), 2, 3), "207 {general:{x:1},yeWang:1,equip:[1],xiaoYan:2,extNum:3}"),
    SENDS(DoManualAction::activateGenManual("g"), "202 {genId:g}"),
    SENDS(DoBiographyActionV1::gotoBiographyBattle("o", "b", {{"A"}, {"g"}, {"c"}, 5, 6}, 1), "119 {bioId:o,batId:b,areas:[A],gids:[g],citys:[c],type:1,pow:5,hp:6}"),

    SENDS(DoAtvAction::dispatchCommand("Hecheng", some(), "m"), "86 {name:Hecheng,missId:m,data:{x:1}}"),
    SENDS(DoChoujiangAction::dispatchCommand(DoChoujiangAction::STEPCMD, some()), "200 {x:1,doType:1}"),
    SENDS(DoStateModZLYanShiAction::goBackTo0(), "213 {type:3}"),
};
// clang-format on

} // namespace

TEST_F(Senders, EachCallArrivesAsItsRecord)
{
    UsrDtSystem::instance().dispose(); // stores have requests of their own
    // Stands in for a fight on screen. Its values come back in the rows for 25 and 39, which go to
    // area F, and 39 carries city c, id f and team 1.
    FightShell::currentFight = rt::handler(client.get(), [] { return FightShell::Fight{"F", "c", "f", 1}; });
    // Sent in one go without waiting for answers; the lines are then matched to the rows by
    // position alone.
    for (const auto& [call, wire] : calls)
        call();
    const auto lines = rt::split(arrived(), "\n");
    // A row that sent nothing or twice would shift all that follow, so the count has to be right
    // before the lines are compared one by one.
    ASSERT_EQ(lines.size(), std::size(calls));
    for (std::size_t i = 0; i < lines.size(); ++i)
        EXPECT_EQ(lines[i], calls[i].second);
}

// Their arguments are nonsense, so most are refused: but none because the server does not know what is asked.
TEST_F(Senders, EachCallIsKnownToTheServer)
{
    UsrDtSystem::instance().dispose();
    FightShell::currentFight = rt::handler(client.get(), [] { return FightShell::Fight{"F", "c", "f", 1}; });
    // Kept because arrived() moves seen on, while the loop needs the commands from this point.
    const int before = seen;
    for (const auto& [call, wire] : calls)
        call();
    // Called for its wait: every command must be in the log before the log is read. The text it
    // returns is not needed.
    arrived();
    // Goes through the commands as the server logged them, without the marker at the end. Each one
    // is sent a second time, alone, so that a refusal can be matched to its command.
    for (const Value command : world.log("command").slice(before, -1).items()) {
        // The number of refusals so far is also the index that the next one will get, so the entry
        // read below belongs to the command sent in between.
        const int refused = world.log("refusal").size();
        NetworkBasic::putCommand(UserData::pveKey(), rt::toInt(command["number"]), command["ask"]); // where he may
        // Waits for the marker, so that the server has dealt with the command before its refusal
        // is looked up, and gives the text for the failure message.
        const std::string sent = arrived();
        const std::string why = world.log("refusal")[refused]["why"].text();
        EXPECT_FALSE(why.starts_with("no such request") || why.starts_with("no such act") || has(why, "no feature"))
            << sent << ": " << why;
    }
}

TEST_F(Senders, TheGuildListIsAskedForOnlyNowAndThenButEverybodyIsServed)
{
    constexpr auto request = "80 {act:0,data:{gangList:{}}}";
    // Within these 60 a further getGangList() must not ask the server again; the clock is later
    // moved to 61 to get past them.
    Configures::forceWriteConfig("basicPub", parse(R"({"gang":{"getGangDtTimeInterval":60}})"));
    // With true the list is asked for here even though the login may have fetched it already.
    DoGangAction::getGangList(true);
    EXPECT_EQ(arrived(), request);
    // The answer has to be in before the listeners are added, or it would call them once more.
    // take() then clears what the client has noted so far.
    hearAnswers();
    client->take();

    // Whichever listener is called first removes "closed" in the middle of the round, so that one
    // must not be heard although it was registered. The note is captured by value because the
    // handler outlives this call.
    const auto listen = [&](const char* name, const char* note) {
        DoGangAction::addGangDataChangeHandler(rt::handler(client.get(),
                                                           [=, this] {
                                                               client->note(note);
                                                               DoGangAction::dltGangDataChangeHandler("closed");
                                                           }),
                                               name);
    };
    listen("list", "replaced");
    // The same name takes the place of the earlier listener, so "replaced" must not turn up in the
    // notes.
    listen("list", "list");
    listen("detail", "detail");
    listen("closed", "closed");
    DoGangAction::getGangList();
    DoGangAction::dataChange(parse(R"({"reReqRef":1})"));
    // Two rounds: getGangList() serves the listeners from what is there, and dataChange() calls
    // them again. Neither sends a request, as the next line checks.
    EXPECT_EQ(client->take(), "list; detail; list; detail; ");
    EXPECT_EQ(arrived(), "");

    world.control(rt::record({{"clock", "61"}}));
    // The client learns of the moved clock through the answer to this. Until it is in,
    // getGangList() stays silent, hence the repeated calls below.
    RefreshLocalTime::dispatchRfLocalTimeCmd();
    EXPECT_TRUE(client->until([&] {
        DoGangAction::getGangList();
        // Searched for rather than compared, because the question for the time can be among the
        // same lines.
        return has(arrived(), request);
    }));
    // enter() calls arrived() and so passes over the commands of the login. Reading the log from
    // here takes them in as well, so it does not matter whether the login or the call after it
    // asked for the list.
    const int before = world.log("command").size();
    UserData::cleanUser();
    enter();
    DoGangAction::getGangList(); // whoever asks first in a login is not kept waiting
    arrived();
    EXPECT_TRUE(has(rt::json::write(world.log("command").slice(before)), "gangList"));
}

TEST_F(Senders, AfterACutConnectionWhatMayHaveBeenMissedIsAskedForInOrder)
{
    // The missions are asked for only when one is due.
    Configures::forceWriteConfig("storyConfigMerge", parse(R"({"ver": 9,
        "due": {"city": "cC1_1", "ruleObj": {"start_0": {"handleMode": "nowTimeComp", "mainPar": [0, 0]}}}})"));
    // The server cuts the connection of this user; the client then has to show the message, and
    // the press on its button leads back to the main window.
    world.control(rt::record({{"kick", rt::record({{"uid", UserData::uid()}})}}));
    ASSERT_TRUE(client->untilSeen("connectclose"));
    client->press(0);
    ASSERT_TRUE(client->untilSeen("main window"));
    std::string numbers;
    // Keeps the number and the space behind it from each line, so "81 {type:0}" adds "81 ". The
    // text then shows the order of the requests without their contents.
    for (const auto& line : rt::split(arrived(), "\n"))
        numbers += line.substr(0, line.find(' ') + 1);
    EXPECT_EQ(numbers, "1000 81 80 60 83 ");
}

TEST_F(Senders, GridFightsAreAskedForAfterALostChangeOnlyAndOnce)
{
    // Dispatches the pushes on the client's side, all for the same fight, and returns what the
    // client asked because of them. The answers are awaited before it returns, so a request still
    // under way cannot hide the need for one in the next step.
    const auto after = [&](int number, std::initializer_list<const char*> values) {
        for (const char* value : values)
            StreamManager::instance().dispatchEvent("gcArea", rt::record({{"dataType", number},
                                                                          {"area", UserData::pveKey()},
                                                                          {"key", rt::array({"qmSLGFights.f"})},
                                                                          {"value", rt::array({parse(value)})}}));
        // Read before hearAnswers(), which throws away what has arrived.
        const std::string asked = arrived();
        hearAnswers();
        return asked;
    };
    constexpr auto request = "214 {type:0,area:qmPve@}";
    hearAnswers();
    // The fight is held with stamp 5 after the first push. The other two bring 5 again, so nothing
    // was missed, although the last one names 4 as its predecessor.
    EXPECT_EQ(after(215, {R"({"timeStamp":5})", R"({"timeStamp":5})", R"({"timeStamp":5,"lastTimeStamp":4})"}), "");
    // The first push follows 7 while 5 is held, so a change was lost. The second finds a gap too,
    // but the request is already under way and must not be repeated.
    EXPECT_EQ(after(215, {R"({"timeStamp":8,"lastTimeStamp":7})", R"({"timeStamp":9,"lastTimeStamp":8})"}), request);
    // The answer to the first request has come, so a gap may lead to a new one.
    EXPECT_EQ(after(215, {R"({"timeStamp":10,"lastTimeStamp":9})"}), request);
    // The pushes that came after the gap, with 8, 9 and 10, were not taken over.
    EXPECT_EQ(AreaQmSLGFts::instance().getFightObj(UserData::pveKey(), "f")["timeStamp"], 5);
    // A push of this number asks for the fights without any stamps to compare, and afterwards the
    // area holds none.
    EXPECT_EQ(after(217, {"{}"}), request);
    EXPECT_EQ(AreaQmSLGFts::instance().getFightObjs(UserData::pveKey()).size(), 0);

    // Going to another area asks for the fights there. Its name stands before the record because
    // it is not his own world.
    UserData::changeUserArea(UserData::pvpKey());
    EXPECT_TRUE(has(arrived(), "214 pvpAllUser {type:0,area:pvpAllUser}"));
}
