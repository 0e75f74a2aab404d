/*
 * Applies one of three treatments to a single piece of equipment, with the texts and the picker's
 * filter depending on which one it is. piece_ is the whole choice: draw shows it, and confirm
 * sends its key. The bench stays open after sending, so it watches the user data and redraws when
 * the piece changes.
 */
#include "sections/hecheng/HjCfMod.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "core/Sections.h"
#include "sections/prop/PropDetail.h"

namespace game {

using rt::Value;

namespace {

struct Words
{
    const char *title, *pickerTitle, *pickerText, *description, *noPiece;
};
// The order must follow rules::Treatment from HOUJIA on, because wordsOf finds a row by its
// distance from HOUJIA: that one is row 0, and the next value is row 1. A treatment without a row
// makes at() throw.
constexpr auto allWords = std::to_array<Words>({
    {.title = "hecheng_houjiaTitle",
     .pickerTitle = "hecheng_houjiaUpStr",
     .pickerText = "hecheng_houjiaDownStr",
     .description = "duanzao_houjiaDes",
     .noPiece = "hecheng_equipNotSelectedHoujia"},
    {.title = "hecheng_cuifuTitle",
     .pickerTitle = "hecheng_cuifuUpStr",
     .pickerText = "hecheng_cuifuDownStr",
     .description = "duanzao_cuifuDes",
     .noPiece = "hecheng_equipNotSelectedCuifu"},
    {.title = "hecheng_tiemuTitle",
     .pickerTitle = "hecheng_tiemuUpStr",
     .pickerText = "hecheng_tiemuDownStr",
     .description = "duanzao_tiemuDes",
     .noPiece = "hecheng_equipNotSelectedJiefeng"},
});

const Words& wordsOf(rules::Treatment treatment) { return allWords.at(treatment - rules::HOUJIA); }

} // namespace

SheetBox::Look HjCfMod::draw(Sheet& sheet)
{
    const auto slot = newInputs(sheet);
    // Shows the piece itself in place of the record that the default handler would open.
    slot->callBackFun =
        rt::handler(this, [this] { Sections::show(PropDetail::NAME, NAME, PropDetail::createJustShowParam(piece_)); });
    slot->resetIconList(piece_ ? recordsOf({piece_}) : Value(), rt::handler(this, &HjCfMod::choosePiece), 2);
    sheet.centre(*slot);
    if (piece_) {
        sheet.title(say("propDetail_equStatus"));
        addAttributes(sheet, *piece_, treatment());
    }
    // The cost hangs on the recipe alone, so it is shown even before a piece is chosen.
    addCost(sheet, ConRwdListBase::instance().getRealRwdList(keyOf(recipe()["inPackId"])));
    if (piece_) sheet.text(say(wordsOf(treatment()).description));
    return look(wordsOf(treatment()).title, "btn_duanzao");
}

void HjCfMod::choosePiece()
{
    const Words& words = wordsOf(treatment());
    const auto takesIt = [this](const rt::Key&, const Value& item) {
        // Judged by the item's row in the tables, not by the state of the single piece.
        return rules::forge::canBeTreated(clientTables(), treatment(), rowOf(item));
    };
    const Props candidates = itemsFor(takesIt, PropSltTerm::SORT_TYPE_MOST_VALUABLE);
    if (candidates.empty()) return tell(words.noPiece);
    pick({.candidates = candidates,
          .upText = say(words.pickerTitle),
          .downText = say(words.pickerText),
          .take = [this](const Props& chosen) { piece_ = chosen[0]; },
          .preset = {piece_}});
}

void HjCfMod::confirm()
{
    if (!piece_) return tell(wordsOf(treatment()).noPiece);
    const Value fields = rt::record({{"propKey", piece_->propKey()}});
    if (treatment() == rules::JIEFENG) fields.set("jifengType", 0);
    send(fields);
}

void HjCfMod::initEvtFun()
{
    ForgeBench::initEvtFun();
    watchUserData(rt::handler(this, &HjCfMod::onData));
}

void HjCfMod::onData(const DataChange& change)
{
    // piece_ is tested first, because its key is needed to look into the change. A change that
    // carries no record for this piece leaves the sheet alone.
    if (piece_ && change.rootKey.text() == "3" && change.value["props"][piece_->propKey()].isRecord())
        refreshSoon(rt::handler(this, &HjCfMod::redraw));
}

void HjCfMod::disposeFun()
{
    // The singleton would otherwise hold on to the piece and show it again at the next opening.
    piece_ = nullptr;
    ForgeBench::disposeFun();
}

} // namespace game
