/*
 * Answers what a city is and how it stands by joining its record with the tables and with the
 * stores of kingdoms, generals and cities. resetCity() settles the id, key and area from which the
 * rest follows; answers are then worked out on each call, so that the clock and the other stores
 * are read as they stand. The area decides much: the player's own world and the shared one differ
 * in their tables, in the limit of generals and in what permits a fight.
 */
#include "basic/usrdtsystem/city/City.h"

#include "basic/LocalResPath.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/UIdentity.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/gcondt/ConCityBase.h"
#include "basic/usrdtsystem/gcondt/ConPvpBase.h"
#include "utils/user/UserData.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr ConPart settings{"basicPub", "city"};

} // namespace

const rt::ClassInfo& City::classInfo()
{
    static const auto info = rt::describe<City>("City", UDtBase::classInfo())
                                 .property("name", &City::name)
                                 .property("masterId", &City::masterId)
                                 .property("lv", &City::lv);
    return info;
}

void City::resetCity(const Key& inId, const Value& inCityObj, const Key& inCityKey, const Key& inArea)
{
    cityObj_ = inCityObj;
    // The id in the record wins over inId, which serves where the record has none. It must be
    // settled before ownCfg_ is looked up by it.
    id_ = inCityObj["id"].isNothing() ? inId : Key(rt::toText(inCityObj["id"]));
    cityKey_ = inCityKey;
    area_ = inArea;
    ownCfg_ = BINcityCon::getObject(id_);
    init();
}

// --- Which it is

bool City::isPveCity() const { return area_ == UserData::pveKey(); }
// The key is that of the present shared world, so a city of a former one is no pvp city any more
// and cityCfg() falls back to ownCfg_ for it.
bool City::isPvpCity() const { return area_ == UserData::pvpKey(); }

// A new season may bring another table without a word to the city.
Value City::cityCfg() const { return isPvpCity() ? conCityBase->getPvpCityIdConfig(id_) : ownCfg_; }

// --- What the tables say

// Its owner may have chosen another one.
std::string City::name() const { return textOrEmpty(cityObj_["name"].orFalsy(cityCfg()["name"])); }

std::string City::deatilName() const
{
    // Counted in UTF-16 units, because a common Chinese character takes three bytes in UTF-8 and
    // the plain string would have a size of 6 for two of them. Only a name of exactly two units
    // gets the gap.
    std::u16string units = rt::toUnits(name());
    if (units.size() == 2) units.insert(1, u" ");
    return rt::fromUnits(units);
}

std::string City::intro() const { return textOrEmpty(cityCfg()["intro"]); }
std::string City::fightSceneUrl() const { return textOrEmpty(cityCfg()["scene2d"]); }
// A type of 0 in the table counts as none, and the record is asked instead.
int City::type() const { return rt::toInt(cityCfg()["type"].orFalsy(cityObj_["type"])); }
int City::extType() const { return rt::toInt(cityCfg()["extType"].orFalsy(cityObj_["extType"])); }
int City::dpType() const { return rt::toInt(cityObj_["dpType"]); }
int City::ptX() const { return rt::toInt(cityCfg()["ppX"]); }
int City::ptY() const { return rt::toInt(cityCfg()["ppY"]); }
int City::ptZ() const { return rt::toInt(cityCfg()["ppZ"]); }
// A 0 in the table is kept as an element; only a missing entry becomes -1.
int City::element() const { return rt::toInt(cityCfg()["element"].orElse(-1)); }
bool City::isEmptyElement() const { return element() == -1; }

int City::lv() const { return cityObj_.level(); }

// --- Its pictures

std::string City::iconId() const { return type() ? rt::textOf("t", type()) : rt::textOf("lv", lv()); }
std::string City::iconUrl() const { return LocalResPath::getCityIconPath(iconId()); }

std::string City::nameUrl() const
{
    return isPveCity() ? LocalResPath::getCityNamePath(id_.text()) : LocalResPath::getPvpCityNamePath(id_.text());
}

bool City::isHide() const { return cityObj_.isHidden(); }

// --- Its owner

std::string City::masterId() const { return cityObj_.owner(); }
std::string City::plunderId() const { return cityObj_.tributeTaker(); }
bool City::isUsrMaster() const { return cityObj_.isOf(UserData::uid()); }

// A lord is one of his own generals, under his uid as the key.
rt::Ref<General> City::masterGen() const
{
    return isUsrMaster() ? nullptr : uGenBase->getGeneral(NAME, UserData::pveKey(), masterId(), masterId());
}

std::string City::masterName() const
{
    // Comes first, since masterGen() gives nobody for the player's own cities.
    if (isUsrMaster()) return uIdentityBase->getUsrNickName();
    const auto lord = masterGen();
    return lord ? lord->name() : "";
}

rt::Ref<Kingdom> City::kingdom() const { return UKingdomList::instance().getKingdom(area_, masterId()); }

int City::flag() const
{
    const auto realm = kingdom();
    return realm ? realm->flag() : 0;
}

bool City::isUsrMainCity() const
{
    return isPveCity() && UCityList::instance().getMainCityKey(area_, masterId()) == cityKey_;
}

// --- Its generals

int City::getGenNum() const { return UCityList::instance().getCacheAreaCityGenNum(area_, cityKey_); }

// Only a seat is free of the rule, and isUsrMainCity() is false in the shared world, so there the
// rule is asked for each city.
int City::genNumLmt() const { return isUsrMainCity() ? 0 : rules::generalLimit(settings(), lv(), isPvpCity()); }

std::vector<rt::Ref<General>> City::getGenList(int type) const
{
    return uGenBase->getGenVecMatchTerm(NAME, {.area = area_, .masterId = type ? "" : masterId(), .cityKey = cityKey_});
}

// --- War

int City::cityMorale() const { return rules::moraleOf(cityObj_, now()); }
bool City::mianZhan() const { return mianZhanTime() > 0; }

int City::mianZhanTime() const
{
    const auto realm = kingdom();
    return realm ? realm->mianZhanTime() : 0;
}

bool City::canFight() const
{
    // In the player's own world neither truce nor fight is looked at; in the shared one both must
    // be absent.
    return isPveCity() || (!mianZhan() && cityFightList().fightState() != CityFightList::INFIGHT);
}

bool City::canBeFightByUser() const { return !isUsrMaster() && UCityList::getCanFightState(*this); }
bool City::declaredWar() const { return UPvpArea::instance().hasDeclared(masterId()); }

bool City::isWarning() const { return !isPveCity() && ConPvpBase::instance().getPvpStartCity().indexOf(cityKey_) >= 0; }

int City::lianjiCdTime() const
{
    const auto attacked = rt::toInt64(cityObj_["lianjiAttckTs"]);
    const int pause = rt::toInt(ConPvpBase::instance().getPvpConfig()["lianji"]["cdSecTime"]);
    // Attacked at 1000 with a pause of 600, it leaves 400 at 1200; at 1700 the -100 becomes 0. The
    // sum is made in 64 bits, and only the small difference is narrowed. Without an attack there
    // is no pause.
    return attacked ? std::max(rt::toInt(attacked + pause - now()), 0) : 0;
}

bool City::canLianjiMinTs() const { return rt::toInt(cityObj_["lianjiMinTs"]) < 2; }

} // namespace game
