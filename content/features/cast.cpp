/*
 * Holds the people of the game in three constexpr tables, generals, nameless faces and heads for
 * players, and derives from a row what others need to know of it. The id, a letter and a number,
 * ties things together: generalNamed() finds a general by it, while playerHeadOf() and modelOf()
 * turn its number into that of a head or a figure. limits() feeds veteranRecord(), and
 * playerHeads() joins two of the tables in one map. cast(), kingFaces() and generalNamed() give
 * views into the tables, valid as long as the program runs; the other functions build their
 * results anew at each call.
 */
#include "content/features/cast.h"

#include "runtime/value/Convert.h"
#include "runtime/value/Error.h"

namespace content {

namespace {

using enum General::Sex;
using enum General::Age;
using enum General::Kind;
using enum art::Build;
using enum art::Face;
using enum art::Nose;
using enum art::Brows;
using enum art::Mood;
using enum art::Head;
using enum art::Dress;
using enum art::Held;
using art::Beard, art::Mark;
using namespace art::dye;
// Beards get their bare names one by one, while most other kinds come in whole through using enum.
// Beard and Mark each have a none, and the two would clash if both came in whole. So the rows
// write marks in full, and Beard::none is called shaven.
constexpr auto shaven = Beard::none, stubble = Beard::stubble, moustache = Beard::moustache, goatee = Beard::goatee,
               strands = Beard::strands, full = Beard::full, bristles = Beard::bristles, flowing = Beard::flowing;
// Another name for Face::round, not a further face: a row that says plump gets the round one.
constexpr auto plump = art::Face::round;
// These stand last in a row of looks, behind the mark. Fields are filled by position, so a row
// that wants such a colour must write the mark even where there is none, as g1034 does with
// Mark::none, iron. Rows that stop earlier keep the default.
constexpr art::Color rust = art::rgb(0x9A3F24), iron = art::rgb(0x77747A), snow = art::rgb(0xE9ECF2),
                     chestnut = art::rgb(0x5A3526);

// clang-format off
constexpr General people[] = {
    // --- Green: people of the villages. A lord begins with the first three.
    {"g1001", "周", "平", "", man, young, 0, warrior, {46, 52, 30, 40}, {11000},
     {regular, oval, straight, level, bright, shaven, headband, leather, spear, ochre, red},
     "乡勇出身，肯吃苦。主公起兵那天，他是头一个扛枪来的。"},
    {"g1002", "李", "禾", "", man, grown, 0, scholar, {42, 28, 54, 38}, {12003},
     {slight, oval, snub, thin, calm, moustache, softCap, robe, scroll, moss, hemp},
     "识得几个字，管得住一仓粮。账上少一升米，他一夜睡不着。"},
    {"g1003", "王", "舟", "", man, young, 0, warrior, {40, 48, 34, 56}, {11035, 11012},
     {slight, pointed, snub, arched, merry, shaven, strawHat, tunic, oar, blue, hemp, 2},
     "水边长大，船上跑得比岸上快。一支桨既能渡人，也能打人。"},
    {"g1004", "牛", "大", "", man, grown, 0, warrior, {38, 60, 22, 32}, {11002, 11003},
     {stout, plump, fleshy, bushy, merry, stubble, bald, bare, mace, brown, red, 2},
     "磨坊里推了十年石磨。问他为何从军，答曰管饭。"},
    {"g1005", "柳", "芽", "", woman, young, 0, scholar, {32, 26, 52, 50}, {12033},
     {slight, plump, snub, arched, bright, shaven, twinBuns, tunic, lantern, jade, rose, 0, Mark::freckles},
     "药铺的小学徒，提一盏灯，夜里挨个营帐换药。"},
    {"g1006", "石", "敢", "", man, old, 0, warrior, {54, 44, 36, 26}, {11063, 11020},
     {regular, lean, hooked, sloping, weary, goatee, ironCap, leather, banner, grey, red, 2},
     "当了四十年旗手，换过七位将军，旗一次也没倒过。"},
    {"g1007", "侯", "三", "", man, young, 0, warrior, {28, 44, 40, 60}, {11035, 11058},
     {slight, pointed, sharp, winged, sly, shaven, turban, tunic, sabres, black, yellow, 1, Mark::earring},
     "从前翻墙为生，如今翻墙立功。"},
    {"g1008", "钱", "有余", "", man, grown, 0, scholar, {44, 22, 56, 30}, {12012},
     {stout, plump, fleshy, thin, sly, moustache, wingedCap, robe, abacus, ochre, teal},
     "米行掌柜。算盘一响，便知敌军还能撑几日。"},
    {"g1009", "桑", "巧", "", woman, grown, 0, warrior, {42, 50, 36, 48}, {11005},
     {regular, plump, straight, bushy, keen, shaven, turban, tunic, axe, navy, orange, 2},
     "山里的樵妇，一斧下去，柴分两半，不偏不倚。"},
    {"g1020", "陶", "朴", "", man, old, 0, scholar, {40, 24, 58, 28}, {12003, 13006},
     {slight, lean, fleshy, sloping, merry, goatee, turban, tunic, bamboo, hemp, grey, 2},
     "烧了一辈子窑，最懂火候，也最懂等。"},
    {"g1021", "丁", "默", "", man, young, 0, warrior, {36, 50, 32, 54}, {11005, 11015},
     {slight, oval, straight, level, weary, shaven, hood, leather, bow, moss, brown},
     "守林人，三天说不了一句话，三箭落不了一支空。"},

    // --- Blue: officers and people of a craft
    {"g1013", "宋", "岩", "", man, grown, 1, warrior, {60, 64, 42, 50}, {11002, 13008},
     {stout, square, fleshy, bushy, fierce, full, headband, fur, glaive, blue, red, 2},
     "把守关隘，站着也能睡。身上那张虎皮是他空手得来的。"},
    {"g1014", "冯", "笛", "", woman, young, 1, scholar, {50, 36, 68, 62}, {12020, 12010},
     {slight, oval, straight, thin, calm, shaven, sideBun, gown, flute, sky, white, 0},
     "笛声一起，行军的步子就齐了；笛声一停，伏兵就出来了。"},
    {"g1015", "孟", "野", "", man, young, 1, warrior, {52, 70, 36, 58}, {11035, 11015},
     {regular, pointed, hooked, bushy, keen, shaven, mane, fur, bow, brown, green, 2, Mark::warPaint, chestnut},
     "猎户之子，林中无敌，进了城却总是迷路。"},
    {"g1030", "杜", "衡之", "", man, young, 1, scholar, {52, 30, 70, 54}, {12008, 12015},
     {slight, lean, sharp, arched, bright, shaven, tallCap, robe, brush, white, blue, 0},
     "三试不第，一怒投军。他画的舆图，连井都标着。"},
    {"g1031", "屠", "猛", "", man, grown, 1, warrior, {48, 74, 28, 46}, {11019, 11008},
     {broad, square, fleshy, winged, fierce, bristles, bald, bare, axe, black, wine, 3, Mark::scar},
     "市井屠户，路见不平，提斧而去，再没回过肉案。"},
    {"g1032", "江", "潮", "信之", man, grown, 1, warrior, {62, 60, 48, 60}, {11000, 11040},
     {regular, lean, hooked, level, sly, stubble, turban, leather, sabres, teal, red, 2, Mark::eyePatch},
     "做过水寇，劫富不劫贫。闭着那只好眼也认得江上每处暗礁。"},
    {"g1033", "阿依", "朵", "", woman, young, 1, warrior, {46, 62, 50, 70}, {11005, 11012},
     {slight, plump, snub, level, merry, shaven, silverHorns, tunic, bow, navy, red, 1, Mark::earring},
     "南岭寨主的小女儿。银饰响处，箭已到了。"},
    {"g1034", "严", "正", "公直", man, old, 1, scholar, {64, 32, 68, 36}, {12020, 12012},
     {regular, square, hooked, winged, fierce, strands, wingedCap, court, tablet, green, black, 1, Mark::none, iron},
     "做县令二十年，得罪了所有上司，百姓却给他立了生祠。"},
    {"g1035", "罗", "铁衣", "", man, grown, 1, warrior, {68, 62, 40, 44}, {11010, 11063},
     {broad, square, fleshy, level, calm, moustache, ironCap, scales, mace, navy, ochre},
     "铁匠出身，身上的甲是自己一片一片打的。"},
    {"g1036", "了", "尘", "", man, old, 1, scholar, {48, 50, 66, 46}, {12033, 12018},
     {stout, plump, fleshy, sloping, merry, shaven, bald, mantle, ringStaff, orange, wine, 1, Mark::blossom},
     "行脚僧人，两军阵前只管救人，不问旗号。"},
    {"g1037", "燕", "小乙", "", man, young, 1, warrior, {44, 60, 46, 74}, {11035, 13003},
     {slight, pointed, sharp, winged, bright, shaven, topknot, leather, sword, sky, orange},
     "驿卒，一昼夜能跑八百里，军情总比敌人早到半日。"},
    {"g1038", "花", "三娘", "", woman, grown, 1, scholar, {56, 40, 66, 52}, {12003, 12010},
     {regular, plump, snub, winged, sly, shaven, highBun, gown, abacus, wine, yellow, 1, Mark::earring, chestnut},
     "官道边开酒肆，南来北往的消息，都在她的酒账里。"},
    {"g1039", "鲁", "矩", "", man, old, 1, warrior, {66, 56, 58, 34}, {11022, 11034},
     {regular, plump, fleshy, bushy, weary, full, strawHat, leather, halberd, brown, sky, 2},
     "老木匠，造过云梯也造过桥，总说桥比云梯难。"},

    // --- Purple: people of name
    {"g1000", "陆", "衡", "子平", man, grown, 2, warrior, {76, 72, 60, 62}, {11000, 11034, 13002},
     {regular, square, straight, winged, keen, moustache, plumeHelmet, scales, glaive, red, yellow},
     "守关十年，未失一门。士卒不食，他不举箸。"},
    {"g1122", "叶", "岚", "静姝", woman, grown, 2, scholar, {58, 40, 80, 66}, {12033, 12008, 12005},
     {slight, oval, straight, level, calm, shaven, veilHat, gown, hoe, green, white, 0},
     "采药入山，识得三军之病。疫起之年，她一人救了一座城。"},
    {"g1263", "葛", "微", "丹丘", man, old, 2, scholar, {50, 38, 84, 48}, {12033, 12003, 13005},
     {slight, lean, fleshy, sloping, merry, flowing, lotusCrown, mantle, staff, teal, hemp},
     "炉火一生，丹成酒熟。问他年岁，他说记到一百就不记了。"},
    {"g1342", "范", "归", "守拙", man, old, 2, scholar, {66, 34, 82, 44}, {12003, 12020, 12025},
     {regular, lean, sharp, sloping, weary, strands, tallCap, robe, scroll, brown, ochre},
     "三朝老吏，话少而准。他说不妥的事，后来都不妥。"},
    {"g1100", "夏侯", "岭", "仲坚", man, grown, 2, warrior, {72, 80, 46, 58}, {11019, 11063, 11030},
     {broad, square, hooked, bushy, fierce, full, hornHelmet, plate, axe, black, blue, 2, Mark::eyePatch},
     "阵前失了一目，包扎之后又冲了两回。"},
    {"g1101", "温", "如玉", "子润", man, young, 2, scholar, {62, 44, 80, 70}, {12008, 12004, 12019},
     {slight, pointed, sharp, thin, sly, shaven, smallCrown, robe, flute, lilac, white, 0},
     "世家公子，看似只会吹箫。敌营的布防，是他赴宴时记下的。"},
    {"g1102", "穆", "青", "", woman, young, 2, warrior, {68, 76, 56, 78}, {11000, 11025, 13004},
     {regular, pointed, sharp, winged, keen, shaven, ponytail, scales, spear, green, yellow},
     "代兄从军三年，论功时才有人知道她是女儿身。"},
    {"g1103", "呼延", "拓", "", man, grown, 2, warrior, {70, 78, 44, 72}, {11012, 11034, 11020},
     {stout, plump, hooked, bushy, keen, moustache, furHat, fur, bow, orange, teal, 2, Mark::earring},
     "塞外马商，因一句诺言留在中原，一留就是半生。"},
    {"g1104", "聂", "影", "", woman, young, 2, warrior, {48, 78, 66, 88}, {11035, 11019, 13001},
     {slight, pointed, sharp, winged, keen, shaven, hood, leather, sabres, black, violet, 0, Mark::halfMask},
     "无人见过她的真容，见过的人都没来得及说。"},
    {"g1105", "黄", "钟", "大吕", man, old, 2, warrior, {80, 74, 58, 48}, {11002, 12004, 11003},
     {broad, square, fleshy, bushy, bright, flowing, headband, sashed, mace, yellow, brown, 2},
     "年过七十，声如洪钟。最恨别人问他还能不能吃饭。"},
    {"g1106", "卜", "星", "望舒", man, grown, 2, scholar, {56, 30, 86, 56}, {12020, 12008, 12010},
     {slight, lean, straight, arched, calm, goatee, mane, mantle, whisk, navy, sky, 0, Mark::blossom},
     "夜夜观星，十卦九中。不中的那一卦，是算他自己。"},
    {"g1107", "雷", "震", "", man, young, 2, warrior, {62, 84, 40, 68}, {11025, 11002, 13003},
     {broad, plump, snub, bushy, bright, shaven, beastHelmet, bare, mace, yellow, black, 2},
     "十六岁举鼎，十七岁打虎，十八岁还怕他娘。"},
    {"g1108", "谢", "兰", "蕴之", woman, old, 2, scholar, {78, 30, 82, 42}, {12008, 12033, 12015},
     {regular, oval, hooked, thin, weary, shaven, highBun, mantle, dragonCane, violet, ochre},
     "夫与子皆殁于边关，她接过家印，又守了三十年。"},
    {"g1109", "邓", "通达", "", man, grown, 2, scholar, {70, 36, 78, 54}, {12003, 12004, 12012},
     {stout, plump, fleshy, arched, merry, goatee, ridgedCap, court, roundFan, blue, yellow},
     "出使七国，未带一兵，带回来五座城。"},

    // --- Gold: the famous
    {"g1080", "沈", "砚", "文渊", man, old, 3, scholar, {82, 48, 94, 64}, {12008, 12020, 12005},
     {slight, lean, sharp, winged, keen, strands, ridgedCap, mantle, fan, black, white, 0, Mark::none, iron},
     "不出帷帐，而知敌之所往。案上一方旧砚，磨穿了三回。"},
    {"g1115", "顾", "昭", "明远", man, young, 3, warrior, {80, 86, 70, 88}, {11012, 11035, 11008},
     {regular, pointed, straight, winged, keen, shaven, wingHelmet, plate, spear, white, blue, 0},
     "少年提枪，雪夜破营。归来时银甲未染，马蹄尽赤。"},
    {"g1134", "霍", "铮", "季刚", man, grown, 3, warrior, {84, 90, 56, 70}, {11002, 11063, 13007},
     {broad, square, fleshy, bushy, fierce, bristles, turban, sashed, halberd, green, red, 3},
     "骂阵三日，敌将自己走了出来。"},
    {"g1224", "白", "鸢", "", woman, young, 3, warrior, {70, 82, 74, 92}, {11012, 11034, 11010},
     {slight, pointed, straight, thin, calm, shaven, braid, fur, bow, sky, navy, 0, Mark::none, snow},
     "生于雪岭，发白如霜。百步之外，一箭断缰。"},
    {"g1352", "赵", "骁", "伯勇", man, young, 3, warrior, {78, 92, 52, 80}, {11035, 11002, 13002},
     {broad, square, hooked, bushy, merry, stubble, ponytail, sashed, glaive, orange, navy, 2, Mark::scar, chestnut},
     "酒量不大，胆量不小。三碗之后，敢单骑去叩敌门。"},
    {"g1373", "裴", "然", "成章", man, grown, 3, scholar, {72, 46, 90, 70}, {12020, 12003, 13005},
     {regular, oval, sharp, level, keen, goatee, wingedCap, court, brush, red, black, 0},
     "檄文一出，城头先乱。被骂的人读罢，也要赞一声好文章。"},
    {"g1374", "姜", "离", "", woman, young, 3, warrior, {76, 84, 72, 86}, {11025, 12004, 11030},
     {regular, oval, straight, arched, bright, shaven, featherCrown, plate, sabres, red, yellow, 0},
     "家传双刀，只教女儿。比武招亲三年，至今未嫁。"},
    {"g1200", "独孤", "寒", "", man, grown, 3, warrior, {60, 94, 68, 90}, {11019, 11035, 13004},
     {regular, lean, sharp, level, weary, stubble, veilHat, mantle, sword, grey, navy, 1, Mark::scar},
     "一人一剑走遍九州，只为找一个接得住他三招的人。"},
    {"g1201", "卫", "长城", "固之", man, old, 3, warrior, {94, 80, 72, 52}, {11063, 12004, 11020},
     {broad, square, hooked, bushy, calm, full, plumeHelmet, plate, halberd, navy, white, 2},
     "戍边四十载，胡马不敢南望。朝廷忘了他，他没忘朝廷。"},
    {"g1202", "洛", "绮", "云裳", woman, young, 3, scholar, {66, 42, 90, 84}, {12008, 12020, 12025},
     {slight, oval, straight, arched, sly, shaven, loops, gown, roundFan, rose, jade, 0, Mark::blossom},
     "一舞倾城，是真的倾了一座城：守将看舞那夜，城门开了。"},
    {"g1203", "祝", "焰", "", woman, grown, 3, warrior, {78, 88, 60, 78}, {11025, 11002, 13001},
     {regular, pointed, hooked, winged, fierce, shaven, braid, leather, axe, wine, orange, 3, Mark::warPaint, rust},
     "火山脚下的部族之长，出阵必先焚香，再焚敌营。"},
    {"g1204", "司空", "机", "巧夫", man, young, 3, scholar, {74, 50, 92, 72}, {12003, 12020, 12019},
     {slight, oval, snub, arched, bright, shaven, softCap, mantle, lantern, teal, orange, 1, Mark::freckles, chestnut},
     "造木鸢，造连弩，造会自己走的灯。炸过三间屋子。"},
    {"g1205", "岳", "镇海", "", man, grown, 3, warrior, {90, 84, 66, 62}, {11034, 11000, 11003},
     {stout, square, hooked, bushy, keen, flowing, wingHelmet, scales, banner, teal, white, 2},
     "楼船都督，令旗一展，千帆同转。"},

    // --- Orange: one in a generation
    {"g1055", "高", "烈", "伯炎", man, grown, 4, warrior, {92, 100, 64, 84}, {11025, 11019, 12004},
     {broad, oval, straight, winged, fierce, shaven, featherCrown, plate, halberd, wine, red},
     "冲阵必先，披创不退。万军之中望见两根雉尾，便知胜负已分。"},
    {"g1340", "苏", "婉", "令仪", woman, young, 4, scholar, {86, 54, 100, 78}, {12008, 12003, 12020},
     {slight, oval, straight, arched, calm, shaven, highBun, gown, fan, white, teal, 0, Mark::blossom},
     "掌军书，为主公剖析利害。羽扇轻摇之间，已算到三步之外。"},
    {"g1381", "蒙", "啸", "狂澜", man, grown, 4, warrior, {84, 98, 48, 76}, {11063, 11025, 11002},
     {broad, square, fleshy, winged, fierce, bristles, mane, bare, axe, black, red, 2, Mark::warPaint, rust},
     "怒则披发，六军辟易。不怒的时候，喜欢喂马。"},
    {"g1300", "云", "中鹤", "太虚", man, old, 4, scholar, {80, 46, 100, 82}, {12020, 12033, 12008},
     {slight, lean, straight, arched, calm, flowing, smallCrown, mantle, whisk, white, violet, 0, Mark::blossom},
     "隐居云台六十年，天下将定时下山，说是来看一眼。"},
    {"g1301", "凤", "鸣岐", "", woman, grown, 4, warrior, {96, 92, 78, 86}, {11025, 11000, 12004},
     {regular, oval, sharp, winged, keen, shaven, wingHelmet, sashed, glaive, yellow, red, 0},
     "挂帅之日，满朝无人敢应；凯旋之日，满朝无人不拜。"},
    {"g1302", "萧", "无咎", "", man, young, 4, warrior, {88, 96, 76, 96}, {11019, 11035, 11000},
     {regular, pointed, sharp, thin, sly, shaven, hornHelmet, scales, spear, violet, sky, 0, Mark::none, snow},
     "生得太秀，只好戴一顶凶盔上阵。五百骑解过一国之围。"},
    {"g1303", "晏", "清和", "景明", man, young, 4, scholar, {96, 56, 98, 74}, {12003, 12008, 12004},
     {regular, oval, straight, level, calm, shaven, ridgedCap, mantle, fan, blue, white, 0},
     "二十四岁拜相。谈笑之间，一江战船尽成灰烬。"},
    {"g1304", "尉迟", "山", "安国", man, old, 4, warrior, {100, 94, 70, 60}, {11002, 11063, 12004},
     {stout, square, fleshy, bushy, fierce, flowing, beastHelmet, plate, mace, green, white, 2},
     "三朝元戎。百姓把他画在门上，据说连鬼也绕着走。"},

    // --- The two sisters of the garden
    {"g1210", "阮", "清霜", "", woman, young, 3, scholar, {72, 40, 92, 76}, {12033, 12008, 12020},
     {slight, oval, straight, arched, calm, shaven, highBun, gown, scroll, lilac, white, 0, Mark::earring},
     "阮家长女。求亲的人踏破门槛，她只问一句：你治下的百姓，今年可吃得饱？"},
    {"g1211", "阮", "清露", "", woman, young, 3, scholar, {62, 48, 88, 90}, {12010, 12020, 12025},
     {slight, plump, snub, level, merry, shaven, twinBuns, gown, flute, orange, jade, 0, Mark::blossom, chestnut},
     "阮家次女。一支曲子听过便会，错一个音，她隔着三重院墙也要笑出声来。"},

    // --- The six lords of the land
    {"g1010", "韩", "彻", "元启", man, old, 2, warrior, {78, 70, 66, 58}, {11000, 11019, 13003},
     {regular, lean, hooked, thin, keen, goatee, smallCrown, sashed, sword, blue, grey, 1, Mark::none, iron},
     "据河而守，二十年不曾失一渡，也不曾多取一寸。", true},
    {"g1011", "公孙", "岳", "镇之", man, grown, 3, warrior, {88, 84, 70, 66}, {11012, 11025, 11008},
     {broad, lean, hooked, winged, keen, strands, plumeHelmet, sashed, spear, violet, white},
     "马上取地，案前分田。部下敬他，邻国怕他。", true},
    {"g1012", "田", "弘", "叔达", man, old, 3, scholar, {80, 52, 92, 60}, {12003, 12008, 12010},
     {stout, plump, fleshy, thin, sly, strands, softCap, court, tablet, yellow, wine},
     "以盐铁养兵，以笑脸待客。他请的酒，没有一杯是白喝的。", true},
    {"g1016", "岑", "瑛", "玉衡", woman, grown, 3, scholar, {90, 58, 90, 72}, {12008, 12020, 12015},
     {regular, oval, straight, winged, keen, shaven, phoenixCrown, mantle, sword, wine, teal, 0, Mark::blossom},
     "十九岁继承水乡三十六寨，叔伯们等着看她的笑话，等到了白头。", true},
    {"g1017", "贺兰", "朔风", "", man, grown, 4, warrior, {94, 96, 68, 88}, {11034, 11012, 11019},
     {broad, square, hooked, bushy, keen, full, furHat, plate, bow, white, wine, 2, Mark::scar},
     "草原十八部共推的大汗，弓弦所指，便是牧场。", true},
    {"g1280", "秦", "朔", "长庚", man, grown, 4, warrior, {98, 94, 80, 82}, {11019, 11063, 12004},
     {broad, square, straight, winged, keen, strands, beadCrown, mantle, sword, black, red},
     "起于行伍，终有四方。他只差一座城，就是主公这一座。", true},

    // Bosses, whom nobody can win
    {"g1901", "山", "魈王", "", man, old, 4, warrior, {90, 100, 30, 50}, {11063, 11008, 11019},
     {stout, square, fleshy, bushy, fierce, flowing, hornHelmet, fur, mace, moss, hemp, 3, Mark::warPaint, snow},
     "在山里睡了三百年，被伐木声吵醒，至今没有消气。", true},
    {"g1902", "铜", "面鬼", "", man, grown, 4, warrior, {92, 98, 60, 70}, {11025, 11019, 11030},
     {regular, lean, hooked, winged, fierce, shaven, beastHelmet, scales, halberd, teal, ochre, 3, Mark::halfMask},
     "古战场上走出来的一副甲。没人见过面具后面，见过的也没回来说。", true},
    {"g1903", "赤", "发魔", "", man, grown, 4, warrior, {85, 99, 45, 80}, {11002, 11010, 11063},
     {stout, plump, snub, bushy, fierce, bristles, mane, bare, axe, black, orange, 2, Mark::scar, red},
     "一顿吃一头牛，吃完便忘了自己吃过。", true},
};

// These have the form of generals but no names, words, talents or skills; the empty braces leave
// the last two at their defaults. generalNamed() does not search here, so it throws for g2001. The
// number behind the g is also the number of the face among the player heads, so it must be unique
// there and keep clear of the numbers that playerHeads() counts up from 1000.
constexpr General faces[] = {
    {"g2001", "", "", "", man, young, 3, warrior, {}, {}, {regular, square, straight, winged, keen, moustache, smallCrown, plate, sword, red, yellow}, ""},
    {"g2002", "", "", "", man, grown, 3, warrior, {}, {}, {broad, square, hooked, bushy, keen, full, wingHelmet, sashed, glaive, black, yellow, 2}, ""},
    {"g2003", "", "", "", woman, young, 3, warrior, {}, {}, {regular, pointed, snub, level, bright, shaven, ponytail, plate, sword, white, red, 0}, ""},
    {"g2004", "", "", "", woman, grown, 3, warrior, {}, {}, {regular, oval, straight, winged, keen, shaven, plumeHelmet, sashed, glaive, navy, rose}, ""},
    {"g2005", "", "", "", man, young, 3, scholar, {}, {}, {slight, lean, sharp, arched, calm, goatee, lotusCrown, robe, fan, jade, white, 0}, ""},
    {"g2006", "", "", "", man, grown, 3, scholar, {}, {}, {regular, lean, hooked, thin, calm, strands, tallCap, mantle, sword, wine, black}, ""},
    {"g2007", "", "", "", woman, young, 3, scholar, {}, {}, {slight, plump, snub, arched, bright, shaven, sideBun, gown, fan, yellow, green, 0}, ""},
    {"g2008", "", "", "", woman, grown, 3, scholar, {}, {}, {regular, pointed, sharp, thin, sly, shaven, loops, mantle, sword, violet, white, 0}, ""},
    {"g9003", "", "", "", man, grown, 3, warrior, {}, {},
     {regular, oval, straight, level, keen, moustache, smallCrown, sashed, sword, navy, yellow}, ""},
};

// The place of a row is its number: playerHeads() counts from 1000, so these 24 rows become 1000
// to 1023. A row put in or taken out in the middle would shift those behind it, and a number
// already in use would then show another face. New ones belong at the end.
constexpr art::Sitter players[] = {
    {{regular, oval, straight, arched, calm, goatee, smallCrown, robe, scroll, navy, yellow, 1}, false, grown, 3},
    {{broad, square, hooked, bushy, keen, full, plumeHelmet, scales, scroll, red, white, 2}, false, grown, 2},
    {{slight, pointed, sharp, winged, bright, shaven, topknot, robe, scroll, sky, navy, 0}, false, young, 1},
    {{slight, oval, straight, arched, bright, shaven, highBun, gown, scroll, red, yellow, 0}, true, young, 3},
    {{stout, plump, fleshy, level, merry, moustache, softCap, robe, scroll, wine, yellow, 1}, false, grown, 1},
    {{regular, pointed, straight, winged, keen, shaven, headband, leather, scroll, blue, white, 1}, false, young, 1},
    {{slight, plump, snub, arched, merry, shaven, twinBuns, gown, scroll, yellow, red, 0}, true, young, 1},
    {{regular, lean, sharp, sloping, calm, flowing, strawHat, tunic, scroll, grey, green, 2}, false, old, 0},
    {{broad, square, fleshy, bushy, fierce, bristles, ironCap, scales, scroll, black, red, 2}, false, grown, 1},
    {{regular, pointed, sharp, winged, sly, shaven, ponytail, leather, scroll, violet, jade, 1}, true, young, 2},
    {{regular, oval, hooked, thin, sly, strands, beadCrown, mantle, scroll, yellow, jade, 1}, false, old, 3},
    {{slight, oval, straight, level, calm, shaven, veilHat, robe, scroll, white, blue, 0}, false, young, 1},
    {{slight, pointed, sharp, winged, keen, shaven, phoenixCrown, gown, scroll, green, red, 0}, true, grown, 3},
    {{stout, plump, snub, bushy, bright, stubble, furHat, fur, scroll, teal, wine, 2}, false, grown, 1},
    {{slight, lean, hooked, sloping, weary, goatee, hood, robe, scroll, grey, navy, 1}, false, grown, 0},
    {{slight, oval, snub, arched, merry, shaven, sideBun, gown, scroll, lilac, yellow, 0}, true, grown, 2},
    {{regular, square, hooked, winged, bright, moustache, wingHelmet, plate, scroll, blue, red, 1}, false, grown, 3},
    {{slight, oval, sharp, thin, merry, shaven, wingedCap, court, scroll, red, black, 0}, false, young, 2},
    {{regular, oval, straight, winged, fierce, shaven, beastHelmet, leather, scroll, red, black, 1}, true, young, 1},
    {{broad, plump, fleshy, level, calm, full, bald, mantle, scroll, grey, orange, 2}, false, grown, 1},
    {{slight, plump, snub, level, bright, shaven, braid, tunic, scroll, rose, red, 1}, true, young, 0},
    {{regular, pointed, sharp, bushy, keen, stubble, mane, sashed, scroll, black, white, 1}, false, grown, 2},
    {{slight, oval, straight, thin, calm, shaven, lotusCrown, mantle, scroll, jade, white, 0}, true, grown, 3},
    {{broad, lean, hooked, bushy, keen, flowing, hornHelmet, plate, scroll, wine, yellow, 2}, false, old, 3},
};
// clang-format on

} // namespace

// Raises the four talents by the same factor, so their proportions stay. g1001 with 46, 52, 30 and
// 40 gets 322, 364, 210 and 280, and a talent of 100 gives 700. The result has the type of the
// talents in the table but another scale, so the two must not be mixed.
General::Talents General::limits() const
{
    constexpr int points = 7; // for each of the hundred
    // Filled by position: cmd, frc, iq, agi must be the order of the fields in Talents.
    // veteranRecord() takes the four apart in that same order, so a swap in one place would give a
    // general the wrong strengths without any error.
    return {talents.cmd * points, talents.frc * points, talents.iq * points, talents.agi * points};
}

// Each number becomes a name with sk before it, in the order of the row: g1000 gives sk11000,
// sk11034 and sk13002. A row without skills gives an empty list.
std::vector<std::string> General::skillIds() const
{
    std::vector<std::string> ids;
    // A row may name fewer skills than there is room for, and zero marks an empty place. Without
    // this test such a place would come out as the skill sk0.
    for (const int number : skills)
        if (number) ids.push_back(rt::textOf("sk", number));
    return ids;
}

// Everybody can wield a sword. What is no kind of equipment counts as the kind that is swung like it.
std::vector<int> General::weaponTypes() const
{
    // The numbers leave the function as plain ints, so the order of the names decides their
    // meaning: blades 0, spears 1, swords 2, halberds 3, fans 4. A name put in between would
    // renumber those behind it. The plural keeps them apart from art::Held, whose sword and spear
    // are compared below.
    enum
    {
        blades,
        spears,
        swords,
        halberds,
        fans
    };
    // Scholars are settled before the switch. The first number in the list follows what is held:
    // g1016, a scholar with a sword, gets 2, 4, and g1080 with a fan gets 4, 2. So does a scholar
    // with a scroll or an abacus, because whatever is not a sword puts fans first.
    if (kind == scholar) return looks.held == sword ? std::vector<int>{swords, fans} : std::vector<int>{fans, swords};
    // Cases without a return of their own fall to the next one that has it. Spear, oar and banner
    // give 1, 3, 2, so g1003 with his oar counts first among the spears; halberd, axe and mace
    // give 3, 0, 2; glaive and sabres give 0, 1, 2.
    switch (looks.held) {
    case spear:
    case oar:
    case banner: return {spears, halberds, swords};
    case halberd:
    case axe:
    case mace: return {halberds, blades, swords};
    case glaive:
    case sabres: return {blades, spears, swords};
    // Warriors with a sword end here, and so do those with a bow, since the numbers above have no
    // kind for bows. A new thing to hold that gets no case of its own would also be taken for a
    // sword.
    default: return {swords, blades, spears};
    }
}

// The six lords and the three bosses are in this span as well, marked by the true that closes
// their rows. A caller who wants only the others has to look at that field.
std::span<const General> cast() { return people; }
std::span<const General> kingFaces() { return faces; }

// Two tables share one map by keeping to separate ranges: the players' faces count up from 1000,
// and the kings' faces stand at the number in their id, 2001 to 2008 and 9003. Together these are
// 33 heads.
std::map<int, art::Sitter> playerHeads()
{
    std::map<int, art::Sitter> all;
    for (int id = 1000; const art::Sitter& face : players)
        all.emplace(id++, face);
    // emplace() leaves an entry that is already there untouched. If a king's face had a number
    // that a player's face already holds, it would be dropped silently, so the list of players
    // must not grow as far as 2001.
    for (const General& king : faces)
        all.emplace(playerHeadOf(king), king.sitter());
    return all;
}

// Turns g2001 into 2001. The first character is cut off whatever it is, and an id with no number
// behind it makes stoi() throw. stoi() also stops at the first character that is no digit, so
// g20x1 would pass as 20; ids have to be a letter and digits only.
int playerHeadOf(const General& kingFace) { return std::stoi(std::string(kingFace.id.substr(1))); }

// Gives a reference into the table, which a caller may keep, since the row lives as long as the
// program. An unknown id throws, so there is no null or empty general to check for.
const General& generalNamed(std::string_view id)
{
    // The search goes through the rows one by one, because they are not sorted by id: g1021 stands
    // before g1013, and a binary search would miss people. If two rows had the same id, only the
    // first would be found.
    const auto* found = std::ranges::find(people, id, &General::id);
    if (found == std::end(people)) throw rt::Error(rt::textOf("there is no general ", id));
    return *found;
}

// Describes a general at the top level. Each talent is its limit plus what the grade has added,
// but no more than trainedTo, and the added part is also stored by itself under the talent's key
// with ExtLmt behind it. The experience is that of the fixed top level, whatever the grade, and
// grade 0 adds nothing to the limits. The grade is used as given, without a bound.
rt::Value veteranRecord(const General& general, int grade, int trainedTo)
{
    constexpr int topLevel = 19, gradesToDouble = 20; // as features/training.cpp of the server raises him
    const auto [cmd, frc, iq, agi] = general.limits();
    const rt::Value record = rt::record({{"exp", experienceFor(topLevel)}, {"grade", grade}});
    // Only the first pair names its type, and the braces after it are read as pairs of that same
    // type. The keys go into the record as they stand here and are also the beginnings of the
    // ExtLmt keys.
    for (const auto& [key, limit] : {std::pair("cmd", cmd), {"frc", frc}, {"iq", iq}, {"agi", agi}}) {
        // The division comes first and drops its remainder, so each grade adds the same whole
        // number. A limit of 364 gives 18 a grade and 360 at grade 20, a little short of double;
        // multiplying first would give 364. The order of the two steps is therefore part of the
        // result.
        const int gained = grade * (limit / gradesToDouble);
        // For g1001 at grade 5 with trainedTo 400, cmd comes to 322 + 80 = 402 and is cut to 400,
        // while iq stays at 210 + 50 = 260.
        record.set(key, std::min(limit + gained, trainedTo));
        // The gain is stored whole even where the line above has cut the talent: in that example
        // cmdExtLmt is 80, though cmd stands only 78 above its limit.
        record.set(rt::textOf(key, "ExtLmt"), gained);
    }
    return record;
}

// Names the figure of a general by the number in his id: g1001 gives gm3001. The ids in the table
// of people run from g1000 to g1903, so their figures lie between gm3000 and gm3903. Of the
// nameless faces, g2001 becomes gm4001, and g9003 keeps its number as gm9003.
std::string modelOf(const General& general)
{
    constexpr int apart = 2000;     // from the numbers of the figures that stand for anybody
    constexpr int kingsFrom = 9000; // whose figure bears their own number
    const int number = rt::toInt(rt::toNumber(general.id.substr(1)));
    // The shift may not carry a general into the numbers of the kings: g7003 would become gm9003,
    // the figure that g9003 already has. Ids of generals therefore have to stay below 7000.
    return rt::textOf("gm", number >= kingsFrom ? number : apart + number);
}

} // namespace content
