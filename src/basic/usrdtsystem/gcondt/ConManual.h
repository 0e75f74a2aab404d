// The handbook of all generals.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"

namespace game {

class ConManual final : public ConTable<ConManual>
{
    static constexpr ConPart settings{"basicPub", "manual", "general"};

public:
    static constexpr ConAbout about{"ConManual"};

    rt::Value getManualList() const { return settings("mainType").orElse(rt::array()); }      // {star, sex, qlt} each
    rt::Value getSpecialGenList() const { return settings("specialId").orElse(rt::array()); } // ids that it leaves out
    std::string getActiveCostId() const { return settings.text("atvCostId"); }                // of entering a general
};

} // namespace game
