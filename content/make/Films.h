// Films: a drawing function of time becomes an MP4 file, the same bytes every time. A feature gives them as its files;
// they are shipped in the application folder, where VideoPlayerLocal finds them by their path.
//
//     Files films() { return makeFilms({{"gate.mp4", 960, 540, 3, &walls, &gateOpening}}); }
#pragma once

#include "content/make/Feature.h"

namespace content {

struct Film
{
    static constexpr int fps = 30, soundRate = 44100;

    std::string path;
    int width = 0, height = 0; // even; it is stretched over the stage
    double seconds = 0;
    Draw ground; // what stands still, drawn once; may be none
    // Over the ground, on any thread. The dice are the same in every frame, so what they scatter stays in its place.
    std::function<void(art::Canvas&, double seconds)> draw;
    std::vector<float> sound = {}; // one channel; may be none
};

Files makeFilms(const std::vector<Film>& films);

} // namespace content
