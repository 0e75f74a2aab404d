#include "content/make/Sounds.h"

#include "content/make/Parallel.h"
#include "runtime/value/Convert.h"

namespace content {

namespace {

constexpr double musicQuality = 0.2; // it is long, and under all else
constexpr double littleRoom = 0.15;  // what is struck hard sounds in the same hall as the music

bool isMusic(const Sound& sound) { return sound.kind == sound::Kind::music; }

// Effects come with the application, where they are at hand at once.
std::string pathOf(const Sound& sound)
{
    return rt::textOf(isMusic(sound) ? "fight/bgm/" : "sounds/", sound.name, ".mp3");
}

} // namespace

rt::Value soundRows(const std::vector<Sound>& sounds)
{
    const auto table = rt::record();
    for (const auto& sound : sounds) {
        const auto resource = isMusic(sound) ? pathOf(sound) : std::string(sound.name);
        table.ensure(isMusic(sound) ? "bgm" : "yinxiao")
            .set(sound.name, rt::record({{"sound", resource}, {"volume", 1}}));
    }
    return table;
}

void addSounds(Game& game, const std::vector<Cached<Sound>>& sounds)
{
    std::vector<rt::Bytes> recorded(sounds.size());
    inParallel(sounds.size(), [&](std::size_t i) {
        const auto& sound = sounds[i].row;
        recorded[i] = sounds[i].cache.get(pathOf(sound), [&] {
            sound::Tape tape = sound.play();
            if (sound.kind == sound::Kind::blow || sound.kind == sound::Kind::ceremony) tape.addRoom(littleRoom);
            const auto length = tape.sides()[0].size();
            master(tape.sides(), sound.kind);
            if (tape.isLoop() && sound.kind == sound::Kind::faint) // it repeats, and the silence at its end is its beat
                for (sound::Wave& side : tape.sides())
                    side.resize(length);
            return isMusic(sounds[i].row) ? tape.ogg(musicQuality) : tape.ogg();
        });
    });
    for (std::size_t i = 0; i < sounds.size(); ++i) {
        if (isMusic(sounds[i].row))
            game.files.emplace(pathOf(sounds[i].row), File{std::move(recorded[i])});
        else
            game.shipped.emplace(pathOf(sounds[i].row), std::move(recorded[i]));
    }
}

} // namespace content
