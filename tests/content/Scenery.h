// What stands around models in their stills: meadows and sand with blades of grass near the eye, and mountains behind.
#pragma once

#include "content/art/Brush.h"
#include "content/art/Landscape.h"
#include "content/art/Materials.h"
#include "content/art/Noise.h"
#include "runtime/scene/ParticleGeometry.h"
#include "runtime/scene/Shapes.h"

namespace content::art {

class Scenery
{
public:
    void paintGround(Canvas& canvas) const // 2000 x 1600, for a plane of 7000 x 5400 around z = 1350
    {
        canvas.shade(canvas.box(), [&](double x, double y) {
            const double across = (x / 2000 - 0.5) * 7000, away = (0.75 - y / 1600) * 5400;
            const auto earth = mix(rgb(0xD3B982), rgb(0x93AA78), green(across, away));
            const auto tone = mix(earth, rgb(0x6E7A50), 0.1 + 0.2 * noise.layers(x / 12, y / 12, 3));
            return mix(tone, rgb(0xF0E3C8), smooth(1200, 4000, away));
        });
    }

    rt::Ref<rt::scene::Geometry> grass(int tufts)
    {
        using namespace rt::scene;
        std::vector<ParticleTransform> places;
        while (int(places.size()) < tufts) {
            const double z = dice.between(-600, 1500), x = dice.between(-1, 1) * (700 + z / 2);
            if (green(x, z) < dice.between(0.4, 0.9)) continue;
            const double high = dice.between(0.4, 1);
            auto& place = places.emplace_back().vertex.emplace();
            place.appendScale(dice.below(2) ? high : -high, high, 1);
            place.appendTranslation(x, 10 * high - 1, z);
        }
        return rt::make<ParticleGeometry>(PlaneGeometry(26, 20, true), tufts, places);
    }

    static void paintTuft(Canvas& canvas) // 104 x 80
    {
        for (int i = 0; i < 9; ++i) {
            const double lean = (i - 4) * 9 + canvas.dice.between(-3, 3);
            const Spot foot{52 + lean * 0.35, 80}, tip{52 + lean * 1.25, 8 + std::abs(lean) * 0.8};
            flick(canvas, foot, tip, 7, rgb(0x4E6E4A));
            flick(canvas, {foot.x + 1, foot.y}, {tip.x, tip.y + 5}, 4, i % 2 ? rgb(0x76945F) : rgb(0x9DB27A));
        }
    }

    static void paintSky(Canvas& canvas) // 2400 x 1000
    {
        paper(canvas, canvas.box(), {.age = 0.28, .stains = 0.45});
        const auto valley = [](double x) { return 0.2 + 0.8 * smooth(0.2, 1, std::abs(x - 0.56) * 2.4); };
        range(canvas, {.room = {-60, 330, 2520, 400}, .mountains = 13, .haze = 0.62, .crest = valley});
        mist(canvas, {0, 560, 2400, 220}, 0.9);
        range(canvas, {.room = {-60, 380, 2520, 420}, .mountains = 11, .haze = 0.3, .crest = valley});
        mist(canvas, {0, 640, 2400, 200}, 1);
        cloudBank(canvas, {980, 400}, 240, 0.9);
        cloudBank(canvas, {1620, 350}, 300, 0.9);
        birds(canvas, {1250, 330}, 6, 12, 30);
    }

private:
    double green(double x, double z) const
    {
        const double aside = std::abs(x - z * 0.1) - 130 - 90 * noise.at(z / 240, 3);
        return smooth(-0.24, 0.16, noise.layers(x / 400, z / 400, 5) - 0.35 * (1 - smooth(-60, 60, aside)));
    }

    Dice dice{"land"};
    const Noise noise{dice};
};

} // namespace content::art
