// The one vector font. Each character is drawn by FreeType once for a size and kept.
#pragma once

#include "runtime/prelude.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

namespace rt {

// One character as a picture. It never moves or changes, so its address may stand for it.
struct Glyph
{
    std::vector<std::uint8_t> coverage; // 0 to 255, the top row first
    int width = 0, height = 0;
    int left = 0, top = 0; // of the picture's corner, from the pen on the baseline; above it is negative
    int advance = 0;
};

class Typeface
{
public:
    explicit Typeface(const std::string& path); // throws for what is no font

    const std::string& path() const { return path_; }
    bool has(char32_t character) const; // or knows that nothing is seen of it
    static constexpr int largestSize = 512;
    const Glyph& glyph(char32_t character, int size, bool bold);
    int ascent(int size) const; // from the top of a line to its baseline
    int lineHeight(int size) const;

private:
    struct Strike // all characters drawn so far in one size
    {
        int size;
        bool bold;
        std::unordered_map<char32_t, Glyph> glyphs;
    };
    Glyph draw(char32_t character, int size, bool bold) const;

    template <class T, int (*end)(T*)>
    struct End
    {
        void operator()(T* handle) const { end(handle); }
    };
    static int endFace(FT_FaceRec_* face);
    static int endLibrary(FT_LibraryRec_* library);

    std::string path_;
    std::unique_ptr<FT_LibraryRec_, End<FT_LibraryRec_, endLibrary>> library_;
    std::unique_ptr<FT_FaceRec_, End<FT_FaceRec_, endFace>> face_;
    std::vector<std::unique_ptr<Strike>> strikes_;
};

} // namespace rt
