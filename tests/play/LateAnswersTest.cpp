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
const Purchase purchases[]{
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
    for (const auto& [id, num] : {std::pair{"gameMoney", 9'000'000}, {"userMoney", 90'000}, {"vipIntegral", 8000}})
        give(id, num);
    for (const Purchase& purchase : purchases) {
        SCOPED_TRACE(purchase.what);
        act("home\n" + purchase.way);
        EXPECT_EQ(paid(purchase, 3), purchase.price);
        act("home\n" + purchase.way);
        EXPECT_EQ(paid(purchase, 1), purchase.second);
    }
}
