// The whole story, by taps. The server is asked for nothing but time.
#include "basic/play/Sight.h"
#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/UGenList.h"
#include "content/features/speakers.h"
#include "sections/fightshowA/FightShowUi.h"
#include "sections/fightshowA/data/FightData.h"
#include "tests/play/activities/Activities.h"
#include "utils/events/TouchGuideManager.h"

using namespace game;
using namespace content::quest;
using rt::Key;

namespace {

struct CampaignLong : AmongActivities
{
    static bool isDone(const Key& id) { return UMission::instance().isMissComplete(id); }
    static bool isOpen(const char* screen) { return Sections::isJumpBackExist(screen); }
    static auto army()
    {
        return UGenList::instance().getGenVecMatchTerm(
            "Test", {.area = UserData::pveKey(), .masterId = UserData::uid(), .sortType = GenSltTerm::SORT_TYPE_POWER});
    }

    void begin()
    {
        LiveGame::begin();
        act("until screen Login\ntap LoginMainUI_quick");
        ASSERT_TRUE(until([] { return isOpen("AtvStoryPlayer") || isOpen("CreateCustGeneral"); }));
        for (int steps = 0; steps < 12 && isOpen("CreateCustGeneral"); ++steps)
            act("rest\ntap CreateCustGeneral_next\nframes 30");
    }

    // Closes what has come up, until a story begins by itself.
    void awaitStory()
    {
        for (int turns = 0; act("rest"), !isOpen("AtvStoryPlayer"); ++turns) {
            if (turns == 12) throw rt::Error("no story begins; the screens are " + stack());
            if (screen() != "worldMap")
                act("back");
            else if (TouchGuideManager::pointsAt)
                act("follow");
            else
                act(R"(control {"clock": "+1m"})"
                    "\nframes 30");
        }
    }
    void hear(const Key& id, std::string_view answer = "")
    {
        std::cout << "waiting for " << id.text() << std::endl;         // the last such line tells where it has stuck
        for (int stories = 0; stories < 3 && !isDone(id); ++stories) { // the end of a fight may have one of its own
            awaitStory();
            act(rt::textOf("hear ", answer));
        }
        if (!isDone(id)) throw rt::Error(id.text() + " is not told");
    }
    void goTo(const Key& id)
    {
        act(rt::textOf("home\ntap GBtnList_juQing\nuntil screen Chapter\nframes 90\ntap Chapter_go_", id.text()));
        act(rt::textOf("tap CirIconBase::GenCIconBtn_", id.text()));
    }
    void openCity(const Key& cityKey, const char* button) // the first tap on his own may collect its tax
    {
        for (int taps = 0; taps < 2 && !play::whereIs(button); ++taps)
            act(rt::textOf("city ", cityKey.text(), "\nrest"));
        act(rt::textOf("tap ", button, "\nrest"));
    }
    void takePrize(int chapter)
    {
        act("until screen Chapter\nframes 90\nrest"); // the last story has led there
        saveHere(rt::textOf("chapter", chapter));
        act(rt::textOf("tap Chapter_prize\nframes 10"));
        ASSERT_EQ(block9()["chapter"]["list"].size(), chapter + 1);
    }

    // --- War

    void fightOn()
    {
        act("until screen FightShowA\nuntil text 回合");
        for (int turns = 0; screen() != "FightResult"; ++turns) {
            if (turns == 400) throw rt::Error("the fight does not end");
            const bool isByHand = FightData::storyId() == "chuzhen";
            if (!isByHand && !FightUI::isAutoChosen() && play::whereIs("FightUI_auto")) act("tap FightUI_auto");
            if (isByHand && TouchGuideManager::pointsAt) act("follow");
            if (isByHand && TouchGuideManager::isSpecial) swapTwo();
            if (isByHand && !TouchGuideManager::isGuide && play::whereIs("FightUI_fight")) act("tap FightUI_fight");
            act("frames 20");
        }
        std::cout << FightData::tongJiId() << (FightData::isWin() ? " won" : " lost") << std::endl;
        act("tap FightResult_reward_get_SureBtn\nuntil closed FightShowA\nframes 10");
    }
    void swapTwo() // as the lesson asks
    {
        const auto placeOf = [](int pos) {
            const auto& stage = FightShowUi::instance();
            const auto seen = stage.project(stage.getObjectByInt(pos, 0)->startVec + rt::scene::Vec3(0, 70, 0));
            return rt::textOf(int(seen.x), " ", int(seen.y));
        };
        act(rt::textOf("drag ", placeOf(3), " ", placeOf(5), " 8"));
    }

    void sendBest()
    {
        act("until screen GenReadyFightWindow\nrest");
        int sent = 0;
        for (const auto& general : army())
            if (const auto card = "KivMltUiItem::icon_" + general->id().text();
                !general->kingSign() && general->tl() >= rules::attackPoints && sent < 8 && play::whereIs(card))
            {
                act("tap " + card + "\nframes 2");
                ++sent;
            }
        act("tap 确定");
        fightOn();
    }

    // A night's rest, and a banquet of all the wine and pills that there are.
    void recover()
    {
        act("home\n"
            R"(control {"clock": "+12h"})"
            "\ntap KivBottomBar::back3\ntap DrugWineEntry::dyqcAniClick");
        act("rest\ntap 酒丹皆备\ntap dyqc_sure\nuntil screen GenReadyFightWindow\nrest");
        for (const auto& general : army())
            if (const auto card = "KivMltUiItem::icon_" + general->id().text(); play::whereIs(card))
                act("tap " + card + "\nframes 2");
        act("tap 确定\nframes 10\nhome\n"
            R"(control {"clock": "+12h"})"
            "\nframes 20");
    }

    void take(const Key& cityKey)
    {
        for (int tries = 0; !city(cityKey).isSelfCity(); ++tries) {
            if (tries == 4) throw rt::Error(cityKey.text() + " cannot be taken");
            tries || isDone("m1106") ? recover() : act("home"); // the first wine is the story's to ask for
            openCity(cityKey, "攻打");
            if (screen() == "ChoseCity")
                act("city " + mapWar::in(UserData::pveKey()).sourcesFor(cityKey).front().text());
            sendBest();
        }
    }

    // The fight of a mission, with those who stand in the city.
    void win(const Key& id, const char* choice = nullptr)
    {
        for (int tries = 0; !isDone(id); ++tries) {
            if (tries == 3) throw rt::Error(id.text() + " cannot be won");
            recover();
            goTo(id);
            act("hear");
            if (screen() == "FightDetailUi") act("tap FightDetailUi_ok\nrest");
            if (choice) act(rt::textOf("until screen ChoseCity\ncity ", choice, "\nrest"));
            screen() == "GenReadyFightWindow" ? sendBest() : fightOn();
        }
    }
};

} // namespace

TEST_F(CampaignLong, ANewPlayerIsLedThroughAllEightChapters)
{
    begin();
    hear("xsyd0");
    act("follow\nfollow\nfollow\nhear 以粮募兵\nfollow\nfollow\nfollow\nhear\ntap FightDetailUi_ok");
    sendBest();
    win("m1006");
    hear("m1007");
    act("follow\nfollow\nfollow\nfollow");
    fightOn();
    take(fancheng);
    hear("m1003");
    take(wuyin);
    hear("m1005");
    takePrize(0);

    hear("m1101", "只回一个字：来");
    act("home\ntap KivBottomBar::back1\ntap KivMltUiItem::icon_g1080\ntap 培养\ntap TFTab::GenMainDetailWindow2_tab2");
    act("tap 喝酒\nframes 30");
    awaitStory();
    act("until text 客既相邀");
    hear("m1107");
    win("m1108");
    hear("m1109");
    take(anzhong);
    take(dengxian);
    hear("m1103");
    takePrize(1);

    hear("m1201");
    act("tap KivBottomBar::back2\ntap RecruitEntry::animationKeyClick2\ntap 张榜招贤\nuntil screen "
        "RewardListBox\nframes 60");
    hear("m1203");
    win("m1204");
    take(shangyong);
    take(xiangyang);
    hear("m1105");
    takePrize(2);

    hear("m1301");
    act("tap KivBottomBar::back3\ntap DrugWineEntry::hjAniClick\ntap 开缸酿酒\ntap beginGame");
    hear("m1303");
    win("m1304");
    take(wancheng);
    hear("m1306");
    takePrize(3);

    hear("m1401");
    act("tap KivBottomBar::back4\ntap PropEntry::animationKeyClick0\ntap KivMltUiItem::icon_g1014\ntap 合成\nframes "
        "60");
    hear("m1403");
    win("m1404", home);
    take(luyang);
    hear("m1406");
    takePrize(4);

    hear("m1801");
    act("tap KivBottomBar::back5\ntap GangMainWindow::animationKeyClick3\ntap 江左风流\ntap 申请\nframes 5");
    act(R"(control {"clock": "+5m"})"
        "\nuntil text 本帮");
    hear("m1803");
    take(yexian);
    hear("m1805");
    takePrize(5);

    hear("m1601");
    for (const char* trial : {"jieliang", "hubiao", "jieliang"}) {
        if (UAny::instance().getNormalAny("trialWin")) break;
        recover();
        act(rt::textOf("pick ", trial, "\ntap FightDetailUi_ok\ntap MsgBox_1"));
        sendBest();
    }
    hear("m1603");
    win("m1604");
    take(chenliu);
    hear("m1606", "还他本钱，利钱勾销");
    takePrize(6);

    hear("m1701");
    openCity(home, "升级");
    act("tap PubWinCityDetail_sureLvUp\nframes 10");
    hear("m1703");
    take(xuchang);
    hear("m1705");
    takePrize(7);
    EXPECT_TRUE(UChapter::instance().isChapterCom());
    EXPECT_EQ(UCityList::instance().getUsrCityNum(), 12);
}
