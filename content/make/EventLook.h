// What an event's window shows above its canvas: its painting, its general on the left, and its title down the left
// edge.
//
//     constexpr EventLook look{"jingbao", "竞宝会", &hall};
//
// Its settings go under "atvList" of "basicPub", its places into "atvImgCoord".
#pragma once

#include "content/art/Glow.h"
#include "content/make/Feature.h"

namespace content {

struct EventLook
{
    static constexpr int width = 1280, height = 808; // on a tall stage an eighth is cut off at either side
    const char *name, *title;
    void (*paint)(art::Canvas& canvas);

    rt::Value settings() const { return rt::record({{"isLeft", true}, {"backUrl", "res/" + path()}}); }
    rt::Value places() const
    {
        return rt::array({rt::record({{"imgID", titlePicture()}, {"xScale", 0.015}, {"yScale", 0.02}})});
    }

    // For a feature with one event: all that it gives to either table, and to the pictures.
    rt::Value settingsWith(std::initializer_list<std::pair<rt::Key, rt::Value>> own) const
    {
        const rt::Value all = settings();
        for (const auto& [key, value] : own)
            all.set(key, value);
        return rt::record({{"atvList", rt::record({{name, all}})}});
    }
    rt::Value placesRow() const { return rt::record({{name, places()}}); }
    std::vector<Picture> pictures() const
    {
        std::vector<Picture> all;
        addPictures(all);
        return all;
    }

    void addPictures(std::vector<Picture>& all) const
    {
        all.push_back({path(), width, height, paint, {.painting = true}});
        all.push_back({titlePicture(), 76, 236, [words = title](art::Canvas& canvas) {
                           art::gildedLetters(canvas, words, canvas.box().middle(),
                                              {.size = 52, .bold = true, .upright = true});
                       }});
    }

private:
    std::string path() const { return std::string("textures/atvBack/") + name + ".atf"; }
    std::string titlePicture() const { return std::string(name) + "_name"; }
};

} // namespace content
