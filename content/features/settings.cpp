// The rules of the game that no other feature owns.
#include "content/make/Feature.h"

namespace content {

namespace {

rt::Value rules()
{
    return rt::record({
        {"chineseTime",
         rt::array({"子时", "丑时", "寅时", "卯时", "辰时", "巳时", "午时", "未时", "申时", "酉时", "戌时", "亥时"})},
        {"guide", rt::record({{"progressBarNum", 30}})},
        {"user", rt::record({{"newPlayerMaxCityNum", 12}})}, // as long as the story lasts
        {"zhangjie",
         rt::record({{"xuzhang", "序章"},
                     {"di", "第"},
                     {"zhang", "章"},
                     {"shiwei", rt::array({"", "十", "二十", "三十", "四十", "五十", "六十", "七十", "八十", "九十"})},
                     {"gewei", rt::array({"", "一", "二", "三", "四", "五", "六", "七", "八", "九"})}})},
        {"lifeBar", rt::record({{"lifeArr", rt::array({1000, 5000, 20000, 100000})},
                                {"lifeShowScArr", rt::array({0.7, 0.85, 1, 1.15})},
                                {"maxSc", 1.3}})},
        {"usedGenNumLmt", 32},
        {"moveMaxTLNum", 1},
        {"DrugWine_DownBtnTime", 3},
        {"tabTFOptionsDragCm", 1.5},
        {"tabTFOptionsDragMinTime", 500},
    });
}

rt::Value serverCaps()
{
    return rt::record({{"genTopLv", 19}, {"cityTopLv", 9}, {"vipTopLv", 18}, {"sellTotalScale", 0.6}});
}

} // namespace

extern const Feature settings;
const Feature settings{.name = "settings", .tables = {{"basicPub", &rules}, {"srvdiff", &serverCaps}}};

} // namespace content
