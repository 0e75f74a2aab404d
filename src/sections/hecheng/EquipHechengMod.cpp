/*
 * Forges equipment in two steps, and an empty tuzhiId_ means the first. There a kind from today's
 * offer and a quality are chosen, and goOn turns the pair into a blueprint id. The second step
 * reads materials, catalyst slots, products and cost from that blueprint's row. Catalysts fill the
 * slots in order, and forge sends once no slot is free and nothing is lacking.
 */
#include "sections/hecheng/EquipHechengMod.h"

#include "basic/LocalResPath.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/gcondt/ConCompose.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "sections/hecheng/ui/IconRows.h"

namespace game {

using rt::Value;

// --- Life

void EquipHechengMod::initFun() { today_ = ConCompose::instance().getTodayComposeList(); }

void EquipHechengMod::disposeFun()
{
    forgetChoice();
    ForgeBench::disposeFun();
}

// column_ may stay, since it is set together with quality_ and goOn stops at a negative quality_
// before reading it.
void EquipHechengMod::forgetChoice()
{
    entryIndex_ = quality_ = -1;
    tuzhiId_ = {};
    catalysts_.clear();
}

// At midnight other kinds come on offer, also for one who is choosing among the old ones.
bool EquipHechengMod::isOutdated()
{
    const Value today = ConCompose::instance().getTodayComposeList();
    // Compared by content, so an equal list keeps the choice. If the lists differ, the choice must
    // go, because entryIndex_ is only a position in the old one.
    if (rt::deepEquals(today, today_)) return false;
    today_ = today;
    forgetChoice();
    redraw();
    return true;
}

// A press that finds the offer changed does no more than refresh the sheet; otherwise the
// blueprint id tells which step the press belongs to.
void EquipHechengMod::confirm()
{
    if (!isOutdated()) tuzhiId_ ? forge() : goOn();
}

// --- Kind and quality

SheetBox::Look EquipHechengMod::drawChoice(Sheet& sheet)
{
    const Value qualities = ConCompose::instance().getQulityArr();
    // entry() needs a valid index, so a kind is named only once one has been ticked.
    addDescription(sheet,
                   entryIndex_ < 0 ? offeredToday(today_)
                                   : say("duanzao_youSelectEquipType", rt::record({{"equType", entry()["name"]}})),
                   "duanzaogongfang_hecheng");
    const auto fill = [this](ObjIcon& icon, int index) {
        icon.setIconImg(LocalResPath::getPropIconPath(textOrEmpty(today_[index]["icon"])));
        if (index == entryIndex_) icon.setTick();
    };
    const auto choose = [this](int index) {
        entryIndex_ = index;
        redraw();
    };
    IconRows{today_.size(), fill, choose}.addTo(sheet, NAME);
    addQualities(sheet, "duanzao_selectQuality", qualities, quality_, rt::handler(this, [this, qualities](int index) {
                     // Both are taken from the same option, because goOn uses mapId as the
                     // position in the kind's mapIds: an option with quality 2 and mapId 1 leads
                     // to mapIds[1].
                     quality_ = rt::toInt(qualities[index]["quality"]);
                     column_ = rt::toInt(qualities[index]["mapId"]);
                 }));
    return look("hecheng_equipProductTitle", "btn_duanzaoNext", true);
}

void EquipHechengMod::goOn()
{
    if (entryIndex_ < 0) return tell("duanzao_notSelectEquip");
    if (quality_ < 0) return tell("duanzao_notSelectEquipQuality");
    const rt::Key blueprint = keyOf(entry()["mapIds"][column_]);
    // The row is checked before tuzhiId_ is set, since setting it switches draw to the second
    // step, which reads everything from that row.
    if (!ConCompose::instance().getComposeCfg(blueprint).isRecord()) return tell("duanzao_composeCfgNotFind");
    tuzhiId_ = blueprint;
    // Catalysts picked earlier may belong to the slots of another blueprint.
    catalysts_.clear();
    redraw();
}

// --- The work

Value EquipHechengMod::plan() const { return ConCompose::instance().getComposeCfg(tuzhiId_); }

// The blueprint itself is used up as well: one of it is counted along with the row's inPuts.
Value EquipHechengMod::needs() const
{
    return rules::forge::itemsOf(plan()["inPuts"], GRwdCost::addPropToParam(tuzhiId_.text(), 1));
}

// Gives the first need that is not covered, or nothing. Catalysts are not among the needs, so
// callers must also look at freeSlot.
Value EquipHechengMod::firstLacking() const
{
    for (const Value need : needs().items())
        if (!GRwdCost::isEnough(need)) return need;
    return {};
}

SheetBox::Look EquipHechengMod::drawWork(Sheet& sheet)
{
    sheet.text(say("duanzao_hechengdes"));
    const Value list = needs(), slot = freeSlot();
    for (const auto& piece : catalysts_)
        GRwdCost::addPropToParam(piece->id().text(), piece->num(), {}, list);
    const auto inputs = newInputs(sheet);
    // A free slot adds one place: a list of five asks for six places while a slot is free, and for
    // five once all are filled.
    inputs->resetIconList(list, rt::handler(this, &EquipHechengMod::chooseCatalyst), list.size() + slot.isRecord(),
                          lackAlpha);
    if (slot.isRecord()) inputs->resetAddIcon(pictureOfEmpty(slot));
    sheet.centre(*inputs);
    // The arrow is bright under the same two conditions that forge checks before it sends.
    addArrow(sheet, !slot.isRecord() && firstLacking().isNothing());
    sheet.title(say("duanzao_equipHechengOutPack"));
    addProducts(sheet, ConRwdListBase::instance().getPreViewRwdList(keyOf(plan()["outPutRwdId"])));
    addCost(sheet, rules::forge::wealthOf(plan()["cost"]));
    return look("hecheng_equipProductTitle", "btn_hechengzhuangbei");
}

void EquipHechengMod::chooseCatalyst()
{
    const Value slot = freeSlot();
    if (!slot.isRecord()) return tell("duanzao_composeCfgNotFind");
    const Value filling = rt::record({{"equipType", entry()["name"]},
                                      {"fabaoType", ConPropBase::instance().getEquTypeName(
                                                        rt::toInt(slot["extType"]), rt::toInt(slot["equTypes"][0]))}});
    const Props candidates =
        itemsFor([&](const rt::Key&, const Value& item) { return rules::forge::isCatalystFor(rowOf(item), slot); });
    if (candidates.empty()) return tell("duanzao_equipHechengNoEquip", filling);
    // At most one piece can be picked, and pick refuses an empty choice, so chosen[0] exists.
    // Adding it moves freeSlot on to the next slot: after the first catalyst, extInPut[1] is asked
    // for.
    pick({.candidates = candidates,
          .upText = say("hecheng_selectCuihuaji0"),
          .downText = say("hecheng_selectCuihuaji1", filling),
          .take = [this](const Props& chosen) { catalysts_.push_back(chosen[0]); }});
}

// Going back keeps the kind and quality ticked; the catalysts are dropped by the next goOn.
void EquipHechengMod::cancel() { std::exchange(tuzhiId_, {}) ? redraw() : close(); }

void EquipHechengMod::forge()
{
    if (freeSlot().isRecord()) return tell("duanzao_lackCuihuaji");
    if (const Value lacking = firstLacking(); lacking.isRecord()) {
        const Value filling = fillingOf(quality_);
        filling.set("equType", entry()["name"]);
        filling.set("name", ConPropBase::instance().getPropName(keyOf(lacking["id"])));
        return tell("duanzao_lackMaterial", filling);
    }
    send(rt::record({{"propKeys", propKeysOf(catalysts_)}, {"tuzhiId", tuzhiId_}}));
    close();
}

} // namespace game
