// Plays a video file beneath the layers of the game. "ended" comes once for each play, whatever happens: the start and
// the end of a fight wait for it with all layers hidden. So far no film can be decoded, and each play ends with that
// reason.
#pragma once

#include "runtime/app/Stage.h"
#include "runtime/io/File.h"

namespace rt {

class Video final : public Counted, public EventDispatcher
{
public:
    static const Key ended; // data: why, "not supported"

    void play(const File& file, const Rect& where); // again: from its beginning
    void close();                                   // in silence
    bool isPlaying() const { return timer_; }

private:
    void end();

    std::uint32_t timer_ = 0;
};

} // namespace rt
