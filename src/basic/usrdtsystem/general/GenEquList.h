// What a general wears, in six cells. An illegal piece counts as none; if he is the player's, the server is asked to
// take it off.
#pragma once

#include "basic/usrdtsystem/general/GenExtBase.h"
#include "basic/usrdtsystem/prop/Prop.h"

namespace game {

class GenEquList : public GenExtBase
{
public:
    using GenExtBase::GenExtBase;

    static constexpr const auto& TOTAL_EQU_CELL_LIST = rules::equipmentCells;
    static constexpr const rt::Key &GEN_CELL_MAIN_WEAPON = TOTAL_EQU_CELL_LIST[0],
                                   &GEN_CELL_EXT_WEAPON = TOTAL_EQU_CELL_LIST[1],
                                   &GEN_CELL_CLOTH = TOTAL_EQU_CELL_LIST[2], &GEN_CELL_HORSE = TOTAL_EQU_CELL_LIST[3],
                                   &GEN_CELL_PERCIOUS = TOTAL_EQU_CELL_LIST[4],
                                   &GEN_CELL_SWORD = TOTAL_EQU_CELL_LIST[5];
    enum Install
    {
        INSTALL_RST_LEGAL = 0,
        INSTALL_RST_GENDATA_INLEGAL = -1,
        INSTALL_RST_EQUDATA_INLEGAL = -2,
        INSTALL_RST_CELL_INLEGAL = -3,
        INSTALL_RST_GEN_CELL_EQU_NOT_MATCH = -4,
        INSTALL_RST_EQU_TYPE_ERROR = -5
    };
    enum Uninstall
    {
        UNINSTALL_RST_LEGAL = 0,
        UNINSTALL_RST_GENDATA_INLEGAL = -1,
        UNINSTALL_RST_EQUDATA_INLEGAL = -2,
        UNINSTALL_RST_CELL_INLEGAL = -3,
        UNINSTALL_RST_CELL_EMPTY_CANT_UNINSTALL = -4
    };

    // --- The pieces; none for an empty cell. A cell always answers with the same view.
    rt::Ref<Prop> getCellEquip(const rt::Key& cellKey);
    rt::Ref<Prop> getIndexCellEquip(int cellIndex);
    rt::Ref<Prop> mainWpn() { return getCellEquip(GEN_CELL_MAIN_WEAPON); }
    rt::Ref<Prop> extWpn() { return getCellEquip(GEN_CELL_EXT_WEAPON); }
    rt::Ref<Prop> cloth() { return getCellEquip(GEN_CELL_CLOTH); }
    rt::Ref<Prop> horse() { return getCellEquip(GEN_CELL_HORSE); }
    rt::Ref<Prop> percious() { return getCellEquip(GEN_CELL_PERCIOUS); }
    rt::Ref<Prop> sword() { return getCellEquip(GEN_CELL_SWORD); }
    rt::Ref<Prop> emptyDefWpn();                      // what he is shown with when he has no weapon
    bool isCellEquExist(const rt::Key& cellKey = {}); // none: in any
    void doGenRefresh();                              // the views that were handed out show the present record

    // --- The cells, and the types of equipment that he may put there
    static int getCellListLen() { return int(TOTAL_EQU_CELL_LIST.size()); }
    static bool isEquCellOpen(const rt::Key& /*cellKey*/) { return true; }
    rt::Value getCellEquTypeList(const rt::Key& cellKey) const;
    rt::Value mainWpnTypeList() const { return getCellEquTypeList(GEN_CELL_MAIN_WEAPON); }
    rt::Value extWpnTypeList() const { return getCellEquTypeList(GEN_CELL_EXT_WEAPON); }

    // --- Changing the client's copy, of which nobody hears. Both give a copy of what left the cell, or null.
    Install canInstallEquip(const rt::Key& cellKey, const Prop& prop) const;
    Uninstall canUninstallEquip(const rt::Key& cellKey) const;
    rt::Value installEquip(const rt::Key& cellKey, const Prop& prop, bool force = false);
    rt::Value uninstallEquip(const rt::Key& cellKey, bool force = false);

    void forget(); // the views of the general who was here before

private:
    bool holdsLegalPiece(const rt::Key& cellKey, std::int64_t now) const;

    std::unordered_map<rt::Key, rt::Ref<Prop>> views_;
    rt::Ref<Prop> defaultWeapon_;
};

} // namespace game
