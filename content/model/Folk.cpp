#include "content/model/Folk.h"

#include "content/model/Coats.h"
#include "content/model/Heads.h"

namespace content::model {

namespace {

using art::Color, art::Dress, art::mix, art::rgb;
namespace palette = art::palette;

constexpr Color leather = rgb(0x4A3226);

Coat collared(Coat robe, const Color& border) // one side lies over the other
{
    robe.draw = [cloth = robe.draw, border](art::Canvas& canvas, const art::Box& box) {
        cloth(canvas, box);
        for (const double side : {-1.0, 1.0}) {
            for (const auto& [wide, color] : {std::pair{7.5, palette::ink}, std::pair{5.5, border}}) {
                canvas.use(color);
                cairo_set_line_width(canvas, wide);
                cairo_move_to(canvas, box.width / 2 + side * 12, -2);
                cairo_line_to(canvas, box.width / 2 - (side > 0 ? 10 : 2), box.height * (side > 0 ? 0.9 : 0.45));
                cairo_stroke(canvas);
            }
        }
    };
    return robe;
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
    void trunk(const Coat& coat)
    {
        const double waist = sitter.isWoman ? 0.88 : 1;
        person.wear({girth(153, 8, 9), girth(146, 12, 21, 2.3), girth(134, sitter.isWoman ? 17 : 15, 22, 2.3),
                     girth(119, 13.5 * waist, 19 * waist), girth(105, 13 * waist, 17 * waist)},
                    coat, {"chest", "Bip001"});
        person.wear(
            {girth(113, 14.5 * waist, 19 * waist), girth(107, 15.5 * waist, 19.5 * waist), girth(101, 15.5, 19.5)},
            plain("sash", looks.accent, trim, 1.4), {"Bip001"});
    }
    void skirt(const Color& color, double hem, double flare)
    {
        person.wear({girth(103, 15, 19), girth(78, 19, 24), girth((78 + hem) / 2, 20 + flare / 2, 26 + flare / 2),
                     girth(hem, 22 + flare, 28 + flare)},
                    cloth("coat", {.color = color, .folds = 9, .hem = trim, .hemWidth = 4}),
                    {"Bip001", "thigh_R", "thigh_L", "shin_R", "shin_L"});
    }

    void robe()
    {
        skirt(looks.dress == Dress::gown ? mix(looks.accent, palette::paper, 0.25) : looks.cloth, 20, 1);
        trunk(collared(cloth("breast", {.color = looks.cloth, .folds = 6}), looks.accent));
        person.addArms(thick * 0.9, cloth("sleeve", {.color = looks.cloth, .folds = 4}), plain("cuff", palette::paper),
                       skin);
        const auto along = [&](double way, double size) {
            return Ring{Person::alongArm(way), size * 1.15 * thick, size * thick};
        };
        const auto wide = loft({along(-6, 6), along(6, 11), along(26, 13), along(43, 15), along(53, 16.5)},
                               {.sides = 8, .closedTop = true});
        const Coat silk = cloth("wide sleeve", {.color = looks.cloth, .folds = 6, .hem = looks.accent, .hemWidth = 5});
        const Coat lining = plain("lining", mix(looks.accent, palette::ink, 0.4));
        person.wear(lined(wide, silk, lining), {"arm_R", "fore_R"});
        person.wear(lined(mirrored(wide), silk, lining), {"arm_L", "fore_L"});
    }

    void armour()
    {
        const Color metal = looks.dress >= Dress::leather && sitter.quality < 3 ? rgb(0x56606C) : looks.cloth;
        const auto mail = [&](const char* name) {
            return plates(name, {.color = metal, .lace = looks.accent, .width = 7, .height = 9, .edge = trim});
        };
        skirt(mix(looks.cloth, palette::ink, 0.15), 40, 0);
        trunk(mail("breast"));
        person.wear({girth(103, 16, 20), girth(88, 21, 26), girth(70, 24, 29)}, mail("skirt"),
                    {"Bip001", "thigh_R", "thigh_L"});
        person.addArms(thick, cloth("sleeve", {.color = looks.cloth, .folds = 4}), plain("bracer", leather, trim),
                       skin);
        person.wearPair({{{0, 151, -20}, 5, 5},
                         {Person::alongArm(1), 13 * thick, 11 * thick},
                         {Person::alongArm(17), 15 * thick, 13 * thick}},
                        mail("shoulder"), {"arm_R"}, {.sides = 8, .closedTop = true});
        person.wear({girth(157, 8.4, 9), girth(151, 11.4, 15), girth(146, 13.8, 22.2, 2.3)},
                    cloth("scarf", {.color = looks.accent, .folds = 7}), {"chest"});
        if (sitter.quality >= 2) person.addCape(mix(looks.accent, palette::ink, 0.15));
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
