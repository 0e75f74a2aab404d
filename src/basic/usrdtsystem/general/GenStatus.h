// A general's attributes and his fight power, as rules/Strength.h works them out. They are kept for as long as nothing
// has changed that they are made of.
#pragma once

#include "basic/usrdtsystem/general/GenExtBase.h"
#include "basic/usrdtsystem/rules/Generals.h"
#include "basic/usrdtsystem/rules/Strength.h"

namespace game {

class GenStatus : public GenExtBase
{
public:
    using GenExtBase::GenExtBase;

    static constexpr auto STATUS_CMD = "cmd", STATUS_FRC = "frc", STATUS_IQ = "iq", STATUS_AGI = "agi";
    static constexpr auto FSTATUS_STR = "str", FSTATUS_DFS = "dfs", FSTATUS_ATS = "ats", FSTATUS_ADF = "adf",
                          FSTATUS_DEX = "dex", FSTATUS_AGL = "agl", FSTATUS_HP = "hp";

    const rules::Strength& strength() const; // all at once
    int getFightPower() const { return strength().power; }

    // --- With equipment and assistants. Whole numbers but for "dex" and "agl"; 0 for a key that is none of the ten.
    double getSt(const rt::Key& stKey) const;
    double getStatus(const rt::Key& stKey) const { return getSt(stKey); }
    int getCmd() const { return value(rules::CMD); }
    int getFrc() const { return value(rules::FRC); }
    int getIq() const { return value(rules::IQ); }
    int getAgi() const { return value(rules::AGI); }
    int getStr() const { return value(rules::STR); }
    int getDfs() const { return value(rules::DFS); }
    int getAts() const { return value(rules::ATS); }
    int getAdf() const { return value(rules::ADF); }

    // --- Before these add to the attribute itself
    int getStBase(const rt::Key& stKey) const;
    int getCmdBase() const { return base(rules::CMD); }
    int getFrcBase() const { return base(rules::FRC); }
    int getIqBase() const { return base(rules::IQ); }
    int getAgiBase() const { return base(rules::AGI); }
    int getStrBase() const { return base(rules::STR); }
    int getDfsBase() const { return base(rules::DFS); }
    int getAtsBase() const { return base(rules::ATS); }
    int getAdfBase() const { return base(rules::ADF); }
    int getBaseFtStatus(const rt::Key& stKey, bool emptyCalc = false) const; // emptyCalc: nor to what it follows from

    // --- With what the star general of his team gives him
    void rfStarGeneral();
    int getStatusStarChgVal(const rt::Key& stKey) const { return rt::toInt(starGenChg_[stKey]); }
    int getFightPowerIncludeStar() const;

    // --- How far the trained ones can go: by birth, by what he gained, and both
    int initCmdLmt() const { return rules::bornLimit(genCfg(), STATUS_CMD); }
    int initFrcLmt() const { return rules::bornLimit(genCfg(), STATUS_FRC); }
    int initIqLmt() const { return rules::bornLimit(genCfg(), STATUS_IQ); }
    int initAgiLmt() const { return rules::bornLimit(genCfg(), STATUS_AGI); }
    int cmdExtLmt() const { return rules::gainedLimit(genObj(), STATUS_CMD); }
    int frcExtLmt() const { return rules::gainedLimit(genObj(), STATUS_FRC); }
    int iqExtLmt() const { return rules::gainedLimit(genObj(), STATUS_IQ); }
    int agiExtLmt() const { return rules::gainedLimit(genObj(), STATUS_AGI); }
    int getStRealLmt(const rt::Key& stKey) const { return rules::realLimit(genObj(), genCfg(), stKey); }
    int cmdRealLmt() const { return getStRealLmt(STATUS_CMD); }
    int frcRealLmt() const { return getStRealLmt(STATUS_FRC); }
    int iqRealLmt() const { return getStRealLmt(STATUS_IQ); }
    int agiRealLmt() const { return getStRealLmt(STATUS_AGI); }

    bool isStatusFull(const rt::Key& stKey = {}) const; // none: all four
    bool isHpFull(const rt::Value& genObj) const;       // that record's health, against this general's cap

    void reckonAnew() { keptFor_.clear(); } // at the next question
    void forget();                          // all about the general who was here before

private:
    int value(rules::Attribute attribute) const { return rt::toInt(strength().value[attribute]); }
    int base(rules::Attribute attribute) const { return rt::toInt(strength().base[attribute]); }
    rt::Value fellows() const;

    mutable rules::Strength kept_;
    mutable std::vector<rt::Value> keptFor_;
    rt::Value starGenChg_;
};

} // namespace game
