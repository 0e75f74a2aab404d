// The roll call and the divination: where a player's records of them stand at a moment.
#pragma once

#include "basic/usrdtsystem/rules/Standing.h"

namespace game::rules {

// A training lasts some days, with one roll call on each. The index after its last day is that of its completion.
struct RollCall
{
    static constexpr auto EVENT = "dianmao";
    enum Action
    {
        START, // {trainId}
        SIGN,  // {trainId, dayIndex, planIndex}
        CARD   // {missId}
    };
    struct Card
    {
        const char *tag, *propId, *missId, *rwdId;
    };
    static constexpr Card cards[]{
        {.tag = "MonthCard", .propId = "prop1034", .missId = "dmyk", .rwdId = "yueka_everyday"},
        {.tag = "SeasonCard", .propId = "prop1035", .missId = "dmjk", .rwdId = "jika_everyday"},
        {.tag = "YearCard", .propId = "prop1036", .missId = "dmnk", .rwdId = "nianka_everyday"},
    };

    explicit RollCall(const Standing& player);

    rt::Value trainingOf(const rt::Value& id) const; // {id, name, arr}; nothing for what the table lacks
    rt::Value running() const { return trainingOf(record["curTrain"]); }
    int days() const { return record["trainArr"].size(); }
    int signedDays() const;
    bool isSigned(int day) const { return record["trainArr"][day].truthy(); }
    bool canDianMao() const; // also without a training, and after its last day

    rt::Value settings, record;
    int today; // its index
};

struct Divination
{
    static constexpr auto EVENT = "shengxia", PRIVILEGE = "jpsx200YB";
    static constexpr auto AMOUNT = "zhanbuLastTimesNum", CITIES = "pvpGetCity",
                          RELIEFS = "tongqianLingquTimes"; // counters
    enum Action
    {
        DIVINE,
        CLAIM_GOLD,
        CLAIM_BOX, // {index}
        BEG,
        CLAIM_COPPER,
        CLAIM_EXTRA_BOX
    };
    enum State
    {
        IDLE,
        WAITING,
        CLAIMABLE,
        NOT_ALLOWED // of the relief only
    };
    struct Window // in which a reward can be claimed: both ends belong to it
    {
        std::int64_t from, until;
    };

    explicit Divination(const Standing& player);

    // --- Gold
    Window goldWindow() const;
    State goldState() const;
    int plainGold() const; // by his VIP level
    double goldFactor() const { return factor("yuanbaoTequanAdd"); }
    int gold() const { return int(plainGold() * goldFactor()); }

    // --- Copper
    Window copperWindow() const;
    State copperState() const;
    State reliefState() const; // the same, but not allowed to the rich, nor too often
    int copper() const { return int(setting("tongqianRwdNum") * factor("tongqianTequanAdd")); }

    // --- The boxes that follow those of the VIP missions
    int extraBoxesTaken() const { return rt::toInt(record["yuwaiVipLingquTimes"]); }
    int citiesForExtraBox() const { return setting("yuwaiVipRewardGap") * (extraBoxesTaken() + 1); }
    int cities() const { return int(player.deeds().total(CITIES)); }

    int setting(const rt::Key& key) const { return rt::toInt(settings[key]); }

    const Standing player;
    rt::Value settings, record;

private:
    double factor(const rt::Key& key) const;
    State stateOf(const rt::Key& begun, const rt::Key& claimed, const Window& window) const;
};

} // namespace game::rules
