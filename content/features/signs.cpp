// The bitmap fonts: the signs that texts use for goods and values, and the numerals that jump out of a fight.
#include "content/art/Brush.h"
#include "content/art/Gold.h"
#include "content/art/Lettering.h"
#include "content/art/Ornaments.h"
#include "content/art/Symbols.h"
#include "content/art/Things.h"
#include "content/make/Feature.h"

namespace content {

namespace {

using namespace art;

// In the size of a letter, only one whole shape can be made out.
void coin(Canvas& canvas, const Box& box)
{
    Ink::fit(canvas, box.inset(2), 1.4, [](Ink& ink) {
        ink.metal(oval(0, 0, 30), rgb(0xE8A050));
        ink.shape("=-9,-9 9,-9 9,9 -9,9", darker(hide, 0.6));
    });
}

void sack(Canvas& canvas, const Box& box)
{
    Ink::fit(canvas, box, 1, [](Ink& ink) { things::sack(ink, 1); });
}

// In texts each stands for a thing, whatever its shape was: money, gold, food and so on.
struct Meaning
{
    const char* character;
    void (*draw)(Canvas&, const Box&);
};
constexpr Meaning meanings[]{
    {"▽", &coin},   {"¤", &ingot},        {"⊿", &sack},         {"◥", &soulLamp},  {"△", &jade},
    {"⊙", &token},  {"≱", &commandArrow}, {"≰", &writingBrush}, {"≯", &nextArrow}, {"◢", &flag},
    {"◣", &swords}, {"◤", &heart},        {"◧", &ticket},       {"◨", &die},       {"◩", &blossom},
};

struct Letter // what texts write, and what is seen
{
    const char *character, *drawn;
};
struct Numerals
{
    const char *path, *picture;
    int size;
    std::uint32_t top, bottom, outline;
    std::vector<Letter> letters = {};
};
const Numerals numerals[]{
    {"fonts/X9.obj", "fonts/numbers.png", 48, 0xFFF3D0, 0xE0AC48, 0x4A2A12},
    {"fonts/X10.obj", "fonts/numbers.png", 48, 0xFFD9C0, 0xD2402F, 0x4A1210},
    {"fonts/roundNum.obj", "fonts/roundNum.png", 40, 0xFFFFFF, 0xF0D896, 0x3B2A22},
    {"fonts/VIPnumber.obj", "fonts/VIPnumber.png", 44, 0xFFF6D8, 0xC9A24B, 0x5A1A16, {{"a", "VIP"}}},
    {"fonts/hitRate.obj", "fonts/hitRate.png", 40, 0xF4FFF0, 0x6FAE7F, 0x1E3A28},
    {"fonts/successRate.obj", "fonts/successRate.png", 40, 0xFFF3D0, 0x8FBF6A, 0x24381C},
    {"fonts/EXP.obj", "fonts/EXP.png", 40, 0xEFFAFF, 0x5E9CC8, 0x17324A, {{"E", "E"}, {"X", "X"}, {"P", "P"}}},
    {"fonts/font.obj", "fonts/font_0.png", 44, 0xFFFFFF, 0xD8C9A8, 0x2A1D18},
    {"fonts/zhanli.obj", "fonts/zhanli.png", 52, 0xFFF0B8, 0xD98A2B, 0x4A1A10},
    {"fonts/huihe.obj", "fonts/huihe.png", 52, 0xFFF3D0, 0xC9A24B, 0x2A1D18},
    {"fonts/enemyHP.obj", "fonts/enemyHP.png", 36, 0xFFE3DC, 0xC2452D, 0x3A0F0C},
    {"fonts/number_0.obj", "fonts/number_0.png", 56, 0xFFE9D0, 0xB5302A, 0x2E0C0A},
    {"fonts/number_1.obj", "fonts/number_1.png", 56, 0xF4FFE8, 0x3E9B5F, 0x0F2E1A},
    {"fonts/lz_zymc.obj", "fonts/lz_zymc.png", 44, 0xF3E7CF, 0xB89A62, 0x2A1D18},
    {"fonts/wenzi.obj", "fonts/wenzi_0.png", 48, 0xFFFFFF, 0xF0D896, 0x5A2A14},
    {"fonts/czsz.obj", "fonts/czsz_0.png", 44, 0xFFF3D0, 0xE0AC48, 0x6A1C18},
    {"fonts/ljsz.obj", "fonts/ljsz_0.png", 44, 0xFFF6D8, 0xD2402F, 0x4A1210},
};
constexpr std::string_view figures = "0123456789+-%/.,:";

Sign numeral(const std::string& character, const std::string& text, const Numerals& kind)
{
    const int width = int(std::ceil(widthOf(text, {.size = double(kind.size), .bold = true}))) + 6;
    const int height = int(kind.size * 1.2);
    return {character,
            width,
            height,
            [text, kind](Canvas& canvas) {
                outlined(canvas, text, canvas.box().middle(),
                         {double(kind.size), rgb(kind.top), rgb(kind.bottom), rgb(kind.outline), kind.size / 11.0});
            },
            -3,
            0,
            width - 6.0,
            true};
}

std::vector<Font> fonts()
{
    constexpr int side = 48;
    Font main{"fonts/pingfang.obj", "fonts/pingfang.png", "pingfang", side, int(side * 1.2), int(side * 0.9)};
    for (const auto& [character, draw] : meanings)
        main.signs.push_back({character, side, side,
                              [draw = draw](Canvas& canvas) { draw(canvas, canvas.box().inset(2)); }, 0, 4, 0, true});
    std::vector<Font> all{main};
    for (const auto& kind : numerals) {
        std::string name(kind.path);
        name = name.substr(6, name.size() - 10);
        Font font{kind.path, kind.picture, name, kind.size, int(kind.size * 1.2), int(kind.size * 0.95)};
        for (const char figure : figures)
            font.signs.push_back(numeral(std::string(1, figure), std::string(1, figure), kind));
        for (const auto& [character, drawn] : kind.letters)
            font.signs.push_back(numeral(character, drawn, kind));
        all.push_back(std::move(font));
    }
    return all;
}

} // namespace

extern const Feature signs;
const Feature signs{.name = "signs", .fonts = &fonts};

} // namespace content
