/*
 * Shows a general's pieces in one of four variants, which differ in whether a price is drawn and
 * which button is offered. A create function wraps the request, reset lets it in, draw lays out
 * the sheet from it, and onButton hands the piece and the pressed tag to the opener's handler.
 * Because reset turns away a request without a piece or without a general, draw uses both
 * unchecked.
 */
#include "sections/prop/GenPieceDetail.h"

#include "basic/component/genpiece/GenPieceIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "sections/prop/OwnedGenerals.h"

namespace game {

using rt::Value;

namespace {

// The values index offers, so both must keep the same order.
enum Type
{
    NORMAL,
    JUST_SHOW,
    BUY,
    BA_TIAN_LE
};

struct Offer
{
    const char *text, *report;
};
// The empty second entry leaves text null, which makes draw give JUST_SHOW a plain sure button.
constexpr Offer offers[]{{"btn_compose", "cmp"}, {}, {"btn_buy", "buy"}, {"btn_get", "Get"}}; // by type

// True when it shows a cost, which ends with a line.
bool addPrice(Sheet& sheet, const GenPiece& piece, bool isBought, const rt::Key& costId)
{
    // A purchase has a price in any case; composing has one only while pieces are short.
    const bool costs = isBought || !piece.isPieceEnoughCmp(), isOwned = isUserHasGen(piece.genId());
    if (costs || isOwned) sheet.line();
    if (costs) {
        // The shortfall is made up with super pieces: with 30 needed and 22 held, the cost is 8 of
        // them.
        sheet.cost(isBought ? ConRwdListBase::instance().getPreViewRwdList(costId)
                            : GRwdCost::addPropToParam(piece.superPiecePropId(), piece.cmpMinNum() - piece.num()),
                   !isBought);
        sheet.line();
        if (!isBought) sheet.text(say("genPieceDetail_superPieceWorkIfNotEnough"), 3);
    }
    if (isOwned) sheet.text(say("genPieceDetail_youHasAlreadyGotThisGeneral"), 3);
    return costs;
}

} // namespace

Value GenPieceDetail::createNormalParam(const Piece& piece, const Action& action)
{
    return rt::make<Param>(Request{NORMAL, piece, action});
}

Value GenPieceDetail::createJustShowParam(const Piece& piece) { return rt::make<Param>(Request{JUST_SHOW, piece}); }

Value GenPieceDetail::createBuyGenPieceParam(const Piece& piece, const rt::Key& costId, const Action& action)
{
    return rt::make<Param>(Request{BUY, piece, action, costId});
}

Value GenPieceDetail::createBaTianLeParam(const Piece& piece, const Action& action)
{
    return rt::make<Param>(Request{BA_TIAN_LE, piece, action});
}

bool GenPieceDetail::reset(const Value& actPar)
{
    const auto asked = actPar.as<Param>();
    // The checks run from the outside in, so nothing null is followed, and the base sees the
    // parameter only once it is complete.
    return asked && asked->genPiece && asked->genPiece->general() && ItemBox::reset(actPar);
}

SheetBox::Look GenPieceDetail::draw(Sheet& sheet)
{
    const auto asked = sectionSwitch().as<Param>();
    const GenPiece& piece = *asked->genPiece;
    const auto general = piece.general();
    const auto icon = sheet.add(GenPieceIcon::borrow());
    icon->resetGenPieceIcon(asked->genPiece, IconBase::SIZE_TYPE1);
    icon->unsetName();

    sheet.text(piece.intro());
    sheet.text(say("genPieceDetail_extIntro",
                   rt::record({{"qualityName", general->qualityName()}, {"pieceNum", piece.cmpMinNum()}})));
    addLimits(sheet, general);
    const bool hasPrice = asked->type == NORMAL || asked->type == BUY;
    // For the other two types addPrice isn't called at all, so the note about an owned general is
    // left out as well.
    const bool showsCost = hasPrice && addPrice(sheet, piece, asked->type == BUY, asked->costId);
    const Offer& offer = offers[asked->type];
    return {.title = general->name() + " " + general->roleTypeName(),
            .buttons = offer.text ? cancelAnd(offer.text, offer.report) : sureButton(),
            .icon = icon,
            .showLine = !showsCost};
}

void GenPieceDetail::onButton(const std::string& tag)
{
    if (closes(tag)) return close();
    const auto asked = sectionSwitch().as<Param>();
    // The local reference keeps the request alive while the handler runs, even if that handler
    // closes the pop-up.
    rt::guarded(NAME, [&] { asked->touchEvtBackFun(asked->genPiece, tag); });
}

} // namespace game
