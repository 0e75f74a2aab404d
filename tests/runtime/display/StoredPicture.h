// Compares what was drawn with a picture that somebody has looked at.
#pragma once

#include "runtime/media/Picture.h"

#include <filesystem>
#include <fstream>

namespace rt {

inline Bytes readAll(const std::filesystem::path& path)
{
    std::ifstream file(path, std::ios::binary);
    return Bytes(std::istreambuf_iterator<char>(file), {});
}

// A few pixels at edges may differ from machine to machine. A picture that does not match, or is new, is written into
// build/pictures/: look at it, and copy it to its place if it is right.
inline void expectPicture(const Bitmap& drawn, const std::filesystem::path& stored)
{
    const auto wanted = decodeNow(readAll(stored));
    double difference = 1e9;
    if (wanted && wanted->width() == drawn.width() && wanted->height() == drawn.height()) {
        difference = 0;
        for (std::size_t i = 0; i < drawn.pixels().size(); ++i)
            difference += std::max(0, std::abs(drawn.pixels()[i] - wanted->pixels()[i]) - 4);
        difference /= double(drawn.pixels().size());
    }
    if (difference < 0.05) return;
    const auto place = "build/pictures" / stored.filename();
    std::filesystem::create_directories(place.parent_path());
    const Bytes png = encodePng(drawn);
    std::ofstream(place, std::ios::binary)
        .write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()));
    ADD_FAILURE() << stored << " differs by " << difference << ": see " << place;
}

} // namespace rt
