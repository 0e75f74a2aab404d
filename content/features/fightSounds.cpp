// What a fight sounds like: two pieces that drums drive, and steel, bowstring, hoof and the elements.
#include "content/make/Feature.h"
#include "content/model/Motions.h"
#include "content/sound/Score.h"
#include "content/sound/Strokes.h"

namespace content {

namespace {

using namespace sound;
using rt::Value;

// clang-format off

// --- Music: eight lines of four bars. In the third quarter the drums step back, and a fiddle tells why one fights.

constexpr Part marching[]{
    {&warDrum, "6 (06) 6 0 | 6 (06) 6 (66) | 6 (06) 6 0 | 6 (66)(66)(66) | 6 (06) 6 0 | 6 (06) 6 (66) | 6 (06) 6 0 | (66)(66)(6666) 6 |"
               "6 (66) 6 (06) | 6 (66) 6 (06) | 6 (66) 6 (06) | 6 (66)(66)(66) | 6 (06) 6 0 | 6 (06) 6 (66) | 6 6 6 6 | (6666)(6666) 6 0 |"
               "6 0 0 0 | 6 0 0 (06) | 6 0 0 0 | 6 0 (06) 6 | 6 0 0 0 | 6 0 0 (06) | 6 0 6 0 | 6 (66)(66)(66) |"
               "6 (06) 6 (06) | 6 (06) 6 (66) | 6 (06) 6 (06) | 6 (66) 6 (66) | 6 (66) 6 (06) | 6 (66) 6 (66) | 6 6 6 6 | (6666)(6666) 6 0", 0.38, 0, 0.5, -2},
    {&wood, "0 3 0 3 | 0 3 0 (33) | 0 3 0 3 | 0 3 0 0 | 0 3 0 3 | 0 3 0 (33) | 0 3 0 3 | 0 0 0 0 |"
            "(03)(03)(03)(03) | (03)(03)(03)(33) | (03)(03)(03)(03) | 0 3 0 0 | 0 3 0 3 | 0 3 0 (33) | 0 3 0 3 | 0 0 0 0", 0.1, -0.55, 0, 1, 2},
    {&zither, "(6,6,)(06,) 3, 6, | (6,6,)(06,) 5, 3, | (2,2,)(02,) 6, 2, | (3,3,)(03,) 5, 3, | (6,6,)(06,) 3, 6, | (11)(01) 5, 1 | (2,2,)(02,) 3, 5, | 6, 3, 6, 0 |"
              "(11)(5,1)(11)(5,1) | (22)(6,2)(6,6,)(36,) | (33)(6,3)(6,6,)(36,) | (5,5,)(2,5,) 3, 5, | (6,6,)(06,) 3, 6, | (11)(01) 5, 1 | (2,2,)(02,) 3, 5, | 6, 3, 6, 0 |"
              "6, 0 3, 0 | 6, 0 1 0 | 6, 0 1 0 | 6, 0 3, 0 | 1 0 6, 0 | 5, 0 6, 0 | 1 0 5, 0 | 6, 3, 6, 3, |"
              "(6,6,)(06,) 3, 6, | (11)(01) 5, 1 | (5,5,)(05,) 1 5, | (6,6,)(06,) 3, 6, | (6,6,)(06,) 5, 6, | (11)(01) 6, 1 | (6,6,)(06,) 5, 6, | 6, 3, 6, 0", 0.42, -0.2, 0.35},
    {&flute, "0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 0 0 0 (35) | 6 - (65) 3 | 5 - (53) 1 | 2 (23) 5 (32) | 6, - - (35) |"
             "1' - (65) 6 | 2' - (1'6) 1' | 3' - (2'1') 6 | 5 - 3 5 | 6 - (65) 3 | 5 (61') 5 3 | 2 (23) 5 (35) | 6 - - 0", 0.36, 0.3, 0, 1},
    {.instrument = &fiddle,
     .notes = "3 - - 5 | 6/ - (56) 1' | 6 (53) 5/ - | 3 - - (23) | 5/ - (65) 3 | 2 - (35) 2 | 1 (23) 2 (16,) | 6, - - - |"
              "6 - (1'6) 5 | 3 - (56) 3 | 2 (32) 1 2 | 3 - - (56) | 1' - (2'1') 6 | 5 - (61') 5 | 3 (53) 2 (35) | 6 - - 0",
     .volume = 0.4, .side = 0.2, .octave = 1, .from = 64},
    {.instrument = &flute,
     .notes = "6 - (1'6) 5 | 3 - (56) 3 | 2 (32) 1 2 | 3 - - (56) | 1' - (2'1') 6 | 5 - (61') 5 | 3 (53) 2 (35) | 6 - - 0",
     .volume = 0.28, .side = 0.35, .octave = 1, .from = 96},
    {&bell, "6 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 6 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 |"
            "3 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 6 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 6 -", 0.13, 0.5, 2.5, -1, 2},
};
constexpr Part storming[]{
    {&warDrum, "(66)(06)(06) 6 | (66)(06)(06)(66) | (66)(06)(06) 6 | (6666)(66) 6 6 | (66)(06)(06) 6 | (66)(06)(06)(66) | (66)(06)(06) 6 | (6666)(6666) 6 0 |"
               "6 0 6 (66) | 6 0 6 (66) | (66)(66)(66)(66) | (6666)(6666)(66) 6 | (66)(06)(06) 6 | (66)(06)(06)(66) | (66)(66)(66)(66) | (6666)(6666) 6 0 |"
               "6 0 0 0 | 6 0 0 0 | 6 0 0 (66) | 6 0 0 0 | 6 0 0 0 | 6 0 0 (06) | 6 0 (06)(66) | (66)(66)(6666)(6666) |"
               "(66)(06)(06) 6 | (66)(06)(06)(66) | (66)(06)(06) 6 | (6666)(66) 6 6 | (66)(06)(06) 6 | (66)(06)(06)(66) | (66)(66)(66)(66) | (6666)(6666) 6 0", 0.4, 0, 0.4, -2},
    {&warDrum, "0 0 (03) 0 | 0 0 (03)(33) | 0 0 (03) 0 | 0 0 (33)(33) | 0 0 (03) 0 | 0 0 (03)(33) | 0 0 (03) 0 | 0 0 0 (3333) |"
               "(03)(33) 0 0 | (03)(33) 0 0 | 3 3 3 3 | 0 0 0 (3333) | 0 0 (03) 0 | 0 0 (03)(33) | 3 3 3 3 | 0 0 0 (3333)", 0.15, 0.45, 0.2, -1},
    {.instrument = &warDrum,
     .notes = "0 0 (03) 0 | 0 0 (03)(33) | 0 0 (03) 0 | 0 0 (33)(33) | 0 0 (03) 0 | 0 0 (03)(33) | 3 3 3 3 | 0 0 0 (3333)",
     .volume = 0.15, .side = 0.45, .ringing = 0.2, .octave = -1, .from = 96},
    {&zither, "(22)(23)(21) 6, | (22)(23) 5 3 | (22)(23)(21) 6, | (5,6,)(12) 6, 0 | (66)(65)(32) 3 | (55)(53)(21) 2 | (33)(32)(16,) 1 | (2222)(2222) 2 0 |"
              "6 - 5 (35) | 6 - 1' (65) | (3333)(5555)(6666)(1'1'1'1') | (2'2'2'2')(2'2'2'2') 6 0 | (66)(65)(32) 3 | (55)(53)(21) 2 | (33)(32)(16,) 1 | (2222)(2222) 2 0", 0.55, -0.25, 0.4, 1},
    {.instrument = &zither, // trembles while the fiddle leads, and takes over again
     .notes = "2'~ - - - | 0 0 0 0 | 0 0 0 0 | 6~ - - - | 5~ - - - | 0 0 0 0 | 0 0 0 0 | 2'~ - - - |"
              "(22)(35)(65) 3 | (22)(35) 6 5 | (66)(1'6)(53) 5 | (33)(53)(21) 2 | (55)(65)(32) 3 | (66)(1'6) 5 6 | (53)(21)(6,1) 3 | (2222)(2222) 2 0",
     .volume = 0.55, .side = -0.25, .ringing = 0.4, .octave = 1, .from = 64},
    {.instrument = &fiddle,
     .notes = "2 - - 3 | 5 - (65) 3 | 2 - 1 6, | 2 - - - | 5 - - 6 | 1' - (2'1') 6 | 5 (65) 3 1 | 2 - - -",
     .volume = 0.42, .side = 0.2, .octave = 1, .from = 64},
    {&zither, "2, - 2, 6,, | 2, - 2, 3, | 2, - 2, 6,, | 5,, - 6,, - | 2, - 6,, - | 5,, - 5,, 2, | 6,, - 1, - | 2, - 2, - |"
              "6,, - 1, - | 1, - 1, - | 3, - 6,, - | 6, - 6,, - | 2, - 6,, - | 5,, - 5,, 2, | 6,, - 1, - | 2, - 2, - |"
              "2, - 6,, - | 5,, - 2, - | 2, - 6,, - | 2, - 2, - | 1, - 5,, - | 6,, - 2, - | 5,, - 6,, - | 2, - 2, - |"
              "2, - 2, 6,, | 2, - 2, 3, | 6,, - 1, - | 6,, - 5,, - | 1, - 6,, - | 6,, - 5,, 2, | 1, - 6,, - | 2, - 2, -", 0.36, 0.1, 0.3},
    {&bell, "2 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 0 0 | 2 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 2 - |"
            "6, - - - | 0 0 0 0 | 0 0 0 0 | 0 0 6, - | 2 - - - | 0 0 0 0 | 0 0 0 0 | 0 0 2 -", 0.15, 0.5, 2, 0, 2},
};
constexpr Score scores[]{{"fight_march", 196, 0.52, 128, marching, 0.35}, {"fight_storm", 220, 0.43, 128, storming, 0.3}};

// --- Effects

constexpr Strokes varied[]{
    {"sou_hit",   {{{&steel, 2000, 0.3, 0, 1}, {&drum, 105, 0.2, 0, 0.5}}}, sound::Kind::blow},
    {"sou_heavy", {{{&drum, 62, 0.6, 0, 1}, {&bell, 930, 0.4, 0, 0.45}, {&bell, 1410, 0.25, 0.004, 0.35}, {&grains, 3000, 0.25, 0, 0.6}}}, sound::Kind::blow},
    {"sou_arrow", {{{&wood, 260, 0.1, 0, 1}, {&zither, 310, 0.2, 0.01, 0.35}, {&grains, 5000, 0.05, 0, 0.5}}}, sound::Kind::blow},
    {"sou_wit",   {{{&zither, 392, 0.35, 0, 0.8}, {&zither, 415, 0.35, 0.02, 0.6}, {&drum, 130, 0.2, 0, 0.8}, {&grains, 2500, 0.2, 0, 0.4}}}, sound::Kind::blow},
    {"sou_fire",  {{{&flames, 900, 0.9, 0, 1}, {&drum, 70, 0.5, 0, 0.2}}}, sound::Kind::blow},
    {"sou_water", {{{&grains, 2600, 1.1, 0, 1}, {&trickle, 300, 0.8, 0.2, 0.6}, {&bubble, 130, 0.3, 0.02, 0.8}, {&drum, 60, 0.6, 0, 0.5}}}, sound::Kind::blow},
    {"sou_thunder", {{{&grains, 12000, 0.12, 0, 1}, {&wood, 900, 0.06, 0, 0.7}, {&drum, 48, 1.2, 0.04, 1}, {&grains, 420, 1.2, 0.08, 0.9}, {&drum, 41, 0.9, 0.35, 0.6}}}, sound::Kind::blow},
    {"sou_earth", {{{&drum, 52, 0.8, 0, 1}, {&grains, 700, 0.7, 0.03, 0.8}, {&wood, 170, 0.12, 0.16, 0.5}, {&wood, 230, 0.1, 0.31, 0.4}, {&wood, 140, 0.14, 0.44, 0.4}}}, sound::Kind::blow},
    {"sou_miss",  {{{&swish, 2100, 0.22, 0, 1}}}, sound::Kind::faint},
    {"sou_die",   {{{&drum, 78, 0.4, 0.36, 1}, {&grains, 1800, 0.3, 0.36, 0.5}, {&bell, 1240, 0.2, 0.45, 0.2}, {&zither, 110, 0.8, 0, 0.6}}}, sound::Kind::blow},
};
constexpr Strokes single[]{
    {"sou_heal",   {{{&zither, 784, 0.5, 0, 1}, {&zither, 988, 0.5, 0.08, 1}, {&zither, 1176, 0.6, 0.16, 1}, {&bell, 2352, 0.8, 0.24, 0.3}}}, sound::Kind::blow},
    {"sou_rally",  {{{&drum, 92, 0.3, 0, 1}, {&drum, 92, 0.3, 0.14, 0.8}, {&drum, 82, 0.6, 0.28, 1}, {&bell, 392, 0.9, 0.28, 0.35}}}, sound::Kind::blow},
    {"sou_gather", {{{&grains, 1500, 0.9, 0, 0.7}, {&flute, 294, 0.25, 0, 0.5}, {&flute, 440, 0.2, 0.1, 0.6}, {&flute, 588, 0.35, 0.2, 0.7}, {&bell, 1176, 0.8, 0.33, 0.5}}}, sound::Kind::blow},
    {"swing_dao",   {{{&swish, 1800, 0.26, 0, 1}}}, sound::Kind::faint},
    {"swing_qiang", {{{&swish, 2400, 0.16, 0, 1}, {&wood, 380, 0.05, 0.08, 0.1}}}, sound::Kind::faint},
    {"swing_jian",  {{{&swish, 2600, 0.13, 0, 0.7}, {&swish, 2900, 0.15, 0.11, 1}, {&steel, 2600, 0.25, 0.16, 0.02}}}, sound::Kind::faint},
    {"swing_ji",    {{{&swish, 1300, 0.36, 0, 1}}}, sound::Kind::faint},
    {"swing_shan",  {{{&swish, 1500, 0.2, 0, 1}, {&grains, 2400, 0.16, 0.02, 0.2}}}, sound::Kind::faint},
    {"bowstring",   {{{&twang, 123, 0.1, 0, 1}, {&wood, 620, 0.04, 0, 0.5}, {&grains, 6500, 0.08, 0.01, 0.35}}}},
    {"hoofs",       {{{&wood, 330, 0.07, 0, 0.8}, {&wood, 290, 0.07, 0.07, 0.7}, {&wood, 380, 0.07, 0.2, 1}, {&wood, 310, 0.08, 0.28, 0.9}}}, sound::Kind::faint},
};

// What is heard of a motion, so many frames before its blow.
constexpr struct
{
    std::string_view action, weapon, sound;
    int lead;
} heard[] = {
    {"atk", "dao", "swing_dao", 5},   {"atk", "qiang", "swing_qiang", 3}, {"atk", "jian", "swing_jian", 6},
    {"atk", "ji", "swing_ji", 6},     {"atk", "shan", "swing_shan", 3},   {"ats", "any", "swing_shan", 2},
    {"leap", "any", "swing_dao", 5},  {"whirl", "any", "swing_ji", 8},    {"lunge", "any", "swing_qiang", 3},
    {"summon", "any", "swing_shan", 3}, {"rAtk", "any", "bowstring", 0},  {"rAts", "any", "bowstring", 0},
    {"volley", "any", "bowstring", 0},
};
// clang-format on

std::vector<Sound> all()
{
    static const auto variants = sound::variantsOf(varied);
    std::vector<Sound> sounds;
    for (const Score& score : scores)
        sounds.push_back({score.name, [&score] { return play(score); }, sound::Kind::music});
    for (const auto& variant : variants)
        sounds.push_back({variant.first, [&variant] { return play(variant.second); }, variant.second.kind});
    for (const Strokes& one : single)
        sounds.push_back({one.name, [&one] { return play(one); }, one.kind});
    return sounds;
}

Value actionRows()
{
    const Value rows = rt::record();
    const auto add = [&](const std::string& action, std::string_view weapon, std::string_view sound, int frame) {
        rows.ensure(action).set(rt::textOf(weapon, "_any_any_any"), rt::record({{"sound", sound}, {"delay", frame}}));
    };
    for (const auto& [action, weapon, sound, lead] : heard)
        for (const std::string_view seat : {std::string_view(), model::mounted})
            add(rt::textOf(action, seat), weapon, sound,
                std::ranges::find(model::timings(), action, &model::Timing::name)->blow - lead);
    add(rt::textOf("run", model::mounted), "any", "hoofs", 1);
    return rows;
}

} // namespace

extern const Feature fightSounds;
const Feature fightSounds{.name = "fightSounds", .tables = {{"fightSoundEffect", &actionRows}}, .sounds = &all};

} // namespace content
