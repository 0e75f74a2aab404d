// The pieces from which generals are made: "genPieces" in block 3, a count for each general's id.
#pragma once

#include "basic/usrdtsystem/base/SharedViews.h"
#include "basic/usrdtsystem/genpiece/GenPieceSltTerm.h"

namespace game {

class UGenPieceList final : public UDtBase
{
    using Views = SharedViews<GenPiece>;

public:
    static constexpr auto NAME = "UGenPieceList";
    static UGenPieceList& instance() { return rt::singleton<UGenPieceList>(); }
    using Pieces = std::vector<rt::Ref<GenPiece>>;

    // --- Views; none for a general of whom he has no pieces. They last as long as they are held.
    rt::Ref<GenPiece> getGenPiece(const rt::Key& module, const rt::Key& genId, bool createIfNull = true);
    Pieces getGenPieceVecMatchTerm(const rt::Key& module, const GenPieceSltTerm& term);
    rt::Ref<GenPiece> getGenPieceClone(const rt::Key&, const rt::Ref<GenPiece>& piece) { return Views::use(piece); }
    Pieces getGenPieceVecClone(const rt::Key&, const Pieces& pieces) { return Views::use(pieces); }
    void disposeGenPiece(const rt::Key&, const rt::Ref<GenPiece>& piece) { Views::giveBack(piece); }
    void disposeGenPieceVec(const rt::Key&, Pieces& pieces) { Views::giveBack(pieces); }
    bool disposeGenPieceIfNotExist(const rt::Key& genId); // false while he has some
    void doWaitingDisposes() { views_.dropWaiting(); }

    int getGenPieceNum(const rt::Key& genId) const;
    int getGenPieceObj(const rt::Key& genId) const { return getGenPieceNum(genId); }

    // --- Changing the client's copy, of which nobody hears. Each gives the change that was made.
    int changeGenPieceNum(const rt::Key& genId, int offset, int logicIndex = -1);
    int addGenPiece(const rt::Key& genId, int num, int logicIndex = -1)
    {
        return changeGenPieceNum(genId, std::abs(num), logicIndex);
    }
    int removeGenPiece(const rt::Key& genId, int num, int logicIndex = -1)
    {
        return changeGenPieceNum(genId, -std::abs(num), logicIndex);
    }

protected:
    void initEvtFun() override;
    void disposeFun() override;
    bool doUsrChangeIfRelated(const DataChange& change) override;

private:
    friend UGenPieceList& rt::singleton<UGenPieceList>();
    UGenPieceList() = default;

    void refreshView(const rt::Key& genId);

    Views views_;
};

} // namespace game
