// The pop-up about the pieces of one general. Its action only tells the opener, who acts and closes it.
//
//     Sections::show(GenPieceDetail::NAME, NAME,
//                    GenPieceDetail::createBaTianLeParam(piece, rt::handler(this, &Event::onPiece)));
#pragma once

#include "basic/usrdtsystem/genpiece/GenPiece.h"
#include "core/TypedParam.h"
#include "sections/prop/ItemBox.h"

namespace game {

class GenPieceDetail final : public ItemBox
{
public:
    static constexpr auto NAME = "GenPieceDetail";
    static GenPieceDetail& instance() { return rt::singleton<GenPieceDetail>(); }

    using Piece = rt::Ref<GenPiece>;
    using Action = rt::Handler<void(const Piece& piece, const std::string& report)>;

    static rt::Value createNormalParam(const Piece& piece, const Action& action = {}); // reports "cmp"
    static rt::Value createJustShowParam(const Piece& piece);
    static rt::Value createBuyGenPieceParam(const Piece& piece, const rt::Key& costId,
                                            const Action& action = {});                  // "buy"
    static rt::Value createBaTianLeParam(const Piece& piece, const Action& action = {}); // "Get"

    bool reset(const rt::Value& actPar) override;

private:
    friend GenPieceDetail& rt::singleton<GenPieceDetail>();
    GenPieceDetail() : ItemBox(NAME) {}

    struct Request
    {
        int type;
        Piece genPiece;
        Action touchEvtBackFun = {};
        rt::Key costId = {};
    };
    using Param = TypedParam<Request>;

    Look draw(Sheet& sheet) override;
    void onButton(const std::string& tag) override;
};

} // namespace game
