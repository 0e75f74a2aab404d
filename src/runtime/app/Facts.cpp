#include "runtime/app/Facts.h"

#include <SDL.h>

namespace rt {

namespace {

struct Preset
{
    std::string_view device, system;
    bool touch;
};
constexpr std::array<Preset, 4> presets{{
    {"android", "Linux", true},
    {"ios", "iPhone", true},
    {"mac", "Mac", false},
    {"windows", "Windows", false},
}};

constexpr double unknownDpi = 96, leastDpi = 60, mostDpi = 600; // screens often answer nothing, or nonsense

std::string languageOfDevice()
{
    const std::unique_ptr<SDL_Locale, void (*)(void*)> locales(SDL_GetPreferredLocales(), SDL_free);
    if (!locales || !locales->language || std::strlen(locales->language) < 2) return "en-US"; // "C" is no language
    std::string language = locales->language;
    if (locales->country) return language + "-" + locales->country;
    return language == "zh" ? "zh-CN" : language;
}

} // namespace

Facts& Facts::instance()
{
    static auto& facts = *new Facts;
    return facts;
}

void Facts::readDevice()
{
    if (language.empty()) language = languageOfDevice();

    float diagonal = 0, across = 0, down = 0;
    if (dpi == unknownDpi && SDL_GetDisplayDPI(0, &diagonal, &across, &down) == 0 && across >= leastDpi &&
        across <= mostDpi)
        dpi = across;

    SDL_Rect screen, usable;
    if (!screenWidth && SDL_GetDisplayBounds(0, &screen) == 0) {
        screenWidth = screen.w;
        screenHeight = screen.h;
    }
    if (usableWidth) return;
    const bool known = SDL_GetDisplayUsableBounds(0, &usable) == 0 && usable.w <= screenWidth;
    usableWidth = known ? usable.w : screenWidth;
    usableHeight = known ? usable.h : screenHeight;
}

bool Facts::becomeLike(std::string_view device)
{
    const auto preset = std::ranges::find(presets, device, &Preset::device);
    if (preset == presets.end()) return false;
    system = preset->system;
    touch = preset->touch;
    return true;
}

Value Facts::get(const Key& fact) const
{
    using Read = Value (*)(const Facts&);
    static const std::unordered_map<Key, Read> table{
        {"system", [](const Facts& f) -> Value { return f.system; }},
        {"language", [](const Facts& f) -> Value { return f.language; }},
        {"version", [](const Facts& f) -> Value { return f.version; }},
        {"playerKind", [](const Facts& f) -> Value { return f.playerKind; }},
        {"processor", [](const Facts& f) -> Value { return f.processor; }},
        {"dpi", [](const Facts& f) -> Value { return f.dpi; }},
        {"screenWidth", [](const Facts& f) -> Value { return f.screenWidth; }},
        {"screenHeight", [](const Facts& f) -> Value { return f.screenHeight; }},
        {"usableWidth", [](const Facts& f) -> Value { return f.usableWidth; }},
        {"usableHeight", [](const Facts& f) -> Value { return f.usableHeight; }},
        {"touch", [](const Facts& f) -> Value { return f.touch; }},
    };
    const auto row = table.find(fact);
    return row == table.end() ? Value() : row->second(*this);
}

} // namespace rt
