// What a player reads about the reason of a victory or a defeat.
#include "localserver/features/warNews.h"

#include <gtest/gtest.h>

TEST(WarNews, TheReasonIsWhatHasDecidedTheFight)
{
    const struct
    {
        server::Force winner, loser;
        const char* why;
    } fights[] = {
        {{8093, 5, 5000}, {5056, 3, 2349}, "pvpLog_why_weaker"},
        {{13600, 1, 4000}, {8334, 5, 5000}, "pvpLog_why_weaker"},
        {{10419, 3, 6600}, {12747, 4, 4000}, "pvpLog_why_troops"},
        {{10419, 3, 6600, 0, 59}, {12747, 4, 4000, 0, 12}, "pvpLog_why_trained"},
        {{10419, 3, 4100, 0, 59}, {12747, 4, 4000, 0, 12}, "pvpLog_why_skilled"},
        {{11849, 3, 7200}, {14821, 6, 6000}, "pvpLog_why_picked"}, // with as many troops the six would still have lost
        {{11538, 2, 6200}, {10465, 6, 5698}, "pvpLog_why_picked"}, // nearly the same power, in few hands
        {{59769, 2, 9800}, {56723, 6, 21000}, "pvpLog_why_picked"},
        {{17823, 7, 7000}, {24042, 10, 7669, 2331}, "pvpLog_why_worn"},  // just back from a lost fight
        {{11849, 3, 7200}, {11712, 4, 3000, 1000}, "pvpLog_why_troops"}, // healed, they would still have been too few
        {{8492, 3, 5600}, {10836, 3, 6200}, "pvpLog_why_upset"},
        {{21889, 8, 8000}, {18975, 7, 7000}, "pvpLog_why_even"}, // they won the next day
        {{4638, 3, 2658}, {4445, 3, 3000}, "pvpLog_why_even"},
        {{14975, 8, 4780, 0, 0, true}, {12710, 7, 7400}, "pvpLog_why_first"}, // else they would have lost
        {{8093, 5, 5000, 0, 0, true}, {5056, 3, 2349}, "pvpLog_why_weaker"},
    };
    for (const auto& [winner, loser, why] : fights)
        EXPECT_STREQ(server::reasonFor(winner, loser, false), why) << winner.power << " " << loser.power;
    EXPECT_STREQ(server::reasonFor(fights[0].winner, fights[0].loser, true), "pvpLog_why_stronger");
}
