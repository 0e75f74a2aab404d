// What the other lords say in the chat and in letters, in five voices. Their advice is true, and nobody boasts of a
// city in passing: that would sound like news of the war.
#include "content/make/Feature.h"
#include "content/make/Quests.h"

namespace content {

namespace {

using rt::Value;
using Lines = std::vector<Value>;

struct Voice
{
    Lines world, guild;
    Lines replies, greetings; // to a private line, and to a new friend

    // Of a fight for a city of the shared world: how he takes it, and what he writes to the other one when he has taken
    // the city, or only a tribute.
    Lines won, lost;
    Lines toLoser, toPayer;

    Lines atFirst = {}; // in the first days of a realm, in place of the world's
};

// clang-format off
std::vector<Voice> voices()
{
    return {
        // The old hand
        {{"新来的听一句：先跟着剧情走，别急着乱打。/捋须", "钱库满了再收税，多出来的就白扔了。先扩建。", "前排放兵多甲厚的，弓手和谋士放后排。",
          "攻城之前派个细作，比打输了再后悔便宜。", "武将每升五级就能突破，别攒着忘了。", "四项属性都喝满了才进下一期，到时候得换好酒。",
          "兵力上不去，多半是官职卡着，先升官。", "闲着的武将派去办差，经验和功勋都有。", "每天头一两次加速不要钱，不用白不用。",
          "刷新技能之前，先把想留的锁上。老夫吃过亏。/难过", "云雾下面的城，要先拿下它的邻城才看得见。", "书信会过期，里头的东西记得领。",
          "打输了看看战报，败因写得明明白白。", "不懂就点上面那个问号，比问老夫快。"},
         {"帮里的新人，有不懂的尽管问。", "诸位，今日的捐献别忘了。", "打不过的城先放一放，把人练好再去。", "帮会靠的是人齐，不是一个人强。"},
         {"嗯，老夫听着呢。", "此事不急，先把城里的税收了。", "依老夫看，先练好三员主将，比什么都强。", "年轻人有这份心，很好。/捋须"},
         {"既是朋友，往后有不懂的便来问。/抱拳", "好，老夫交你这个朋友。"},
         {"[city]换老夫来守了。[other]，改日喝茶。", "拿下[city]，靠的不是刀快，是粮足。/捋须"},
         {"[city]丢了。是老夫疏忽，怪不得别人。/难过", "[other]打得不错，[city]且让你看几天。/捋须"},
         {"[other]小友：\n\n[city]老夫收下了。胜败常事，不必动气。把三员主将练好，再升一升城，随时来取，老夫泡好茶等你。"},
         {"[other]小友：\n\n[city]的门，老夫打开了，又替你关上了。你只剩这一城，老夫不夺，只收些贡。免战这几个时辰，好好练兵。"}},
        // The braggart
        {{"还有谁？都站出来！/得意", "不是我吹，守将看见我的旗就开门了。", "今天手气好，招来的全是能打的。/大笑", "三回合，就三回合，酒还是温的。",
          "谁说那座城难打？我闭着眼……打了五次。/流汗", "我家主将一个人就能守一座城。", "争霸里见，别说我没提醒你们。/出战", "刚才那一仗不算，我的鼓手没吃饭。",
          "钱库又满了，真是愁人。/发财", "天下三十多座城，我看都长得像我的。", "输？我那叫诱敌深入。", "有没有能打的？我让你一员将。",
          "技能点攒到最后一起放，那才叫痛快。", "等我一统天下，请全服喝酒。/干杯"},
         {"帮里谁被欺负了？报我的名字。", "有我在，咱们帮倒不了。/得意", "下回打头阵的事，谁都别跟我抢。", "我捐了！看见没有，我捐了！"},
         {"找我就对了！什么事？", "哈哈，这有何难。/得意", "正打着仗呢，赢了再跟你细说。", "跟着我混，包你不吃亏。"},
         {"有眼光！往后我罩着你。/大笑", "好兄弟！改日带你打仗。"},
         {"[city]拿下！[other]还在找靴子呢。/得意", "又下一城，[city]！下一个是谁？/出战"},
         {"[city]是我让给[other]的。让的！懂不懂？/流汗", "[other]偷袭[city]！我当时正在吹……正在练兵。"},
         {"[other]：\n\n[city]我拿了，酒还是温的。不服？带上你最能打的来，我站在城头等你。别带梯子，我这儿有。"},
         {"[other]：\n\n[city]的门是我踹开的！看你只剩这一座，我只收贡，不收城。不用谢。"}},
        // The scholar
        {{"兵者，国之大事。所以我还在攒粮草。", "读了半日《山河要略》，里头竟夹着礼包码。", "善战者，求之于势。譬如先换一身好甲。", "知己知彼，不过是一个细作的价钱。",
          "城池升一级，赋税多一分，守军也强一分。一举两得。", "附魔再来一次，必是另一种。此乃天道。", "归元虽退还材料，经验却不退。三思。/疑问", "妻妾能传一项技能，可见贤内助不是虚言。",
          "遣散武将之前，先卸下他的装备。此为礼，亦为利。", "一回合只能换一次位，落子无悔。", "礼包码jiebai，在下试过，确有其事。/抱拳", "胜固欣然，败亦可喜。只是粮草心疼。",
          "属下须从同城里选，调兵时莫把人拆散了。", "烈性酒一坛抵三坛，体力紧时最划算。"},
         {"在下把帮里的公告又读了一遍，甚好。", "独木不成林，诸君共勉。/抱拳", "帮会升了级，便能多收几位同道。", "今日无事，可有人愿论一论阵法？"},
         {"足下所言极是。", "容在下想一想……还是先看看帮助吧。", "君子之交淡如水，有话但说无妨。/微笑", "此事书上写过，只是在下忘了在哪一页。"},
         {"有朋自远方来，不亦乐乎。/抱拳", "幸会幸会，往后多多指教。"},
         {"[city]易主。[other]，承让。/抱拳", "得[city]一城，折箭三千。胜固欣然，账房不然。"},
         {"失[city]一城，得教训一条。细想，仍是亏了。/难过", "[other]取[city]，甚合兵法。在下已把这一仗记下了。/抱拳"},
         {"[other]足下：\n\n冒昧入[city]，未及通名，失礼之至。城中典籍，在下一册未动。足下若欲收复，请先遣一细作，看看在下把弓手放在哪一排。"},
         {"[other]足下：\n\n[city]既破，在下本当进城。闻足下只此一城，遂止于门外，取贡而还。免战之期，宜读书，宜练兵。"}},
        // The drinker
        {{"有酒吗？没有我等会儿再来问。/干杯", "给武将喝的酒，我先替他们尝了一口。", "礼包码haojiu，真给酒！别说是我说的。/偷笑", "大宴群臣最省事，一席下去全喝饱了。",
          "体力喝没了，歇一歇接着喝。", "昨晚点了出兵，今早醒来，将领们还在等我选人。/惊讶", "一品酒淡得像水，可萌动期的只认这个。", "丹药是什么味儿？有人下酒试过吗？",
          "打仗可以输，酒不能洒。", "我的军师说我再喝就要亡国。我给他也倒了一碗。/大笑", "困了，谁帮我看一会儿城？/瞌睡", "城不在多，有酒则灵。",
          "益气散兑酒，别试。/晕倒", "敬各位一碗，打我的那位除外。"},
         {"帮里今晚聚一聚？我带碗。/干杯", "捐献我交了，酒钱谁给报一下？", "帮主海量！", "谁的酒多，匀我两坛。/害羞"},
         {"来来来，先喝一碗再说。/干杯", "你说啥？我刚才打了个盹。/瞌睡", "好说好说，都在酒里了。", "这事我记下了，酒醒了多半还记得。"},
         {"朋友！走，喝一碗去。/干杯", "又多一个酒友，好！"},
         {"醒来一看，[city]是我的了。[other]，酒窖钥匙放哪儿了？/干杯", "[city]打下来了！城里的酒……待我尝过再说。"},
         {"[city]丢了？我说怎么这么安静。/瞌睡", "[other]拿了[city]，可没拿走我埋在树下的那坛。/偷笑"},
         {"[other]兄：\n\n[city]的事，对不住。我本来是去找酒的，找着找着就进了城。要拿回去就来，酒给你留了一半。"},
         {"[other]兄：\n\n[city]打开了，可一看你就剩这一座，我也坐不住。贡我收了，已经换成酒，咱俩一人一半。"}},
        // The beginner, who learns
        {{"粮草怎么又没了……", "任务里有好多东西没领，一键全拿了，开心。", "把谋士放在了前排，他现在不理我了。/流汗", "山贼也这么厉害的吗？/投降",
          "今天练一员将，明天再练一员。", "我先去吃饭啦，别打我。/再会", "我现在会先派细作了，厉害吧？/得意", "昨天忘了酿酒，今天补上。/干杯",
          "今天有人叫我前辈了！/害羞", "原来兵力上不去，是该升官了。", "我的城墙又高了一点点。/微笑", "输了三回，第四回赢了。/大笑"},
         {"帮里的前辈们好！", "我今天也捐了一点点。/害羞", "有人能教教我怎么布阵吗？", "在帮里待着真安心。/喜欢"},
         {"呀，有人找我！/惊讶", "我也不太懂，咱们一起琢磨吧。", "好呀好呀。/微笑", "等我收完税就来！"},
         {"太好了，我有朋友了！/大笑", "谢谢你加我，一起加油！"},
         {"我打下[city]了！真的是我打下的！/大哭", "[city]现在是我的啦，[other]你别生气呀。/害羞"},
         {"[city]没了……我就去吃了个饭。/大哭", "[other]好厉害，[city]一下就没了。有人教教我守城吗？"},
         {"[other]你好：\n\n我打下了[city]……我也没想到能赢！你要是想拿回去，打轻一点，我把门给你留着。"},
         {"[other]你好：\n\n我打进[city]了，可他们说你只剩这一座城，我就不好意思住下了。贡我收了，谢谢你！"},
         {"大家好，我刚来，请多关照。/微笑", "原来点一下城就能收税，我等了一整天。/大哭", "第一次打赢了！手还在抖。/大笑",
          "请问武将怎么是灰的？哦，没体力了。", "找不到自己的城了……点“主城”就回来了，没事了。", "有帮会收人吗？我会种田。/害羞",
          "先升城还是先练将呀？/疑问", "原来头像可以点，还能加好友。"}},
    };
}

struct Remark
{
    const char* text;
    Value term;
    const char* mission = nullptr; // of the shared world: only while it waits for somebody
};

std::vector<Remark> ofToday()
{
    using namespace quest;
    return {{"早啊诸位，昨夜攒下的赋税可以收了。", hours(5, 10)},
            {"新的一天，免费的加速又有了。/微笑", hours(0, 9)},
            {"午时了，争霸那面鼓还没人敲，先到先得！", hours(12, 14), "m4001"},
            {"快到午时了，争霸里有面鼓，头一个敲的有赏。", hours(10, 12)},
            {"今日的差事都办了吗？任务的福利页里看得到。", hours(14, 20)},
            {"天黑了，襄阳城头又有人吹笛，有城的去听听。", hours(18, 24)},
            {"都这个时辰了，诸位还不睡？/瞌睡", hours(0, 5)},
            {"争霸里有一队无主的粮车，手快的有。", weekDays({3, 6}), "m4002"},
            {"封侯战今日报名，过了子夜便不收了。", weekDays({1, 4})},
            {"封侯战开打了，报过名的别忘了出战。", weekDays({2, 5, 6})},
            {"封侯战今日论功，记得去领封赏。", weekDays({3, 7})},
            {"又是一周开头，先看看活动里开了什么。", weekDays({1})},
            {"今日休沐，正好多打几座城。/出战", weekDays({6, 7})}};
}

// --- Answers to those who ask

const Lines asking{"？", "?", "谁", "吗", "怎么", "什么", "哪", "几点", "何时", "多久", "如何"};

const Lines attacked{"打我", "打了我", "攻打我", "偷袭"};

struct Advice
{
    Lines about;
    const char* text;
};
const Advice advice[]{
    {attacked, "谁来打过你，争霸的“史记”里都记着。"},
    {{"免战", "纳贡"}, "最后一城被攻破，只须纳贡：免战八个钟头，其间赋税分一半给胜者。"},
    {{"钱库", "铜钱满", "粮仓"}, "库满了就先扩建，或者拿去升城、练将。"},
    {{"突破"}, "武将每升五级就能突破。"},
    {{"兵力"}, "兵力上不去，多半是官职卡着，先升官。"},
    {{"云雾", "看不见"}, "云雾下面的城，要先拿下它的邻城才看得见。"},
    {{"体力"}, "体力歇一歇就回来了。"},
    {{"加速"}, "每天头一两次加速不要钱。"},
    {{"前排", "后排", "布阵"}, "前排放兵多甲厚的，弓手和谋士放后排。"},
    {{"打不过", "打不赢", "打输", "输了"}, "打输了看看战报，败因写得明明白白。"},
    {{"礼包码"}, "试试jiebai，在福利的“礼包码”里填。"},
    {{"入帮", "加帮", "帮会"}, "点下面的“帮会”，挑一家递上拜帖。"},
};

Value aboutCities()
{
    return rt::record({{"foughtNow", "[attacker]这会儿正在打[city]，还没分出胜负。"},
                       {"ownNow", "我正在打[city]，打完再聊。"},
                       {"fought0", "[time][attacker]打过[city]，[defender]守住了。"},
                       {"fought1", "[city]？[time]被[attacker]打下来了，原先是[defender]的。"},
                       {"fought2", "[time][attacker]攻破了[city]，[defender]纳了贡，城还在。"},
                       {"foughtSettled", "[city]原先没有主人，[time][attacker]占下了。"},
                       {"own0", "[time]我去打过[city]，没打下来。[defender]守得好。"},
                       {"own1", "[city]是我打下来的，[time]的事。[defender]，得罪了。"},
                       {"own2", "是我。[time]攻破了[city]，[defender]纳了贡，城没要。"},
                       {"ownSettled", "[city]是我占下的，[time]去的时候城里没有主人。"},
                       {"held", "[city]是[holder]的，近来没有人打过。"},
                       {"free", "[city]眼下没有主人，去晚了可就有了。"}});
}
// clang-format on

Value chatLines()
{
    const Value voiceRows = rt::array(), today = rt::array(), advices = rt::array();
    for (const Voice& voice : voices())
        voiceRows.push(rt::record({{"world", rt::array(voice.world)},
                                   {"guild", rt::array(voice.guild)},
                                   {"replies", rt::array(voice.replies)},
                                   {"greetings", rt::array(voice.greetings)},
                                   {"won", rt::array(voice.won)},
                                   {"lost", rt::array(voice.lost)},
                                   {"toLoser", rt::array(voice.toLoser)},
                                   {"toPayer", rt::array(voice.toPayer)},
                                   {"atFirst", rt::array(voice.atFirst)}}));
    for (const auto& [text, term, mission] : ofToday()) {
        const Value row = rt::record({{"text", text}, {"terms", rt::record({{"start_0", term}})}});
        if (mission) row.set("mission", mission);
        today.push(row);
    }
    for (const auto& [about, text] : advice)
        advices.push(rt::record({{"about", rt::array(about)}, {"text", text}}));
    return rt::record({{"voices", voiceRows},
                       {"today", today},
                       {"asking", rt::array(asking)},
                       {"attacked", rt::array(attacked)},
                       {"advice", advices},
                       {"cities", aboutCities()},
                       {"events", "[event]：[times]。"}});
}

} // namespace

extern const Feature neighbours;
const Feature neighbours{.name = "neighbours", .tables = {{"chatLines", &chatLines}}};

} // namespace content
