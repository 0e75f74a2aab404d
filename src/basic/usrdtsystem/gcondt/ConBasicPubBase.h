// The general settings: a table for each feature, which the tables of rules read, and some small ones that are answered
// here.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConBasicPubBase final : public ConTable<ConBasicPubBase>
{
    static constexpr ConPart settings{"basicPub"};

public:
    static constexpr ConAbout about{"ConBasicPubBase"};
    static constexpr std::string_view WINPVE = "winPve_"; // before the id of a city that was won

    rt::Value getBasicPubCfg() const { return settings(); }
    rt::Value getBasicPubKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings(key).orElse(otherwise);
    }
    rt::Value getBasicGuideKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings("guide", key).orElse(otherwise);
    }
    rt::Value getBasicMissKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings("showMissList", key).orElse(otherwise);
    }

    // --- Players
    bool isSysINFOSpUid() const; // his profile shows what the system knows
    int getNewPlayerMaxCityNum() const { return settings.integer("user", "newPlayerMaxCityNum"); }
    int getProgressTipNum() const { return settings.integer("guide", "progressBarNum"); } // tips on the loading screen

    // --- Words and pictures
    std::string getChineseHour(int hour) const;
    std::string getZhangJieStr(int index) const; // the title of a chapter
    double getMaxLifeSc(int maxLife) const;      // how long a bar of so much life is
    std::string getPveCityNumTexture(int cityNum, int type) const;
    std::string getPveCityNumTip(int cityNum) const; // what the next cities will bring

    // --- After a fight, by its kind: for a city won, WINPVE and its id
    rt::Value getFightResultTip(const rt::Key& type) const { return settings("fightResultTip", type); }
    bool hasWinPveCityTip(std::string_view city) const
    {
        return getFightResultTip(rt::textOf(WINPVE, city)).isRecord();
    }
    std::string getWinPveCityWenJi(const rt::Key& type) const { return settings.text("fightResultTip", type, "wenji"); }
};

} // namespace game
