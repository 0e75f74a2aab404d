// Lets the player choose among pieces of generals. CardPicker.h tells what all pickers do, PropSltWindow.h shows the
// use.
#pragma once

#include "basic/usrdtsystem/genpiece/GenPiece.h"
#include "sections/prop/CardPicker.h"

namespace game {

// Narrows the general picker to pieces: callers pass and receive GenPiece references, and the
// conversions to and from the base's values happen in here.
class GenPieceSltWindow final : public CardPicker
{
public:
    static constexpr auto NAME = "GenPieceSltWindow";
    static GenPieceSltWindow& instance() { return rt::singleton<GenPieceSltWindow>(); }

    // STYLE_CAN_SLT_ALL is a bit to be tested with &, so a further style needs a bit of its own.
    static constexpr int STYLE_NORMAL = 0, STYLE_CAN_SLT_ALL = 4; // ticking all goes beyond the maximum
    using Pieces = std::vector<rt::Ref<GenPiece>>;
    using Test = rt::Handler<bool(const rt::Ref<GenPiece>& piece)>;

    // With the defaults one piece can be chosen, and no callback or legality test is set.
    static rt::Value createParam(const std::optional<Pieces>& genPieceVec, int maxSltNum = 1,
                                 const std::string& upTitle = "", const std::string& downTitle = "",
                                 const Call& sltChangeFun = {}, const Call& sureClickFun = {},
                                 const Call& cancelClickFun = {}, const Test& isSltGenPieceLegal = {},
                                 int custSltStyle = STYLE_NORMAL);
    static void close();

    Pieces selectVec() const { return selection<GenPiece>(); }
    // Passing false marks the piece as not selected.
    void setGenPieceSelected(const rt::Ref<GenPiece>& piece, bool selected = true) { preset(piece, selected); }

private:
    friend GenPieceSltWindow& rt::singleton<GenPieceSltWindow>();
    GenPieceSltWindow();

    void runCurModFun() override;
    // Must name the group under which runCurModFun keeps the select-all box, or the next run would
    // add a second one. In STYLE_NORMAL that function puts nothing there.
    void stopCurModFun() override { giveBackAll("all"); }
    void fillCell(KivChildItem& cell) override;
};

} // namespace game
