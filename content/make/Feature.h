// What a feature brings into the game. Each is one file in features/ and one line in features/features.inc.
//
//     const Feature shop{.name = "shop", .tables = {{"goodCon", &goods}}, .pictures = &pictures};
//
// Its texts stand in words/shop.txt.
#pragma once

#include "content/art/Canvas.h"
#include "content/sound/Loudness.h"
#include "runtime/value/Value.h"

namespace content {

using Draw = std::function<void(art::Canvas&)>; // runs on any thread

struct Look
{
    std::array<int, 4> grid{}; // x, y, width and height of the middle that stretches
    int mirrored = 0;          // 1: this is the left half of what is shown; 2: its top left quarter
    bool painting = false;     // large and opaque: kept as JPEG, and as a region it has an atlas of its own
    bool shipped = false;      // a plain file of the application folder, for what is shown before resources are known
};

// One texture pixel for each pixel of the design. A name with a folder or an ending is a file, any other a region of
// the feature's atlas.
struct Picture
{
    std::string name;
    int width = 0, height = 0;
    Draw draw;
    Look look = {};

    bool isFile() const { return name.find_first_of("/.") != std::string::npos; }
};

// A sign of a bitmap font. What a font lacks is drawn from the typeface.
struct Sign
{
    std::string character;
    int width = 0, height = 0;
    Draw draw;
    double xOffset = 0, yOffset = 0, advance = 0; // advance 0: the width
    bool colored = false;                         // keeps its own colours, whatever the text's colour
};

struct Font
{
    std::string path, picture; // "fonts/X9.obj", "fonts/numbers.png"; fonts may share a picture
    std::string name;
    int size = 0, lineHeight = 0, base = 0;
    std::vector<Sign> signs = {};
};

// An animation of the feature's pictures. ani2d/AniConfig.h tells what the player makes of it.
struct Pose
{
    double frame = 0, x = 0, y = 0, scaleX = 1, scaleY = 1, rotation = 0, alpha = 1;
};
struct Layer
{
    std::string name, picture; // either may be empty
    std::vector<Pose> poses;
    std::vector<Layer> layers = {};
    int width = 0, height = 0; // without a picture: of what a screen puts there
};
struct Clip
{
    std::string name;
    int width = 0, height = 0; // of its box
    int frames = 0, loop = 0;  // it ends after so many frames, or else starts over after so many
    std::vector<Layer> layers = {};
    bool cut = false; // nothing shows outside of its box
    int fps = 30;
};

// Music or an effect, by the name that screens ask for.
struct Sound
{
    std::string_view name;
    std::function<sound::Tape()> play; // runs on any thread
    sound::Kind kind = sound::Kind::interface;
};

namespace effect {
struct Effect; // of particles: content/effect/Effect.h
}

struct Table
{
    std::string_view name; // rows that several features give to one table are joined
    rt::Value (*rows)();
};

// Adds a row to a table. One that was copied and still has the other's id stops the build.
inline void addRow(const rt::Value& rows, const rt::Key& id, const rt::Value& row)
{
    if (rows.has(id)) throw rt::Error("there are two rows " + id.text());
    rows.set(id, row);
}

// What waits on the resource servers until a screen opens: every resource whose path begins so.
struct Module
{
    std::string_view screen, folder; // "worldMap", "textures/cityIcon/"
    bool zipped = false;             // fetched as one archive
};

// A resource of any other kind: scripts, models.
struct File
{
    rt::Bytes bytes;
    bool compressed = false;
    bool single = false; // opened by others by its path, so never in a pack
};
using Files = std::map<std::string, File>;

struct Feature
{
    std::string_view name;
    std::vector<Table> tables = {};
    std::vector<Picture> (*pictures)() = nullptr;
    std::vector<Clip> (*clips)() = nullptr;
    rt::Value (*plans)() = nullptr; // what widgets ask for by a name of its own: texture, size, colour
    std::vector<Font> (*fonts)() = nullptr;
    std::vector<Sound> (*sounds)() = nullptr;
    std::vector<effect::Effect> (*effects)() = nullptr;
    Files (*files)() = nullptr;
    std::vector<Module> modules = {};
};

} // namespace content
