#include "content/art/Hands.h"

namespace content::art {

namespace {

constexpr Color crease = rgb(0x8A4A36, 0.6);

struct Finger
{
    const char* path; // from the knuckle to the tip
    double width;
};
struct Form
{
    const char* palm;
    std::initializer_list<const char*> lines;
    std::initializer_list<Finger> fingers;
};

constexpr const char *open = "-12,28! -14,8 -19,-12 -18,-32 -3,-37 12,-34 19,-24 17,-4 12,28!",
                     *closed = "-13,28! -16,4 -20,-12 -19,-32 -2,-38 14,-34 21,-22 18,0 13,28!";
const Form forms[] = {
    {open,
     {},
     {{"13,-16 18,-38 17,-54", 10},
      {"6,-22 8,-50 6,-67", 11.5},
      {"-3,-24 -4,-54 -5,-72", 12},
      {"-12,-20 -17,-46 -18,-64", 11.5}}},
    {closed,
     {},
     {{"16,-30 19,-20 15,-8", 10.5},
      {"6,-35 9,-22 6,-8", 12},
      {"-5,-36 -2,-22 -4,-8", 12.5},
      {"-15,-32 -12,-20 -13,-8", 12},
      {"-15,10 -13,-3 8,-5", 12.5}}},
    {open,
     {"-11,-16 0,-11 14,-16", "-3,14 -3,-2 -11,-10"},
     {{"13,-16 20,-43 23,-60", 9.5},
      {"7,-22 11,-55 12,-76", 11},
      {"-2,-24 -2,-60 3,-83", 11.5},
      {"-11,-20 -17,-54 -17,-77", 11},
      {"-8,8 -25,-9 -36,-31", 12.5}}},
    {closed,
     {},
     {{"3,-26 4,-60 3,-84", 11.5},
      {"-10,-24 -11,-58 -8,-81", 11.5},
      {"19,-29 21,-20 16,-10", 10.5},
      {"10,-37 13,-24 9,-11", 12},
      {"-13,10 -11,-8 9,-14", 12}}},
    {open,
     {"-3,14 -3,-2 -11,-10"},
     {{"13,-16 26,-38 39,-48", 8.8},
      {"8,-21 19,-50 31,-65", 10},
      {"-10,-20 -15,-54 -8,-78", 10.5},
      {"0,-22 -3,-45 -19,-52", 10.5},
      {"-8,8 -25,-14 -25,-47", 11.5}}},
};

} // namespace

void hand(Ink& ink, Gesture gesture, const Color& skin)
{
    const Form& form = forms[std::max(int(gesture) - 1, 0)]; // one that rests lies as on a hip
    ink.skin(form.palm, skin, [&] {
        for (const char* line : form.lines)
            ink.line(line, 1.8, crease);
    });
    for (const Finger& finger : form.fingers)
        ink.finger(finger.path, finger.width, skin);
}

void grip(Ink& ink, const Color& skin, bool withCare)
{
    ink.skin("6,-25 22,-24 33,-12! 36,14! 24,24 6,25", skin, [&] { ink.line("14,-16 17,-2 15,12", 1.8, crease); });
    ink.finger("12,19 -2,19 -12,17", 11, skin);
    ink.finger("13,8 -4,7 -16,5", 13, skin);
    ink.finger("13,-5 -4,-6 -17,-8", 13.5, skin);
    ink.finger(withCare ? "15,-15 3,-28 -3,-50" : "13,-17 -3,-19 -14,-21", 12.5, skin);
    ink.finger(withCare ? "24,-14 12,-22 -9,-22" : "24,-16 10,-31 -9,-31", 12, skin);
}

} // namespace content::art
