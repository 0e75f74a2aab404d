// The generals as they are by birth, and the settings that hold for all of them.
//
// Questions about one take a record beside the id: when it is given, as for generals that players made, it answers
// instead of the table.
#pragma once

#include "basic/usrdtsystem/BINOBJ/BINgenCon.h"
#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConGenBase final : public ConTable<ConGenBase>
{
    static constexpr ConPart settings{"basicPub", "general"};

public:
    static constexpr ConAbout about{"ConGenBase", {"genCon", &BINgenCon::reset}};

    static constexpr std::string_view CUST_CR_GEN_ID = "g9998", CUST_CR_KING_ID = "g9999"; // made by the player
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

    static bool isCustGenId(std::string_view genId) { return genId == CUST_CR_GEN_ID || genId == CUST_CR_KING_ID; }
    void resetBinCon() { makeKept(); }

    // --- One general
    bool isGenLegal(const rt::Key& genId) const { return isCustGenId(genId.text()) || BINgenCon::isNode(genId); }
    rt::Value getGenCfgKeyVal(const rt::Key& genId, const rt::Key& field, const rt::Value& otherwise = nullptr,
                              const rt::Value& custCfg = {}) const
    {
        return (custCfg.isNothing() ? BINgenCon::getKeyByNode(genId, field) : custCfg[field]).orElse(otherwise);
    }
    int getGenQuality(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return rt::toInt(getGenCfgKeyVal(genId, "quality", 0, custCfg));
    }
    int getGenSex(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return rt::toInt(getGenCfgKeyVal(genId, "sex", 0, custCfg));
    }
    std::string getGenIconId(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return rt::toText(getGenCfgKeyVal(genId, "iconId", "", custCfg));
    }
    std::string getGenIconUrl(const rt::Key& genId, const rt::Value& custCfg = {}) const;

    // --- Settings for all
    rt::Value getGenBasicCfg() const { return settings(); }
    rt::Value getGenBasicKeyVal(const rt::Key& key, const rt::Value& otherwise = nullptr) const
    {
        return settings(key).orElse(otherwise);
    }
    int getGenMhExtLvsPerTimes() const { return settings.integer("mh", "extLvsPerTimes"); } // levels per transformation
};

} // namespace game
