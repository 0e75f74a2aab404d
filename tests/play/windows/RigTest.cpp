// The eyes of play scripts and the wanderer, each against a fault that is put in on purpose.
#include "ani2d/AniResource.h"
#include "basic/play/PlayScript.h"
#include "basic/play/PlayVerbs.h"
#include "tests/play/windows/Hall.h"
#include "utils/ApplicationState.h"
#include "utils/sound/SoundManager.h"

#include <csignal>

using namespace game;

namespace {

struct Room final : ModWinBase
{
    explicit Room(const char* name = "Shop") : ModWinBase(name)
    {
        Sections::regist(*this);
        Hall::open(*this);
    }
    bool modRightSide() const override { return false; }
    bool tryDoEscapeEvtFun() override { return true; }
    using ModWinBase::giveBackAll, ModWinBase::setBottom;

    template <class Widget>
    auto put(Widget widget, double x, double y)
    {
        const auto kept = keep(std::move(widget));
        kept->moveTo(x, y);
        bottomSprite()->addChild(kept);
        return kept;
    }
    rt::Ref<QmTextfield> write(std::string_view text, double x = 100, double y = 100)
    {
        const auto field = put(QmTextfield::borrow(QmTFStyle::Proper_TF1), x, y);
        field->setText(text);
        return field;
    }
    rt::Ref<QmButton>
    offer(const char* key, std::string_view text, double x, double y, std::function<void()> click = [] {})
    {
        const auto button = put(QmButton::borrow(QmButtonStyle::BtnC_V2, key), x, y);
        button->setText(text);
        button->setMouseEvtFun(rt::handler(this, std::move(click)));
        return button;
    }
};

struct Rig : Hall
{
    Rig() : Hall(800, 600) { enterPlayVerbs(); }

    std::string play(const std::string& line) // what it prints, and why it fails
    {
        testing::internal::CaptureStdout();
        std::string failure;
        try {
            PlayScript(driver).playLine(line);
        } catch (const rt::Error& error) {
            failure = "fails: " + error.text();
        }
        return testing::internal::GetCapturedStdout() + failure;
    }
    const rt::Ref<Room> room = rt::make<Room>();
};

bool holds(const std::string& text, std::string_view part) { return text.find(part) != text.npos; }

} // namespace

TEST(Rig, CheckNamesTheCulprit)
{
    const auto rig = rt::make<Rig>();
    Room& room = *rig->room;
    const auto inList = [&](const rt::Ref<rt::Node2D>& node) {
        const auto list = room.put(rt::make<rt::Sprite>(), 0, 0);
        list->setClipRect(rt::Rect{0, 0, 800, 600});
        list->addChild(node);
    };
    const std::pair<std::function<void()>, const char*> cases[]{
        {[&] { room.write("<#ff0000>VIP 3</#> [精] Lv.5 AA1f10000001"); }, ""},
        {[&] { room.write("还差 undefined 个"); }, "holds \"undefined\""},
        {[&] { room.write("NaN%"); }, "holds \"NaN\""},
        {[&] { room.write("null"); }, "holds \"null\""},
        {[&] { room.write("[object Object]"); }, "holds \"[object\""},
        {[&] { room.write("需要[num]元宝"); }, "has nothing for [num]"},
        {[&] { room.write("shop_title：3"); }, "shows the key shop_title"},
        {[&] { room.write("ExitGame"); }, "shows the key ExitGame"},
        {[&] { room.write("null")->setVisible(false); }, ""},
        {[&] { room.write("太靠右了", 780); }, "the text \"太靠右了\" at 780 100 lies outside"},
        {[&] { room.offer("Room_low", "", 100, 590); }, "the button \"Room_low\" at 100 590 lies outside"},
        {[&] { inList(room.write("太靠右了", 780)); }, ""},
        {[&] { Languages::getLanguage("noSuchText"); }, "the text \"noSuchText\" is missing"},
        {[&] { Languages::getLanguage("已经写好的话"); }, ""},
        {[&] { room.put(QmImage::borrow("no_such_picture", "Room"), 0, 0); }, "\"no_such_picture\" is missing"},
        {[&] { AniResource::readyAniData("no_such_clip"); }, "no_such_clip"},
        {[&] { SoundManager::instance().PlaySound("no_such_sound"); }, "no_such_sound"},
    };
    for (const auto& [spoil, culprit] : cases) {
        spoil();
        const std::string said = rig->play("check");
        EXPECT_TRUE(*culprit ? holds(said, culprit) : said.empty()) << culprit << "\n" << said;
        room.giveBackAll("def");
    }
}

TEST(Rig, ProofreadingFindsWhatCannotBeRead)
{
    const auto rig = rt::make<Rig>();
    Room& room = *rig->room;
    const std::pair<std::function<void()>, const char*> cases[]{
        {[&] { room.write("下一行", 110, 104); }, "\"下一行\" at 110 104 lies over the text \"上一行\""},
        {[&] { room.write("下一行", 100, 100 + UiBaseConfig::fontSize1()); }, ""},
        {[&] { room.offer("Room_top", "上一行之上", 40, 90); }, ""},
        {[&] { room.offer("Room_long", "这句话比它的按钮长得太多太多了", 200, 300); }, "is wider than its button"},
    };
    for (const auto& [spoil, culprit] : cases) {
        room.write("上一行");
        spoil();
        const std::string said = rig->play("proofread");
        EXPECT_TRUE(*culprit ? holds(said, culprit) : said.empty()) << culprit << "\n" << said;
        room.giveBackAll("def");
    }
}

TEST(Rig, TellsWhatAPlayerCouldTapAndRead)
{
    const auto rig = rt::make<Rig>();
    std::string tapped;
    rig->room->write("在下面");
    rig->room->offer("Room_below", "下面的", 100, 200);
    const auto above = rt::make<Room>("GameSetting");
    above->setBottom();
    above->offer("Room_buy", "购买", 100, 100, [&] { tapped += "buy "; });
    above->offer("Room_off", "售罄了", 100, 200)->setClickEnabled(false);
    const auto first = above->offer("Room_row", "第一行", 100, 300);
    above->offer("Room_row", "第二行", 100, 400, [&] { tapped += "second "; });

    const auto lines = rt::split(rig->play("print touches"), "\n");
    ASSERT_EQ(lines.size(), 4u) << rig->play("print touches");
    EXPECT_TRUE(lines[0].ends_with(" # Room_row 第二行")) << lines[0];
    EXPECT_EQ(lines[2], "tap Room_buy # 购 买");
    const std::string texts = rig->play("print texts");
    EXPECT_TRUE(holds(texts, "售罄了") && !holds(texts, "下面")) << texts;

    for (const std::string& line : {lines[0].substr(0, lines[0].find(" #")), std::string("tap 购买")})
        EXPECT_EQ(rig->play(line), "");
    EXPECT_EQ(tapped, "second buy ");
    EXPECT_TRUE(holds(rig->play("tap Room_below"), "fails"));
}

TEST(Rig, TheWandererFindsWhatIsBrokenAndSaysHowHeGotThere)
{
    const auto rig = rt::make<Rig>();
    Room& room = *rig->room;
    const std::pair<std::function<void()>, const char*> cases[]{
        {[] {}, "seen Shop"},
        {[] { throw rt::Error("broken"); }, "an error was reported"},
        {[&] { room.write("NaN"); }, "holds \"NaN\""},
        {[&] { room.giveBackAll("def"); }, "a dead end"},
    };
    for (const auto& [click, outcome] : cases) {
        room.offer("Room_harmless", "无害", 100, 100);
        room.offer("Room_exit", Languages::getLanguage("ExitGame"), 100, 200, [] { ADD_FAILURE() << "he has left"; });
        room.offer("Room_trap", "陷阱", 100, 300, click);
        const std::string said = rig->play("wander 900 3");
        EXPECT_TRUE(holds(said, outcome)) << said;
        EXPECT_EQ(holds(said, "tap Room_trap"), holds(said, "fails")) << said;
        room.giveBackAll("def");
    }
}

TEST(Rig, TheWandererTellsHisLastStepsInACrash)
{
    const auto crash = [] {
        ::dup2(STDERR_FILENO, STDOUT_FILENO); // which is what the test hears
        const auto rig = rt::make<Rig>();
        rig->room->offer("Room_trap", "陷阱", 100, 300, [&] {
            std::filesystem::remove_all(rig->path);
            std::abort();
        });
        PlayScript(rig->driver).playLine("wander 900 3");
    };
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGABRT), "tap Room_trap");
}
