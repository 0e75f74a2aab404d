// Cities as they are by birth, and the settings that hold for all of them.
//
// A city's key names its place on a map: "cC" and its coordinates, "cC4_5". Its id names its row in the tables.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINcityCon.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Cities.h"

namespace game {

class ConCityBase final : public ConTable<ConCityBase>
{
    static constexpr ConPart settings{"basicPub", "city"};

public:
    static constexpr ConAbout about{"CCityBase", {"cityCon", &BINcityCon::reset}};
    static constexpr std::string_view SERPERCITY = "cC";

    // --- Settings
    rt::Value getCityBasicCfg() const { return settings(); }
    rt::Value getCityBasicKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings(key).orElse(otherwise);
    }
    int getCityAppointSecLvLmt() const { return rt::toInt(settings("appointSecLvLmt").orElse(2)); }
    std::string getUsrMainCityKey() const { return rt::toText(settings("usrMainCityKey").orElse("cC4_5")); }
    rt::Value getAttackCityList() const { return settings("attackList").orElse(rt::array()); }

    // --- By the city's level: taxes, and the generals that it has room for
    int getCityTaxCdTime() const { return settings.integer("taxCdTime"); }
    int getCityTaxGameMoney(int cityLv) const { return rules::taxOf(settings(), rules::Tax::gameMoney, cityLv, {}); }
    int getCityTaxFood(int cityLv) const { return rules::taxOf(settings(), rules::Tax::food, cityLv, {}); }
    double getCityBizTaxGameMoneyScaleEx() const { return rt::toNumber(settings("bizTaxGameMoneyScaleEx")); }
    double getCityAgricTaxFoodScaleEx() const { return rt::toNumber(settings("agricTaxFoodScaleEx")); }
    int getCityGenNumLmt(int cityLv) const { return rules::generalLimit(settings(), cityLv, false); }
    int getPvpCityGenNumLmt(int cityLv) const { return rules::generalLimit(settings(), cityLv, true); }

    // --- Spies
    rt::Value getCitySpyCost(int cityLv) const; // a list of GRwdCost
    int getCitySpyNormalHours() const { return settings.integer("spyDuration"); }
    double getCitySpyNormalSuccessRate() const { return rt::toNumber(settings("spyNormalSuccessRate")); }
    int getSpyCityExtHoursFromVipLv(int vipIndex) const;
    int getSpyCityMustSucceed(int vipIndex) const; // 1: he does

    // --- Cities of the player's own world, known from the first login on
    bool isCityLegal(const rt::Key& cityKey) const { return idByKey_.has(cityKey); }
    bool isCityIdLegal(const rt::Key& cityId) const { return BINcityCon::isNode(cityId); }
    rt::Value getCityCfgKeyVal(const rt::Key& cityId, const rt::Key& field, const rt::Value& otherwise = nullptr) const
    {
        return BINcityCon::getKeyByNode(cityId, field).orElse(otherwise);
    }
    std::string getCityName(const rt::Key& cityId) const { return textOrEmpty(getCityCfgKeyVal(cityId, "name")); }
    std::string getCityIntro(const rt::Key& cityId) const { return textOrEmpty(getCityCfgKeyVal(cityId, "intro")); }

    // --- Cities of the shared world, in the present kind of season
    rt::Value getPvpTotalCityConfig() const;
    rt::Value getPvpTotalCityInitConfig() const; // as a season begins
    rt::Value getPvpCityIdConfig(const rt::Key& cityId) const
    {
        return getPvpTotalCityConfig()[cityId].orElse(nullptr);
    }
    rt::Value getPvpCityCfgKeyVal(const rt::Key& cityId, const rt::Key& field,
                                  const rt::Value& otherwise = nullptr) const
    {
        const rt::Value city = getPvpCityIdConfig(cityId);
        return city.isNull() ? city : city[field].orElse(otherwise); // null for a city that does not exist
    }
    // Names made of the coordinates: two characters, or three unless the type is 0.
    std::string getPvpCityName(const rt::Key& inPvpCityKey, int type) const;
    std::string getPvpCityNameXY(int x, int y, int type) const;

    // --- Keys. A minus is written as "@".
    struct Place
    {
        int x = 0, y = 0;
        bool operator==(const Place&) const = default;
    };
    static Place cutCityPoint(std::string_view cityKey);
    static std::string getCityByXuHao(int x, int y);

protected:
    void onConfigRefresh(const rt::Key& notice, const rt::Value& names) override;

private:
    rt::Value idByKey_;
};

} // namespace game
