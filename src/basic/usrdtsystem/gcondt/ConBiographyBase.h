// The biographies of generals and their battles, and what it takes to enter one.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Biographies.h"

namespace game {

class ConBiographyBase final : public ConTable<ConBiographyBase>
{
    static constexpr ConPart lives{"biography", "bio"}, settings{"basicPub", "biography"};

public:
    static constexpr ConAbout about{"ConBiographyBase"};

    // --- Settings
    std::string getBioTotalName() const { return settings.text("name"); }
    rt::Value getMainTypeNames() const { return settings("mainType"); }
    std::string getMainTypeName(int index) const { return settings.text("mainType", index); }
    std::string getBattleRwdId(bool first = true) const
    {
        return settings.text("rwd", first ? "bioBatFirstTimeCompRwd" : "bioBatOtherRwd");
    }

    // --- Battles a day: to be won, more of them by a privilege, and to be fought again
    int getBioBatDayComNumLmt(int vipLv) const;
    int getTqExtComNumLmt() const { return settings.integer("tqExtComNumLmt"); }
    int getBioBatDayRFTimesLmt() const { return rt::toInt(settings("bioBatDayRFTimesLmt").orElse(5)); }

    // --- Entering. Without generals those of the battle go; their records are as in ConGenBase, by position.
    int getGenToBattleMinGdLmt(const rt::Key& genId, const rt::Value& custCfg = {}) const; // his least grade
    int getKingGenEnterUserMoney() const { return settings.integer("enterBatCost", "kingGenEnterUserMoney"); }
    rules::EntryCost getBioBatEnterCost(const rt::Key& batId, const rt::Key& chiefId,
                                        const std::vector<rt::Key>& genIds = {},
                                        const std::vector<rt::Value>& genCfgs = {}, int fightType = 0) const;

    // --- One biography
    rt::Value getTotalBioConfig() const { return lives(); }
    rt::Value getBioCfg(const rt::Key& bioId) const { return lives(bioId); }
    bool isBioIdLegal(const rt::Key& bioId) const { return lives(bioId).isRecord(); }
    rt::Value getBioReleatedId(const rt::Key& bioId) const { return lives(bioId, "relatedId"); } // its battles
    std::string getBioName(const rt::Key& bioId) const { return lives.text(bioId, "name"); }
    bool isBioLocked(const rt::Key& bioId) const { return lives.integer(bioId, "lock") == 1; }
    int getBioMainType(const rt::Key& bioId) const { return lives.integer(bioId, "mainType"); }
    std::string getBioBkTextureKey(const rt::Key& bioId) const
    {
        return rt::toText(lives(bioId, "lcBkTextKey").orElse("lz_" + bioId.text()));
    }

    // --- One battle
    rt::Value getTotalBattletleConfig() const { return rules::biographyBattles(clientTables()); }
    rt::Value getBattleCfg(const rt::Key& batId) const { return getTotalBattletleConfig()[batId].orElse(nullptr); }
    bool isBattleIdLegal(const rt::Key& batId) const { return getBattleCfg(batId).isRecord(); }
    std::string getBattleMapId(const rt::Key& batId) const { return textOrEmpty(getBattleCfg(batId)["map"]["id"]); }
    rt::Value getBattleFixedGen(const rt::Key& batId) const { return getBattleCfg(batId)["fixedGen"].orElse(nullptr); }
    bool isBattleLocked(const rt::Key& batId) const { return rt::toInt(getBattleCfg(batId)["lock"]) == 1; }
};

} // namespace game
