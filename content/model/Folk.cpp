#include "content/model/Folk.h"

#include "content/art/Figure.h"
#include "content/art/Ornaments.h"
#include "content/model/Coats.h"
#include "content/model/Heads.h"

#include <numbers>

namespace content::model {

namespace {

using art::Color, art::Dress, art::mix, art::rgb;
namespace palette = art::palette;

constexpr Color leather = rgb(0x4A3226);

// More is painted on it.
Coat adorned(Coat coat, const std::function<void(art::Ink&, const art::Box&)>& with)
{
    coat.draw = [plain = coat.draw, with](art::Canvas& canvas, const art::Box& box) {
        art::Ink::draw(canvas, 0.5, [&](art::Ink& ink) {
            plain(canvas, box);
            with(ink, box);
        });
    };
    return coat;
}

// A portrait's body is this wide at its height, and lies at these heights of a figure.
constexpr art::Spot widths[] = {{104, 60}, {142, 118}, {230, 110}, {335, 96}, {385, 104}, {500, 124}};
constexpr art::Spot heights[] = {{104, 153}, {142, 146}, {352, 107}, {500, 69}};
double along(std::span<const art::Spot> table, double at)
{
    std::size_t i = 1;
    while (i + 1 < table.size() && table[i].x < at)
        ++i;
    return std::lerp(table[i - 1].y, table[i].y, (at - table[i - 1].x) / (table[i].x - table[i - 1].x));
}

// What he wears in his portrait lies on the front of a garment that hangs on these rings.
Coat portrayed(Coat garment, const std::vector<Ring>& rings, const art::Sitter& sitter)
{
    return adorned(std::move(garment), [rings, sitter](art::Ink& ink, const art::Box& box) {
        const auto placed = [&](art::Spot s) {
            const double height = along(heights, s.y),
                         turn = std::asin(std::clamp(s.x / along(widths, s.y), -1.0, 1.0));
            std::size_t below = 1;
            while (below + 1 < rings.size() && rings[below].at.y > height)
                ++below;
            const double above = rings[below - 1].at.y, share = (above - height) / (above - rings[below].at.y);
            return art::Spot{box.width * (0.5 + turn / (2 * std::numbers::pi)),
                             box.height * (double(below) - 1 + share) / double(rings.size() - 1)};
        };
        ink.warped(placed, [&] { art::attire(ink, sitter); });
    });
}

class Dresser
{
public:
    Dresser(std::string name, const art::Sitter& sitter)
        : person(std::move(name)),
          sitter(sitter),
          looks(sitter.looks),
          thick(std::array{0.92, 1.0, 1.15, 1.25}[std::size_t(looks.build)] * (sitter.isWoman ? 0.85 : 1)),
          trim(sitter.quality >= 2 ? palette::gold : looks.accent),
          skin(mix(sitter.skin(), rgb(0xDDA674), 0.45)) // the light of scenes bleaches it
    {}

    Sculpture::Result finish()
    {
        const bool isRobed = looks.dress >= Dress::robe && looks.dress <= Dress::gown;
        person.addBoots(thick, plain("boot", leather, palette::darkGold), leather);
        isRobed ? robe() : armour();
        addHead(person, sitter, skin);
        return person.finish();
    }

private:
    Ring girth(double height, double deep, double across, double square = 2) const
    {
        return {{0, height, 0}, deep * thick, across * std::max(thick, height > 140 ? 0.92 : 0), square};
    }
    void wearPortrayed(const std::vector<Ring>& rings, const Coat& coat, const Person::Bones& bones)
    {
        person.wear(rings, portrayed(coat, rings, sitter), bones);
    }
    void trunk(const Coat& coat)
    {
        const double waist = sitter.isWoman ? 0.88 : 1;
        wearPortrayed({girth(153, 8, 9), girth(146, 12, 21, 2.3), girth(134, sitter.isWoman ? 17 : 15, 22, 2.3),
                       girth(119, 13.5 * waist, 19 * waist), girth(105, 13 * waist, 17 * waist)},
                      coat, {"chest", "Bip001"});
        wearPortrayed(
            {girth(113, 14.5 * waist, 19 * waist), girth(107, 15.5 * waist, 19.5 * waist), girth(101, 15.5, 19.5)},
            plain("sash", looks.accent, trim, 1.4), {"Bip001"});
    }
    Coat silk(const char* name, const Color& color, int folds, const Color& hem, double hemWidth) const
    {
        const Coat plain = cloth(name, {.color = color, .folds = folds, .hem = hem, .hemWidth = hemWidth});
        if (sitter.quality < 2) return plain;
        const Color thread = sitter.quality >= 3 ? art::brass.faded(0.75) : art::lighter(color, 0.3);
        return adorned(plain, [=](art::Ink& ink, const art::Box& box) {
            art::brocade(ink, {box.x, box.y, box.width, box.height - 8}, 9, thread);
        });
    }
    void skirt(const Coat& coat, double hem, double flare)
    {
        person.wear({girth(103, 15, 19), girth(78, 19, 24), girth((78 + hem) / 2, 20 + flare / 2, 26 + flare / 2),
                     girth(hem, 22 + flare, 28 + flare)},
                    coat, {"Bip001", "thigh_R", "thigh_L", "shin_R", "shin_L"});
    }

    void robe()
    {
        const bool isGown = looks.dress == Dress::gown, isOpen = looks.dress == Dress::mantle;
        const Color sash = isOpen ? art::darker(looks.cloth, 0.3) : art::darker(looks.accent, 0.15);
        const Coat lower = silk("coat", isGown ? art::lighter(looks.accent, 0.25) : looks.cloth, 9, trim, 4);
        skirt(adorned(lower,
                      [=, accent = looks.accent, dress = looks.dress](art::Ink& ink, const art::Box& box) {
                          ink.at({box.width / 2, 0}, [&] {
                              if (isOpen) {
                                  ink.flat("=-10,-4 10,-4 15,90 -15,90", accent);
                                  ink.both([&] { ink.cord("10,-4 13,40 15,90", 5, art::darker(accent, 0.25)); });
                              }
                              if (dress == Dress::court) return;
                              const bool isHigh = dress == Dress::gown; // its sash
                              for (const char* end : {isHigh ? "-4,-2 -5,10 -2,24" : "-1.5,-2 -4,12 -2,38",
                                                      isHigh ? "4,-2 6,12 7,22" : "1.5,-2 4.5,10 5.5,35"})
                                  ink.cord(end, 4.5, sash);
                          });
                      }),
              20, 1);
        trunk(cloth("breast", {.color = looks.cloth, .folds = 6}));
        person.addArms(thick * 0.9, cloth("sleeve", {.color = looks.cloth, .folds = 4}), plain("cuff", palette::paper),
                       skin);
        const auto along = [&](double way, double size) {
            return Ring{Person::alongArm(way), size * 1.15 * thick, size * thick};
        };
        const auto wide = loft({along(-6, 6), along(6, 11), along(26, 13), along(43, 15), along(53, 16.5)},
                               {.sides = 8, .closedTop = true});
        const Coat sleeve =
            silk("wide sleeve", looks.cloth, 6, isGown ? art::lighter(looks.accent, 0.45) : looks.accent, 5);
        const Coat lining = plain("lining", mix(looks.accent, palette::ink, 0.4));
        person.wear(lined(wide, sleeve, lining), {"arm_R", "fore_R"});
        person.wear(lined(mirrored(wide), sleeve, lining), {"arm_L", "fore_L"});
    }

    // --- Those who work and fight
    void armour()
    {
        const bool isArmoured = looks.dress >= Dress::leather, isBare = looks.dress == Dress::bare;
        const Color metal = looks.dress == Dress::leather ? mix(art::hide, looks.cloth, 0.35)
                                                          : art::armourOf(sitter.quality, looks.cloth);
        const auto mail = [&](const char* name) {
            return plates(name, {.color = metal, .lace = looks.accent, .width = 7, .height = 9, .edge = trim});
        };
        skirt(silk("coat", isArmoured ? mix(looks.cloth, palette::ink, 0.15) : looks.cloth, 9, trim, 4), 40, 0);
        trunk(isArmoured ? mail("breast") : isBare ? plain("breast", skin) : cloth("breast", {.color = looks.cloth}));
        person.addArms(thick, isBare ? plain("arm", skin) : cloth("sleeve", {.color = looks.cloth, .folds = 4}),
                       plain("bracer", leather, trim), skin);
        if (isArmoured) {
            const std::vector<Ring> rings{girth(103, 16, 20), girth(88, 21, 26), girth(70, 24, 29)};
            person.wear(rings,
                        adorned(portrayed(mail("skirt"), rings, sitter),
                                [color = trim](art::Ink& ink, const art::Box& box) {
                                    ink.cord(art::Line{{-5, box.height - 0.8}, {box.width + 5, box.height - 0.8}}, 2.6,
                                             color);
                                }),
                        {"Bip001", "thigh_R", "thigh_L"});
            scarf();
        }
        if (isArmoured || (isBare && sitter.quality >= 2)) shoulders(mail("shoulder"));
        if (looks.dress == Dress::fur) pelt();
        if (sitter.quality >= 2) person.addCape(mix(looks.accent, palette::ink, 0.15), std::max(thick, 1.0));
    }
    void scarf()
    {
        person.wear({girth(159, 9, 9.5), girth(154.5, 13, 14.5), girth(147.5, 13.5, 18)},
                    cloth("scarf", {.color = looks.accent, .folds = 7}), {"chest"});
    }
    void shoulders(const Coat& plates)
    {
        const Coat coat = sitter.quality < 3
                              ? plates
                              : adorned(
                                    plates,
                                    [](art::Ink& ink, const art::Box& box) {
                                        art::beastFace(ink, {box.width * 0.36, box.height * 0.62, 0, 0.27}, art::brass);
                                    });
        person.wearPair({{{0, 151, -20}, 5, 5},
                         {Person::alongArm(1), 13 * thick, 11 * thick},
                         {Person::alongArm(17), 15 * thick, 13 * thick}},
                        coat, {"arm_R"}, {.sides = 8, .closedTop = true});
    }
    void pelt()
    {
        const bool isTiger = looks.build == art::Build::stout && sitter.quality < 2;
        const Coat fur = isTiger ? adorned(plain("pelt", rgb(0xE39A3B), art::ivory, 2),
                                           [](art::Ink& ink, const art::Box& box) { art::stripes(ink, box, 11); })
                                 : hair("pelt", sitter.quality >= 3 ? art::ivory : rgb(0xB79C78));
        person.wear({girth(158, 9, 10), girth(154, 15, 22), girth(146, 20, 33), girth(136, 19, 35)}, fur,
                    {"chest", "arm_R", "arm_L"});
    }

    Person person;
    const art::Sitter& sitter;
    const art::Looks& looks;
    const double thick;
    const Color trim, skin;
};

} // namespace

Sculpture::Result figureOf(std::string name, const art::Sitter& sitter)
{
    return Dresser(std::move(name), sitter).finish();
}

} // namespace content::model
