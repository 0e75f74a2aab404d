// Decodes an MP4 file, forwards only. It holds plain data, and belongs to one thread at a time.
#pragma once

#include "runtime/value/Bytes.h"

namespace rt {

class FilmReader
{
public:
    explicit FilmReader(std::string path); // opened at the first question
    ~FilmReader();

    struct Frame
    {
        int width = 0, height = 0;
        Bytes pixels;         // as in a Bitmap; none while the last one is still the right one
        std::string_view end; // why there is none at that time: "complete", "unreadable" or "not supported"
    };
    Frame frameAt(double ms); // those before it are passed over
    Bytes soundTrack() const; // as a WAV file; empty when there is none

private:
    struct State;
    const std::string path_;
    std::unique_ptr<State> state_;
};

} // namespace rt
