#include "content/features/features.h"

namespace content {

extern const Feature cities;
extern const Feature clips;
extern const Feature common;
extern const Feature generals;
extern const Feature horses;
extern const Feature login;
extern const Feature signs;
extern const Feature start;
extern const Feature texts;

const std::vector<const Feature*>& allFeatures()
{
    static const std::vector all{
        &start,    // the splash, and the first questions
        &login,    // the way into the game
        &common,   // pictures that all screens share
        &signs,    // ornate figures, and the signs in texts
        &clips,    // animations that all screens share
        &texts,    // how texts look
        &generals, // models of figures
        &horses,   // and of what they ride
        &cities,   // models of the world map
    };
    return all;
}

namespace {

rt::Value moreTips() { return rt::record({{"guide", rt::record({{"progressBarNum", 7}})}}); }
rt::Value newTip() { return rt::record({{"progressBarTip6", "新一季的军令已经送到。"}}); }

} // namespace

const Changes& nextEdition()
{
    static const Changes changes{
        .tables = {{"basicPub", &moreTips}, {"language", &newTip}},
        .redrawn = {"textures/patterns/patterns0.atf", "textures/patterns/patterns3.atf", "textures/other/back.png",
                    "singleFiles/account.png"},
    };
    return changes;
}

} // namespace content
