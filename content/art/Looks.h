// What a person looks like, in a few choices. Every picture of him is made from them, and so is his model.
#pragma once

#include "content/art/Palette.h"

namespace content::art {

enum class Build
{
    slight,
    regular,
    broad,
    stout
};
enum class Face
{
    oval,
    round,
    square,
    lean,
    pointed
};
enum class Nose
{
    straight,
    hooked,
    snub,
    fleshy,
    sharp
};
enum class Brows
{
    level,
    arched,
    thin,
    bushy,
    winged,
    sloping
};
enum class Mood
{
    calm,
    keen,
    fierce,
    merry,
    sly,
    bright,
    weary
}; // what eyes, brows and mouth say
enum class Beard
{
    none,
    stubble,
    moustache,
    goatee,
    strands,
    full,
    bristles,
    flowing
};
enum class Mark
{
    none,
    scar,
    eyePatch,
    warPaint,
    freckles,
    blossom,
    earring,
    halfMask
};

// What is worn on the head, or how the hair is done.
enum class Head
{
    topknot,
    headband,
    turban,
    strawHat,
    bald,
    mane,
    ponytail,
    hood,
    furHat, // of common people
    softCap,
    tallCap,
    wingedCap,
    ridgedCap,
    lotusCrown,
    smallCrown,
    beadCrown, // of scholars and rulers
    ironCap,
    plumeHelmet,
    wingHelmet,
    hornHelmet,
    beastHelmet,
    featherCrown, // of soldiers
    highBun,
    twinBuns,
    loops,
    sideBun,
    braid,
    veilHat,
    silverHorns,
    phoenixCrown // of women
};

enum class Dress
{
    tunic,
    bare,
    fur,
    robe,
    court,
    mantle,
    gown,
    leather,
    scales,
    plate,
    sashed
};

enum class Held
{
    glaive,
    spear,
    sword,
    halberd,
    axe,
    mace,
    sabres,
    bow,
    oar,
    banner, // by soldiers
    fan,
    roundFan,
    scroll,
    tablet,
    flute,
    whisk,
    staff,
    bamboo,
    ringStaff,
    dragonCane,
    hoe,
    abacus,
    lantern,
    brush // by scholars
};

struct Looks
{
    Build build = Build::regular;
    Face face = Face::oval;
    Nose nose = Nose::straight;
    Brows brows = Brows::level;
    Mood mood = Mood::calm;
    Beard beard = Beard::none;
    Head head = Head::topknot;
    Dress dress = Dress::tunic;
    Held held = Held::sword;
    Color cloth, accent;
    int tan = 1; // 0 pale to 3 dark
    Mark mark = Mark::none;
    Color hair = {0, 0, 0, 0}; // clear: as his age has it
};

// Somebody to be drawn. The higher his quality, the more gold, pattern and silk he wears.
struct Sitter
{
    Looks looks;
    bool isWoman = false;
    int age = 1; // 0 young, 1 in his prime, 2 old
    int quality = 0;

    Color skin() const
    {
        constexpr Color skins[] = {rgb(0xFBE3CC), rgb(0xF2CBA2), rgb(0xDDA674), rgb(0xB4764C)};
        return skins[looks.tan];
    }
    Color hair() const { return looks.hair.alpha > 0 ? looks.hair : age == 2 ? rgb(0xDEDAD2) : rgb(0x2B2530); }
};

// What cloth is dyed with.
namespace dye {
constexpr Color red = rgb(0xBE3A2E), wine = rgb(0x7C2635), rose = rgb(0xE8939B), orange = rgb(0xDD7A2E),
                yellow = rgb(0xE6B93E), ochre = rgb(0xB08445), brown = rgb(0x74503A), hemp = rgb(0xCDBB94),
                moss = rgb(0x76853F), green = rgb(0x3C7F55), jade = rgb(0x86C2A4), teal = rgb(0x27757A),
                sky = rgb(0x8DB9DA), blue = rgb(0x3468A8), navy = rgb(0x293A64), violet = rgb(0x6C4596),
                lilac = rgb(0xB9A0D4), grey = rgb(0x838A90), black = rgb(0x35313B), white = rgb(0xF1ECE0);
} // namespace dye

} // namespace content::art
