// The field on which fights on a grid are fought: the land with its ponds, the woods and lines of the board on it, and
// what marks cells and sides.
#include "basic/usrdtsystem/rules/GridFight.h"
#include "content/art/Noise.h"
#include "content/art/Plants.h"
#include "content/art/Scatter.h"
#include "content/features/worldMap.h"
#include "content/make/With.h"

namespace content {

namespace {

using namespace art;
using game::SLGFtObj;
using game::rules::GridFight;
using rt::Value;

constexpr double tileSide = 3200, side = SLGFtObj::cellSide;
constexpr Box board{SLGFtObj::eastOf(0) - side / 2, SLGFtObj::southOf(0) - side / 2, SLGFtObj::maxCol* side,
                    SLGFtObj::maxRow* side};
constexpr int boardPixels = 1536;

Spot middleOf(int cell) { return {SLGFtObj::eastOf(cell), SLGFtObj::southOf(cell)}; }

// Clear ground where they fight: what grows and rises keeps away from towns, here from places without a name.
Scroll land()
{
    Scroll scroll{
        .name = "demo",
        .box = {-tileSide, -tileSide, 2 * tileSide, 2 * tileSide},
        .regions = {{{0, 0}, rgb(0xCFCF96), rgb(0x6C9C5C), 0.5, 0, 0, 0, 0.2, 0},
                    {{0, -2300}, rgb(0xC3C896), rgb(0x4F8E68), 0.8, 0, 0, 0, 1.3, 1},
                    {{-2600, 600}, rgb(0xCBCB92), rgb(0x5C9460), 0.9, 0.2, 0, 0, 0.9, 0},
                    {{2600, 600}, rgb(0xCBCB92), rgb(0x5C9460), 0.9, 0.2, 0, 0, 0.9, 0}},
        .rivers = {{{{-3200, 2300}, {-1900, 2150}, {-600, 2350}, {700, 2150}, {1900, 2300}, {3200, 2050}}, 130, 190}}};
    for (int cell = 0; cell < GridFight::cells; ++cell) {
        if (GridFight::groundOf(cell) == GridFight::WATER)
            scroll.lakes.push_back({middleOf(cell), side * 0.38, side * 0.42});
        scroll.towns.push_back({middleOf(cell), ""});
    }
    return scroll;
}

const TiledLand& tiles()
{
    static const TiledLand made(land(), tileSide, rt::record(), [](const Value&) { return Spot(); });
    return made;
}

Value layouts()
{
    const Value layout = tiles().layout();
    layout.set("isClear", 1); // no mist may drift over the figures
    return rt::record({{"boards", rt::record({{land().name, layout}})}});
}

// --- On the land: a clump of trees in every wood, and lines that a brush has drawn

void clump(Canvas& canvas, Spot middle, Dice& dice)
{
    struct Tree
    {
        Spot foot;
        double height;
    };
    std::vector<Tree> trees;
    for (const auto& [aside, down] : {Spot{-0.24, -0.14}, {0.22, -0.2}, {0.02, 0.06}, {-0.3, 0.24}, {0.3, 0.2}}) {
        const double x = middle.x + (aside + dice.between(-0.04, 0.04)) * side;
        const double y = middle.y + (down + dice.between(-0.04, 0.04)) * side;
        trees.push_back({{x, y}, side * dice.between(0.5, 0.62)});
    }
    constexpr Leaves greens[]{{rgb(0x2F5A3A), rgb(0x4E8A4E), rgb(0x9CC06A)},
                              {rgb(0x35603A), rgb(0x6A9A4A), rgb(0xB8CC74)}};
    for (const auto& [foot, height] : trees) {
        ellipse(canvas, {foot.x + height * 0.14, foot.y}, height * 0.4, height * 0.15);
        canvas.use(rgb(0x24404E, 0.28));
        cairo_fill(canvas);
        Canvas tree(160, 180, "tree" + std::to_string(int(foot.x * 7 + foot.y)));
        leafyTree(tree, greens[dice.below(2)]);
        const Saved saved(canvas);
        cairo_translate(canvas, foot.x, foot.y);
        cairo_scale(canvas, height / tree.height(), height / tree.height());
        canvas.put(tree, -tree.width() / 2.0, -tree.height());
    }
}

void boardOver(Canvas& canvas)
{
    const Saved saved(canvas);
    cairo_scale(canvas, canvas.width() / board.width, canvas.height() / board.height);
    cairo_translate(canvas, -board.x, -board.y);
    const auto line = [&](Spot from, Spot to) {
        flick(canvas, from, to, 9, rgb(0xFFF8E0, 0.72), canvas.dice.between(-5, 5));
        flick(canvas, {from.x + 3, from.y + 4}, {to.x + 3, to.y + 4}, 5, rgb(0x4A4A2C, 0.5),
              canvas.dice.between(-5, 5));
    };
    const auto within = [](double at, double size) { return std::clamp(at, 8.0, size - 12); }; // the outer lines, too
    for (int i = 0; i <= SLGFtObj::maxCol; ++i)
        for (int row = 0; row < SLGFtObj::maxRow; ++row) {
            const double x = board.x + within(i * side, board.width);
            line({x, board.y + row * side + 12}, {x, board.y + (row + 1) * side - 12});
        }
    for (int i = 0; i <= SLGFtObj::maxRow; ++i)
        for (int column = 0; column < SLGFtObj::maxCol; ++column) {
            const double y = board.y + within(i * side, board.height);
            line({board.x + column * side + 12, y}, {board.x + (column + 1) * side - 12, y});
        }
    Dice dice("woods");
    for (int cell = 0; cell < GridFight::cells; ++cell)
        if (GridFight::groundOf(cell) == GridFight::WOOD) clump(canvas, middleOf(cell), dice);
}

// --- Marks

void cellMark(Canvas& canvas, Color color)
{
    const double half = canvas.width() / 2.0;
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away =
            std::pow(std::pow(std::abs(x / half - 1), 6) + std::pow(std::abs(y / half - 1), 6), 1 / 6.0);
        const double rim = smooth(0.8, 0.84, away) * smooth(0.92, 0.88, away), wash = 0.42 * smooth(0.92, 0.88, away);
        return mix(color, palette::paper, 0.5 * rim).faded(std::max(wash, rim * 0.9));
    });
}

// What a figure stands on, as a piece of a board game.
void base(Canvas& canvas, Color color)
{
    const double half = canvas.width() / 2.0;
    canvas.shade(canvas.box(), [&](double x, double y) {
        const double away = std::hypot(x / half - 1, y / half - 1);
        const double cover = smooth(0.97, 0.93, away), rim = smooth(0.78, 0.82, away);
        const Color within = mix(color, palette::ink, 0.25 * smooth(0, 0.8, away));
        return mix(within, palette::lightGold, rim).faded(cover * (0.72 + 0.28 * rim));
    });
}

std::vector<Picture> pictures()
{
    constexpr int pixels = 128;
    std::vector<Picture> made{
        {"fight/map/land/grid.atf", boardPixels, boardPixels, &boardOver},
        {"fight/map/land/gridWalk.atf", pixels, pixels, with(&cellMark, rgb(0x2F9A5C))},
        {"fight/map/land/gridFire.atf", pixels, pixels, with(&cellMark, rgb(0xE8701E))},
        {"fight/map/land/gridAim.atf", pixels, pixels, with(&cellMark, rgb(0xD0302A))},
        {"fight/map/land/gridOwn.atf", pixels, pixels, with(&base, rgb(0x2F8A5C))},
        {"fight/map/land/gridFoe.atf", pixels, pixels, with(&base, rgb(0xB5302A))},
    };
    tiles().addTiles(made);
    return made;
}

} // namespace

extern const Feature gridFights;
const Feature gridFights{.name = "gridFights", .tables = {{"worldMapLand", &layouts}}, .pictures = &pictures};

} // namespace content
