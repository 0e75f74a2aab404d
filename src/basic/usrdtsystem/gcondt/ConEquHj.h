// The forge's treatments of equipment: which pieces take them, and how far they go.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Equipment.h"

namespace game {

class Prop;

class ConEquHj final : public ConTable<ConEquHj>
{
public:
    static constexpr ConAbout about{"ConEquHj"};

    // --- The entry of "equipHJ" that a piece falls under: by attribute, the most that a treatment may add
    rt::Key getHjId(const rt::Key& propId) const; // none when there is none
    rt::Value getHjCfg(const rt::Key& hjId) const { return ConPart{"equipHJ"}(hjId); }
    int getEquStHjTopLmt(const rt::Key& propId, const rt::Key& stKey) const;
    std::vector<rt::Key> getEquStHjChgArr(const rt::Key& propId) const; // the attributes that it names

    // --- Armouring, tempering and unsealing
    bool isHoujiaEquType(int equType) const;
    bool isCuifuEquType(int equType) const;
    bool isTiemuEquType(const Prop& prop) const;
    int getMaxExt(int quality, int type) const; // type 1: of armouring, else of tempering
};

} // namespace game
