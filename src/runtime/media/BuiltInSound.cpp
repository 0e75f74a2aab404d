// Sounds that come with the application: the part of Sound.h that needs its files.
#include "runtime/io/File.h"
#include "runtime/media/Sound.h"

namespace rt {

Ref<Sound> Sound::builtIn(std::string_view name)
{
    const auto file = File::application().inside("sounds/" + std::string(name) + ".mp3");
    const auto bytes = file ? file.read() : std::nullopt;
    return bytes ? fromBytes(*bytes) : Ref<Sound>();
}

} // namespace rt
