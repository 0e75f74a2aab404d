// The main line: a prologue and seven chapters, from one small city to the twelve of the heartland.
//
// Three lords quarrel over land whose deeds nobody can seal any more, since the old vermilion seal of the commandery is
// lost. One of them lends to the other two, and keeps the quarrel alive. The steward has had the seal all along.
//
// A task closes by itself, and the story after it begins on the world map and pays. Fights stand in a city, where the
// player begins them when he is ready. Each chapter asks for one thing that he has not done yet.
#include "content/features/cast.h"
#include "content/features/garrisons.h"
#include "content/features/speakers.h"
#include "content/make/Feature.h"
#include "content/make/FightRows.h"
#include "content/make/Quests.h"
#include "runtime/value/Text.h"

namespace content {

namespace {

using namespace quest;
using rt::Value;
using Rules = game::ConMissionBase;

constexpr auto unlisted = "cC100_100"; // what stands here needs no start: stories lead to it
constexpr auto toChapter = "openChapter";

Value joins(const char* genId) { return thing(game::GRwdCost::TYPE_GENERAL, genId, 1); }

Value joinsAsHeFought(const char* lord)
{
    const Value he = joins(lord);
    he.set("data", lordAsHeFights(lord));
    return he;
}
Value piecesOf(const char* genId) { return thing(game::GRwdCost::TYPE_GEN_PIECE, genId, 2); } // for one breakthrough
Value wine(int grade, int num) { return item(rt::textOf("prop", 1007 + grade), num); }
Value pills(int grade, int num) { return item(rt::textOf("prop", 1011 + grade), num); }
Value did(const char* deed) { return term("dataComp", 1, ">=", rt::textOf("9 any ", deed)); }
Value prizeTaken(int chapter)
{
    return term("dataComp", 0, "!=", rt::textOf("9 chapter list ", chapter, " getRwdTime")); // from 2038 on below 0
}
Value atLeastLevelOne(const char* city) { return term("dataComp", rt::textOf(city, ":1"), ">=", "fun getCityLv"); }
Value composed(const char* genId) { return term("genComp", genId, 1); } // whatever has become of him since

Quest scene(const char* id, const char* name, const char* speaker, const Value& start, Values reward, Values story,
            Values facts = {})
{
    return {.id = id,
            .name = name,
            .speaker = speaker,
            .kind = Quest::main,
            .city = worldMap,
            .start = {start},
            .reward = std::move(reward),
            .story = std::move(story),
            .facts = std::move(facts)};
}

// One that asks for more than a city may have another hint for when he has the first.
Quest task(const char* id, const char* name, const char* before, Values goal, const Value& hint, const Value& next = {})
{
    const auto speaker = rt::Key(hint["sIcon"].text()).text().c_str(); // the text of a key lasts
    return {.id = id,
            .name = name,
            .speaker = speaker,
            .kind = Quest::task,
            .start = {after(before)},
            .goal = std::move(goal),
            .story = next.isRecord() ? Values{ifFinished(1, 2), next, hint} : Values{hint}};
}

Quest battle(const char* id, const char* name, const char* speaker, const char* before, const char* city,
             const char* fightId, Values story)
{
    return {.id = id,
            .name = name,
            .speaker = speaker,
            .kind = Quest::main,
            .city = city,
            .start = {after(before)},
            .story = std::move(story),
            .action = Rules::ACTION_TYPE_TRAIN_FIGHT,
            .actionData = fightId};
}

// clang-format off

Quests prologue()
{
    return {
        scene("xsyd0", "初到新野", su, cities(1), {},
              {zoom("mScaleSmall"),
               say(su, "天下六家诸侯，家家都比我们大。所以我们往哪边走，都是上坡。"),
               zoom("mScaleMiddle"),
               at(home, say(su, "[usrName]，这便是新野。城墙矮了些，好在没人看得上它。")),
               say(fan, "库里铜钱二万，粮二万，老鼠不计其数。前两样归主公，后一样归老朽。"),
               then("leadToWheat", say(su, "百姓正等着瞧，新来的主公头一件事做什么。该办的事，我都替主公记下了，另有一封「书信」，得空请拆。"))}),
        {.id = "m1001", .name = "头一件事", .speaker = fan, .kind = Quest::main, .city = home,
         .start = {after("xsyd0")}, .reward = {money(2000), food(2000), wine(1, 1), item("prop1023")},
         .story = {say(fan, "前任留下一仓陈麦。再放一季，就只好拿去砌墙了。"),
                   choose(fan, "城东的人家等米下锅，城西的后生等粮投军。麦子只有一仓，主公定夺。",
                          {{"开仓赈民", say(su, "吃过你一碗饭的人，记性都好。这笔账不必记在册上。")},
                           {"以粮募兵", say(wang, "好嘞！给他们三十天，准保个个站得笔直。")}}),
                   then("leadToThieves", say(zhou, "主公！麦子刚装上车，城外就来了贼！"))}},
        battle("m1006", "城外毛贼", zhou, "m1001", home, "chuzhen",
               {say(zhou, "三个带头的，领着二十几个喽啰！我数了两遍！"),
                then("leadToFirstFight", say(su, "正好。第一仗，总该挑个数得清的打。"))}),
        scene("m1007", "贼从何来", su, after("m1006"), {joins(lu), pills(1, 6)},
              {say(wang, "贼身上搜出樊城的腰牌。韩彻三个月没发饷，叫他们自己想办法。"),
               say(lu, "我叫陆衡，在樊城守过门。这样的饷，我不吃了。"),
               either(0, at(fancheng, say(su, "来而不往，是我们失礼。主公倒是先去过了，樊城的门还开着。")),
                         then("leadToFancheng", at(fancheng, say(su, "来而不往，是我们失礼。请主公发兵樊城。"))))},
              {owns(fancheng)}),
        task("m1002", "攻取樊城", "m1007", {owns(fancheng)},
             leads("m1002", say(lu, "樊城，守将两人，都不经打。点齐人马，在舆图上选它出征。"))),
        scene("m1003", "初战告捷", su, after("m1002"), {money(3000), food(3000), item("prop1016"), pills(1, 6)},
              {at(fancheng, say(zhou, "主公！旗插上去了！是我插的！就是……插反了。")),
               say(su, "不妨事，对岸的韩彻看得懂。"),
               either(0, say(su, "一城是孤城，两城是邻居，三城才算一方势力。主公走得比我说得快。"),
                         at(wuyin, say(su, "一城是孤城，两城是邻居，三城才算一方势力。舞阴无主，请主公顺手取来。"))),
               either(0, say(fan, "城头挂出铜钱，就是赋税到期了。城多了，主公别忘了收。"),
                         then("leadToTax", say(fan, "且慢，出兵要花钱。城头挂出铜钱，就是赋税到期了，主公先收了再走。")))},
              {cities(3)}),
        task("m1004", "坐拥三城", "m1003", {cities(3)},
             leads("m1004", say(su, "与我们有路相通的城都可以打。舞阴无主，最是省力。"))),
        scene("m1005", "襄阳来书", su, after("m1004"), {money(5000), food(5000), item("prop1018")},
              {riding(xiangyang, home, say(pei, "襄阳韩公有书，致新野足下。")),
               say(han, "闻新野有客，借我城池暂住。老夫好客，限十日，扫净了还来。"),
               say(fan, "信是好绢写的，洗一洗能做两条手巾。"),
               then(toChapter, say(su, "他肯写信，说明已把主公当个人物。这一章的功劳且先领了，再想怎么回他。"))}),
    };
}

Quests aReply()
{
    return {
        scene("m1101", "回信", shen, prizeTaken(0), {joins(shen), money(3000), wine(1, 8)},
              {say(shen, "在下沈砚，在韩彻帐下献过十二策。他用了半策，还是用反的那半。"),
               choose(shen, "这封回信，主公要软的，还是硬的？",
                      {{"卑辞厚礼，教他安心", say(shen, "好。他安心的时候，睡得很沉。")},
                       {"只回一个字：来", say(shen, "好。省墨。")}}),
               either(0, say(su, "信去了，人也该长进些。这几坛酒留着，主公知道怎么喝。"),
                         then("leadToWine", say(su, "信去了，人也该长进些。酒能长本事，这头几坛，请主公自己喝。")))},
              {did("drinkWine")}),
        task("m1106", "赏将饮酒", "m1101", {did("drinkWine")},
             leads("m1106", say(lu, "点将台，选一员武将，点「培养」。酒长本事，丹补兵力。"))),
        scene("m1107", "不速之客", su, after("m1106"), {pills(1, 8)},
              {either(0, say(han, "礼收到了，足见盛情。老夫今夜派人登门回礼，不必留门。"),
                         say(han, "一个「来」字，老夫看了半宿。客既相邀，今夜便到。")),
               either(1, riding(xiangyang, home, say(hunter, "襄阳那边来了火把，正往新野去！")),
                         riding(dengxian, home, say(hunter, "邓县那边来了火把，正往新野去！"))),
               then("leadToRaid", say(su, "来得正好，试试我军新长的本事。"))},
              {chose("m1101", 1, 0), owns(dengxian)}),
        battle("m1108", "新野夜袭", shen, "m1107", home, "yexi",
               {say(shen, "来不及点将了。城里有谁，谁就上。")}),
        scene("m1109", "空着的粮袋", fan, after("m1108"), {money(3000), food(3000), pills(1, 8)},
              {say(fan, "俘虏的粮袋里全是糠。袋子倒是好布，印着一个「田」字。"),
               either(1, say(su, "韩彻坐拥粮仓，兵却吃糠。邓县已在我们手里，正好开仓看看。"),
                         say(su, "韩彻坐拥粮仓，兵却吃糠。取了邓县，看看他的粮去了哪里。")),
               either(0, say(fan, "钱库主公早已修过，老朽没有话说。几十年了，头一回。"),
                         then("leadToCoffer", say(fan, "打之前先修库房。眼下钱粮各只存得下五万，再多便白白扔了，老朽心疼。")))},
              {term("dataComp", 1, ">=", "9 cofferLv"), owns(dengxian)}),
        {.id = "m1102", .name = "连城五座", .speaker = shen, .kind = Quest::task,
         .start = {after("m1109")}, .goal = {owns(dengxian), cities(5)},
         .story = {ifFinished(1, 4),
                   either(0, at(wuyin, say(shen, "还差一座便是五城。舞阴空着，旧旗都褪色了，顺手的事。", leave)),
                             at(anzhong, say(shen, "邓县已得，再添一座便是五城。安众无主，最是省力。", leave))),
                   at(dengxian, say(shen, "邓县必取，五座城才连得成一片。主公练兵，守军也添甲；交过一次手，便再无后援。里头有两个文士，教武将对上他们，一个抵两个。", leave))},
         .facts = {owns(anzhong)}},
        scene("m1103", "封条", fan, after("m1102"), {money(6000), food(6000), item("prop1016", 2), wine(1, 10), piecesOf(lu)},
              {at(dengxian, say(fan, "十八座仓，座座是满的，座座贴着谯郡田家的封条。")),
               say(tian, "小友莫撕，一张封条三百文。韩公欠的账，如今连城带账都归你了，恭喜恭喜。"),
               then(toChapter, say(su, "原来韩彻不是吝啬，是穷。我们打的这位，只是个看仓库的。"))}),
    };
}

Quests theLooseDoor()
{
    return {
        scene("m1201", "襄阳城坚", su, prizeTaken(1), {money(8000), item("prop1023", 2)},
              {at(xiangyang, say(shen, "襄阳，墙高四丈，水深两丈。凭我们这几个人，填河都不够。")),
               either(0, say(su, "那就添人。主公张过的榜还贴在招贤馆外，昨夜有人借着月亮看了半宿。"),
                         say(su, "那就添人。榜文我已写好，只等主公去招贤馆张贴。"))},
              {did("recruit")}),
        task("m1202", "张榜招贤", "m1201", {did("recruit")},
             leads("toRecruiting", say(su, "到招贤馆张一次榜。来的未必是名将，名将也都是这么来的。"))),
        scene("m1203", "壮士叩门", meng, after("m1202"), {joins(meng), pills(1, 10)},
              {say(meng, "榜上的字我不认得，听说是要打襄阳？那城门我踹过，左边那扇是松的！"),
               say(su, "壮士为何踹它？"),
               say(meng, "它挡着我了。")}),
        battle("m1204", "踹门", meng, "m1203", home, "chuaimen",
               {say(meng, "我先去试一脚，免得你们说我吹牛。"),
                say(shen, "只试门，不攻城。踹完就回来，不要同守军讲道理。")}),
        task("m1104", "攻取襄阳", "m1204", {owns(shangyong), owns(xiangyang)},
             at(shangyong, say(lu, "上庸是韩彻的退路，不能留给他。", leave)),
             at(xiangyang, say(lu, "退路已断，该打襄阳了。人带足，兵补满。韩彻身边两个谋士，教武将先冲他们。", leave))),
        scene("m1105", "主人让座", su, after("m1104"), {money(10000), food(10000), gold(50), pills(1, 12), piecesOf(meng)},
              {at(xiangyang, say(han, "老夫守城三十年……是左边那扇门吧？早说要修的，没钱。")),
               say(han, "郡守的朱印丢了二十年，十二城的地契便都成了废纸。田弘肯收废纸放债，老夫只求安生，就借了。"),
               choose(su, "主公，韩公如何安置？",
                      {{"请他留下，照旧管襄阳的茶饭", say(han, "做了三十年主人，头一回有人请老夫做客。茶要浓些。")},
                       {"赠他盘缠，送他还乡", say(han, "也好。老夫走后，记得把门修了。")}}),
               then(toChapter, say(fan, "朱印……什么样的？老朽随口问问。"))}),
    };
}

Quests thePriceOfMedicine()
{
    return {
        scene("m1301", "伤兵满营", ye, prizeTaken(2), {joins(ye), money(5000), food(8000)},
              {say(ye, "谁是主公？仗是你打的，人是我缝的，线钱结一下。"),
               say(tian, "听闻贵军缺酒缺药，巧了，敝号刚好涨价。原价十倍，熟客九倍。"),
               say(ye, "不买。有粮有缸，我们自己酿。")}),
        task("m1302", "开缸酿酒", "m1301", {did("niangjiu")},
             leads("toWorkshops", say(ye, "酒坊在「酒丹」里，丹炉在它隔壁。先酿一缸，别偷喝。"))),
        scene("m1303", "买卖不成", tian, after("m1302"), {wine(1, 10), pills(1, 10)},
              {say(tian, "自己酿？好志气。只是山路不太平，运粮的车怕要多出些损耗。"),
               riding(wancheng, xiangyang, say(hunter, "黑风寨的人下山了，冲襄阳去的。穿的是新鞋，有人给他们发了钱。"))}),
        battle("m1304", "黑风寨", lu, "m1303", xiangyang, "heifengzhai",
               {say(lu, "两道关。前一道别把力气用完。")}),
        task("m1305", "进据宛城", "m1304", {owns(anzhong), owns(wancheng)},
             at(anzhong, say(shen, "山贼的钱从宛城汇来，经安众过手。两处都要拿下，一文也不给他留。", leave)),
             at(wancheng, say(shen, "山贼的钱是从宛城汇来的。安众已在手里，再取宛城，这条财路就断了。铁铺的两个账房会写假书，教人自相残杀，先打他们。", leave))),
        scene("m1306", "两本账", shen, after("m1305"), {money(8000), food(12000), wine(1, 10), pills(1, 12), piecesOf(shen)},
              {at(wancheng, say(shen, "田家铁铺有两本账。一本卖刀给韩彻，一本卖盾给公孙岳，日子都是同一天。")),
               say(gongsun, "新野听令：宛城的铁，是我军定下的。三日内交出，否则自取。"),
               then(toChapter, say(su, "一个赊刀，一个赊盾，这仗便永远打不完。如今他替我们也找好了对手。"))}),
    };
}

Quests theFlute()
{
    return {
        scene("m1401", "半支曲子", su, prizeTaken(3), {money(5000), pills(1, 10)},
              {either(0, say(su, "北去鲁阳尽是山路。好在冯笛走得熟，主公也早已请动了她。"),
                         say(su, "北去鲁阳尽是山路，只有一个卖艺的姑娘走得熟。她留下过二十枚信物，说凑齐了便来。")),
               either(0, say(fan, "她那二十枚信物，老朽险些当碎竹片烧了。幸亏主公眼力好。"),
                         say(fan, "都在将器库里。老朽本以为是别人不要的碎竹片，险些烧了。"))},
              {composed(feng)}),
        task("m1402", "请来冯笛", "m1401", {composed(feng)},
             leads("toItems", say(fan, "信物便是「将器」里的武将碎片，选冯笛，点合成。兵器铠甲也在那里。"))),
        scene("m1403", "车上的纸", feng, after("m1402"), {joins(pei), wine(1, 10)},
              {say(feng, "山路我带。不过今夜有一队田家的车过舞阴，车很轻，护卫却很多。"),
               say(pei, "在下裴然，原替田公誊写文书。车中所载，轻于鸿毛而重于十二城，简言之，地契。")}),
        battle("m1404", "追车", feng, "m1403", wuyin, "zhuiche",
               {riding(wuyin, anzhong, say(feng, "就是那几辆！过了安众就追不上了。")),
                say(su, "哪座城有兵，就从哪座城出。要快。")}),
        task("m1405", "攻取鲁阳", "m1404", {owns(luyang)},
             at(luyang, say(feng, "笛声响三下，便是小路到了。鲁阳的守军只看着大路。那个画舆图的会放水，别教他闲着。", leave))),
        scene("m1406", "每人二十亩", su, after("m1405"), {money(8000), food(14000), wine(1, 10), pills(1, 14)},
              {at(luyang, say(lu, "俘虏怀里都有一张纸。每人二十亩，画着押，没有印。")),
               say(gongsun, "三万人跟了我十二年，我许他们每人二十亩。地在哪里，我就打到哪里。"),
               say(pei, "惜乎其所许之地，早已押在田公车上。同一块田，押了三回。"),
               then(toChapter, say(su, "他不是来抢地的，是来还愿的。这样的人，最难打退。"))}),
    };
}

Quests allies()
{
    return {
        scene("m1801", "独木", su, prizeTaken(4), {money(6000), food(10000)},
              {say(tian, "丢了一车纸，小事。只是自今日起，天下盐商都不认得新野的路了。"),
               say(fan, "存盐够吃九天。省着些，十天，第十天只能看。"),
               either(0, say(su, "他买得通商人，买不通主公的盟友。我这就写信，去帮里借盐。"),
                         say(su, "他买得通商人，买不通所有的邻居。请主公结一个盟。"))},
              {measure("gangLevelFun", ">=", 0)}),
        task("m1802", "加入帮会", "m1801", {measure("gangLevelFun", ">=", 0)},
             leads("toGuilds", say(pei, "入人之帮，或自立一帮，皆可。简言之，找人。"))),
        scene("m1803", "一人一把盐", fan, after("m1802"), {money(6000), wine(1, 12), wine(2, 6), pills(1, 8)},
              {riding(anzhong, home, say(wang, "盐来了！听说主公结了盟，各家都匀了一把，装了三船。")),
               say(gongsun, "无盐而不乱，可以一战。叶县，明日，辰时。")}),
        task("m1804", "攻取叶县", "m1803", {owns(yexian)},
             at(yexian, say(lu, "叶县是骑兵，阵中还有两个文士，交给武将去对。八个人都带上，分作两队。伤重的，别对着顾昭。", leave))),
        scene("m1805", "不退的人", gu, after("m1804"), {joins(gu), money(9000), food(15000), pills(1, 14)},
              {at(yexian, say(gu, "末将顾昭，奉命守到午时。现在是未时，可以降了。")),
               choose(su, "降卒三千，都攥着那张二十亩的纸。主公认是不认？",
                      {{"认，一亩不少", say(gu, "这话将军也说过。末将再信一回。")},
                       {"先查清有多少地，再许人", say(gu, "十二年了，头一回有人说要先数一数。")}}),
               then(toChapter, say(fan, "认也罢，查也罢，没有印，终究是纸。……老朽去看看咸菜。"))}),
    };
}

Quests thePickleStone()
{
    return {
        scene("m1601", "新兵旧卒", lu, prizeTaken(5), {money(6000), pills(1, 14)},
              {say(lu, "降卒不服老兵，老兵不服降卒。昨夜打了三架，都没打好。"),
               either(0, say(su, "好在那几趟差遣是一起出的。替对方挡过刀的人，打完架还坐一张桌子。"),
                         say(su, "那就让他们一起去打别人。「活动」里每日都有差遣，胜一场，便是同袍了。"))},
              {did("trialWin")}),
        task("m1602", "赢一场试炼", "m1601", {did("trialWin")},
             leads("toActivities", say(lu, "护镖、劫粮、较艺，任选一样。从新野出兵，先把人调回来。"))),
        scene("m1603", "压缸石", fan, after("m1602"), {wine(1, 8), wine(2, 10), pills(1, 8)},
              {at(home, say(zhou, "主公！庆功宴上我去搬咸菜，压缸的石头底下有字！还是红的！")),
               say(fan, "……二十年前郡守咽气，叫老朽把它交给一个配得上的人。老朽挑了二十年，咸菜倒是越腌越好。"),
               either(0, say(fan, "主公开仓那天，老朽就想拿出来了。只是那一缸还没腌透。"),
                         say(fan, "主公拿麦子换兵那天，老朽还不放心。如今看，那些兵没有白吃。")),
               say(tian, "一块旧石头，敝号出十万。不卖？那就只好请人来搬了。")},
              {chose("m1001", 1, 0)}),
        battle("m1604", "护印", gu, "m1603", home, "huyin",
               {say(gu, "来的是田家重金请的死士。这方印关着三万人的田，末将来守。")}),
        task("m1605", "攻取陈留", "m1604", {owns(chenliu)},
             at(chenliu, say(shen, "田弘的总账房在陈留。打下它，他就只剩记性了。守城的有两个文士，主公自会挑人去对。", leave))),
        scene("m1606", "债", shen, after("m1605"), {money(10000), food(18000), wine(1, 8), wine(2, 12), pills(1, 10)},
              {at(chenliu, say(shen, "十二城的借据都在这里，堆了七间屋。本钱一间，利钱六间。")),
               choose(su, "主公，这些借据怎么办？",
                      {{"一把火烧了", say(tian, "烧得好，这火少说值八十万。老夫在谯郡都觉得暖和。")},
                       {"还他本钱，利钱勾销", say(tian, "只还本？老夫做了一辈子买卖，头一回被人按公道价打发。")}}),
               then(toChapter, say(su, "债清了，印有了。只剩许昌那个人，还不肯信。"))}),
    };
}

Quests theSeal()
{
    const Values heartland{owns(fancheng), owns(dengxian), owns(wuyin), owns(anzhong), owns(shangyong), owns(xiangyang),
                           owns(wancheng), owns(luyang), owns(yexian), owns(chenliu), owns(xuchang)};
    return {
        scene("m1701", "量田", fan, prizeTaken(6), {money(10000), food(20000)},
              {either(0, say(fan, "主公许了一亩不少，老朽连夜去量。量到第三遍，居然真够。"),
                         say(fan, "主公说先查清，老朽查清了。荒着的田，够分，还多出七亩。")),
               either(1, say(su, "三万人要来领契。幸好新野早已扩建，衙门里站得下。"),
                         say(su, "三万人要来领契，新野的衙门站不下。请主公先把城修一修。"))},
              {chose("m1805", 1, 0), atLeastLevelOne(home)}),
        task("m1702", "扩建新野", "m1701", {atLeastLevelOne(home)},
             leads("toHome", say(fan, "点开新野，选「升级」。城大一级，赋税也多一截。"))),
        scene("m1703", "最后一道军令", gongsun, after("m1702"), {wine(1, 8), wine(2, 14), pills(1, 14)},
              {riding(home, xuchang, say(gu, "末将带一张盖了印的地契去。将军认得这个红。")),
               at(xuchang, say(gongsun, "印是真的。可守不住的地，分了也是害他们。")),
               say(gongsun, "传令：全军列阵，不许留手。打得赢我，才护得住你们的田。")}),
        task("m1704", "十二城归一", "m1703", heartland,
             at(xuchang, say(su, "许昌是最后一座。他不留手，我们也不必。谁对着谁，请主公一回合一回合地排。", leave))),
        scene("m1705", "朱印", su, after("m1704"), {joinsAsHeFought(gongsun), money(30000), food(30000), gold(100)},
              {at(xuchang, say(gongsun, "传令：卸甲，排队，领田。……我排最后一个。")),
               either(0, say(han, "来的都是客，茶管够。老夫就说，那扇门松得有道理。"),
                         say(pei, "韩公自乡间寄来贺信一封，绢是旧的。信中只问，门修了没有。")),
               either(1, say(tian, "八十万的火，老夫记着呢。主公若往东来，谯郡的门票可不便宜。"),
                         say(tian, "本钱收讫，两不相欠。同讲信用的人打仗最亏本，老夫得再算算。")),
               say(fan, "三万零十二张，盖完了，手也不是自己的了。主公，这印还闻得出咸菜味。"),
               zoom("mScaleSmall"),
               say(su, "[kingName]，十二城之外，还有大江、草原和关中。不急，今年先看他们把麦子种下去。"),
               then(toChapter, zoom("mScaleMiddle"))},
              {chose("m1105", 2, 0), chose("m1606", 1, 0)}),

        // The end, and what is left to do
        scene("m1706", "麦子熟了", su, prizeTaken(7), {wine(4, 2), pills(2, 10), item("prop1023", 2)},
              {zoom("mScaleMiddle"),
               at(home, say(fan, "麦子熟了。三万人头一回，收的是自己的粮。老朽那缸咸菜，今早也有人抢着要了。")),
               at(xuchang, say(gongsun, "报：全军告假三日，回乡割麦。末将准了，末将也去。")),
               say(zhou, "主公！新野城头的旗，这回没插反！我看了三遍！"),
               zoom("mScaleSmall"),
               say(su, "十二城的故事，到这里就讲完了。图上剩下的，江上有船，塞外有马，关中有一道百年没开过的门。"),
               say(su, "那边的人，也有攥着废纸过日子的。哪一座城先换上主公的旗，由主公自己写。"),
               then("leadToMissions", zoom("mScaleMiddle"))}),
    };
}

// --- Chapters. A row lists missions that follow each other.

struct Chapter
{
    const char* name;
    Quests (*missions)();
    std::vector<std::pair<const char*, const char*>> rows;
    Values prize;
};

std::vector<Chapter> chapters()
{
    return {
        {"白水起兵", &prologue,
         {{"初到新野", "xsyd0"}, {"头一件事", "m1001"}, {"城外毛贼", "m1006 m1007"}, {"攻取樊城", "m1002 m1003"}, {"坐拥三城", "m1004 m1005"}},
         {gold(100), money(5000), item("prop1016", 2)}},
        {"襄水之南", &aReply,
         {{"回信", "m1101"}, {"赏将饮酒", "m1106 m1107"}, {"新野夜袭", "m1108 m1109"}, {"连城五座", "m1102 m1103"}},
         {gold(120), money(8000), item("prop1018", 2), item("prop1084", 2)}},
        {"左边的门", &theLooseDoor,
         {{"襄阳城坚", "m1201"}, {"张榜招贤", "m1202 m1203"}, {"踹门", "m1204"}, {"攻取襄阳", "m1104 m1105"}},
         {gold(150), money(10000), item("prop1023", 2)}},
        {"两本账", &thePriceOfMedicine,
         {{"伤兵满营", "m1301"}, {"开缸酿酒", "m1302 m1303"}, {"黑风寨", "m1304"}, {"进据宛城", "m1305 m1306"}},
         {gold(150), money(8000), wine(2, 6)}},
        {"二十亩", &theFlute,
         {{"半支曲子", "m1401"}, {"请来冯笛", "m1402 m1403"}, {"追车", "m1404"}, {"攻取鲁阳", "m1405 m1406"}},
         {gold(180), money(8000), item("prop1016", 4)}},
        {"一把盐", &allies,
         {{"独木", "m1801"}, {"加入帮会", "m1802 m1803"}, {"攻取叶县", "m1804"}, {"不退的人", "m1805"}},
         {gold(200), money(10000), pills(2, 6)}},
        {"压缸石", &thePickleStone,
         {{"新兵旧卒", "m1601"}, {"结为同袍", "m1602 m1603"}, {"护印", "m1604"}, {"攻取陈留", "m1605 m1606"}},
         {gold(250), money(10000), item("prop1018", 3)}},
        {"朱印山河", &theSeal,
         {{"量田", "m1701"}, {"扩建新野", "m1702 m1703"}, {"十二城归一", "m1704"}, {"朱印", "m1705"}},
         {gold(500), money(20000), item("prop1023", 5), wine(4, 2)}},
    };
}

// --- Its own fights. The first two of all stand among the rules of fights, since they teach them.

Value fights()
{
    const auto told = [](const char* missId) { return step("story", rt::record({{"id", storyOf(missId)}})); };
    const auto with = [](const Value& row, std::initializer_list<std::pair<rt::Key, Value>> fields) {
        for (const auto& [key, value] : fields) row.set(key, value);
        return row;
    };
    const Value fight = step("fight", rt::record({{"failStoryId", "storyFightLost"}}));
    const Value door = fightRow("襄阳的城门，据说左边那扇是松的。", xiangyang, home, "cj_1", 3, {{{"kou5_0", 4}, {"kou4_0", 2}}},
                                {told("m1204"), step("detail", rt::record({{"winTip", "踹开城门"}})), step("chooseGen"),
                                 step("fight", rt::record({{"winStoryId", "doorKicked"}, {"failStoryId", "storyFightLost"}}))});
    door["enemy0"].set("wall", rt::record({{"strength", 0.4}}));
    return rt::record({
        {"yexi", fightRow("韩彻的「回礼」到了，前头两位，后头还跟着两位，都带着家伙。", home, home, "cj_5", 3, {{{"kou5_0", 4}, {"kou4_0", 4}}, {{"kou3_0", 4}, {"kou2_0", 4}}},
                          {told("m1108"), step("chooseGen", rt::record({{"autoChooseGen", 1}})), fight})},
        {"chuaimen", with(door, {{"fixedGen", rt::array({meng})}, {"rewardId", "storySpoils"}})},
        {"zhuiche", with(fightRow("田家的车队连夜东去，前后各有一拨护卫。要赶在天亮之前打完。", wuyin, wuyin, "cj_5", 4, {{{"kou5_0", 5}, {"kou4_0", 5}}, {{"kou1_0", 5}, {"kou2_1", 2}}},
                                  {told("m1404"), step("detail", rt::record({{"cityTip", "战场：舞阴，可自邻城出兵"}})),
                                   step("chooseCity"), step("chooseGen"), fight}),
                         {{"maxTrun", 10}, {"rewardId", "storySpoils"}})},
        {"huyin", with(fightRow("田弘请的死士到了新野城下，要的是那方印。", home, home, "cj_5", 4, {{{"kou5_0", 5}, {"kou4_0", 5}}, {{"kou3_1", 1.5}, {"kou2_1", 1.5}}},
                                {told("m1604"), step("detail"), step("chooseGen", rt::record({{"sltNoGenStar", 1}})), fight}),
                       {{"fixedGen", rt::array({gu})}, {"rewardId", "storySpoils"}})},
    });
}

// A lord of some cities first hears what his generals lack: horses, arms, or the volley. Every defeat ends with its
// cause and the way on.
Value afterFights()
{
    const auto lost = [] { return leads("toBanquet", say(su, "我军战力[ownPower]，敌军[enemyPower]，推荐[advisedPower]。[cause]")); };
    const Value all = rt::record({
        {"storyFightLost", rt::record({{"s0", lost()}})},
        {"siegeLost", rt::record({{"s0", leads("toBanquet", say(su, "[cause]摆一席酒，丹补兵力，酒长本事，再去不迟。"))}})},
        {"strongholdTaken", rt::record({{"s0", say(lu, "寨主招了。新刀新鞋都是宛城送来的，账上写作「路途损耗」。", leave)}})},
        {"doorKicked", rt::record({{"s0", say(meng, "看见没有？我又给它安回去了，等你们来了再踹。", leave)}})}});
    constexpr const char* lacks[]{"胜败常事。我军屡击不中，是马不如人，主公何不为诸将换一匹好马？",
                                  "敌将来去如风，我军追之不及。坐骑升到四级，便大不相同。",
                                  "马快一步，先机便多一分。请主公留意诸将的坐骑。",
                                  "将士用命，奈何兵刃不利。请主公为他们打造主兵。",
                                  "甲薄难当重击。衣甲升到四级，可少折许多人马。",
                                  "弓弩、衣甲、主兵，缺一不可。请主公查点诸将的装备。",
                                  "敌众我寡时，一阵箭雨胜过十次冲杀。军中可有会此技之人？",
                                  "箭雨虽好，火候尚浅。练到五级，方能压住敌阵。"};
    for (int index = 0; const char* lack : lacks)
        all.set(rt::textOf("fightTipStory", index++), rt::record({{"s0", say(su, lack, 1)}, {"s1", lost()}}));
    return all;
}

// --- The touch guide. It shows the way and forces nothing. What is named after a mission comes again at each login, as
// long as that mission is the next one.

Value tapOn(const char* screen, const char* module, const std::string& key, const char* text)
{
    return rt::record({{"actMode", screen}, {"module", module}, {"key", key}, {"text", text}});
}
Value button(const char* screen, std::string_view name, const char* text) { return tapOn(screen, "ButtonBase", rt::textOf(name, "_buttonBk"), text); }
Value mainButton(int index) { return rt::array({tapOn("worldMap", "KivBottomBar", rt::textOf("back", index), "guide_here")}); }
Value city(const char* key, const char* text = "guide_city")
{
    const Value step = tapOn("worldMap", "SLG3DMouse", "SLG3DMouse", text);
    step.set("cityKey", key);
    return step;
}
Value tax(const char* key)
{
    const Value step = city(key, "guide_tax");
    step.set("tax", 1);
    return step;
}
Value siege(const char* key, const char* text = "guide_city")
{
    const Value step = city(key, text);
    step.set("siege", 1);
    return step;
}
Value speaker(const char* id) { return tapOn("worldMap", "CirIconBase", rt::textOf("GenCIconBtn_", id), "guide_speaker"); }
Value chapterButton(const char* text) { return button("worldMap", "GBtnList_juQing", text); }
Value go(const char* id) { return button("Chapter", rt::textOf("Chapter_go_", id), "guide_go"); }
Value toMission(const char* id, const char* text) { return rt::array({chapterButton(text), go(id), speaker(id)}); }
Value storm()
{
    const Value step = tapOn("CityDetail", "ButtonBase", "PubWinCityDetail_atta", "guide_attack");
    step.set("tongPei", 1); // attachThisCity, and attackThisCity once he has spied there
    return step;
}
Value team() { return button("GenReadyFightWindow", "GenReadyFightWindowdown_confirmBoxbatchToFight", "guide_team"); }
Value setOff(const char* text) { return button("GenReadyFightWindow", "GenReadyFightWindowdown_confirmBoxconfirm", text); }

// The king stays at home and rests, so he is there, and fit, for the fights that come next.
Value toWine()
{
    constexpr auto roster = "DianJiangTai", page = "GenMainDetailWindow2";
    const auto drink = [&](const char* text) { return button(page, "GenMainDetailWindow2_genDetain_btnjiuAll", text); };
    const Value toRoster = tapOn("worldMap", "KivBottomBar", "back1", "guide_roster");
    toRoster.set("tabIndex", 1); // all, or he might not see himself
    return rt::array({toRoster,
                      tapOn(roster, "KivMltUiItem", "icon_g9999", "guide_king"),
                      button(roster, "DJTGenMiniDetail_btn_up", "guide_train"),
                      tapOn(page, "TFTab", "GenMainDetailWindow2_tab2", "guide_cellar"),
                      drink("guide_drink"), drink("guide_drinkOn"),
                      tapOn(page, page, "xiuzhengImage", "guide_stronger"),
                      button("GeneralXiuZhengBox", "GeneralXiuZhengBox_confirm", "guide_rest"),
                      tapOn(page, "KivBottomBar", "back0", "guide_likewise"),
                      tapOn(roster, "KivBottomBar", "back0", "guide_map")});
}

Value settings()
{
    const Value guides = rt::record({
        {"m1001", toMission("m1001", "guide_clickZhangjie")},
        {"m1006", toMission("m1006", "guide_thieves")},
        {"toFirstFight", rt::array({button("FightDetailUi", "FightDetailUi_ok", "guide_meet"), team(), setOff("guide_setOff")})},
        {"m1002", rt::array({siege(fancheng), storm(), team(), setOff("guide_setOffAgain")})},
        {"toTax", rt::array({tax(home), siege(wuyin, "guide_afterTax"), storm()})},
        {"m1004", rt::array({siege(wuyin), storm()})},
        {"m1106", toWine()}, {"m1108", toMission("m1108", "guide_chapterAgain")},
        {"toCoffer", rt::array({tapOn("worldMap", "MoneyFoodEtcBar", "TopBar_0_2back", "guide_coffer"),
                                button("CofferBarn", "PubWinCofferBarn_ok", "guide_enlarge")})},
        {"toBanquet", rt::array({tapOn("worldMap", "KivBottomBar", "back3", "guide_yard"),
                                 tapOn("DrugWineEntry", "DrugWineEntry", "dyqcAniClick", "guide_banquet"),
                                 tapOn("GeneralDaYaQunChenBox", "OptionButton", "GeneralDaYaQunChenBox2_option", "guide_fare")})},
        {"toFurnace", rt::array({tapOn("worldMap", "KivBottomBar", "back3", "guide_yard"),
                                 tapOn("DrugWineEntry", "DrugWineEntry", "cdAniClick", "guide_furnace"),
                                 button("DrugWineBox2", "DrugWineBox2DrugWineBox2_levelUp", "guide_strengthen"),
                                 button("DrugWineLevelUp", "DrugWineLevelUp_qianghua", "guide_fire")})},
        {"toMissions", rt::array({button("worldMap", "GBtnList_cityMissions", "guide_missions")})},
        {"toHome", rt::array({tax(home), city(home), button("CityDetail", "PubWinCityDetail_gotoLvUp", "guide_raise")})},
        {"toRoster", mainButton(1)}, {"toRecruiting", mainButton(2)}, {"toWorkshops", mainButton(3)},
        {"toItems", mainButton(4)}, {"toGuilds", mainButton(5)},
        {"toActivities", rt::array({button("worldMap", "GBtnList_newActList", "guide_here")})},
        {"toShop", rt::array({button("worldMap", "GBtnList_shop", "guide_here")})}});
    const auto line = [](const char* speaker, int team, const char* text) {
        return rt::record({{"gid", speaker}, {"team", team}, {"tip", text}});
    };
    const Value talk = rt::array({line("g1007", 1, "韩公的回礼，请收好！"),
                                  line(shen, 0, "后头跟着个师爷。武将对上文士，一刀抵两刀；文士对上武将，也是一样。"),
                                  line(shen, 0, "众将只打眼前的人。谁对着谁，主公来排，每回合可换一次位。")});
    return rt::record({{"guide", guides}, {"fightTalk", rt::record({{"yexi", talk}})}});
}

// clang-format on

// What the last part of a story leads on to.
Quests sequels()
{
    const auto leading = [](const char* id, Rules::ActionType action, const char* to) {
        return Quest{.id = id,
                     .name = "",
                     .speaker = su,
                     .kind = Quest::side,
                     .city = unlisted,
                     .action = action,
                     .actionData = to};
    };
    return {leading(toChapter, Rules::ACTION_TYPE_RUN_MODULE, "Chapter"),
            leading("leadToWheat", Rules::ACTION_TYPE_RUN_GUIDE, "m1001"),
            leading("leadToThieves", Rules::ACTION_TYPE_RUN_GUIDE, "m1006"),
            leading("leadToFirstFight", Rules::ACTION_TYPE_RUN_GUIDE, "toFirstFight"),
            leading("leadToFancheng", Rules::ACTION_TYPE_RUN_GUIDE, "m1002"),
            leading("leadToTax", Rules::ACTION_TYPE_RUN_GUIDE, "toTax"),
            leading("leadToWine", Rules::ACTION_TYPE_RUN_GUIDE, "m1106"),
            leading("leadToRaid", Rules::ACTION_TYPE_RUN_GUIDE, "m1108"),
            leading("leadToCoffer", Rules::ACTION_TYPE_RUN_GUIDE, "toCoffer"),
            leading("leadToMissions", Rules::ACTION_TYPE_RUN_GUIDE, "toMissions"),
            leading("leadToFurnace", Rules::ACTION_TYPE_RUN_GUIDE, "toFurnace")};
}

Quests mainLine()
{
    Quests all;
    for (const Chapter& chapter : chapters())
        std::ranges::move(chapter.missions(), std::back_inserter(all));
    return all;
}

// --- What opens with the story: the cities of which it speaks, and the generals whom it brings

struct Gate
{
    const char *city, *after; // the mission that opens it
    const char* text;         // why not yet
};
constexpr Gate gates[]{{xiangyang, "m1204", "story_gate_xiangyang"}, {wancheng, "m1304", "story_gate_wancheng"},
                       {luyang, "m1404", "story_gate_luyang"},       {yexian, "m1803", "story_gate_yexian"},
                       {chenliu, "m1604", "story_gate_chenliu"},     {xuchang, "m1703", "story_gate_xuchang"},
                       {qiaojun, "m1705", "story_gate_qiaojun"}};

Value openings()
{
    const Value cities = rt::record(), generals = rt::record({{feng, "m1402"}, {han, "m1105"}});
    for (const auto& [city, after, text] : gates)
        cities.set(city, rt::record({{"after", after}, {"text", text}}));
    for (const Quest& quest : mainLine())
        for (const Value& reward : quest.reward)
            if (reward["type"] == int(game::GRwdCost::TYPE_GENERAL)) generals.set(rt::toText(reward["id"]), quest.id);
    return rt::record({{"story", rt::record({{"gates", cities}})}, {"recruit", rt::record({{"after", generals}})}});
}

// --- The tables

Value chapterRows()
{
    const Value list = rt::array();
    for (const Chapter& chapter : chapters()) {
        const Value rows = rt::array();
        for (const auto& [name, ids] : chapter.rows) {
            const auto keys = rt::split(ids, " ");
            rows.push(rt::record({{"missName", name}, {"missKeys", rt::array({keys.begin(), keys.end()})}}));
        }
        list.push(rt::record({{"name", chapter.name},
                              {"aniKey", rt::textOf("renwu_zj", list.size())},
                              {"rwdId", rt::textOf("chapter_", list.size())},
                              {"missList", rows}}));
    }
    return rt::record({{"list", list}, {"list1", rt::deepCopy(list)}});
}

// A tap beside these ends none of them: the first two lead on with the hand, and the map would begin the others anew.
Value firstTalks()
{
    const Value all = rt::array({storyOf("m1001")});
    for (const Chapter& chapter : chapters())
        all.push(storyOf(chapter.rows.front().second));
    return rt::record({{"story", rt::record({{"forcePlayIds", all}})}});
}

Value prizes()
{
    const Value all = rt::record(
        {{"storySpoils", package({money(3000), food(3000), pills(1, 4)})},
         {"strongholdSpoils", package({money(8000), food(8000), wine(1, 6), pills(1, 10), item("prop1018")})}});
    for (int index = 0; const Chapter& chapter : chapters())
        all.set(rt::textOf("chapter_", index++), package(chapter.prize));
    return all;
}

} // namespace

extern const Feature story;
const Feature story{.name = "story",
                    .tables = {{"storyConfig0", [] { return missionRows(mainLine(), "chapters"); }},
                               {"storyConfig0", [] { return missionRows(sequels(), "sequels"); }},
                               {"storyList0", [] { return storyRows(mainLine()); }},
                               {"storyList0", &afterFights},
                               {"consumeCon", [] { return rewardRows(mainLine()); }},
                               {"consumeCon", &prizes},
                               {"missStoryId", [] { return guideRows(mainLine()); }},
                               {"chapterMiss", &chapterRows},
                               {"activefight", &fights},
                               {"basicPub", &settings},
                               {"basicPub", &openings},
                               {"basicPub", &firstTalks}}};

} // namespace content
