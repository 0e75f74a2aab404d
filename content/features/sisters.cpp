// The two sisters: their wishes, and their garden.
#include "content/art/Airs.h"
#include "content/art/Bystanders.h"
#include "content/art/Emblems.h"
#include "content/art/Landscape.h"
#include "content/art/Ornaments.h"
#include "content/art/Scenes.h"
#include "content/features/cast.h"
#include "content/make/EventLook.h"
#include "content/make/Quests.h"

namespace content {

namespace {

using namespace art;
using namespace quest;
using rt::Value;

// --- Wishes. Those of a sister add up to 100, so her own mission asks for all four.

constexpr auto elder = "g1210", younger = "g1211";

struct Wish
{
    const char *id, *sister, *name;
    int affection;
    Value term;
    Values reward;
};

Value done(const char* deed, int times) { return term("dataComp", times, ">=", rt::textOf("9 any ", deed)); }

std::vector<Wish> wishes()
{
    return {
        {"jmgyDQ1", elder, "坐拥四城", 10, cities(4), {money(3000)}},
        {"jmgyDQ2", elder, "得胜十场", 20, done("pveFightWin", 10), {item("prop1016", 3)}},
        {"jmgyDQ3", elder, "答对廿题", 30, done("ssxy_rightNum", 20), {item("prop1018")}},
        {"jmgyDQ4", elder, "斩贼五百", 40, done("hjws_totleKillNum", 500), {gold(100)}},
        {"jmgyXQ1", younger, "招募三将", 10, done("recruit", 3), {food(3000)}},
        {"jmgyXQ2", younger, "试炼五胜", 20, done("trialWin", 5), {item("prop1009", 3)}},
        {"jmgyXQ3", younger, "初次充值", 30, done("payTotal", 1), {item("prop1023")}},
        {"jmgyXQ4", younger, "累充300", 40, done("payTotal", 300), {item("prop1083", 5)}},
    };
}

const char* missionOf(std::string_view sister) { return sister == elder ? "jmgyDQ" : "jmgyXQ"; }

// None of them starts or stands anywhere: only the event's window shows them.
Quests missions()
{
    static const std::string nowhere = game::ConMissionBase::needNotStartCityKey({});
    Quests all;
    const auto add = [&](const char* id, const char* name, const char* sister, Values finish, Values reward) {
        all.push_back({.id = id,
                       .name = name,
                       .speaker = sister,
                       .kind = Quest::side,
                       .city = nowhere.c_str(),
                       .finish = std::move(finish),
                       .reward = std::move(reward),
                       .action = game::ConMissionBase::ACTION_TYPE_RUN_MODULE,
                       .actionData = "jiemeiguiyuan"});
    };
    for (const char* sister : {elder, younger}) {
        Values fulfilled;
        for (const Wish& wish : wishes()) {
            if (std::string_view(wish.sister) != sister) continue;
            add(wish.id, wish.name, sister, {wish.term}, wish.reward);
            fulfilled.push_back(after(wish.id));
        }
        add(missionOf(sister), "佳人相随", sister, fulfilled, {thing(game::GRwdCost::TYPE_GENERAL, sister, 1)});
    }
    return all;
}

// --- The garden

constexpr double width = EventLook::width, height = EventLook::height;

void garden(Canvas& canvas)
{
    constexpr Spot gate{830, 500};
    sky(canvas, {860, 400}, 600);
    veil(canvas, {0, 0, width, 300}, rgb(0xF0B8B8, 0.6), rgb(0xF0B8B8, 0));
    range(canvas, {.room = {-60, 60, width + 120, 260}, .mountains = 7, .haze = 0.65});
    range(canvas, {.room = {560, 370, 560, 270}, .mountains = 4, .haze = 0.45});
    veil(canvas, {0, 620, width, height - 620}, rgb(0xB8CC98, 0.6), rgb(0x86A468));

    cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_EVEN_ODD); // a white wall with a round gate
    cairo_rectangle(canvas, -10, 240, width + 20, 470);
    cairo_new_sub_path(canvas);
    cairo_arc(canvas, gate.x, gate.y, 208, 0, 2 * std::numbers::pi);
    fillOutlined(canvas, rgb(0xF4EEE2), 3);
    cairo_set_fill_rule(canvas, CAIRO_FILL_RULE_WINDING);
    veil(canvas, {0, 240, width, 46}, rgb(0x5A5060, 0.35), rgb(0x5A5060, 0));
    Ink::draw(canvas, 2, [&](Ink& ink) {
        for (int stone = 0; stone < 24; ++stone)
            ink.at({gate.x, gate.y, 15.0 * stone}, [&] { ink.tile("|=0,-222 29,-220 26,-199 0,-201", rgb(0x9AA4AC)); });
        for (double x = -10; x < width + 20; x += 26)
            ink.at({x, 0}, [&] { ink.tile("|0,206! 13,206! 13,240 0,252", rgb(0x4F6670)); });
        ink.cord("-10,204 1290,204", 13, rgb(0x3F5A63));
    });
    rock(canvas, {.foot = {1190, 810}, .width = 260, .height = 300, .steep = 0.9});
    rock(canvas, {.foot = {500, 790}, .width = 200, .height = 150, .steep = 0.6});
    Ink::draw(canvas, 2.2, [&](Ink& ink) {
        ink.at({725, 786, 0, 1.3}, [&] {
            lady(ink, {dye::lilac, dye::violet}, [&] { ink.at({10, -26, 16, 0.36}, [&] { emblems::silkFan(ink); }); });
        });
        ink.at({955, 790, 0, 1.2}, [&] {
            mirrored(ink, [&] {
                lady(ink, {rgb(0xF0A468), dye::jade, rgb(0x5A3526)}, [&] { ink.cord("-34,-40 36,34", 6, dye::green); });
            });
        });
    });
    peachBough(canvas, {{1300, 400}, {1190, 330}, {1100, 300}, {1010, 240}}, 26);
    peachBough(canvas, {{-20, 130}, {160, 190}, {360, 200}, {560, 280}}, 24);
    for (int i = 0; i < 50; ++i) {
        const Spot petal{canvas.dice.between(300, width), canvas.dice.between(260, height)};
        flick(canvas, petal, {petal.x + 11, petal.y + 6}, 7, dye::rose, 2);
    }
}

constexpr EventLook look{"jiemeiguiyuan", "姐妹闺愿", &garden};

Value settings()
{
    const Value tasks = rt::array();
    for (const Wish& wish : wishes())
        tasks.push(rt::record({{"taskId", wish.id}, {"gid", wish.sister}, {"val", wish.affection}}));
    return look.settingsWith({{"daqiaoGid", elder},
                              {"xiaoqiaoGid", younger},
                              {"missionDQ", missionOf(elder)},
                              {"missionXQ", missionOf(younger)},
                              {"taskList", tasks},
                              {"animationId", generalNamed(elder).iconId()}});
}

} // namespace

extern const Feature sisters;
const Feature sisters{.name = "sisters",
                      .tables = {{"basicPub", &settings},
                                 {"atvImgCoord", [] { return look.placesRow(); }},
                                 {"storyConfig1", [] { return missionRows(missions(), "sisters"); }},
                                 {"consumeCon", [] { return rewardRows(missions()); }}},
                      .pictures = [] { return look.pictures(); }};

} // namespace content
