// The bag, the shop and the details of things.
#include "runtime/value/Convert.h"
#include "tests/play/tour/Tour.h"

namespace {

Stop reward(const char* picture, const char* record)
{
    return {.screen = "PropMiniDetail",
            .picture = picture,
            .way = rt::textOf(R"(open RewardListBox {"showType": "reward_prop", "propArr": [)", record,
                              "]}\nframes 30\ntap RwdCmptCards::icon0"),
            .why = "any reward will do"};
}

const Tour tour("Items", "",
                {
                    reward("equipment", R"({"type": 3, "id": "prop20114", "num": 1})"),
                    reward("general", R"({"type": 301, "id": "g1115", "num": 1})"),
                    {.screen = "MoneyFoodEtcDetail",
                     .way = R"(open MoneyFoodEtcDetail {"id": "food", "num": 500})",
                     .why = "nothing leads there"},
                });

} // namespace
