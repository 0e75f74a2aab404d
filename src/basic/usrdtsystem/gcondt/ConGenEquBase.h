// The cells in which a general wears his equipment: what each is called and what may be put there.
#pragma once

#include "basic/usrdtsystem/gcondt/ConDtBase.h"
#include "basic/usrdtsystem/rules/Equipment.h"

namespace game {

class ConGenEquBase final : public ConTable<ConGenEquBase>
{
    static constexpr ConPart cells{"basicPub", "general", "cellEqu"}, items{"basicPub", "prop"};

public:
    static constexpr ConAbout about{"ConGenEquBase"};
    static constexpr auto GEN_CELL_MAIN_WEAPON = "mainWpn", GEN_CELL_EXT_WEAPON = "extWpn", GEN_CELL_CLOTH = "cloth",
                          GEN_CELL_HORSE = "horse", GEN_CELL_PERCIOUS = "percious", GEN_CELL_SWORD = "sword";

    // --- One cell
    rt::Value cellEquCfg() const { return cells(); }
    rt::Value getCellEquCfg(const rt::Key& cellKey) const { return rules::cellRule(clientTables(), cellKey); }
    bool isEquCellLegal(const rt::Key& cellKey) const { return !getCellEquCfg(cellKey).isNull(); }
    int getEquCellExtType(const rt::Key& cellKey) const { return rt::toInt(cells(cellKey, "extType").orElse(-1)); }
    std::string getEquCellName(const rt::Key& cellKey, int type = 0) const // type 1: in short
    {
        return cells.text(cellKey, type ? "name_s" : "name");
    }
    bool isCellEquFmEnable(const rt::Key& cellKey) const { return cells.integer(cellKey, "fm") == 1; } // enchanting
    rt::Value getEquTypeNameArr(const rt::Key& cellKey) const
    {
        return items("equTypeArr", getEquCellExtType(cellKey));
    }
    std::string getCellKeyExtTypeName(const rt::Key& cellKey) const
    {
        return items.text("extTypeArr", 1, getEquCellExtType(cellKey));
    }

    // --- For one general, with a record as in ConGenBase. Types of equipment are lists, null when he may wear none.
    rt::Value getGenCellEquTypeList(const rt::Key& genId, const rt::Key& cellKey, const rt::Value& custCfg = {}) const;
    rt::Value genGenMainWpnEquTypeList(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return getGenCellEquTypeList(genId, GEN_CELL_MAIN_WEAPON, custCfg);
    }
    rt::Value genGenExtWpnEquTypeList(const rt::Key& genId, const rt::Value& custCfg = {}) const
    {
        return getGenCellEquTypeList(genId, GEN_CELL_EXT_WEAPON, custCfg);
    }
    std::vector<std::string> getGenCellEquTypeListNameStr(const rt::Key& genId, const rt::Key& cellKey,
                                                          const rt::Value& custCfg = {}) const;
    bool isGenCellEquLegal(const rt::Key& genId, const rt::Key& cellKey, const rt::Key& propId,
                           const rt::Value& custCfg = {}) const;
    bool isGenExclEquip(const rt::Key& genId, const rt::Key& propId) const
    {
        return rules::isExclusive(clientTables(), genId, propId);
    }
};

} // namespace game
