#include "basic/usrdtsystem/UGenPieceList.h"

#include "basic/usrdtsystem/UsrDtSystem.h"
#include "basic/usrdtsystem/constdt/ConUsrKey.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

constexpr int block = 3;

} // namespace

void UGenPieceList::initEvtFun()
{
    UDtBase::initEvtFun();
    initUDtChangedEvt();
}

void UGenPieceList::disposeFun()
{
    UDtBase::disposeFun();
    views_.clear();
}

bool UGenPieceList::doUsrChangeIfRelated(const DataChange& change)
{
    const Value changed = change.value[ConUsrKey::GENPIECES];
    if (change.rootKey != ConUsrKey::PROPS_AND_GEN_PIECES || !changed.size()) return false;
    if (!change.childKey.text().empty() && change.childKey != ConUsrKey::GENPIECES) return false;
    for (const auto& [genId, ignored] : changed.entries())
        refreshView(genId);
    return true;
}

void UGenPieceList::refreshView(const Key& genId)
{
    if (disposeGenPieceIfNotExist(genId)) return;
    if (const auto view = views_.find(genId)) view->resetGenPiece(genId, getGenPieceNum(genId));
}

// --- Views

rt::Ref<GenPiece> UGenPieceList::getGenPiece(const Key&, const Key& genId, bool createIfNull)
{
    const int num = getGenPieceNum(genId);
    return num ? views_.lend(genId, createIfNull, [&](GenPiece& view) { view.resetGenPiece(genId, num); }) : nullptr;
}

UGenPieceList::Pieces UGenPieceList::getGenPieceVecMatchTerm(const Key& module, const GenPieceSltTerm& term)
{
    Pieces found;
    for (const auto& [genId, num] : uDtBase->getUsrPathData(block, ConUsrKey::GENPIECES).entries())
        if (term.isGenPieceObjMatchSltTerm(genId, rt::toInt(num))) found.push_back(getGenPiece(module, genId));
    GenPieceSltTerm::getSortedGenPieceVec(found, term.sortType);
    return found;
}

bool UGenPieceList::disposeGenPieceIfNotExist(const Key& genId)
{
    if (getGenPieceNum(genId)) return false;
    views_.retire(genId);
    return true;
}

// --- Counts

int UGenPieceList::getGenPieceNum(const Key& genId) const
{
    return rt::toInt(uDtBase->data3()[ConUsrKey::GENPIECES][genId]);
}

int UGenPieceList::changeGenPieceNum(const Key& genId, int offset, int logicIndex)
{
    const Value pieces = uDtBase->data3().orElse(rt::record()).ensure(ConUsrKey::GENPIECES);
    const int change = rules::changePieces(pieces, genId, offset);
    if (!pieces.has(genId))
        uDtBase->reportErrorLog(logicIndex, "changeGenPieceNum inlegal !!!", rt::textOf("num = ", -change));
    if (const Value changed = uDtBase->getDtIndexChanged(block); changed.isRecord())
        changed.ensure(ConUsrKey::GENPIECES).set(genId, pieces[genId].orElse(CONST_DEL_KEY_DATA));
    uDtBase->recUsrDtChgTimeStamp(block);
    refreshView(genId);
    return change;
}

} // namespace game
