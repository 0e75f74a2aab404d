// The attributes of generals: their names, how they show, how one is worked out from others.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConGenStatusBase final : public ConTable<ConGenStatusBase>
{
public:
    static constexpr ConAbout about{"ConGenStatusBase"};

    // --- Keys
    static constexpr std::array NORMAL_STATUS_KEY_VEC =
        std::to_array<std::string_view>({"cmd", "frc", "iq", "agi", "str", "dfs", "ats", "adf", "dex", "agl"});
    static constexpr std::span STATUS_KEY_LIST = std::span(NORMAL_STATUS_KEY_VEC).first<4>(); // basic ones
    static constexpr std::span FST_KEY_LIST = std::span(NORMAL_STATUS_KEY_VEC).last<6>();     // those of fights
    static constexpr auto FSTATUS_HP = "hp";
    static constexpr auto BNS_STR = "bnsStr", BNS_DFS = "bnsDfs", BNS_ATS = "bnsAts", BNS_ADF = "bnsAdf",
                          BNS_DEX = "bnsDex", BNS_AGL = "bnsAgl";
    static constexpr auto ATK_BNS_WATER = "atkBnsWater", ATK_BNS_FIRE = "atkBnsFire", ATK_BNS_EARTH = "atkBnsEarth",
                          ATK_BNS_RAY = "atkBnsRay";

    rt::Value STATUS_KEY_NAME_OBJ() const; // by key; the same for as long as the table runs
    bool isStatusKeyLegal(const rt::Key& stKey) const { return one(stKey).isRecord(); }

    // --- One attribute
    std::string getStatusName(const rt::Key& stKey, int type = 0) const; // type 1: in short
    std::string getStatusBnsName(const rt::Key& stKey) const;            // of a bonus on it
    int getStatusValShowType(const rt::Key& stKey) const { return rt::toInt(one(stKey)["showType"]); }
    int getStatusInitVal(const rt::Key& stKey) const { return rt::toInt(one(stKey)["initVal"]); }
    rt::Value getStatusCalcObj(const rt::Key& stKey) const { return one(stKey)["valCalc"].orElse(nullptr); }

    // Where a general's limit of it stands: by birth, and what he gained.
    std::string getLmtKey(const rt::Key& stKey) const { return keyOf(stKey, "lmtKey", "Lmt"); }
    std::string getExtLmtKey(const rt::Key& stKey) const { return keyOf(stKey, "extLmtKey", "ExtLmt"); }

    rt::Value getAddInfoCfg(const rt::Key& typeKey) const { return ConPart{"genAddInfo"}(typeKey); } // kinds of bonus

protected:
    void disposeFun() override;

private:
    rt::Value one(const rt::Key& stKey) const { return STATUS_KEY_NAME_OBJ()[stKey]; }
    std::string keyOf(const rt::Key& stKey, std::string_view field, std::string_view ending) const;

    mutable rt::Value all_;
};

} // namespace game
