// The view of so many pieces of one general.
#pragma once

#include "basic/usrdtsystem/general/General.h"

namespace game {

class GenPiece final : public PooledView<GenPiece>
{
public:
    static constexpr auto NAME = "GenPiece";

    void resetGenPiece(const rt::Key& genId, int num = 0);

    const rt::Key& genId() const { return genId_; }
    int num() const { return num_; }

    // --- Of the general
    rt::Ref<General> general() const; // as he would come
    int quality() const;
    std::string name() const;
    std::string intro() const;
    std::string iconUrl() const;

    // --- Making him
    int cmpMinNum() const;
    bool isPieceEnoughCmp() const { return num_ >= cmpMinNum(); }
    std::string superPiecePropId() const; // the item that stands for a piece of anybody of his quality

protected:
    void disposeFun() override;

private:
    rt::Key genId_;
    int num_ = 0;
    mutable rt::Ref<General> general_;
};

} // namespace game
