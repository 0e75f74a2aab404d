#include "content/make/Sounds.h"

#include "content/make/Parallel.h"
#include "runtime/value/Convert.h"

namespace content {

namespace {

// Effects come with the application, where they are at hand at once.
std::string pathOf(const Sound& sound)
{
    return rt::textOf(sound.isMusic ? "fight/bgm/" : "sounds/", sound.name, ".mp3");
}

} // namespace

rt::Value soundRows(const std::vector<Sound>& sounds)
{
    const auto table = rt::record();
    for (const auto& sound : sounds) {
        const auto resource = sound.isMusic ? pathOf(sound) : std::string(sound.name);
        table.ensure(sound.isMusic ? "bgm" : "yinxiao")
            .set(sound.name, rt::record({{"sound", resource}, {"volume", sound.volume}}));
    }
    return table;
}

void addSounds(Game& game, const std::vector<Cached<Sound>>& sounds)
{
    std::vector<rt::Bytes> recorded(sounds.size());
    inParallel(sounds.size(), [&](std::size_t i) {
        const auto& sound = sounds[i].row;
        recorded[i] = sounds[i].cache.get(pathOf(sound), [&] { return sound.play().ogg(); });
    });
    for (std::size_t i = 0; i < sounds.size(); ++i) {
        if (sounds[i].row.isMusic)
            game.files.emplace(pathOf(sounds[i].row), File{std::move(recorded[i])});
        else
            game.shipped.emplace(pathOf(sounds[i].row), std::move(recorded[i]));
    }
}

} // namespace content
