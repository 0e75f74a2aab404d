// Half bodies of generals, as windows show them: drawn from their models, and some of them alive.
#include "content/art/Brush.h"
#include "content/features/figures.h"
#include "content/make/Clips.h"
#include "content/model/Coats.h"
#include "content/model/Human.h"
#include "content/model/Portrait.h"

#include <numbers>

namespace content {

namespace {

using namespace model;
using art::Canvas, art::mix, art::rgb;
namespace palette = art::palette;

constexpr double detail = 3;

// --- The keeper of the furnace: an old man in a wide robe, with a gourd on his staff

Coat collared(Coat robe) // the light collar crosses, and a sash hangs from it
{
    robe.draw = [cloth = robe.draw](Canvas& canvas, const art::Box& box) {
        cloth(canvas, box);
        const double middle = box.width / 2;
        for (const double side : {1.0, -1.0}) {
            for (const auto& [wide, color] :
                 {std::pair{8.5, palette::ink}, std::pair{6.5, palette::paper}, std::pair{1.2, palette::gold}})
            {
                canvas.use(color);
                cairo_set_line_width(canvas, wide);
                cairo_move_to(canvas, middle + side * 13, -2);
                cairo_line_to(canvas, middle - side * 9, box.height * 0.9);
                cairo_stroke(canvas);
            }
        }
    };
    return robe;
}

Sculpture::Result sage()
{
    Person person("sage", detail);
    const auto robe = rgb(0x2F6F66), under = rgb(0xE8DCC0), skin = rgb(0xE9BE98), white = rgb(0xE6E1D6);
    person.wear({{{0, 102, 0}, 16, 20}, {{0, 78, 0}, 20, 25}, {{0, 52, 0}, 23, 30}},
                cloth("coat", {.color = robe, .folds = 9}), {"Bip001", "thigh_R", "thigh_L"});
    person.wear({{{0, 154, 0}, 9, 11},
                 {{-0.5, 147, 0}, 13, 22, 2.3},
                 {{0, 134, 0}, 15, 22, 2.3},
                 {{0, 118, 0}, 14, 19, 2.2},
                 {{0, 104, 0}, 14, 18}},
                collared(cloth("breast", {.color = robe, .folds = 6})), {"chest", "Bip001"});
    person.wear({{{0, 114, 0}, 15, 19.5}, {{0, 108, 0}, 16, 20}, {{0, 102, 0}, 15.5, 20}},
                plain("sash", rgb(0x8A3A2A), palette::gold, 1.2), {"Bip001"});
    person.addArms(0.95, cloth("sleeve", {.color = robe, .folds = 4}), cloth("cuff", {.color = under, .folds = 3}),
                   skin);
    const auto along = [](double way, double size) { return Ring{Person::alongArm(way), size * 1.15, size}; };
    person.wearPair({along(-2, 8), along(8, 11.5), along(26, 13), along(44, 17), along(55, 20)},
                    cloth("wide sleeve", {.color = robe, .folds = 6, .hem = palette::gold, .hemWidth = 3}),
                    {"arm_R", "fore_R"}, {.sides = 9});

    person.wear({{{1, 164, 0}, 7.5, 7.5}, {{0, 148, 0}, 8, 8.5}}, plain("neck", mix(skin, palette::ink, 0.12)),
                {"head"}, {.sides = 6});
    person.wear({{{0, 190, 0}, 10, 10},
                 {{0.5, 182, 0}, 14, 12.5},
                 {{1, 171, 0}, 14, 12.5, 2.2},
                 {{1.5, 162, 0}, 12.5, 10.5, 2.1},
                 {{2, 156, 0}, 8, 6.5}},
                face("face", {.skin = skin, .hair = white, .brows = 1.25, .moustache = 2.2, .hairline = 0.2}), {"head"},
                {.sides = 12, .closedTop = true, .closedBottom = true});
    person.wear({{{-2, 207, 0}, 4, 4}, {{-2, 201, 0}, 7.5, 7.5}, {{-2, 193, 0}, 5.5, 5.5}}, hair("bun", white),
                {"head"}, {.sides = 9, .closedTop = true});
    person.wear({{{-2, 200, 0}, 8, 8}, {{-2, 194, 0}, 8.6, 8.6}}, plain("crown", palette::gold, palette::darkGold, 1),
                {"head"}, {.sides = 9});
    person.wear({{{11, 162, 0}, 4.5, 9},
                 {{14, 153, 0}, 6, 9.5},
                 {{17, 138, 0}, 5, 7.5},
                 {{18.5, 120, 0}, 3.4, 4.5},
                 {{18, 106, 0}, 1, 1.2}},
                hair("beard", white), {"beard"}, {.sides = 9, .closedTop = true, .closedBottom = true});
    return person.finish();
}

Sculpture::Result staff() // its head bends aside, and a gourd hangs there
{
    Sculpture staff("staff", 2.4 * detail, int(512 * detail));
    const Coat wood = plain("wood", rgb(0x7A5238)), rope = plain("rope", rgb(0xA8322B)),
               shell = plain("shell", rgb(0xC98A3C));
    const Point gourd{3, 0, -19};
    staff.add({{turned({0, 0, 0}, {{72, 2.2}, {-76, 2.4}}, {.sides = 8}), wood}});
    staff.add({{loft({{{0, 70, 0}, 2.3, 2.3},
                      {{0, 82, -1}, 2.7, 2.7},
                      {{1, 92, -7}, 3, 3},
                      {{2, 93, -15}, 2.6, 2.6},
                      {{3, 86, -20}, 1.6, 1.6}},
                     {.sides = 8, .closedTop = true, .closedBottom = true}),
                wood}});
    staff.add({{turned(gourd, {{87, 0.7}, {70, 0.7}}, {.sides = 5}), rope}});
    staff.add(
        {{turned(gourd, {{72, 1}, {70, 2}, {67, 4.6}, {62, 5.6}, {57.5, 3.4}, {54, 6.4}, {47, 8.6}, {40, 6}, {38, 1}},
                 {.sides = 12, .closedTop = true, .closedBottom = true}),
          shell}});
    staff.add({{turned(gourd, {{59, 3.6}, {56, 4}}, {.sides = 10}), rope}});
    return staff.finish();
}

// --- Pictures

// Looking to the right, into the window; at its other side he is mirrored. Low: how far down the hand holds the shaft.
void stand(Canvas& canvas, const Sculpture::Result& body, const Sculpture::Result& held, float low, double aside = -6)
{
    const auto joints = humanAtRest();
    const auto hand = joints[std::size_t(humanRig()["Bone_weapon_R"])] * rt::scene::JointPose{.place = {0, -low, 0}};
    portray(canvas, {{&body, &humanRig(), joints}, {&held, nullptr, {}, hand}},
            {.at = {0, 140, aside}, .height = 146, .left = -30});
}

void luHeng(Canvas& canvas) { stand(canvas, general(detail), glaive(detail), 46); }
void songYan(Canvas& canvas) { stand(canvas, giant(detail), glaive(detail), 46); }
void geWei(Canvas& canvas) { stand(canvas, sage(), staff(), -20, -15); }

std::vector<Picture> pictures()
{
    return {
        {"lu_heng", 620, 820, &luHeng},
        {"textures/genHalfBody/ghb1013.atf", 660, 820, &songYan},
        {"textures/genHalfBody/ghb1263.atf", 740, 820, &geWei},
    };
}

// He breathes: the feet stay where they are.
Clip breathing(std::string name, std::string picture, int width, int height)
{
    constexpr int loop = 96;
    const auto poses = along(loop, 6, [&](double share) {
        const double in = 0.5 - 0.5 * std::cos(share * 2 * std::numbers::pi), tall = 1 + 0.011 * in;
        return Pose{.x = width / 2.0, .y = height - height * tall / 2, .scaleX = 1 + 0.004 * in, .scaleY = tall};
    });
    return {.name = std::move(name),
            .width = width,
            .height = height,
            .loop = loop,
            .layers = {{"", std::move(picture), poses}}};
}

std::vector<Clip> clips() { return {breathing("gh1000", "lu_heng", 620, 820)}; }

} // namespace

extern const Feature portraits;
const Feature portraits{.name = "portraits", .pictures = &pictures, .clips = &clips};

} // namespace content
