#include "content/features/garrisons.h"

#include "basic/usrdtsystem/rules/Generals.h"
#include "content/features/cast.h"
#include "content/features/equipment.h"
#include "content/features/land.h"
#include "content/features/speakers.h"
#include "content/make/FightRows.h"

namespace content {

namespace {

using rt::Value;

// --- The cities of the story, each with the mean attribute of its generals.
//
// The last one of a chapter is won by who faces whom: warriors fell scholars, whose armour is thin, and scholars fell
// warriors, who fear no plot. Its garrison draws up against whoever comes, and generals left to themselves strike at
// whomever they see, so a player who looks away loses more often than not. StoryFightsLong in tests/localserver
// measures the odds.

struct Stand
{
    std::string_view city;
    std::array<const char*, 4> men;
    int training, troops = 1900; // of each
};
// clang-format off
constexpr Stand ofTheStory[]{
    {"樊城", {"g1006", "g1007"}, 76, 1800},
    {"邓县", {"g1020", "g1005", "g1004", "g1009"}, 100, 1850},
    {"上庸", {"g1021", "g1039", "g1037"}, 100},
    {"襄阳", {"g1010", "g1013", "g1008", "g1034"}, 112, 1800},
    {"鲁阳", {"g1031", "g1033", "g1036", "g1030"}, 129, 1570},
    {"叶县", {"g1203", "g1106", "g1101", "g1115"}, 124, 1400},
    {"陈留", {"g1100", "g1109", "g1103", "g1034"}, 144, 1570},
    {"许昌", {"g1011", "g1104", "g1107", "g1108"}, 148, 1650}};
// clang-format on
constexpr int leastTroops = 1900; // elsewhere: it takes a few rounds to beat them

// --- The campaign after it. A garrison's training is the sum of its generals' mean attributes.

constexpr double firstTraining = 460, growthPerCity = 1.02, growthAtSeat = 1.2;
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

// Those whom a player begins with, whoever speaks to him in the story, and the two sisters.
constexpr std::string_view friends[] = {quest::zhou,   "g1002",   quest::wang, quest::su,  quest::fan,  quest::lu,
                                        quest::shen,   quest::ye, quest::ge,   quest::pei, quest::meng, quest::feng,
                                        quest::hunter, quest::gu, "g1210",     "g1211"};

const Stage& stageAt(int place) { return *std::prev(std::ranges::upper_bound(stages, place, {}, &Stage::from)); }

// Each quality takes its turns, so that a face returns as late as it can.
class Muster
{
public:
    const General& next(int quality)
    {
        std::vector<const General*> all;
        for (const General& general : cast())
            if (general.quality == quality && !general.isKing && !isFriend(general.id)) all.push_back(&general);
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

Value recordOf(const General& general, const City& city, double training, int troops, int level)
{
    const auto [cmd, frc, iq, agi] = general.limits();
    const double share = std::min(training * 4 / (cmd + frc + iq + agi), 1.0);
    int post = 0;
    while (troopsAtPost(post) < troops)
        ++post;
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
                       {"govPst", post * game::rules::postsPerLevel},
                       {"hp", troops},
                       {"cmd", int(cmd * share)},
                       {"frc", int(frc * share)},
                       {"iq", int(iq * share)},
                       {"agi", int(agi * share)},
                       {"skillList", rt::array({order})},
                       {"skillDtList", skills}});
}

} // namespace

// Four generals, and a sixth of those behind them. A realm keeps the garrisons with which it began: where less is
// expected, those train more.
int expectedAt(const City& city)
{
    constexpr std::pair<std::string_view, int> powers[]{{"邓县", 5900}, {"襄阳", 7550}, {"宛城", 7100}, {"鲁阳", 7780},
                                                        {"叶县", 7130}, {"陈留", 9290}, {"许昌", 10100}};
    const auto* found = std::ranges::find(powers, city.name, &std::pair<std::string_view, int>::first);
    return found == std::end(powers) ? 0 : found->second;
}

bool isFriend(std::string_view genId) { return std::ranges::count(friends, genId); }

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
        const Stage& stage = stageAt(place);
        const auto* stand = std::ranges::find(ofTheStory, city.name, &Stand::city);
        const bool isOfTheStory = stand != std::end(ofTheStory);
        if (!isOfTheStory) {
            training *= isSeat ? growthAtSeat : growthPerCity;
            if (stage.generals > stageAt(place - 1).generals) training *= growthPerGeneral;
        }
        const int generals = isOfTheStory ? int(std::ranges::count_if(stand->men, std::identity())) : stage.generals;
        const int level = place * 19 / 31;
        for (int rank = 0; rank < generals; ++rank) {
            const General& general = isOfTheStory      ? generalNamed(stand->men.at(std::size_t(rank)))
                                     : isSeat && !rank ? generalNamed(lord->general)
                                                       : muster.next(stage.quality + (place && rank == 0));
            const bool isLord = isSeat && general.id == std::string_view(lord->general);
            const double own = isOfTheStory ? stand->training : training / generals;
            const int troops =
                isOfTheStory ? stand->troops : std::max(10 * int(troopsPerTraining * own / 10), leastTroops);
            const Value record = recordOf(general, city, own, troops, level);
            equip(record, general, stage, level);
            all.set(isLord ? std::string(lord->uid) : rt::textOf("gL", city.x, city.y, rank), record);
        }
        ++place;
    }
    return all;
}

Value lordAsHeFights(const char* genId)
{
    constexpr std::string_view ofHisPlace[]{"id", "masterId", "cityId", "hp", "govPst"};
    const Value record = rt::record();
    for (const Value one : garrisons().items())
        for (const auto& [field, value] : one.entries())
            if (one["id"] == genId && !std::ranges::count(ofHisPlace, field.text())) record.set(field, value);
    return record;
}

// --- Who holds a city that has no lord

Value militiaOf(const City& city)
{
    static const std::pair<std::string_view, Waves> militias[]{
        {"舞阴", {{{"kou5_0", 5}, {"kou4_0", 5}}}},
        {"安众", {{{"kou3_0", 8}, {"kou4_0", 8}, {"kou2_0", 8}}}},
        {"宛城", {{{"tie0", 1.1}, {"tie0", 1.1}, {"tie2", 1.1}, {"tie2", 1.1}}}}};
    const auto* found = std::ranges::find(militias, city.name, &std::pair<std::string_view, Waves>::first);
    return found == std::end(militias) ? Value() : enemyGroup(found->second);
}

} // namespace content
