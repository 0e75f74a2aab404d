// What there is to do in the player's realm beside the main line: the goals that guide him, what returns with the days,
// and the stories of his cities.
#include "basic/usrdtsystem/rules/Biographies.h"
#include "content/features/cast.h"
#include "content/features/equipment.h"
#include "content/features/garrisons.h"
#include "content/features/speakers.h"
#include "content/make/Feature.h"
#include "content/make/Quests.h"

namespace content {

namespace {

using namespace quest;
using rt::Value;

constexpr const char *anywhere = "randomCity", *activities = "cC9_9";

// clang-format off

// --- Goals, whose rewards wait in the list of missions

Quests goals()
{
    return {
        {.id = "m1501", .name = "累计花费一百元宝", .speaker = ge, .kind = Quest::guide,
         .start = {after("xsyd0")}, .goal = {term("IMSComp", 100, ">=")}, .reward = {item("prop1316")},
         .story = {leads("toShop", say(ge, "元宝放着不生崽。贫道试过，孵了三年。「商店」里花得掉。"))}},
        {.id = "m1502", .name = "一名武将升至十级", .speaker = lu, .kind = Quest::guide,
         .start = {after("m1003")}, .goal = {measure("getGenLevel10Num", ">=", 1)}, .reward = {item("prop1016", 2)},
         .story = {leads("toRoster", say(lu, "仗打得多，酒喝得好，人就长进。点一员武将，选「培养」。"))}},
        {.id = "m1503", .name = "坐拥十城", .speaker = su, .kind = Quest::guide,
         .start = {after("m1005")}, .goal = {cities(10)}, .reward = {gold(100)},
         .story = {say(su, "与我们有路相通的城都可以打：点它，选「攻打」。有了十座城，主公的名字别人就不会再写错了。", leave)}},
        {.id = "m1504", .name = "今日花费二十元宝", .speaker = fan, .kind = Quest::dailyGuide,
         .start = {after("m1005")}, .goal = {term("IMSComp", 20, ">=")}, .reward = {money(2000)},
         .story = {leads("toShop", say(fan, "该花的还是得花，「商店」里有一栏专收元宝。老朽转过身去，主公快些。"))}},

        // Where the story has ended
        {.id = "m1505", .name = "坐拥十六城", .speaker = su, .kind = Quest::guide,
         .start = {after("m1705")}, .goal = {cities(16)}, .reward = {gold(150), item("prop1018")},
         .story = {say(su, "故事讲到这里，地图才画了三分之一。往后的路，主公自己挑。", leave)}},
        {.id = "m1506", .name = "坐拥二十九城", .speaker = fan, .kind = Quest::guide,
         .start = {after("m1505")}, .goal = {cities(29)}, .reward = {gold(300), item("prop1018", 2)},
         .story = {say(fan, "塞北来使问，送主公什么礼才好。老朽说，送城。", leave)}},
        {.id = "m1507", .name = "天下归一", .speaker = su, .kind = Quest::guide,
         .start = {after("m1506")}, .goal = {cities(36)}, .reward = {gold(600), item("prop1018", 4)},
         .story = {say(su, "到那一天，画图的人只用磨一种颜色的墨。", leave)}},
    };
}

// --- What returns with the days

Quests errands()
{
    const Value settled = after("m1001");
    return {
        {.id = "m2001", .name = "点卯", .speaker = fan, .kind = Quest::daily, .city = home,
         .start = {settled, term("nowTimeComp", rt::array({6 * 3600, 22 * 3600 - 1}), 30)}, .close = {hours(22, 24)},
         .reward = {money(800), food(800), item("prop1317", 10)},
         .story = {say(fan, "应到四十，实到四十一。多的那个是来吃饭的，老朽让他留下了。")}},
        {.id = "m2002", .name = "午膳", .speaker = fan, .kind = Quest::daily, .city = activities,
         .start = {settled, hours(11, 14)}, .close = {hours(14, 24)}, .reward = {food(1500), item("prop1317", 10)},
         .story = {say(fan, "舆图又不会跑。放下，吃饭。再热第三回，老朽就连柴火一并记账。")},
         .times = "每日 11:00–14:00"},
        {.id = "m2003", .name = "晚膳", .speaker = fan, .kind = Quest::daily, .city = activities,
         .start = {settled, hours(17, 21)}, .close = {hours(21, 24)}, .reward = {food(1500), item("prop1317", 10), item("prop1008")},
         .story = {say(fan, "今晚有鱼。刺老朽挑过了，天下的刺主公自己挑。")},
         .times = "每日 17:00–21:00"},
        {.id = "m2004", .name = "夜巡", .speaker = lu, .kind = Quest::daily, .city = home,
         .start = {after("m1007"), hours(21, 24)}, .close = {hours(0, 21)}, .reward = {money(1000)},
         .story = {say(lu, "谁？口令。"), say(lu, "……是主公。不知道口令，罚一千。算了，赏一千，我查得严。")}},
        {.id = "m2005", .name = "军议", .speaker = shen, .kind = Quest::daily, .city = home,
         .start = {after("m1101"), weekDays({1})}, .close = {weekDays({2, 3, 4, 5, 6, 7})}, .reward = {money(2000), item("prop1023")},
         .story = {say(shen, "本周有上中下三策。下策最快，上策最稳，中策是凑数的。"), say(shen, "主公不必选。散会。")}},
        {.id = "m2006", .name = "闲日市集", .speaker = feng, .kind = Quest::daily, .city = anywhere,
         .start = {settled, weekDays({6, 7})}, .close = {weekDays({1, 2, 3, 4, 5})}, .reward = {money(1200), item("prop1009")},
         .story = {pick(feng, "今日休沐，城里比打仗还热闹。主公想去哪里？", "market"),
                   say(feng, "走吧。把印信收好，不然什么都贵三成。")}},
        {.id = "m2007", .name = "朔望盘库", .speaker = fan, .kind = Quest::daily, .city = home,
         .start = {settled, term("dateJudge", rt::array({1, 15}), 1)}, .reward = {food(2500)},
         .story = {say(fan, "初一十五，例行盘库。多出两千五百石。老朽查了一夜，竟没有人贪，真叫人不安。")}},
        {.id = "m2008", .name = "佳节", .speaker = feng, .kind = Quest::daily, .city = home,
         .start = {settled, term("monthAndDateJudge", rt::array({1, 1, 1, 15, 5, 5, 8, 15, 9, 9}), 1)},
         .reward = {money(3000), food(3000), item("prop1011")},
         .story = {say(feng, "城头挂了灯，巡夜的都多看了两眼。"), say(feng, "今夜不谈兵事。我吹一曲，主公饮一杯。")}},
        {.id = "m2009", .name = "林中有鹿", .speaker = hunter, .kind = Quest::daily, .city = anywhere,
         .start = {settled, term("rndPeriodJudge", rt::array({3600, 7200}))},
         .close = {measure("missionStartBetweenMinute", ">=", 120)}, .reward = {food(600)},
         .story = {say(hunter, "嘘。林子里有动静。四条腿，不是敌军。"), say(hunter, "中了。晚上加菜。")}},
        {.id = "m2010", .name = "操练", .speaker = zhou, .kind = Quest::daily, .city = home,
         .start = {after("m1003"), term("genCompToday", lu, 0)}, .reward = {money(500), food(500)},
         .story = {say(zhou, "教头今日没来，我自己练了三百枪！草人说它服了！")}},
        {.id = "m2011", .name = "名册", .speaker = wang, .kind = Quest::daily, .city = fancheng,
         .start = {owns(fancheng), term("genDestoryToday", wang, 0)}, .reward = {money(500), food(500)},
         .story = {say(wang, "今日渡过去三十七人，渡回来三十九人。主公，咱们这边划算。")}},
        {.id = "m2012", .name = "压箱底的粮", .speaker = fan, .kind = Quest::daily, .city = home,
         .start = {settled, term("dataComp", 2000, "<", "9 food")}, .reward = {food(3000)},
         .story = {say(fan, "粮仓见底了。幸好老朽料到主公会见底，另藏了一个底。")}},
    };
}

// --- The stories of the cities. Some remember what the player has answered.

Quests tales()
{
    const auto secondsAfter = [](const char* id, int seconds) {
        return term("storyComp", id, seconds, "fun missFinishSecondsEnough");
    };
    const auto twins = [](const char* genId) { // with the weapon and the souls that a hall asks for
        const General& general = generalNamed(genId);
        const Value both = thing(game::GRwdCost::TYPE_GENERAL, genId, 2);
        both.set("data", veteranRecord(general, game::rules::handbookGrade));
        return Values{both, item(equipmentId({0, general.weaponTypes().front(), "", ""}, 2)), item("prop1000", 50)};
    };
    const auto asHeFought = [](const char* lord) {
        const Value he = thing(game::GRwdCost::TYPE_GENERAL, lord, 1);
        he.set("data", lordAsHeFights(lord));
        return he;
    };
    return {
        {.id = "m3001", .name = "一筐新麦", .speaker = fan, .kind = Quest::side, .city = home,
         .start = {chose("m1001", 1, 0), after("m1003")}, .reward = {food(5000)},
         .story = {say(fan, "府门口不知谁放了一筐新麦，接着又是一筐。现在门打不开了。"),
                   say(fan, "城东的人说，借的是陈的，还的该是新的。老朽记了半辈子账，没见过这样还的。")}},
        {.id = "m3002", .name = "站直的后生", .speaker = lu, .kind = Quest::side, .city = home,
         .start = {chose("m1001", 1, 1), after("m1003")}, .reward = {money(3000), item("prop1016")},
         .story = {say(lu, "那批新兵，剿了一伙山贼。没用三十天。"), say(lu, "缴获在此。他们问，还有麦子没有。")}},
        {.id = "m3003", .name = "渡口的规矩", .speaker = wang, .kind = Quest::side, .city = fancheng,
         .start = {owns(fancheng)}, .reward = {money(1000)},
         .story = {ask(wang, "韩彻在时，过河一人三文，鸭子两文。如今换了旗，船家们问，还收不收？", {{"免了", 1}, {"照旧", 2}}),
                   say(wang, "好嘞！我去告诉大伙，还有鸭子。", complete),
                   say(wang, "也对，兵要吃饭。过些时候，头一笔就送来。", complete)}},
        {.id = "m3004", .name = "船家的回礼", .speaker = wang, .kind = Quest::side, .city = fancheng,
         .start = {chose("m3003", 0, 0), secondsAfter("m3003", 7200)}, .reward = {gold(30), item("prop1009")},
         .story = {say(wang, "船家们从河底捞起一只箱子，说是韩彻的税船沉的。"),
                   say(wang, "位置他们一直知道。只是从前，谁也想不起来。")}},
        {.id = "m3005", .name = "渡口的税钱", .speaker = fan, .kind = Quest::side, .city = fancheng,
         .start = {chose("m3003", 0, 1), secondsAfter("m3003", 7200)}, .reward = {money(4000)},
         .story = {say(fan, "渡税四千文，分毫不差。鸭子那一项是零，它们如今都自己游过去了。")}},
        {.id = "m3006", .name = "两家争牛", .speaker = pei, .kind = Quest::side, .city = dengxian,
         .start = {owns(dengxian), after("m1403")}, .reward = {food(2500)},
         .story = {ask(pei, "有二民者，各执一词，其所争之物，角而四蹄。简言之，牛。", {{"放开牛，看它回哪家", 1}, {"充公", 2}}),
                   say(pei, "牛径入官仓，卧而不起。查旧档，此牛原是官牛。两家皆大惭，各献粮若干。", complete),
                   say(pei, "两家闻之，立时和好，凑粮来赎。主公息讼之速，古所未有。", complete)}},
        {.id = "m3007", .name = "炉边的老匠", .speaker = meng, .kind = Quest::side, .city = wancheng,
         .start = {owns(wancheng)}, .finish = {term("dataComp", 3000, ">=", "9 gameMoney")},
         .cost = {money(3000)}, .reward = {item("prop1016", 3)},
         .story = {ask(meng, "这老铁匠欠了三千文，债主要搬他的砧子。我本想揍债主，军师不让。", {{"替他还了", 1}, {"不管闲事", 4}}),
                   ifFinished(2, 3),
                   say(meng, "痛快！老头从砧子底下摸出这几块令牌，说垫了二十年，送你了。", complete),
                   say(meng, "你也没钱？那我先坐在砧子上，你快去凑。", leave),
                   say(meng, "行。那我揍债主去了，别告诉军师。", giveUp)}},
        {.id = "m3008", .name = "旧旗", .speaker = shen, .kind = Quest::side, .city = wuyin,
         .start = {owns(wuyin), after("m1101")}, .reward = {money(2000), item("prop1023")},
         .story = {say(shen, "舞阴的库房里有七面旗，谁来挂谁的。守库的问，主公这面要不要也叠进去。"),
                   say(shen, "我说不必，把梯子收了就好。")}},
        {.id = "m3009", .name = "卖药的道人", .speaker = ge, .kind = Quest::side, .city = anywhere,
         .start = {cities(3)}, .cost = {money(500)}, .reward = {item("prop1018")},
         .story = {ask(ge, "追了贫道好几座城，是有缘人。长生不老丹卖完了，包丹的纸是半卷兵法，五百文，要不要？", {{"买", 1}, {"改日再说", leave}}),
                   say(ge, "吃过那丹的客人，至今没有一个回来抱怨。这纸想必也一样灵。")},
         .moves = 1800},
        {.id = "m3010", .name = "故人来投", .speaker = shen, .kind = Quest::side, .city = home,
         .start = {term("genComp", ye, 1)}, .reward = {money(3000), item("prop1018")},
         .story = {say(shen, "听说叶岚已在帐下。她治好过我的头痛，法子是不许我说话。"), say(shen, "很灵。这点薄礼，请主公代为转交。")}},
        {.id = "m3011", .name = "旧人", .speaker = fan, .kind = Quest::side, .city = home,
         .start = {cities(6), term("genDestory", zhou, 0)}, .reward = {money(4000), food(4000)},
         .story = {say(fan, "城多了，名将也来了不少，周平那孩子的名字还在册上。"), say(fan, "底下的人都看着呢。旧人不散，新人才敢来。")}},
        {.id = "m3012", .name = "城头的笛声", .speaker = feng, .kind = Quest::side, .city = xiangyang,
         .start = {owns(xiangyang)}, .show = {hours(18, 24)}, .reward = {gold(20), item("prop1011")},
         .story = {say(feng, "这一曲是吹给守城的人听的。两边的都算。"), say(feng, "主公肯站着听完，襄阳人明日就肯开门做生意了。")}},
        {.id = "m3013", .name = "名士的评语", .speaker = pei, .kind = Quest::side, .city = runan,
         .start = {owns(runan), after("m1403")}, .reward = {gold(50)},
         .story = {say(pei, "汝南诸公品评主公，三日三夜，数易其稿，终得二字。"), say(pei, "曰：尚可。此乃四十年来未有之盛誉，贺礼已堆满驿馆。")}},
        {.id = "m3014", .name = "客随主便", .speaker = han, .kind = Quest::side, .city = xiangyang,
         .start = {after("m1105"), chose("m1105", 2, 0)}, .reward = {asHeFought(han)},
         .story = {say(han, "茶喝了三天，门也修好了。老夫闲不住，主公帐下可还缺个看门的？"),
                   say(ge, "且慢看门。此老命应天枢，到「将星」里点化一番，他领的兵便格外能打。")}},

        // After his first defeat, since copper is what he has too much of
        {.id = "m3018", .name = "炉子小了", .speaker = fan, .kind = Quest::side, .city = worldMap,
         .start = {after("m1109"), term("dataComp", 1, ">=", "9 any fightLost")}, .close = {term("dataComp", 1, ">=", "9 danlu exp")},
         .reward = {money(1000)},
         .story = {say(fan, "仗可以再打，伤兵等不得。咱们的丹炉只有汤锅大，一回炼不出几粒。"),
                   then("leadToFurnace", say(fan, "库里的铜钱倒是堆到了门槛。拿一千文把炉子修大，一炉出的丹便多一倍。这一千老朽先垫着。"))}},

        // After the story: two whose doubles have learnt all that there is, for one level in either hall
        {.id = "m3015", .name = "一份军饷", .speaker = gu, .kind = Quest::side, .city = xuchang,
         .start = {after("m1705")}, .reward = twins("g1013"),
         .story = {say(gu, "点降卒名册，宋岩应了两声。末将重点一遍，又是两声。"),
                   say(gu, "是兄弟俩，共用一个名字，轮着站岗，只领一份饷。难怪人说他站着也能睡。"),
                   say(su, "两人都练到了头。送进「狂化阁」，一个把本事全教给另一个，自己回家种那二十亩。")}},
        {.id = "m3016", .name = "不中的那一卦", .speaker = shen, .kind = Quest::side, .city = chenliu,
         .start = {after("m1705")}, .reward = twins("g1106"),
         .story = {say(shen, "田弘的账房里坐着两个卜星。一个算明日的天，一个算明日的价。"),
                   say(shen, "都说自己十卦九中。不中的那一卦，是没算到还有另一个。"),
                   say(su, "「魔化阁」正收这样的人。一个传功，一个受功，传完的那位想去看星星，不想再看账。")}},
        {.id = "m3017", .name = "将册头一页", .speaker = fan, .kind = Quest::side, .city = home,
         .start = {after("m3015")}, .reward = {money(3000)},
         .story = {say(fan, "突破到五星、又练到成熟的，才进得了图鉴。老朽翻开名册，头一页就是宋岩。"),
                   say(fan, "请主公到「图鉴」里录他一笔。纸墨三千文，老朽垫了。录得多了，帐下还能多容几位。")}},
    };
}

// --- In the shared world. Their terms of start and close are the same for everybody, so they ask only for the time.

Quests bounties()
{
    const Value hasFoothold = measure("ownPvpCityNumFun", ">=", 1);
    return {
        {.id = "m4001", .name = "午时擂鼓", .speaker = meng, .kind = Quest::shared, .city = "cC0_0",
         .start = {hours(12, 14)}, .close = {hours(14, 24)}, .finish = {hasFoothold}, .reward = {money(5000), gold(10)},
         .story = {ifFinished(1, 2),
                   say(meng, "今日这面鼓还没人敲。你先到，你来！使劲，让各路诸侯都吃不好午饭！", complete),
                   say(meng, "在这片地上连座城都没有，敲什么鼓？先去占一座。", leave)}},
        {.id = "m4002", .name = "无主的粮车", .speaker = hunter, .kind = Quest::shared, .city = "cC1_0",
         .start = {weekDays({3, 6})}, .close = {weekDays({1, 2, 4, 5, 7})}, .finish = {hasFoothold}, .reward = {food(8000)},
         .story = {ifFinished(1, 2),
                   say(hunter, "车辙是新的，押车的跑了。我问过拉车的骡子，它不反对。", complete),
                   say(hunter, "粮是好粮，可你在这边没有城，往哪里拉？", leave)}},
    };
}

// clang-format on

// The client draws which small reward it asks for, so all are worth about the same.
Values smallRewards()
{
    return {money(1000),      food(1000),       item("prop1008", 3), item("prop1012", 3),
            item("prop1009"), item("prop1013"), item("prop1050", 2), item("prop1054", 2)};
}

Value prizes()
{
    const Value all = rt::record();
    int number = 0;
    for (const Value& reward : smallRewards())
        all.set(rt::textOf("smallRew_", ++number), package({reward}));
    return all;
}

// --- The tables

Quests joined(std::initializer_list<Quests (*)()> lists)
{
    Quests quests;
    for (const auto rows : lists)
        std::ranges::move(rows(), std::back_inserter(quests));
    return quests;
}
Quests beside() { return joined({&goals, &errands, &tales, &bounties}); }

Value merges()
{
    const auto merge = [](const char* one, const char* other) {
        return rt::record({{"mergeList", rt::array({one, other})}});
    };
    return rt::record({{"storyConfigMerge", merge("storyConfig0", "storyConfig1")},
                       {"storyListMerge", merge("storyList0", "storyList1")}});
}

Value questions()
{
    return rt::record(
        {{"market", rt::record({{"selItem", rt::array({"买一坛酒", "听一段书", "看一场杂耍", "早些回营"})},
                                {"selItemId", rt::array({"wine", "tale", "show", "back"})},
                                {"minSelNum", 1},
                                {"maxSelNum", 2},
                                {"autoWrap", 1}})}});
}

// The gold that is spent since a mission began, and today.
Value counting()
{
    const auto spent = [](const char* counter, const char* period, const Value& from) {
        return rt::record({{"key", "userMoneyCost"},
                           {"keyType", counter},
                           {"valUpdateType", period},
                           {"initValue", from},
                           {"doneClear", 1}});
    };
    return rt::record({{"m1501", spent("normal", "none", 0)}, {"m1504", spent("day", "day", "syncDefault")}});
}

// The deeds that missions count. Most are kept for good only.
Value counters()
{
    const Value all = rt::record({{"userMoneyCost", rt::record({{"type", 2}})}});
    for (const char* deed : {"pveFightWin", "fightLost", "trialWin", "bossFight", "recruit", "ssxy_rightNum",
                             "hjws_totleKillNum", "hhws_killNum"})
        all.set(deed, rt::record({{"type", 0}}));
    return all;
}

Value settings()
{
    constexpr int years = 10 * 365 * 86400; // no prize lapses, since the server would still pay it
    const Value screens =
        rt::record({{"worldMap", 1}, {"CityMainDetailWindow", 1}, {"ShowMissList", 1}, {"Chapter", 1}});
    const Value gate = rt::record({{"miss", "xsyd0"}, {"msg", "主公莫急，先听我说完城里的事。"}, {"genId", su}});
    return rt::record({{"mission", rt::record({{"rfPveMissModKeys", screens},
                                               {"sectionMissCityKey", rt::record({{"worldMap", worldMap}})}})},
                       {"showMissList", rt::record({{"prizeOutTime", years}, {"randPrizeNum", smallRewards().size()}})},
                       {"canFightCity", rt::record({{fancheng, rt::record({{"msgs", rt::array({gate})}})}})}});
}

} // namespace

extern const Feature missions;
const Feature missions{.name = "missions",
                       .tables = {{"storyConfig1", [] { return missionRows(goals(), "goals"); }},
                                  {"storyConfig1", [] { return missionRows(errands(), "errands"); }},
                                  {"storyConfig1", [] { return missionRows(tales(), "tales"); }},
                                  {"storyConfig1", [] { return missionRows(bounties(), "bounties"); }},
                                  {"storyList1", [] { return storyRows(beside()); }},
                                  {"consumeCon", [] { return rewardRows(beside()); }},
                                  {"consumeCon", &prizes},
                                  {"missStoryId", [] { return guideRows(beside()); }},
                                  {"mergeConfig", &merges},
                                  {"selItemInfo", &questions},
                                  {"IMSCfg", &counting},
                                  {"analyticsType", &counters},
                                  {"basicPub", &settings}}};

} // namespace content
