#include "runtime/media/FilmLibraries.h"

#include <dlfcn.h>

namespace rt {

namespace {

// Exactly those whose headers this was built with. What they need themselves comes with them.
constexpr std::array libraries{"libavformat.so." AV_STRINGIFY(LIBAVFORMAT_VERSION_MAJOR),
                               "libswscale.so." AV_STRINGIFY(LIBSWSCALE_VERSION_MAJOR),
                               "libswresample.so." AV_STRINGIFY(LIBSWRESAMPLE_VERSION_MAJOR)};

std::optional<FilmLibraries> load()
{
    std::array<void*, libraries.size()> handles{};
    for (std::size_t i = 0; i < libraries.size(); ++i)
        if (!(handles[i] = dlopen(libraries[i], RTLD_LAZY | RTLD_LOCAL))) return {};
    const auto find = [&](const char* name) -> void* {
        for (void* handle : handles)
            if (void* function = dlsym(handle, name)) return function;
        return nullptr;
    };

    FilmLibraries all;
#define RT_FIND(name)                                                                                                  \
    if (!(all.name = reinterpret_cast<decltype(all.name)>(find(#name)))) return {};
    RT_FILM_FUNCTIONS(RT_FIND)
#undef RT_FIND
    all.av_log_set_level(AV_LOG_QUIET);
    return all;
}

} // namespace

const FilmLibraries* FilmLibraries::get()
{
    static const auto loaded = load();
    return loaded ? &*loaded : nullptr;
}

} // namespace rt
