// Plays an MP4 file beneath the layers of the game, also while they are hidden. It runs by the clock and leaves out
// frames that come late. "ended" comes once for each play, whatever happens: the start and the end of a fight wait for
// it with all layers hidden.
#pragma once

#include "runtime/display/Image.h"
#include "runtime/io/File.h"
#include "runtime/media/FilmReader.h"
#include "runtime/media/Sound.h"

namespace rt {

class Video final : public Counted, public EventDispatcher
{
public:
    static const Key ended; // data: why, "complete", "unreadable" or "not supported"
    ~Video() override { close(); }

    // Again: from its beginning. The last picture stays until there is another, so a repeated film has no seam.
    void play(const File& file, const Rect& where);
    void close(); // in silence
    bool isHeard() const { return bool(sound_); }

private:
    void stop();
    void ask();
    void take(const FilmReader::Frame& frame, const Bytes& soundTrack);
    void show(const FilmReader::Frame& frame);

    std::shared_ptr<FilmReader> reader_;
    std::uint32_t question_ = 0;        // to the worker, while it is open
    std::optional<std::int64_t> begin_; // when the first picture came
    Rect where_;
    Ref<Bitmap> bitmap_;
    Ref<Image> image_;
    Ref<SoundChannel> sound_;
};

} // namespace rt
