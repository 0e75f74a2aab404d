// Free speed-ups: so many a day as the VIP level allows.
#include "localserver/SpeedUps.h"
#include "runtime/value/Json.h"
#include "tests/localserver/SmallRealm.h"

TEST(SpeedUps, AreUsedUpAndComeBackAtMidnight)
{
    constexpr std::int64_t noon = 4'000'000'000 / 86400 * 86400 + 4 * 3600;
    const Folders folders;
    SmallRealm small(
        folders, rt::json::parse(R"({"vipInfo":{"vipIntegral":{"data":[0,100]},"freeCdNum":{"data":[1,3]}}})"), noon);
    server::Player player = small.realm.addPlayer();
    const auto useAll = [&] {
        int used = 0;
        while (used < 10 && server::useFreeSpeedUp(player))
            ++used;
        return used;
    };
    EXPECT_EQ(useAll(), 1);
    player.block(9).set("vipIntegral", 100);
    EXPECT_EQ(useAll(), 2);
    small.setNow(noon + 12 * 3600);
    EXPECT_EQ(useAll(), 3);
}
