// A stereo recording on which instruments are laid, and its way into a file.
#pragma once

#include "runtime/value/Bytes.h"

namespace content::sound {

constexpr int rate = 44100;
using Wave = std::vector<double>; // one channel

class Tape
{
public:
    // What would sound beyond the end of a loop is heard at its beginning, so that it has no seam. Any other
    // tape grows with what is laid on it.
    explicit Tape(double seconds, bool isLoop = false);

    void add(const Wave& wave, double at, double volume = 1, double side = 0); // side: -1 left, 1 right
    void addRoom(double share, double size = 1);                               // the echo of a hall

    const std::array<Wave, 2>& sides() const { return sides_; }
    std::array<Wave, 2>& sides() { return sides_; }
    bool isLoop() const { return isLoop_; }
    rt::Bytes ogg(double quality = 0.35) const; // the same bytes every time

private:
    std::array<Wave, 2> sides_;
    bool isLoop_;
};

} // namespace content::sound
