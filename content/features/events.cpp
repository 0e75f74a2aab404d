// Activities: what each tier of them gives, and where their windows hang their pictures.
#include "content/make/Feature.h"
#include "content/make/Packages.h"

namespace content {

namespace {

using rt::Value;

// Tiers rise with the age of the server or with what a player has reached; a value belongs to the first tier above it.
struct Prizes
{
    const char* key;
    int places;               // rewards in each tier, the best first
    std::array<int, 3> tiers; // their numbers
    bool areSecret = false;   // the server gives others than it shows
};
constexpr Prizes prizes[] = {
    {"New_YwtRankRwd", 5, {7, 30, 100}}, {"FengHouPMRed", 11, {7, 30, 100}}, {"FengHouJoinRed", 1, {7, 30, 100}},
    {"SsxyStateRwd", 1, {5, 15, 30}},    {"zhouchongRwd", 3, {7, 30, 100}},  {"YdzRwd", 3, {1, 2, 3}, true},
};

std::string rewardId(const Prizes& prize, std::size_t tier, int place)
{
    return rt::textOf(prize.key, "_", tier, "_", place);
}

Value tiers()
{
    const Value all = rt::record();
    for (const Prizes& prize : prizes) {
        const Value list = rt::array();
        for (std::size_t tier = 0; tier < prize.tiers.size(); ++tier) {
            const Value shown = rt::array(), real = rt::array();
            for (int place = 0; place < prize.places; ++place) {
                shown.push(rewardId(prize, tier, place));
                real.push(rewardId(prize, tier, place) + "_real");
            }
            const Value row = rt::record({{"num", prize.tiers[tier]}, {"rwdId", shown}});
            if (prize.areSecret) row.set("rwdIdReal", real);
            list.push(row);
        }
        all.set(prize.key, list);
    }
    return all;
}

Value rewards()
{
    const Value all = rt::record();
    for (const Prizes& prize : prizes) {
        for (std::size_t tier = 0; tier < prize.tiers.size(); ++tier) {
            for (int place = 0; place < prize.places; ++place) {
                const int worth = (int(tier) + 1) * (prize.places - place);
                const auto id = rewardId(prize, tier, place);
                const auto gives = [&] { return std::vector{money(500 * worth), item("prop1317", 5 * worth)}; };
                all.set(id, package(gives()));
                if (!prize.areSecret) continue;
                auto more = gives(); // one of three extras comes with it
                more.push_back(oneOf({{6, item("prop1008")}, {3, item("prop1016")}, {1, item("prop1023")}}));
                all.set(id + "_real", package(std::move(more)));
            }
        }
    }
    return all;
}

Value pictures()
{
    return rt::record(
        {{"Hecheng",
          rt::array({rt::record(
              {{"imgID", "icon_mainbtn_atv"}, {"width", 110}, {"height", 110}, {"xScale", 0.08}, {"yScale", 0.2}})})}});
}

} // namespace

extern const Feature events;
const Feature events{.name = "events",
                     .tables = {{"atvRwd", &tiers}, {"consumeCon", &rewards}, {"atvImgCoord", &pictures}}};

} // namespace content
