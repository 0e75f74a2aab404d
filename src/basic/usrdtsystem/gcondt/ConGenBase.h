// The generals as they are by birth, and the settings that hold for all of them.
//
// Questions about one take a record beside the id: when it is given, as for generals that players made, it answers
// instead of the table.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Generals.h"

namespace game {

class ConGenBase final : public ConTable<ConGenBase>
{
    static constexpr ConPart settings{"basicPub", "general"};

public:
    static constexpr ConAbout about{"ConGenBase", {"genCon", &BINgenCon::reset}};

    static constexpr std::string_view CUST_CR_GEN_ID = rules::customGeneralId, CUST_CR_KING_ID = rules::customKingId;
    enum Sex
    {
        SEX_MALE,
        SEX_FEMALE
    };
    enum RoleType
    {
        ROLETYPE_GENERAL,
        ROLETYPE_SECRETARY
    };
    enum Quality
    {
        QUALITY_GREEN,
        QUALITY_BLUE,
        QUALITY_PURPLE,
        QUALITY_GOLD,
        QUALITY_ORANGE
    };
    enum Period
    {
        PERIOD_MENGDONG,
        PERIOD_CHENGZHANG,
        PERIOD_DUNWU,
        PERIOD_CHENGSHU
    };

    static bool isCustGenId(std::string_view genId) { return rules::isCustomGeneral(genId); } // made by a player
    void resetBinCon() { makeKept(); }

    // --- One general
    bool isGenLegal(const rt::Key& genId) const { return isCustGenId(genId.text()) || BINgenCon::isNode(genId); }
    rt::Value getGenCfg(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return custCfg.isNothing() ? BINgenCon::getObject(genId) : custCfg;
    }
    rt::Value getGenCfgKeyVal(const rt::Key& genId, const rt::Key& field, const rt::Value& otherwise = nullptr,
                              const rt::Value& custCfg = {}) const
    {
        return getGenCfg(genId, custCfg)[field].orElse(otherwise);
    }
    int getGenQuality(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return rt::toInt(getGenCfg(genId, custCfg)["quality"]);
    }
    int getGenSex(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return rt::toInt(getGenCfg(genId, custCfg)["sex"]);
    }
    int getGenRoleType(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return rt::toInt(getGenCfg(genId, custCfg)["roleType"]);
    }
    int getGenKingSign(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return rt::toInt(getGenCfg(genId, custCfg)["kingSign"]);
    }
    bool isKingSignGen(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return getGenKingSign(genId, custCfg) == 1;
    }
    rt::Value getSkillLmtList(const rt::Key& genId, const rt::Value& custCfg = {}) const // lists of skill ids
    {
        return getGenCfgKeyVal(genId, "skillLmtList", nullptr, custCfg);
    }
    bool isGenDestroyQltLegal(const rt::Key& genId, const rt::Value& custCfg = {}) const;

    // --- His pictures
    std::string getGenIconId(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return textOrEmpty(getGenCfg(genId, custCfg)["iconId"]);
    }
    std::string getGenIconUrl(const rt::Key& genId, const rt::Value& custCfg = {}) const;
    std::string getGenHalfBodyUrl(const rt::Key& genId, const rt::Value& custCfg = {}) const;
    std::string getGenHalfBodyCartonUrl(const rt::Key& genId, const rt::Value& custCfg = {}) const;

    // --- His names. The table may know him by a name of his own; with a record he always goes by family and given
    // name, and the word for his pieces stands in brackets.
    std::string getGenName(const rt::Key& genId, const rt::Value& custCfg = {}) const;
    std::string getGenFullNameXMZ(const rt::Key& genId, const rt::Value& custCfg = {}) const; // with his courtesy name
    std::string getGenPieceName(const rt::Key& genId, const rt::Value& custCfg = {}) const;

    // --- Settings for all
    rt::Value getGenBasicCfg() const { return settings(); }
    rt::Value getGenBasicKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings(key).orElse(otherwise);
    }
    rt::Value getGenQltNameArr() const { return settings("qltNameArr"); }
    rt::Value getGenSexArr() const { return settings("sex"); }
    rt::Value getGenRoleTypeArr() const { return settings("roleType"); }
    double getGenInitMorale() const { return rt::toNumber(settings("initMorale").orElse(1)); }
    int getGenMaxMhTimes() const { return settings.integer("mh", "maxTimes"); }             // transformations
    int getGenMhExtLvsPerTimes() const { return settings.integer("mh", "extLvsPerTimes"); } // levels for each

    // --- Stamina
    int getTlSecondsToTl() const { return rules::StaminaRules(clientTables()).secondsPerPoint; }
    double getSecondsToTl() const { return 1.0 / getTlSecondsToTl(); } // points a second
    int getGenInitTlTopLmt() const { return rules::StaminaRules(clientTables()).firstCap; }
    int getExtTlLmtPerLv() const { return rules::StaminaRules(clientTables()).capPerLevel; }
    int getGenTlVipExQltLmt() const { return rules::StaminaRules(clientTables()).vipQuality; }

    // --- The experience that a fight brings
    int getGenExpMul() const { return rt::toInt(settings("exp_Mul").orElse(20)); }
    int getGenExpMaxLevDiff() const { return rt::toInt(settings("exp_MaxLevDiff").orElse(8)); }
    int getGenExpLevAdd() const { return rt::toInt(settings("exp_LevAdd").orElse(20)); }
};

} // namespace game
