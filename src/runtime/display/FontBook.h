// All fonts by name. Whatever name a text asks for, it is drawn: by the bitmap font of that name if there is one, and
// otherwise, or for characters that it lacks, by the one vector font.
#pragma once

#include "runtime/display/BitmapFont.h"
#include "runtime/display/Typeface.h"

namespace rt {

class FontBook final
{
public:
    static FontBook& instance();

    void setTypeface(const std::string& path); // once, at the start of the program; throws for what is no font
    Typeface& typeface() const;

    void add(const Ref<BitmapFont>& font); // takes the place of one with the same name
    void remove(std::string_view name);
    Ref<BitmapFont> find(std::string_view name) const;

    // Another number after every change. Compare it before using what was laid out earlier.
    std::uint32_t version() const { return version_; }

private:
    std::unique_ptr<Typeface> typeface_;
    std::map<std::string, Ref<BitmapFont>, std::less<>> fonts_;
    std::uint32_t version_ = 1;
};

} // namespace rt
