/*
 * Works in two steps, told apart by isWorking_: first a drawing and a quality are chosen, then
 * each input slot of that drawing is filled with a piece of equipment. confirm() leads from the
 * first step to the second, and there passes the pieces to askAboutMarks() with study() as the
 * handler that sends them. cancel() goes back a step, or closes from the first. drawing() and
 * slots() look up their rows through drawingIndex_ at each call, so both need a chosen drawing.
 */
#include "sections/hecheng/TuzhiHechengMod.h"

#include "basic/LocalResPath.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCompose.h"
#include "basic/usrdtsystem/gcondt/ConCompose.h"
#include "basic/usrdtsystem/rules/Decomposing.h"
#include "sections/hecheng/ui/IconRows.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

using rt::Value;

namespace {

std::string pictureOf(const Value& drawing) { return LocalResPath::getPropIconPath(textOrEmpty(drawing["icon"])); }

std::string kindsOf(const Value& slot)
{
    // The types in one slot share its extType, so a name is found by the pair of both numbers. Two
    // types come out as "A、B".
    const Value names = rt::array();
    for (const Value type : slot["equTypes"].items())
        names.push(ConPropBase::instance().getEquTypeName(rt::toInt(slot["extType"]), rt::toInt(type)));
    return names.join("、");
}

std::string whenOffered(const Value& drawing)
{
    // No value gives an empty text, 0 gives the text for today, and 3 gives the later one with the
    // number 3.
    const auto days = ConCompose::instance().daysUntilOffered(drawing);
    return !days ? "" : *days ? sayNum("duanzao_offeredLater", *days) : say("duanzao_offeredToday");
}

std::string describe(const UPropList::Props& chosen)
{
    if (chosen.empty()) return say("hecheng_prodectTuzhi0");
    // The level is shown one higher than it is stored: 0 reads as 1.
    return say("duanzao_tuzhiNowSelected", rt::record({{"prop", chosen[0]->name()}, {"Lv", chosen[0]->lv() + 1}}));
}

} // namespace

Value TuzhiHechengMod::drawing() const { return ConCompose::instance().getDrawingList()[drawingIndex_]; }

Value TuzhiHechengMod::slots() const { return ConCompose::instance().getDrawingInput(drawing()); }

// --- What it shows

SheetBox::Look TuzhiHechengMod::drawChoice(Sheet& sheet)
{
    const Value drawings = ConCompose::instance().getDrawingList(),
                qualities = ConCompose::instance().getTuzhiQulityArr();
    // The index is tested first because drawing() has no row for -1. Once a drawing is chosen, its
    // index becomes part of the text's key, so index 2 reads "duanzao_nowSelectedTuzhi2".
    sheet.text(
        drawingIndex_ < 0
            ? say("duanzao_tuzhiHecheng") + "\n" + offeredToday(ConCompose::instance().getTodayComposeList())
            : say(rt::textOf("duanzao_nowSelectedTuzhi", drawingIndex_), rt::record({{"param0", drawing()["name"]}})) +
                  "\n" + whenOffered(drawing()));
    // May refer to the locals of this method, since IconRows calls it only inside addTo(). The
    // handlers for taps run after drawing has ended, so they hold this and copies instead.
    const auto fill = [&](ObjIcon& icon, int index) {
        icon.setIconImg(pictureOf(drawings[index]));
        if (index == drawingIndex_) icon.setTick();
    };
    const auto choose = [this](int index) {
        drawingIndex_ = index;
        redraw();
    };
    IconRows{drawings.size(), fill, choose}.addTo(sheet, NAME);
    addQualities(
        sheet, "duanzao_selectTuzhiQuality", qualities, quality_,
        rt::handler(this, [this, qualities](int index) { quality_ = rt::toInt(qualities[index]["quality"]); }));
    return look("hecheng_TuzhiProductTitle", "btn_duanzaoNext", true);
}

SheetBox::Look TuzhiHechengMod::drawWork(Sheet& sheet)
{
    sheet.text(say(rt::textOf("duanzao_tuzhiHechengDes", drawingIndex_), fillingOf(quality_)));
    const auto fill = [this](ObjIcon& icon, int index) {
        // A filled slot shows its piece, an empty one the picture of what belongs there with a
        // plus sign. Both get the chosen quality afterwards.
        if (const auto& piece = pieces_[std::size_t(index)]) {
            icon.resetObjIcon(recordOf(*piece));
        } else {
            icon.setIconImg(pictureOfEmpty(slots()[index]));
            icon.setPlusSign();
        }
        icon.setPropQlt(quality_);
    };
    IconRows{int(pieces_.size()), fill, [this](int index) { onSlot(std::size_t(index)); }}.addTo(sheet, NAME);
    addArrow(sheet, isComplete() && UCompose::instance().detectInput(slots(), quality_));
    const auto product = addProduct(sheet);
    product->setIconImg(pictureOf(drawing()));
    product->setPropQlt(quality_);
    // A drawing and quality without an outcome have no cost to show, and study() refuses them too.
    const auto outcome = ConCompose::instance().getDrawingObj(drawing(), quality_);
    if (outcome) addCost(sheet, outcome->costArr);
    return look("hecheng_TuzhiProductTitle", "btn_duanzaoTuzhiHecheng", !outcome);
}

// --- What the player does

void TuzhiHechengMod::onSlot(std::size_t index)
{
    // A tap on a filled slot opens the details of its piece; only an empty one leads to a choice.
    if (pieces_[index]) return ObjIconDetail::open(recordOf(*pieces_[index]), NAME);
    const Value slot = slots()[int(index)];
    // A piece that already lies in a slot is not offered again, so it cannot fill two. Pieces are
    // compared by their own key, and empty slots are passed over before the key is read.
    const auto fits = [&](const rt::Key& key, const Value& item) {
        const auto isIt = [&](const auto& piece) { return piece && piece->propKey() == key; };
        return rules::isEquipment(rowOf(item)) && rules::fitsSlot(rowOf(item), slot, quality_) &&
               std::ranges::none_of(pieces_, isIt);
    };
    const Value filling = fillingOf(quality_);
    filling.set("tuzhiType", drawing()["name"]);
    filling.set("equType", kindsOf(slot));
    // A quality that is not valid for the drawing leaves no candidates and so ends with the same
    // message as an empty bag.
    const Props candidates = ConCompose::instance().isQualityValid(drawing(), quality_) ? itemsFor(fits) : Props();
    if (candidates.empty()) return tell("duanzao_tuzhiNoEquip", filling);
    pick({.candidates = candidates,
          .upText = say("hecheng_prodectTuzhiTitle", filling),
          .downText = describe({}),
          .take = [this, index](const Props& chosen) { pieces_.at(index) = chosen[0]; },
          .describe = &describe});
}

void TuzhiHechengMod::cancel()
{
    // Only the pieces are dropped. Drawing and quality stay, so the first step comes back with
    // both still chosen.
    pieces_.clear();
    std::exchange(isWorking_, false) ? redraw() : close();
}

void TuzhiHechengMod::confirm()
{
    if (isWorking_)
        return isComplete() ? askAboutMarks(pieces_, rt::handler(this, &TuzhiHechengMod::study))
                            : tell("duanzao_tuzhiLackEquip");
    if (quality_ < 0) return tell("duanzao_notSelectQuality");
    if (drawingIndex_ < 0) return tell("duanzao_notSelectTuzhi");
    isWorking_ = true;
    // One empty place for each slot. This must come before redraw(), because drawWork() takes the
    // number of icons from pieces_, and after the test of drawingIndex_, which slots() relies on.
    pieces_.resize(std::size_t(slots().size()));
    redraw();
}

void TuzhiHechengMod::study()
{
    // This runs as a handler, later than the test in confirm(), so the pieces are tested again as
    // they are now.
    if (!isComplete()) return tell("duanzao_lackEquip");
    const auto outcome = ConCompose::instance().getDrawingObj(drawing(), quality_);
    if (!outcome) return tell("duanzao_composeCfgNotFind");
    send(rt::record({{"propKeys", propKeysOf(pieces_)}, {"tuzhiId", outcome->tuzhiId}}));
    close();
}

void TuzhiHechengMod::disposeFun()
{
    isWorking_ = false;
    drawingIndex_ = quality_ = -1;
    pieces_.clear();
    ForgeBench::disposeFun();
}

} // namespace game
