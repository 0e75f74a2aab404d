/*
 * Takes equipment apart in two steps: first a group of wanted materials is ticked, then pieces
 * that yield them are gathered. isWorking_ tells which step is drawn, and confirm and cancel flip
 * it before they redraw. The ticked group filters what the picker offers, while pieces_ feeds the
 * preview, the picker's preset and the keys that are sent.
 */
#include "sections/hecheng/EquipFenjieMod.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/UCompose.h"
#include "basic/usrdtsystem/gcondt/ConCompose.h"
#include "sections/hecheng/ui/IconRows.h"
#include "sections/message/MsgBox.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

using rt::Value;
using Self = EquipFenjieMod;

namespace {

constexpr int preciousQuality = 4;

Value setting(const rt::Key& key) { return rules::forge::settings(clientTables())[key]; }

} // namespace

// --- What it shows

SheetBox::Look EquipFenjieMod::drawChoice(Sheet& sheet)
{
    const Value groups = setting("fenjiepropArr");
    addDescription(sheet, say("duanzao_fenjieDes0", rt::record({{"param", setting("fenjieTab")[group_]}})),
                   "duanzai_fenjie");
    const auto fill = [&](ObjIcon& icon, int index) {
        // A group is an array of item ids: the first lends its icon, and the whole array counts in
        // choosePieces.
        icon.resetObjIcon(rt::record({{"type", GRwdCost::TYPE_PROP}, {"id", groups[index][0]}}));
        if (index == group_) icon.setTick();
    };
    const auto choose = [this](int index) {
        group_ = index;
        redraw();
    };
    IconRows{.count = groups.size(), .fill = fill, .tapped = choose, .perRow = 3}.addTo(sheet, NAME);
    return look("hecheng_FenjieTitle", "btn_sure", true);
}

SheetBox::Look EquipFenjieMod::drawWork(Sheet& sheet)
{
    sheet.text(sayNum("duanzao_fenjieDes", ConCompose::instance().getMaxFenjie()));
    const auto inputs = newInputs(sheet);
    // Replaces the tap handler set by newInputs, so that the detail also names what the piece
    // yields.
    inputs->callBackFun = rt::handler(this, &Self::showOutputsOf);
    inputs->resetIconList(recordsOf(pieces_), rt::handler(this, &Self::choosePieces), int(pieces_.size()) + 1);
    sheet.centre(*inputs);
    addArrow(sheet, !pieces_.empty());
    const auto preview = pieces_.empty() ? std::nullopt : UCompose::instance().deComposeMaterial(pieces_);
    if (preview) {
        addProducts(sheet, preview->materialsArr, RwdCmpt::LINE);
        addCost(sheet, preview->costArr);
    } else {
        addProduct(sheet);
    }
    // addCost has drawn its own closing line, so another is asked for only when there is no
    // preview.
    return look("hecheng_FenjieTitle", "btn_duanzaoFenjie", !preview);
}

void EquipFenjieMod::decorate(DownPubWin& frame, Sheet&) { frame.setBtnClose(rt::handler(this, &Self::cancel)); }

void EquipFenjieMod::showOutputsOf(const Value& record) const
{
    const std::string names = UCompose::instance().getDeComposeNameList(keyOf(record["id"]));
    const std::string line = say("duanzao_fenjieNameList", rt::record({{"name", names}}));
    Sections::show(ObjIconDetail::NAME, NAME, ObjIconDetail::createParam(record, names.empty() ? "" : line));
}

// --- What the player does

void EquipFenjieMod::choosePieces()
{
    // An item fits if at least one of its outputs is in the ticked group: for a group of 5 and 9,
    // a piece yielding 9 and 12 is offered.
    const Value wanted = setting("fenjiepropArr")[group_];
    const auto givesWanted = [&](const rt::Key&, const Value& item) {
        for (const Value output : ConCompose::instance().getDecomposeMaterialCfg(rowOf(item))["outPuts"].items())
            if (wanted.isArray() && wanted.indexOf(output["id"]) >= 0) return true;
        return false;
    };
    const Props candidates = itemsFor(givesWanted, PropSltTerm::SORT_TYPE_LEAST_VALUABLE);
    if (candidates.empty()) return tell("duanzao_feijieNoEquip");
    // The new choice replaces pieces_ as a whole, so the earlier pieces must go in as the preset
    // or they would be lost.
    pick({.candidates = candidates,
          .upText = say("hecheng_selectEquipFenjie"),
          .downText = say("hecheng_selectEquipFenjie1"),
          .take = [this](const Props& chosen) { pieces_ = chosen; },
          .most = ConCompose::instance().getMaxFenjie(),
          .preset = pieces_});
}

void EquipFenjieMod::cancel()
{
    pieces_.clear();
    // The old value decides: from the second step this leads back to the first, and from the first
    // it closes the bench.
    std::exchange(isWorking_, false) ? redraw() : close();
}

void EquipFenjieMod::confirm()
{
    // The first press only moves on to the second step; a later one finds the flag already set and
    // goes on to the checks.
    if (!std::exchange(isWorking_, true)) return redraw();
    if (pieces_.empty()) return tell("duanzao_notFenjieSelected");
    if (std::ranges::none_of(pieces_, [](const auto& piece) { return piece->quality() >= preciousQuality; }))
        return askAndSend();
    MsgBox::ask(NAME, {.text = say("duanzao_equipHigh"), .confirm = {rt::handler(this, &Self::askAndSend)}});
}

void EquipFenjieMod::askAndSend()
{
    askAboutMarks(pieces_, rt::handler(this, [this] {
                      // The keys are read before close, because disposeFun empties pieces_.
                      send(rt::record({{"propKeys", propKeysOf(pieces_)}}));
                      close();
                  }));
}

void EquipFenjieMod::disposeFun()
{
    // The bench is a singleton, so without this it would open again at the second step.
    isWorking_ = false;
    pieces_.clear();
    ForgeBench::disposeFun();
}

} // namespace game
