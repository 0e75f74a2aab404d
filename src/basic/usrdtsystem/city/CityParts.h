// The sides of a city, each of which its view hands out: level, roads, tax, officials, spying, missions, fights and
// drop-outs. They hold the city and nothing else, and work everything out when they are asked.
#pragma once

#include "basic/usrdtsystem/rules/Cities.h"
#include "basic/usrdtsystem/rules/records/CityRecord.h"

namespace game {

class City;
class General;
class Mission;

class CityExtBase
{
public:
    explicit CityExtBase(const City& city);
    CityExtBase(const CityExtBase& other);
    CityExtBase& operator=(const CityExtBase& other);
    ~CityExtBase();

protected:
    const rules::CityRecord& cityObj() const;
    rt::Value addObj() const; // what the server attaches to it

    rt::Ref<const City> curCity;
};

struct CityLv : CityExtBase
{
    using CityExtBase::CityExtBase;
    using enum rules::CityUp;

    int lv() const; // from 0
    int topLv() const;
    int pvpTopLv() const;
    bool isTopLv() const { return lv() >= topLv(); }
    rules::CityUp getCanLvUp() const; // by the server's top level, also where the city's own is lower
};

struct CityPathTo : CityExtBase
{
    using CityExtBase::CityExtBase;

    std::vector<rt::Ref<City>> getPathToCityVec() const; // those that a road leads to
};

struct CityTax : CityExtBase
{
    using CityExtBase::CityExtBase;

    int getTaxCdLeftTime() const; // seconds; 0 or less: now
    bool canCollectTaxes() const { return getTaxCdLeftTime() <= 0; }

    // --- In the player's own world. The bonus counts only while the post is filled.
    int getTaxGameMoney() const { return tax(rules::Tax::gameMoney, false); }
    int getTaxFood() const { return tax(rules::Tax::food, false); }
    int getTaxGameMoneyNextLv() const { return tax(rules::Tax::gameMoney, true); }
    int getTaxFoodNextLv() const { return tax(rules::Tax::food, true); }
    double getTaxGameMoneyScaleEx() const { return bonus(rules::Tax::gameMoney); }
    double getTaxGameFoodScaleEx() const { return bonus(rules::Tax::food); }

    // --- In the shared one: war souls
    int getTaxWuHun() const;
    int getTaxWuHunNextLv() const;

private:
    int tax(rules::Tax tax, bool ofNextLevel) const;
    double bonus(rules::Tax tax) const;
    std::optional<int> secretaryLv(rules::Tax tax) const;
};

// None where the post is empty, or its holder has left the city.
struct CitySec : CityExtBase
{
    using CityExtBase::CityExtBase;

    rt::Ref<General> getBizSec() const;
    rt::Ref<General> getAgricSec() const;
    rt::Ref<General> getMedicGen() const;
    rt::Ref<General> getAdviserGen() const;
    rt::Ref<General> getStarGen() const;

private:
    rt::Ref<General> holderOf(const rt::Key& post) const;
};

struct CitySpy : CityExtBase
{
    using CityExtBase::CityExtBase;
    enum Answer
    {
        CITY_SPY_LEGAL = 0,
        CITY_SPY_CITY_NOT_EXIST = -1,
        CITY_SPY_CITY_ERROR = -2,
        CITY_SPY_CITY_IS_MINE = -3,
        CITY_SPY_SPY_EFFECT_REMAIN = -4
    };

    Answer getCanDoSpy() const;
    rt::Value getSpyCost() const;
    double getSpySuccessRate() const;

    int getSpyEffectCdLeftTime() const; // seconds; 0 or less: the player knows nothing of it
    bool isSpyEffectRemain() const { return getSpyEffectCdLeftTime() > 0; }
    int getUsrSpyEffectHours() const; // in his own world
    int getSpyEffectDuration() const { return getUsrSpyEffectHours() * int(rules::Calendar::hour); }
};

struct CityMissList : CityExtBase
{
    using CityExtBase::CityExtBase;

    std::vector<rt::Ref<Mission>> getMissList() const; // those that may be shown here now
    bool isMissExist() const;                          // any is attached, shown or not: cheap enough for each frame
};

struct CityFightList : CityExtBase
{
    using CityExtBase::CityExtBase;
    enum FightState
    {
        OUTFIGHT,
        INFIGHT,
        CHUFIGHT
    };

    std::vector<rt::Value> fightList() const; // the records of others' attacks that are under way, on a boss last
    bool isFightIng() const { return !fightList().empty(); }
    int witnessNum() const;        // of the first of them
    void getFightListData() const; // asks the server for those that have not ended

    int fightState() const;
    std::int64_t fightEndTime() const;
    std::int64_t fightEndWinTime() const;
};

struct CityDropOut : CityExtBase
{
    using CityExtBase::CityExtBase;

    double getRemainScale() const;    // of its reward, that an attack would bring now
    rt::Value getRwdArr() const;      // null when it has none, or nobody has seen this period's yet
    int getPvpNextChangeTime() const; // seconds until the share rises
};

} // namespace game
