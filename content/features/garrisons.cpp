#include "content/features/garrisons.h"

#include "content/features/cast.h"
#include "content/features/equipment.h"
#include "content/features/land.h"

namespace content {

namespace {

using rt::Value;

// --- How hard the campaign grows. A garrison's training is the sum of its generals' mean attributes. While the story
// lasts, each chapter brings the player generals and wine, so it grows faster. tests/localserver/StoryFightsTest.cpp
// reckons his odds.

constexpr double firstTraining = 145, growthPerCity = 1.02, growthAtSeat = 1.2;
constexpr double growthInStory = 1.136;
constexpr int lastOfStory = 7;            // the place of the last city that the story asks for
constexpr double growthPerGeneral = 1.07; // shared among more, the same training makes less power
constexpr double troopsPerTraining = 10;  // of one general: so blows and troops keep their proportion

struct Stage
{
    int from; // the place of its first garrison in the campaign
    int generals, quality;
    int cells; // how many pieces each of them wears
};
constexpr Stage stages[] = {{0, 2, 0, 0},  {2, 3, 0, 0},  {4, 3, 1, 1},  {8, 4, 1, 1}, {11, 4, 2, 2},
                            {15, 5, 2, 2}, {19, 5, 2, 3}, {23, 5, 3, 4}, {28, 5, 3, 5}};

// Those whom a player begins with, his advisers and the two sisters serve nobody else.
constexpr std::string_view neverEnemies[] = {"g1001", "g1002", "g1003", "g1340", "g1342", "g1210", "g1211"};

const Stage& stageAt(int place) { return *std::prev(std::ranges::upper_bound(stages, place, {}, &Stage::from)); }

// Each quality takes its turns, so that a face returns as late as it can.
class Muster
{
public:
    const General& next(int quality)
    {
        std::vector<const General*> all;
        for (const General& general : cast())
            if (general.quality == quality && !general.isKing && !std::ranges::count(neverEnemies, general.id))
                all.push_back(&general);
        return *all[turns_[quality]++ % all.size()];
    }

private:
    std::map<int, std::size_t> turns_;
};

void equip(const Value& record, const General& general, const Stage& stage, int level)
{
    struct Cell
    {
        const char* key;
        EquipmentKind kind;
    };
    const Cell cells[] = {{"mainWpn", {0, general.weaponTypes().front(), "", ""}},
                          {"cloth", {2, general.kind == General::scholar, "", ""}},
                          {"horse", {3, 0, "", ""}},
                          {"extWpn", {1, 0, "", ""}},
                          {"percious", {4, 0, "", ""}}};
    for (const auto& [key, kind] : std::span(cells).first(std::size_t(stage.cells))) {
        const Value data = rt::record({{"lv", level / 6}});
        record.set(key, rt::record({{"id", equipmentId(kind, stage.quality - 1)}, {"num", 1}, {"data", data}}));
    }
}

Value recordOf(const General& general, const City& city, double training, int level)
{
    const auto [cmd, frc, iq, agi] = general.limits();
    const double share = std::min(training * 4 / (cmd + frc + iq + agi), 1.0);
    const Value skills = rt::record(), order = rt::array();
    for (const auto& skill : general.skillIds()) {
        skills.set(skill, rt::record({{"lv", 1 + level / 4}}));
        order.push(skill);
    }
    return rt::record({{"id", general.id},
                       {"masterId", city.holder()->uid},
                       {"cityId", city.key()},
                       {"exp", experienceFor(level)},
                       {"grade", level / 3},
                       {"hp", 10 * int(troopsPerTraining * training / 10)},
                       {"cmd", int(cmd * share)},
                       {"frc", int(frc * share)},
                       {"iq", int(iq * share)},
                       {"agi", int(agi * share)},
                       {"skillList", rt::array({order})},
                       {"skillDtList", skills}});
}

} // namespace

// Each is led by one of a better quality, and a seat by its lord, whose key is his uid.
Value garrisons()
{
    const Value all = rt::record();
    Muster muster;
    double training = firstTraining;
    int place = 0;
    for (const City& city : land()) {
        const Lord* lord = city.holder();
        if (!lord) continue;
        const bool isSeat = std::string_view(lord->seat) == city.name;
        if (place) training *= isSeat ? growthAtSeat : place <= lastOfStory ? growthInStory : growthPerCity;
        const Stage& stage = stageAt(place);
        if (place && stage.generals > stageAt(place - 1).generals) training *= growthPerGeneral;
        const int level = place * 19 / 31;
        for (int rank = 0; rank < stage.generals; ++rank) {
            const bool isLord = isSeat && rank == 0;
            const General& general =
                isLord ? generalNamed(lord->general) : muster.next(stage.quality + (place && rank == 0));
            const Value record = recordOf(general, city, training / stage.generals, level);
            equip(record, general, stage, level);
            all.set(isLord ? std::string(lord->uid) : rt::textOf("gL", city.x, city.y, rank), record);
        }
        ++place;
    }
    return all;
}

} // namespace content
