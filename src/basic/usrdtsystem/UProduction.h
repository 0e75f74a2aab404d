// The levels of the brewery and of the pill furnace, and what a cup or a pill is worth.
#pragma once

#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/base/UDtBase.h"
#include "basic/usrdtsystem/gcondt/ConDrugBase.h"
#include "basic/usrdtsystem/gcondt/ConWineBase.h"

namespace game {

class General;

class UWorkshop : public UDtBase
{
protected:
    // Screens read both fields of a workshop's record directly, so it is completed here.
    static int experienceOf(const rt::Key& workshop)
    {
        const rt::Value record = mainBlock()[workshop];
        for (const char* key : {"exp", "cdEndTime"})
            if (record.isRecord() && record[key].isNothing()) record.set(key, 0);
        return rt::toInt(record["exp"]);
    }
};

class UWine final : public UWorkshop
{
public:
    static constexpr auto NAME = "UWine";
    static UWine& instance() { return rt::singleton<UWine>(); }

    int getUsrJiuFangLv() const { return conWineBase->getJiuFangLvFromExp(experienceOf("jiufang")); }
    int getGenDrinkWineStatusPt(const General&, const rt::Key& /*wine*/) const { return 1; }

private:
    friend UWine& rt::singleton<UWine>();
    UWine() = default;
};

class UDrug final : public UWorkshop
{
public:
    static constexpr auto NAME = "UDrug";
    static UDrug& instance() { return rt::singleton<UDrug>(); }

    int getUsrDanLuLv() const { return conDrugBase->getDanLuLvFromExp(experienceOf("danlu")); }
    int getGenEatDrugStatusPt(const General&, const rt::Key& /*pill*/) const { return 1; }

private:
    friend UDrug& rt::singleton<UDrug>();
    UDrug() = default;
};

} // namespace game
