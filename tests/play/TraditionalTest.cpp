// The game in traditional Chinese: other signs, and nothing else.
#include "basic/ApplicationConfigure.h"
#include "localserver/Content.h"
#include "runtime/display/Spelling.h"
#include "runtime/display/Typeface.h"
#include "runtime/value/Json.h"
#include "runtime/value/Text.h"
#include "tests/play/Play.h"
#include "tests/play/fights/Teams.h"
#include "utils/configure/Configures.h"
#include "utils/resource/Resources.h"

#include <set>

using namespace game::rules;
using rt::Value;

namespace {

struct TraditionalTables : testing::Test
{
    Value table(std::string_view name) const { return content.tableFor("traditional", name); }

    const server::Content content{(rt::File::setRoots(Play::content(), Play::content()), rt::File::application())};
};

std::vector<Input> lastSkills(const FightView& fight, int team)
{
    std::vector<Input> inputs;
    for (const Place place : fight.standing(team)) {
        inputs.push_back({place.pos, fight.skillList(place).size() - 1});
        if (!fight.check_input(team, inputs)) inputs.back().jiPos = fight.plainSkillPos(place);
    }
    return inputs;
}

} // namespace

TEST_F(TraditionalTables, KeepWhatIsComparedAndLackNoSign)
{
    EXPECT_EQ(table("language")["btn_sure"], "確定");
    EXPECT_TRUE(rt::deepEquals(table("basicPub")["chatroom"], content.table("basicPub")["chatroom"]));
    for (const Value& words : {table("keywords")["data"][2], content.table("keywords")["data"][2]})
        EXPECT_TRUE(words.has("外挂") && words.has("外掛"));

    std::set<char16_t> signs;
    std::string all(rt::textIn(*rt::File::application().inside("plain/res/traditional/help222.htm").read()));
    for (const auto& [name, about] : table("allcfginfo").entries())
        if (about.isRecord()) all += rt::json::write(table(name.text()));
    std::ranges::copy(rt::toUnits(all), std::inserter(signs, signs.end()));
    rt::Typeface typeface(Play::content() / "app/fonts/LXGWWenKai-Regular.ttf");
    const auto lacking = typeface.glyph(0x10FFFD, 24, false).coverage;
    for (const char16_t sign : signs)
        EXPECT_TRUE(sign < u'一' || typeface.glyph(sign, 24, false).coverage != lacking)
            << rt::fromUnits(std::u16string(1, sign));
}

TEST_F(TraditionalTables, RespellWhatComesFromElsewhereAndNothingOfTheirOwn)
{
    EXPECT_FALSE(content.table("basicPub").has("spelling"));
    const Value spelling = table("basicPub")["spelling"];
    rt::setSpelling(spelling["from"].text(), spelling["to"].text(), spelling["ofBothScripts"].text());
    EXPECT_EQ(rt::respelled("装备 +5，购买之后献给皇后"), "裝備 +5，購買之後獻給皇后");
    EXPECT_EQ(rt::respelled("往后几天，城里见里正。千里之外，萬里鄉里"), "往後幾天，城裡見里正。千里之外，萬里鄉里");
    EXPECT_EQ(rt::respelled("楊占山占下了新野"), "楊占山佔下了新野") << "his name stays as he typed it";
    EXPECT_EQ(rt::respelled("周一鳴占下了新野"), "周一鳴佔下了新野") << "it is no Monday";
    for (const char* name : {"張三丰", "阿里山", "天后宮", "海角七里"})
        EXPECT_EQ(rt::respelled(name), name) << "so do those of both scripts";
    EXPECT_EQ(rt::respelled("五谷神"), "五穀神") << "an answer in the quiz";

    for (const char* name : {"language", "genCon", "cityCon", "propCon", "talkText"}) {
        const Value texts = rt::deepCopy(table(name));
        texts.erase("fight_yishang"); // kept, since it chooses a picture
        const auto written = rt::toCodePoints(rt::json::write(texts)), shown = rt::respelled(written);
        std::u32string changed;
        for (std::size_t i = 0; i < written.size(); ++i)
            if (written[i] != shown[i]) changed += written.substr(i - 1, 3) + U" ";
        EXPECT_EQ(rt::fromCodePoints(changed), "") << name;
    }
}

TEST_F(TraditionalTables, GiveTheSameFights)
{
    const Tables traditional([this](const rt::Key& name) { return table(name.text()).orElse(content.table(name)); });
    const auto course = [](const Tables& tables, int seed) {
        rt::seedRandom(std::uint64_t(seed));
        const Value one = test::drawnTeam(tables, 4, true), other = test::drawnTeam(tables, 4, true);
        std::string commands;
        test::fightOut(tables, one, other, {&lastSkills, &lastSkills},
                       [&](const Value&, const FightRules& turn) { commands += rt::json::write(turn.commands()); });
        return commands;
    };
    for (int seed = 0; seed < 60; ++seed)
        ASSERT_TRUE(course(traditional, seed) == course(content.tables(), seed)) << seed;
}

TEST(Traditional, APlayerReadsFightsAndGetsNewTextsInIt)
{
    const Play game;
    ASSERT_EQ(game.play(R"(until screen Login
control {"edition": 2}
enter
check
tap GBtnList_mail
tap TFTab::MailListWindow_tab1
until text 主公親啟
home
tap KivBottomBar::back1
tap KivMltUiItem::icon_g1001
tap 培養
tap 屬下
home
control {"fight": {"uid": "@", "turn": 0, "enemy": {"member": [{"id": "kou0_0"}]}}}
join
frames 60
check
tap FightUI_help
until screen HelpView
back
frames 10
tap FightUI_auto
until screen FightResult 9000
check)",
                        "--language zh-TW"),
              0)
        << game.output();

    rt::File::setRoots(Play::content() / "app", game.path / "player");
    game::ApplicationConfigure::LANGUAGE = "traditional";
    game::Configures::doLoginPrepareConfig();
    game::Resources::init();
    EXPECT_EQ(game::Configures::getConfigure("language", "Test")["progressBarTip30"], "新一季的軍令已經送到。");
    const Value help = game::Resources::readData("Test", "res/help222.htm", game::DataType::string);
    EXPECT_NE(help.text().find("兩軍按回合交鋒"), std::string::npos);
    const auto buttons = game::Resources::getRealPath("textures/textureAtlas/mainButtons.atf");
    EXPECT_TRUE(buttons.starts_with("res/traditional/")) << buttons << ": words in pictures are simplified";
}
