// What every screen sounds like: the music of the login, the clicks of buttons, and what the server's answers sound
// like.
#include "content/make/Sounds.h"
#include "content/sound/Score.h"

namespace content {

namespace {

using namespace sound;

// --- Music: four lines of four bars. The zither begins, the flute answers, leads, and both come home.

constexpr Part evening[]{
    {.instrument = &zither,
     .notes = "6, - 1 2 | 3 - - -       | 5 (35)(32) 1     | 2 - - - |"
              "3 - 5 6  | 5 (65) 3 -    | 2 (32)(12) 6,    | 1 - - - |"
              "0 0 0 0  | 0 0 (0 3)(56) | 0 0 0 0          | 0 (56)(1'6) 3 |"
              "3 (53) 2 1 | 2 - (32) 1   | 6, (5,6,)(12) 3  | 6, - - -",
     .volume = 0.8,
     .side = -0.25,
     .ringing = 1.6,
     .octave = 1},
    {.instrument = &flute,
     .notes = "0 0 0 0  | 0 0 0 0       | 0 0 0 0          | 0 (06)(53) 2 |"
              "0 0 0 0  | 0 0 0 0       | 0 0 0 0          | 0 (03)(56) - |"
              "6 - 1' 6 | 5 (65) 3 -    | 5 6 (1'6)(53)    | 6 - - - |"
              "3 (53) 2 1 | 2 - (32) 1  | 6, (5,6,)(12) 3  | 6, - - -",
     .volume = 0.4,
     .side = 0.3,
     .octave = 1},
    {.instrument = &zither,
     .notes = "6,, - 3, -              | 6, - 3, -              | 1, - 5, -               | 2, - 6, - |"
              "(6,,3,)(6,1)(36,)(3,6,) | (1,5,)(12)(31)(5,1)    | (2,6,)(23)(52)(6,2)     | (1,5,)(12)(31)(5,1) |"
              "(6,,3,)(6,1)(36,)(3,6,) | (1,5,)(12)(31)(5,1)    | (5,,2,)(5,6,)(25,)(2,5,) | (6,,3,)(6,1)(36,)(3,6,) |"
              "(1,5,)(12)(31)(5,1)     | (2,6,)(23)(52)(6,2)    | (5,,2,)(5,6,)(25,)(2,5,) | 6,, 3, 6, -",
     .volume = 0.24,
     .side = -0.05,
     .ringing = 1.4},
    {.instrument = &bell,
     .notes = "6 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 3 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 |"
              "6 - - - | 0 0 0 0 | 0 0 0 0 | 3 - - - | 5 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 6, -",
     .volume = 0.12,
     .side = 0.5,
     .ringing = 4,
     .octave = 1},
    {.instrument = &drum,
     .notes = "6 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 (66) | 6 - - - | 0 0 0 0 | 6 - - - | 0 0 0 (66) |"
              "6 - - 0 | 6 - - 0 | 6 - - 0 | 6 - 0 (66)  | 6 - - 0 | 6 - - 0 | 6 - - - | 0 0 0 0",
     .volume = 0.34,
     .ringing = 1,
     .octave = -2},
    {.instrument = &wood,
     .notes = "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 |"
              "0 0 3 0 | 0 0 3 (03) | 0 0 3 0 | 0 0 0 0 | 0 0 3 0 | 0 0 3 (03) | 0 0 3 0 | 0 0 0 0",
     .volume = 0.05,
     .side = -0.6,
     .octave = 2},
};
constexpr Score login{.name = "sec_login", .tonic = 196, .beat = 1, .beats = 64, .parts = evening, .room = 0.6};

// At home in one's own city: the zither begins, the fiddle tells, and the flute joins the zither for the return.
// clang-format off
constexpr Part market[]{
    {&zither, "5 - 6 1' | 2' (1'6) 5 - | 3 5 (65) 3 | 2 - - - | 5 - 6 1' | 2' (3'2') 1' - | 6 (1'6) 5 3 | 5 - - - |"
              "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 (56) 1' 6 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 (35) 6 1' |"
              "5 - 6 1' | 2' (1'6) 5 - | 3 5 (65) 3 | 2 - - (35) | 6 - 1' 2' | 3' (2'1') 6 - | 5 (65) 3 2 | 5~ - - -", 0.6, -0.2, 1, 1},
    {&flute, "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 (35) 6 5 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 (61') 2' 1' |"
             "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 |"
             "5 - 6 1' | 2' (1'6) 5 - | 3 5 (65) 3 | 2 - - (35) | 6 - 1' 2' | 3' (2'1') 6 - | 5 (65) 3 2 | 5 - - -", 0.3, 0.3, 0, 1},
    {.instrument = &fiddle,
     .notes = "2' - 3'/ 2' | 1' (2'1') 6 - | 5 6 1'/ (65) | 3 - - - | 2 (35) 6 5 | 1' - (65) 3 | 2 (32) 1 3 | 2 - - -",
     .volume = 0.4, .side = 0.15, .octave = 1, .from = 32},
    {&zither, "5,, 2, 1 2, | 5,, 2, 5, 2, | 6,, 3, 6, 3, | 2, 6, 2 6, | 5,, 2, 1 5, | 5,, 2, 1 5, | 6,, 3, 1 3, | 5,, 2, 5, - |"
              "2, 6, 6, 3 | 1, 5, 6, 3, | 1, 5, 1 5, | 6,, 3, 6, 3 | 2, 6, 2 6, | 6,, 3, 6, 3, | 5,, 2, 1 5, | 2, 6, 2 6, |"
              "(5,,2,)(5,2) 1 2 | (5,,2,)(5,2) 5, 2 | (6,,3,)(6,1) 6, 3 | (2,6,)(23) 2 6, | (6,,3,)(6,1) 1 5, | (6,,3,)(6,1) 6, 3 | (1,5,)(12) 6, 2, | 5,, 2, 5, -", 0.36, 0.05, 1.2, 1},
    {&wood, "0 3 0 3 | 0 3 0 (33) | 0 3 0 3 | 0 0 0 0", 0.05, -0.5, 0, 1, 6},
};
// clang-format on
constexpr Score city{
    .name = "sec_CityMainDetailWindow", .tonic = 130.8, .beat = 0.68, .beats = 96, .parts = market, .room = 0.45};

// --- Effects: a few notes, small enough to come with the application

constexpr Strokes effects[]{
    {"tongyong", {{{&wood, 450, 0.09, 0, 1}}}},                                           // every button
    {"sound_click_02", {{{&wood, 1480, 0.07, 0, 1}, {}}}, sound::Kind::faint},            // a notch of a slider
    {"sou_seat", {{{&wood, 392, 0.2, 0, 1}, {&drum, 147, 0.2, 0, 0.5}}}},                 // a general takes his seat
    {"generalswitch", {{{&grains, 3200, 0.12, 0, 0.6}, {&zither, 784, 0.3, 0.04, 0.6}}}}, // his card is lifted
    {"annihilate",
     {{{&bell, 392, 1.6, 0, 0.6}, {&flute, 587, 0.4, 0.1, 0.5}, {&flute, 440, 0.8, 0.45, 0.5}}}},   // he leaves
    {"sou_luosheng", {{{&gong, 131, 2.8, 0, 1}, {&drum, 74, 1.2, 0, 0.7}}}, sound::Kind::ceremony}, // the gates open

    // clang-format off
    {"drink", {{{&trickle, 520, 0.75, 0, 1}, {&bell, 2350, 0.25, 0.74, 0.25}, {&bubble, 210, 0.16, 0.95, 0.8}}}},
    {"Eatmedicine", {{{&wood, 2100, 0.05, 0, 0.5}, {&bubble, 170, 0.2, 0.16, 1}, {&zither, 784, 0.5, 0.36, 0.3}, {&zither, 1176, 0.6, 0.44, 0.3}}}},
    {"sou_forbidden", {{{&wood, 210, 0.14, 0, 1}, {&wood, 165, 0.22, 0.13, 1}, {&drum, 82, 0.25, 0.13, 0.5}}}},
    {"food", {{{&grains, 4200, 0.65, 0, 1}, {&drum, 96, 0.18, 0.5, 0.3}}}},
    {"sou_Copper", {{{&coin, 2240, 0.22, 0, 1}, {&coin, 2510, 0.18, 0.055, 0.6}, {&coin, 2080, 0.2, 0.13, 0.8}, {&coin, 2670, 0.16, 0.165, 0.5}, {&coin, 2330, 0.4, 0.25, 0.7}}}},
    {"sou_lingjiang", {{{&zither, 588, 0.5, 0, 1}, {&zither, 784, 0.5, 0.07, 1}, {&zither, 882, 0.5, 0.14, 1}, {&zither, 1176, 0.8, 0.21, 1}, {&bell, 2352, 1, 0.28, 0.45}}}, sound::Kind::ceremony},

    // What is put on: a blade, a bow, armour, a horse, a jewel
    {"sou_equ0", {{{&grains, 9000, 0.22, 0, 1}, {&bell, 1760, 0.7, 0.17, 0.7}}}},
    {"sou_equ1", {{{&wood, 520, 0.1, 0, 0.6}, {&zither, 147, 0.55, 0.05, 1}}}},
    {"sou_equ2", {{{&grains, 2200, 0.3, 0, 1}, {&bell, 1245, 0.12, 0.16, 0.3}, {&bell, 1480, 0.12, 0.23, 0.25}, {&drum, 110, 0.2, 0.27, 0.5}}}},
    {"sou_equ3", {{{&wood, 430, 0.08, 0, 0.8}, {&wood, 340, 0.09, 0.09, 1}, {&wood, 430, 0.08, 0.28, 0.7}, {&wood, 340, 0.1, 0.37, 0.9}, {&bell, 2090, 0.4, 0.4, 0.2}}}},
    {"sou_equ4", {{{&bell, 2093, 0.6, 0, 1}, {&bell, 3136, 0.8, 0.11, 0.7}}}},
    // clang-format on
};

std::vector<Sound> all()
{
    return soundsOf(effects, {{"sec_login", [] { return play(login); }, Kind::music},
                              {city.name, [] { return play(city); }, Kind::music}});
}

} // namespace

extern const Feature sounds;
const Feature sounds{.name = "sounds", .sounds = &all};

} // namespace content
