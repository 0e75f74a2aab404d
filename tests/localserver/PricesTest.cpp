// A command may name the price that the player was shown: then it takes that or less.
#include "basic/usrdtsystem/GRwdCost.h"
#include "localserver/Refusal.h"
#include "tests/localserver/SmallRealm.h"

TEST(Prices, AreNeverHigherThanWhatThePlayerWasShown)
{
    using game::GRwdCost;
    const auto gold = [](int num) { return GRwdCost::addUMoneyToParam(num); };
    const rt::Value both = GRwdCost::getMoneyFoodParam(100, 99);
    const struct
    {
        const char* what;
        rt::Value shown, cost;
        bool isPaid;
    } cases[]{
        {"the same", gold(99), gold(99), true},
        {"dearer by now", gold(99), gold(499), false},
        {"cheaper, since it is the next day", gold(499), gold(99), true},
        {"free no more", rt::array(), gold(99), false},
        {"free by now", gold(99), rt::array(), true},
        {"one of two parts is dearer", both, GRwdCost::getMoneyFoodParam(100, 100), false},
        {"another currency", GRwdCost::addGMoneyToParam(500), gold(99), false},
        {"no price was named", {}, gold(499), true},
    };
    const Folders folders;
    SmallRealm small(folders, rt::record({{"vipInfo", rt::record()}}), 4'000'000'000);
    server::Player player = small.realm.addPlayer();
    for (const char* purse : {"gameMoney", "userMoney"})
        player.main().set(purse, 9000);
    for (const auto& [what, shown, cost, isPaid] : cases) {
        player.price = shown;
        const int before = rt::toInt(player.main()["userMoney"]);
        if (isPaid)
            EXPECT_NO_THROW(player.pay(cost)) << what;
        else
            EXPECT_THROW(player.pay(cost), server::Refusal) << what;
        EXPECT_EQ(before - rt::toInt(player.main()["userMoney"]), isPaid ? rt::toInt(cost[0]["num"]) : 0) << what;
    }
}
