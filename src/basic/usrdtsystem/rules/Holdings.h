// What a player holds, counted for the terms of missions and for the screens that show his progress. Levels count from
// 0. His generals are those of his own world who lead: assistants count only where a function says so.
#pragma once

#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Standing.h"

namespace game::rules {

class Holdings
{
public:
    explicit Holdings(const Standing& player) : player_(player) {}

    static constexpr int TENTH_LEVEL = 9, TWENTIETH_LEVEL = 19;

    // --- Cities
    int cities(int leastLevel = 0) const { return citiesIn(player_.pve, leastLevel); }
    int pvpCities() const { return citiesIn(player_.pvp, 0); }
    CityRecord city(std::string_view cityKey) const; // of his world; undefined when there is none
    bool ownsCity(std::string_view cityKey) const;   // throws when there is none
    bool hasWonTheLand() const;                      // now, or once
    int generalsIn(std::string_view cityKey) const;  // of the city's owner; throws when there is no such city
    int generalsBeside(const AreaTree& area, const std::string& masterId, std::string_view genId) const; // with him
    bool isStationed(std::string_view genId, std::string_view cityKey) const;

    // --- Generals with their assistants
    int ofQuality(int quality) const;
    int mature() const;
    int ofLevel(int leastLevel) const;
    int records() const; // of both worlds, legal or not

    // --- Generals
    int ofPower(int least) const;
    int ofHp(int least) const;
    rt::Value general(std::string_view genId) const; // the first; undefined without one
    rt::Value king() const;                          // whom he has made himself
    rt::Value keyGeneral(std::string_view genId) const { return genId == customKingId ? king() : general(genId); }
    static constexpr int NO_SKILL = -10, AT_THE_TOP = 100;
    int skillLevel(std::string_view genId, std::string_view skillId) const;
    int equipmentLevel(std::string_view genId, std::string_view cell) const; // as shown; 0 for an empty cell
    bool wears(std::string_view genId, std::string_view propId) const;       // "": any general

    // --- One general, by his record
    int hpOf(const rt::Value& general) const;
    int gradeOf(const rt::Value& general) const { return GeneralRecord(general).grade(); }
    int postOf(const rt::Value& general) const { return postLevelOf(general); }
    int powerOf(const rt::Value& general) const;
    int sexOf(const rt::Value& general) const;
    bool canGradeUp(const rt::Value& general) const; // and pay for it
    bool canPostUp(const rt::Value& general) const;

    // --- Things
    int items(std::string_view propId) const;
    bool hasEquipment(std::string_view propId) const { return items(propId) > 0 || wears("", propId); }
    static constexpr auto MONTH_CARD = "prop1034", QUARTER_CARD = "prop1035", YEAR_CARD = "prop1036";
    int cardDays(std::string_view propId, std::int64_t moment) const; // left, that day included
    int gold() const;
    int vipLevel() const;
    int biographyBattlesWon() const;

private:
    int citiesIn(const AreaTree& area, int leastLevel) const;
    CityRecord needCity(std::string_view cityKey) const;
    rt::Value worn(const rt::Value& general, const rt::Key& cell) const;
    bool canPay(const rt::Value& cost) const;
    rt::Value fellows() const { return player_.pve.generalsOf(player_.uid); }
    std::vector<rt::Value> leaders(const AreaTree& area, const std::string& masterId, std::string_view genId) const;
    std::vector<rt::Value> leaders(std::string_view genId = {}) const
    {
        return leaders(player_.pve, player_.uid, genId);
    }
    int ownersGeneralsIn(const AreaTree& area, std::string_view cityKey) const;
    int withAssistants(const std::function<bool(const rt::Value& general)>& counts) const;

    const Standing& player_;
};

int versionCode(std::string_view version); // "1.3.4" is 10304, "1.3" is 103

} // namespace game::rules
