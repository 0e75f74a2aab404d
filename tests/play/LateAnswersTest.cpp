// Impatient taps on a slow line. What grows dearer with each use is bought once, at the price that he has read; what
// costs the same again is bought as often as he taps.
#include "tests/play/growth/Ways.h"
#include "tests/play/production/Producer.h"

namespace {

using namespace game;

struct Purchase
{
    const char* what;
    std::string way; // from the map
    const char *button, *purse;
    int price, second; // what three taps take before the first answer, and then one more
};
const std::string roster = "tap KivBottomBar::back1\ntap KivMltUiItem::icon_g1001\ntap 培养\n";
const Purchase purchases[]{
    {"a level of a city",
     R"(open CityDetail {"area": "", "cityKey": "cC4_5"})"
     "\ntap PubWinCityDetail_gotoLvUp",
     "PubWinCityDetail_sureLvUp", "gameMoney", 1000, 2000},
    {"a level of a weapon", roster + "tap TFTab::GenMainDetailWindow2_tab0\ntap GenEquipListView::mainWpn", "强化",
     "gameMoney", 100, 400},
    {"a level of a skill", roster + "tap TFTab::GenMainDetailWindow2_tab3\ntap SkillCardList::skill0", "确定",
     "gameMoney", 500, 1500},
    {"a level of a star", ways::starBox("levelUpAni", "g1224"), "PubWinlevelUpGen", "gameMoney", 3000, 6000},
    {"a level of the brewery", "tap KivBottomBar::back3\ntap DrugWineEntry::hjAniClick\ntap 强化酒坊", "强化",
     "gameMoney", 1000, 1500},
    {"a recruit for gold", ways::hall + "tap RecruitEntry::animationKeyClick1", "重金求贤", "userMoney", 99, 499},
    {"five recruits for copper", ways::hall + "tap RecruitEntry::animationKeyClick2\ntap RecruitBox2::tqcjzOptionText",
     "张榜招贤", "gameMoney", 600'000, 200'000},
};

struct LateAnswers : Producer
{
    // What the taps have cost, once all answers have come.
    int paid(const Purchase& purchase, int taps)
    {
        const int before = held(purchase.purse);
        NetworkBasic::respond(false);
        for (int i = 0; i < taps; ++i)
            act(rt::textOf("tap ", purchase.button));
        NetworkBasic::respond(true);
        act("frames 300\nrest"); // what has waited comes once a second
        return before - held(purchase.purse);
    }
};

} // namespace

TEST_F(LateAnswers, TakeNoPriceThatHeHasNotSeen)
{
    arrive();
    for (const auto& [id, num] : {std::pair{"gameMoney", 9'000'000},
                                  {"userMoney", 90'000},
                                  {"vipIntegral", 8000},
                                  {"prop1000", 500},
                                  {"prop4001", 50}})
        give(id, num);
    act(R"(control {"conquer": {"uid": "@", "num": 11}})"
        "\n" +
        ways::veteran("g1224", R"({"starSkill": {"lv": 1}})"));
    for (const Purchase& purchase : purchases) {
        SCOPED_TRACE(purchase.what);
        act("home\n" + purchase.way);
        EXPECT_EQ(paid(purchase, 3), purchase.price);
        act("home\n" + purchase.way);
        EXPECT_EQ(paid(purchase, 1), purchase.second);
    }
}

TEST_F(LateAnswers, TakeNothingElseThanHeHasSeen)
{
    arrive();
    for (const auto& [id, num] : {std::pair{"vipIntegral", 8000}, {"prop1080", 90}, {"prop1321", 1}})
        give(id, num);
    act(R"(control {"conquer": {"uid": "@", "num": 24}, )"
        R"("give": {"uid": "@", "rewards": {"type": 300, "id": "g1006", "num": 12}}})");
    act("tap KivBottomBar::back4\ntap PropEntry::animationKeyClick0");
    EXPECT_EQ(paid({.button = "KivMltUiItem::icon_g1006\ntap 合成", .purse = "prop1080"}, 3), 0) << "enough were his";

    std::string way = "home\n" + ways::welfare("nvguanxueyuan") + "tap nvguanxueyuan_atv_pub_btn_start\n", studies;
    for (const auto& [slot, woman] : {std::pair{0, "g1224"}, {1, "g1108"}}) {
        act(ways::veteran(woman, R"({"learnSkillId": "sk14011"})"));
        way += rt::textOf("tap FemaleLearnSkillItem", slot, "::femaleSkillLearnAdd_genCard\n", ways::picking(woman),
                          "rest\n");
        studies += rt::textOf(slot ? "\ntap " : "", "nvguanxueyuan_slot", slot,
                              "\ntap 被动技能\nuntil text 忘机书一卷\ntap 确定\nrest");
    }
    act(way);
    EXPECT_EQ(paid({.button = studies.c_str(), .purse = "userMoney"}, 1), 0) << "there was only one book";
}
