// Texts by key, the lines that generals speak, and the names of pictures.
#include "basic/LocalResPath.h"
#include "basic/TextureID.h"
#include "basic/language/Languages.h"
#include "basic/language/TalkText.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "runtime/value/Json.h"
#include "tests/runtime/io/Folders.h"
#include "utils/configure/Configures.h"
#include "utils/user/UserData.h"

using namespace game;
using rt::json::parse;

TEST(Languages, FillTextsAndShowKeysWithoutOne)
{
    const Folders folders;
    // Without a table the key itself is shown, and values to fill in change nothing.
    EXPECT_EQ(Languages::getLanguage("cost", rt::record({{"num", 5}})), "cost");
    Configures::forceWriteConfig("language", parse(R"({"ver":7,"cost":"[num] or [num], [who]","none":"",
        "six":"[a][a][a][a][a][a]"})"));
    Languages::instance().init();
    EXPECT_EQ(Languages::getLanguage("cost"), "[num] or [num], [who]");
    // A mark is filled wherever it occurs, and one without a value stays as it is.
    EXPECT_EQ(Languages::getLanguage("cost", rt::record({{"num", 5}})), "5 or 5, [who]");
    // The arguments are pairs of a key and its value; the pair with an empty key has no effect.
    EXPECT_EQ(Languages::getLanguage("cost", Languages::getRepKeyPm("num", 5, "who", "he", "", 7)), "5 or 5, he");
    // One key is filled at most five times, so the sixth mark remains.
    EXPECT_EQ(Languages::getLanguage("six", rt::record({{"a", 1}})), "11111[a]");
    // An empty text counts as none: the key is shown and the text does not exist.
    EXPECT_EQ(Languages::getLanguage("none"), "none");
    EXPECT_TRUE(Languages::isLanguageExist("six") && !Languages::isLanguageExist("none"));
    EXPECT_EQ(Languages::ver(), 7);
}

TEST(TalkText, PicksTheLineThatSuitsBest)
{
    const Folders folders;
    Configures::forceWriteConfig("talkText", parse(R"({
        "M": {
            "own": [{"text":"all"}, {"text":"g1","genId":"g1"}],
            "more": [{"text":"one","sex":1}, {"text":"two","sex":1,"quality":"3"}, {"text":"no","sex":2,"quality":3}],
            "unfit": [{"text":"still","sex":2}],
            "box": [{"text":"a","sex":1}, {"text":"b","genId":"g9"}],
            "fill": [{"text":"[name] [name] [zi] [food] [sourceCity] [targetCity] [oneself]",
                      "repArr":["[name]","[food]","[sourceCity]","[targetCity]","[oneself]","[else]","name"]}],
            "empty": [], "textless": [{}]},
        "oneself": {"oneself": [{"text":"I, [xing] [oneself]","repArr":["[xing]","[oneself]"]}]}})"));
    UserData::setUser("1", "AA1f1", "", "");
    mainBlock().set("food", 12.9);
    // The sex is a text here and a number in the table, and the quality of one line is the other
    // way round. Conditions must match across the two types.
    const auto general = parse(R"({"id":"g1","sex":"1","quality":3,"name":"Lu Bu","xing":"Lu","zi":"Fengxian"})"),
               other = parse(R"({"id":"g2","sex":1})");
    const auto say = [](const char* group, const rt::Value& speaker, const TalkScene& scene = {}) {
        return TalkText::getLanguage("M", group, speaker, scene);
    };
    EXPECT_EQ(say("own", general), "g1");
    // The choice among equal lines is random, so one call would prove little. The line for g1 must
    // not come up for another general.
    for (int i = 0; i < 20; ++i) // whatever chance says
        EXPECT_EQ(say("own", other), "all");
    // Two matching conditions beat one, and a line with one that fails is left out although its
    // quality fits.
    EXPECT_EQ(say("more", general), "two");
    // If no line fits, one that does not is spoken rather than none.
    EXPECT_EQ(say("unfit", general), "still");
    // The genId of a line may also be that of the box's general: g9 wins here although the speaker
    // is g1.
    EXPECT_EQ(say("box", general, {.boxGeneral = rt::record({{"id", "g9"}})}), "b");
    // Only marks listed in repArr with their brackets are filled, and each once, so the second
    // [name] and [zi] remain. The food of 12.9 is cut to 12, and a city that the scene lacks
    // leaves its mark. [oneself] is a line from its own module, filled with the speaker's values,
    // but the [oneself] within it is not opened again, which would never end.
    EXPECT_EQ(say("fill", general, {.targetCity = rt::record({{"name", "Xuchang"}})}),
              "Lu Bu [name] [zi] 12 [sourceCity] Xuchang I, Lu [oneself]");
    // An empty pool gives a message in place of a line. It names module, group and city, and the
    // general's fields, with undefined for those that are not set.
    EXPECT_EQ(say("empty", other, {.sourceCity = rt::record({{"name", "Ye"}})}),
              "模块M类型empty缺少语言池。 武将(id:g2 roleType:undefined quality:undefined sex:1 ageType:undefined "
              "kingSign:undefined )起始城池:Ye");
    // Without a speaker the message is the same even though the pool has lines.
    EXPECT_EQ(say("own", nullptr), "模块M类型own缺少语言池。 武将()");
    // A line without a text has a message of its own; only its beginning is compared.
    EXPECT_TRUE(say("textless", general).starts_with("模块M类型textless缺少语言数据。"));
}

TEST(LocalResPath, FollowsFromTheId)
{
    using Path = LocalResPath;
    // Most paths are built from the id, some after a change to it: gh1001 becomes ghb1001 for the
    // half body and g1001 for the name. An id with _pay has its icon among the payments, another
    // among the props. Names of events lose what follows the underscore, but not when they begin
    // with one. The maps count from 0 and their files from 1.
    for (const auto& [path, expected] : {
             std::pair(Path::getGenIconPath("gh1001"), "textures/genIcon/gh1001.atf"),
             std::pair(Path::getGenHalfBodyPath("gh1001"), "textures/genHalfBody/ghb1001.atf"),
             std::pair(Path::getGenNamePath("gh1001"), "textures/genNames/g1001.atf"),
             std::pair(Path::getCityNamePath("cC4_6"), "textures/cityNames/cnC4_6.atf"),
             std::pair(Path::getPayIconPath("x_pay1"), "textures/payIcon/x_pay1.atf"),
             std::pair(Path::getPayIconPath("p1"), "textures/propIcon/p1.atf"),
             std::pair(Path::getUserIconPath("7"), "textures/propIcon/p1007.atf"),
             std::pair(Path::getAnonIconPath(2), "textures/userIcon/chat_sysHead_ano_cir.atf"),
             std::pair(Path::getAtvImgPath("yidaizhao_2"), "textures/atvList/yidaizhao.atf"),
             std::pair(Path::getAtvImgPath("_a_b"), "textures/atvList/_a_b.atf"),
             std::pair(Path::getCityPvpMapPath(0), "fight/map/pvpmap/iteamtexture/1.atf"),
             std::pair(Path::getCityFightScenePath("s1"), "fight/scene/s1/data"),
             std::pair(Path::getAniPath("gh1"), "ani/data/gh1.aniObj"),
             std::pair(Path::getDyUrl("start"), "scripts/start.as"),
         })
        EXPECT_EQ(path, expected);
}

TEST(TextureID, CanBeRedirected)
{
    EXPECT_EQ(TextureID::Line_H1(), "Line_H1");
    // Unlike in Languages, an unknown name gives an empty text and not the name.
    EXPECT_EQ(TextureID::getLanguage("Extra"), "");
    // The data overrides built-in names and adds new ones; names not in it, like Line_H2, keep
    // their own.
    TextureID::setData(rt::record({{"Line_H1", "other"}, {"Extra", "more"}}));
    EXPECT_EQ(TextureID::Line_H1(), "other");
    EXPECT_EQ(TextureID::getLanguage("Extra"), "more");
    EXPECT_EQ(TextureID::Line_H2(), "Line_H2");
}
