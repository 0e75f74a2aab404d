// The pictures of generals and of players: heads for icons, and half bodies for windows, some of them alive.
#include "basic/LocalResPath.h"
#include "content/art/Figure.h"
#include "content/art/Materials.h"
#include "content/art/Things.h"
#include "content/features/cast.h"
#include "content/features/speakers.h"
#include "content/make/Clips.h"
#include "content/make/With.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"

#include <numbers>

namespace content {

namespace {

using art::Canvas;

constexpr int headSide = 200, bodyWidth = 720, bodyHeight = 810;

// --- Generals

bool isAdviser(const General& general) // they speak in most messages
{
    return general.id == quest::su || general.id == quest::fan || general.id == quest::lu;
}
bool isAlive(const General& general) { return general.quality == 4 || isAdviser(general); }

// On a page of cards some look to the left, always the same ones. Heads of advisers and kings stand before texts.
art::Facing facingOf(const General& general)
{
    const bool isFree = !isAdviser(general) && general.id < "g2000";
    return isFree && rt::digest::crc32(rt::bytesOf(general.id)) % 5 < 2 ? art::Facing::left : art::Facing::right;
}

std::string halfBodyOf(const General& general) { return game::LocalResPath::getGenHalfBodyPath(general.iconId()); }

void addPictures(std::vector<Picture>& all, const General& general)
{
    const art::Sitter sitter = general.sitter();
    all.push_back({game::LocalResPath::getGenIconPath(general.iconId()), headSide, headSide,
                   [=, facing = facingOf(general)](Canvas& canvas) { headOf(canvas, sitter, facing); }});
    all.push_back({halfBodyOf(general), bodyWidth, bodyHeight, [=](Canvas& canvas) { halfBody(canvas, sitter); }});
}

// --- Players: head and shoulders before the sun

void playersHead(Canvas& canvas, art::Sitter sitter, art::Color sun)
{
    paper(canvas, canvas.box(), {.age = 0.3, .stains = 0.4});
    canvas.use(sun);
    cairo_arc(canvas, headSide * 0.5, headSide * 0.46, headSide * 0.41, 0, 2 * std::numbers::pi);
    cairo_fill(canvas);
    headOf(canvas, sitter);
}

// What a player of the sample realm has sent in as his own head: his horse.
void ownPicture(Canvas& canvas)
{
    paper(canvas, canvas.box());
    art::Ink::fit(canvas, canvas.box().inset(24), 2.2, [](art::Ink& ink) { art::things::horse(ink, 2); });
}

std::vector<Picture> pictures()
{
    constexpr art::Color suns[] = {art::palette::vermilion, art::rgb(0xD9A441), art::rgb(0x6FA394), art::rgb(0x6F94B8),
                                   art::rgb(0xD98A78)};
    std::vector<Picture> all;
    for (const auto people : {cast(), kingFaces()})
        for (const General& general : people)
            addPictures(all, general);
    for (const auto& [id, sitter] : playerHeads())
        all.push_back({rt::textOf("textures/userIcon/u", id, ".atf"), headSide, headSide,
                       with(&playersHead, sitter, suns[id % std::size(suns)])});
    all.push_back({"textures/userIcon/own.jpg", headSide, headSide, &ownPicture});
    return all;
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

std::vector<Clip> clips()
{
    std::vector<Clip> all;
    const auto enliven = [&](const General& general) {
        all.push_back(breathing(general.iconId(), halfBodyOf(general), bodyWidth, bodyHeight));
    };
    for (const General& general : cast())
        if (isAlive(general)) enliven(general);
    std::ranges::for_each(kingFaces(), enliven);
    return all;
}

} // namespace

extern const Feature portraits;
const Feature portraits{.name = "portraits", .pictures = &pictures, .clips = &clips};

} // namespace content
