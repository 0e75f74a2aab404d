/*
 * Holds what the forge's benches share: drawing the parts of a sheet, turning bag items into
 * records for icons and for the server, and the trip to the item picker. A bench keeps its own
 * choices and draws from them; pick opens the picker and hands the result to the bench's take
 * function. When the bench is confirmed, send wraps its fields with the recipe's key and act. The
 * recipe is read from the parameters the section was opened with, and reset turns down an opening
 * without one.
 */
#include "sections/hecheng/ForgeBench.h"

#include "basic/component/button/TipHelpBtn.h"
#include "basic/component/general/GenMinorIcon.h"
#include "basic/component/slidebar/SlideNumBar.h"
#include "basic/language/Say.h"
#include "basic/net/command/EventCommands.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "component/Placing.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"
#include "sections/prop/ObjIconDetail.h"
#include "sections/prop/PropSltWindow.h"

namespace game {

using rt::Key;
using rt::Value;

// If the next section leaves a box beneath it as it is, the base is not asked at all.
bool ForgeBench::dormant(const Key& nextSecName)
{
    return SectionRow::leavesAsIs(nextSecName.text(), Beneath::BOX) || ItemBox::dormant(nextSecName);
}

void ForgeBench::send(const Value& fields) const
{
    const Value data = rt::record({{"hechengId", recipe()["key"]}});
    // The bench's fields are laid over hechengId and could replace it, while actType is set
    // afterwards and so comes from the recipe in any case.
    for (const auto& [key, value] : fields.entries())
        data.set(key, value);
    data.set("actType", int(rules::forge::actOf(recipe())));
    DoAtvAction::dispatchCommand(rules::forge::NAME, data, keyAt("missId"));
}

void ForgeBench::tell(const Key& textKey, const Value& filling) const
{
    FlyBox::addFlyMsg(say(textKey, filling), name());
}

// --- Items

ForgeBench::Props ForgeBench::itemsFor(const PropSltTerm::Test& test, int sortType) const
{
    return UPropList::instance().getPropVecMatchTerm(
        name(), PropSltTerm::getMultiTerm(PropSltTerm::getExtSltCallFun(test), PropSltTerm::getSortTerm(sortType)));
}

Value ForgeBench::recordOf(const Prop& prop)
{
    // The data is copied deeply, so that changing the record cannot reach the bag's own item. An
    // item without data gets an empty record, and num is 1 however many the stack holds.
    return rt::record({{"type", GRwdCost::TYPE_PROP},
                       {"id", prop.id()},
                       {"num", 1},
                       {"data", rt::deepCopy(prop.propObj()["data"]).orElse(rt::record())}});
}

Value ForgeBench::recordsOf(const Props& props)
{
    const Value records = rt::array();
    for (const auto& prop : props)
        records.push(recordOf(*prop));
    return records;
}

// The server gets the key of each item in the bag, not the id of its kind, and each counts as one.
Value ForgeBench::propKeysOf(const Props& props)
{
    const Value keys = rt::array();
    for (const auto& prop : props)
        keys.push(rt::record({{"key", prop->propKey()}, {"num", 1}}));
    return keys;
}

Value ForgeBench::timesOver(const Value& list, int times)
{
    // Works on a deep copy, since the list may come straight from a table. A num of 3 taken 4
    // times becomes 12, and the product passes through rules::saturated.
    const Value more = rt::deepCopy(list);
    for (const Value record : more.items())
        record.set("num", rules::saturated(record["num"].number() * times));
    return more;
}

std::string ForgeBench::pictureOfEmpty(const Value& slot)
{
    return GenMinorIcon::equipTextName(rt::toInt(slot["extType"]), rt::toInt(slot["equTypes"][0]));
}

void ForgeBench::pick(const Picking& picking)
{
    PropSltWindow& picker = PropSltWindow::instance();
    // The handlers copy describe and take, because picking is usually a temporary that is gone by
    // the time the player taps.
    const auto onChange = [&picker, describe = picking.describe] {
        if (describe) picker.resetDownText(describe(picker.selectVec()));
    };
    const auto onSure = [&picker, take = picking.take] {
        // An empty choice leaves the picker open with a message, which is why take can count on at
        // least one piece.
        if (picker.selectVec().empty()) return FlyBox::addFlyMsg(say("propSelect_none"), PropSltWindow::NAME);
        // The choice must be stored before the picker closes, because the bench then comes to the
        // top and draws itself from it.
        take(picker.selectVec());
        PropSltWindow::close();
    };
    // If the picker does not open, the bench stays where it is and nothing is selected.
    if (!Sections::show(PropSltWindow::NAME, name(),
                        PropSltWindow::createParam(picking.candidates, picking.most, picking.upText, picking.downText,
                                                   rt::handler(this, onChange), rt::handler(this, onSure),
                                                   rt::handler(&PropSltWindow::close))))
        return;
    // Selecting has to wait until the picker has been opened with the new candidates.
    for (const auto& prop : picking.preset)
        picker.setPropSelected(prop);
    stepAside();
}

// Without a marked piece goOn runs at once; otherwise it runs only when the player confirms, after
// this method has returned. Whatever depends on the answer, such as sending and closing, therefore
// belongs inside goOn.
void ForgeBench::askAboutMarks(const Props& given, const rt::Handler<void()>& goOn) const
{
    if (std::ranges::none_of(given, [](const auto& prop) { return prop->equGY().isEquipGY(); })) return goOn();
    MsgBox::showConfirmMsg(name(), say("duanzao_guyuanTixing"), {goOn});
}

// --- Parts of a sheet

SheetBox::Look ForgeBench::look(const Key& titleKey, const Key& confirmKey, bool showLine) const
{
    return {.title = say(titleKey), .buttons = cancelAnd(confirmKey, QmBtnPm::BTN_KEY_CONFIRM), .showLine = showLine};
}

void ForgeBench::addDescription(Sheet& sheet, const std::string& text, const Key& helpId)
{
    const auto words = sheet.text(text);
    const auto help = sheet.add(TipHelpBtn::borrow());
    help->resetHelpTipBtn(helpId, TipHelpBtn::SMALL);
    help->moveTo(sheet.right(), words->y());
}

rt::Ref<RwdCmptAdd> ForgeBench::newInputs(Sheet& sheet) const
{
    const auto row = sheet.add(RwdCmptAdd::borrow());
    // A default that the caller may replace. It captures the bench's name by value, not the bench.
    row->callBackFun =
        rt::handler(row.get(), [bench = name()](const Value& record) { ObjIconDetail::open(record, bench); });
    return row;
}

void ForgeBench::addArrow(Sheet& sheet, bool isReady)
{
    const auto arrow = sheet.image("arrow_down");
    arrow->setAlpha(isReady ? 1 : 0.5);
    sheet.centre(*arrow);
}

rt::Ref<RwdCmpt> ForgeBench::addProducts(Sheet& sheet, const Value& list, int showType)
{
    const auto row = sheet.add(RwdCmpt::borrow());
    row->resetRwdCmpt(showType, list);
    sheet.centre(*row, 0);
    return row;
}

rt::Ref<ObjIcon> ForgeBench::addProduct(Sheet& sheet, const Value& record)
{
    const auto icon = sheet.add(ObjIcon::borrow());
    icon->resetObjIcon(record);
    sheet.centre(*icon);
    return icon;
}

rt::Ref<CostCmpt> ForgeBench::addCost(Sheet& sheet, const Value& list)
{
    sheet.line();
    const auto row = sheet.cost(list, true);
    sheet.line();
    return row;
}

void ForgeBench::addSlider(Sheet& sheet, int most, int count, const rt::Handler<void(int count)>& moved)
{
    const auto slider = sheet.add(SlideNumBar::borrow());
    slider->resetSldNumBar(1, most, count, moved);
    sheet.centre(*slider);
}

// Translates between quality and position: with options of quality 1, 3 and 4, a quality of 3
// selects index 1, and chosen is given an index too. If no option matches, as before the first
// choice, selected stays -1.
void ForgeBench::addQualities(Sheet& sheet, const Key& titleKey, const Value& options, int quality,
                              const rt::Handler<void(int index)>& chosen)
{
    std::vector<std::string> names;
    int selected = -1;
    for (const Value option : options.items()) {
        if (option["quality"] == quality) selected = int(names.size());
        names.push_back(textOrEmpty(option["name"]));
    }
    sheet.title(say(titleKey));
    addOptions(sheet, "qualitySet", names, selected, chosen);
}

std::string ForgeBench::offeredToday(const Value& kinds)
{
    const Value names = rt::array();
    for (const Value kind : kinds.items())
        names.push(kind["name"]);
    return say("duanzao_todayHecheng") + names.join("、");
}

// The number shown is one above the stored quality, while the name is looked up by the stored one:
// 2 gives "quality" 3 and the name for 2.
Value ForgeBench::fillingOf(int quality)
{
    return rt::record({{"quality", quality + 1}, {"grade", say(rt::textOf("propDetail_qltName", quality))}});
}

} // namespace game
