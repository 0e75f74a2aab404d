/*
 * Reads and changes a general's equipment straight in his record, where each cell is a key, and
 * counts a piece only while rules::isItemLegal accepts it. Views are made on demand and kept by
 * cell, and getCellEquip fills them afresh from the record at each request. Installing and
 * uninstalling write to the record and leave views_ alone, so a view already handed out is reset
 * by the next getCellEquip or doGenRefresh.
 */
#include "basic/usrdtsystem/general/GenEquList.h"

#include "basic/usrdtsystem/UGenList.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

const Key NAME{"GenEquList"};

} // namespace

// --- The pieces

bool GenEquList::holdsLegalPiece(const Key& cellKey, std::int64_t now) const
{
    const Value piece = genObj()[cellKey];
    if (!piece.truthy()) return false;
    if (rules::isItemLegal(clientTables(), piece, now)) return true;
    // Only a piece that is there and fails the test gets this far, so an empty cell is not
    // reported.
    if (curGen().isUsrMaster()) UGenList::instance().reportGenErrEquip(curGen().area(), curGen().genKey());
    return false;
}

rt::Ref<Prop> GenEquList::getCellEquip(const Key& cellKey)
{
    if (!holdsLegalPiece(cellKey, now())) return nullptr;
    rt::Ref<Prop>& view = views_[cellKey];
    if (!view) view = Prop::getObject(NAME);
    view->resetProp({}, genObj()[cellKey], cellKey);
    view->setGeneral(&curGen());
    return view;
}

rt::Ref<Prop> GenEquList::getIndexCellEquip(int cellIndex)
{
    if (cellIndex < 0 || cellIndex >= getCellListLen()) return nullptr;
    return getCellEquip(TOTAL_EQU_CELL_LIST[std::size_t(cellIndex)]);
}

rt::Ref<Prop> GenEquList::emptyDefWpn()
{
    // Built once, from the first type that his main weapon cell takes, and kept until forget;
    // without that call the next general would be shown with this one's weapon.
    if (defaultWeapon_) return defaultWeapon_;
    defaultWeapon_ = Prop::getObject(NAME);
    defaultWeapon_->resetProp(ConPropBase::instance().getEquTypeDefaultEquipId(rt::toInt(mainWpnTypeList()[0])));
    defaultWeapon_->setGeneral(&curGen());
    return defaultWeapon_;
}

bool GenEquList::isCellEquExist(const Key& cellKey)
{
    if (!cellKey.text().empty()) return holdsLegalPiece(cellKey, now());
    return std::ranges::any_of(TOTAL_EQU_CELL_LIST, [&](const Key& cell) { return isCellEquExist(cell); });
}

void GenEquList::doGenRefresh()
{
    const auto time = now();
    // The legality test stands first so that it runs, and reports, for cells without a view too;
    // only views that exist are refilled.
    for (const Key& cell : TOTAL_EQU_CELL_LIST)
        if (holdsLegalPiece(cell, time) && views_.contains(cell)) getCellEquip(cell);
}

void GenEquList::forget()
{
    views_.clear();
    defaultWeapon_ = nullptr;
}

// --- Changes

Value GenEquList::getCellEquTypeList(const Key& cellKey) const
{
    return rules::typesForCell(clientTables(), genCfg(), cellKey);
}

GenEquList::Install GenEquList::canInstallEquip(const Key& cellKey, const Prop& prop) const
{
    if (rules::cellRule(clientTables(), cellKey).isNull()) return INSTALL_RST_CELL_INLEGAL;
    if (!prop.isEquip()) return INSTALL_RST_EQUDATA_INLEGAL;
    const bool fits = rules::fitsCell(clientTables(), genCfg(), cellKey, prop.id());
    return fits ? INSTALL_RST_LEGAL : INSTALL_RST_GEN_CELL_EQU_NOT_MATCH;
}

GenEquList::Uninstall GenEquList::canUninstallEquip(const Key& cellKey) const
{
    if (rules::cellRule(clientTables(), cellKey).isNull()) return UNINSTALL_RST_CELL_INLEGAL;
    // Presence is enough here, so an illegal piece can be taken off as well.
    return genObj()[cellKey].truthy() ? UNINSTALL_RST_LEGAL : UNINSTALL_RST_CELL_EMPTY_CANT_UNINSTALL;
}

// Without a record the general has nowhere to put the piece, and a bare id is no piece.
Value GenEquList::installEquip(const Key& cellKey, const Prop& prop, bool force)
{
    if (!genObj().isRecord() || !prop.propObj().isRecord()) return nullptr;
    if (!force && canInstallEquip(cellKey, prop) != INSTALL_RST_LEGAL) return nullptr;
    // Forced, since an empty cell is no obstacle to installing. Null comes back both for a refusal
    // and for a cell that was empty; a caller who must tell them apart asks canInstallEquip first.
    const Value before = uninstallEquip(cellKey, true);
    genObj().set(cellKey, prop.propObj());
    return before;
}

Value GenEquList::uninstallEquip(const Key& cellKey, bool force)
{
    if (!genObj().isRecord() || (!force && canUninstallEquip(cellKey) != UNINSTALL_RST_LEGAL)) return nullptr;
    // Copied before the erase, after which the cell has nothing left to hand back.
    const Value before = rt::deepCopy(genObj()[cellKey]).orElse(nullptr);
    genObj().erase(cellKey);
    return before;
}

} // namespace game
