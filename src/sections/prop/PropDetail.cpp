/*
 * Shows one item with the details and buttons that suit where it was opened from: the bag, a
 * general's equipment, or a mere look. A run subscribes to the bag, and to the wearer if there is
 * one, so changes there redraw the sheet or close it once a bag item is gone. Buttons do no work
 * here: their tags go to the opener's handler. Everything reads the request through param() and
 * relies on paramOf having refused a missing item.
 */
#include "sections/prop/PropDetail.h"

#include "basic/component/prop/PropIcon.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UPropList.h"
#include "basic/usrdtsystem/gcondt/ConEquPropBase.h"
#include "basic/usrdtsystem/gcondt/ConGenEquBase.h"
#include "basic/usrdtsystem/general/General.h"
#include "basic/usrdtsystem/rules/Goods.h"
#include "component/Placing.h"

namespace game {

using rt::Key;
using rt::Value;

namespace {

// Either match is enough: the key alone or the module alone.
bool isMask(const Value& key, const Value& module) { return key == "maskQuad" || module == PubMaskWin::NAME; }

} // namespace

// --- Parameters

Value PropDetail::paramOf(Request request)
{
    // Without an item the result is a null value instead of a request, so a request that exists
    // has an item.
    return request.prop ? Value(rt::make<Param>(std::move(request))) : Value();
}

Value PropDetail::createNormalParam(const rt::Ref<Prop>& prop, const Action& action, const std::string& downExtStr)
{
    return paramOf({Request::TYPE_NORMAL, prop, action, {}, downExtStr});
}

Value PropDetail::createGenEquipParam(const rt::Ref<Prop>& prop, const Key& cellKey, const Action& action,
                                      const std::string& downExtStr)
{
    return paramOf({Request::TYPE_GEN_EQUIP, prop, action, cellKey, downExtStr});
}

Value PropDetail::createJustShowParam(const rt::Ref<Prop>& prop, const std::string& downExtStr)
{
    return paramOf({Request::TYPE_JUST_SHOW, prop, {}, {}, downExtStr});
}

// --- What it shows

void PropDetail::runCurModFun()
{
    // A run happens on every restart, so the old subscriptions must end first or each change would
    // redraw several times.
    endSubscriptions();
    // An item that nobody wears has no general to follow.
    if (const auto wearer = param()->prop->general()) refreshOn(*wearer, rt::handler(this, &PropDetail::redraw));
    refreshOn(UPropList::instance(), rt::handler(this, &PropDetail::followBag));
    ItemBox::runCurModFun();
    if (isGone()) refreshSoon(rt::handler(this, &PropDetail::close)); // it cannot close while it opens
}

// Its time may be over, or it has been used up.
bool PropDetail::isGone() const
{
    const UPropList& bag = UPropList::instance();
    // Only items opened from the bag are checked. The entry is looked up afresh by its key,
    // because the reference in the request would still be there after the item has left the bag.
    return param()->type == Request::TYPE_NORMAL && !bag.isPropObjLegal(bag.getPropObj(param()->prop->propKey()));
}

void PropDetail::followBag() { isGone() ? close() : redraw(); }

SheetBox::Look PropDetail::draw(Sheet& sheet)
{
    const auto asked = param();
    const Prop& prop = *asked->prop;
    const auto icon = sheet.add(PropIcon::borrow());
    icon->resetPropIcon(asked->prop, IconBase::SIZE_TYPE1);

    sheet.text(prop.intro());
    // Equipment is tested twice so that the number held stands between its kind and element above
    // and its attributes below.
    if (prop.isEquip()) {
        addKind(sheet, prop);
        addElement(sheet, *asked);
    }
    addStock(sheet, prop.id());
    if (prop.isEquip()) addWorth(sheet, *asked);
    addFootnotes(sheet, *asked);
    return {.title = prop.name(), .buttons = buttons(*asked), .icon = icon};
}

void PropDetail::addElement(Sheet& sheet, const Request& asked)
{
    const auto line = sheet.text(field("propDetail_element", asked.prop->equFm().getElementName()));
    // The button is for worn equipment whose cell allows it; otherwise the element line stands
    // alone.
    if (asked.type != Request::TYPE_GEN_EQUIP || !ConGenEquBase::instance().isCellEquFmEnable(asked.cellKey)) return;
    // The text is kept to a single line before the button is placed against its right side.
    line->setMultiLine(false);
    const auto enchant = sheet.add(QmButton::borrow(QmButtonStyle::iconBtnShuXing, "PropDetail_fm"));
    enchant->setLabel(ACT_TYPE_FM);
    // Takes the same way as the bottom buttons, so the opener gets this tag through the same
    // handler.
    enchant->setMouseEvtFun(rt::handler(this, [this] { onButton(ACT_TYPE_FM); }));
    putRightOf(*enchant, *line, UiBaseConfig::leftGap3());
}

void PropDetail::addWorth(Sheet& sheet, const Request& asked)
{
    const Prop& piece = *asked.prop;
    const auto heading = sheet.add(SplitComponent::borrow(SplitStyle::TITLE5_STYLE));
    heading->setText(say("propDetail_equStatus"));
    sheet.centre(*heading, UiBaseConfig::standardGap1());
    addAttributes(sheet, piece);
    // The cost is shown only for worn equipment that can still rise: at level 10 of 10 there is no
    // next level to price.
    if (asked.type != Request::TYPE_GEN_EQUIP || piece.lv() >= piece.equLv().topLv()) return;
    sheet.line();
    sheet.cost(levelUpCost(piece), false, say("equDetail_lvUpCost"));
}

Value PropDetail::levelUpCost(const Prop& piece)
{
    // Takes the step from the present level to the next and the vouchers now in the bag. Since a
    // bag change leads to a redraw, the figure follows the voucher count.
    return rules::withVouchers(ConEquPropBase::instance().getEquUpToNextLvCost(piece.id(), piece.lv()),
                               UPropList::instance().getPropNum(rules::voucherId));
}

void PropDetail::addFootnotes(Sheet& sheet, const Request& asked)
{
    // An end time of 0 means no time limit, and the line is left out.
    if (const auto end = asked.prop->endTimeStamp()) {
        sheet.line();
        // The end is cut down to a full minute before the subtraction: an end of 1000 becomes 960,
        // which at 900 leaves 60 seconds.
        sheet.text(field("propDetail_GP", GDate::getDurName(end - end % 60 - now())), 3);
    }
    if (asked.downExtStr.empty()) return;
    sheet.line();
    sheet.text(asked.downExtStr);
}

// --- Buttons

Value PropDetail::buttons(const Request& asked) const
{
    // The type decides before the item does: a worn piece gets its two actions and no cancel
    // button, and a mere look is never offered sale or use. After that equipment can be sold, and
    // other items used if they allow it.
    if (asked.type == Request::TYPE_GEN_EQUIP)
        return QmBtnPm::getAtsBtns(button(QmBtnPm::COLOR_RED, say("btn_uninstall"), ACT_TYPE_UNINSTALL),
                                   button(QmBtnPm::COLOR_GREEN, say("btn_strengthen"), ACT_TYPE_UP_LEVEL));
    if (asked.type == Request::TYPE_JUST_SHOW) return sureButton();
    if (asked.prop->isEquip()) return cancelAnd("btn_sell", ACT_TYPE_SELL);
    return asked.prop->canuse() ? cancelAnd("btn_use", ACT_TYPE_USE) : sureButton();
}

void PropDetail::onButton(const std::string& tag)
{
    if (closes(tag)) return close();
    const auto asked = param(); // outlasts a handler that closes the pop-up
    rt::guarded(NAME, [&] { asked->touchEvtBackFun(asked->prop, tag); });
}

// --- The guide points at the mask above the frame

Value PropDetail::getGuidePar(const Key& key, const Key& module, int, int)
{
    // getGuideRect reads these two keys back, so "moudle" must be spelled alike in both places.
    return isMask(key, module) ? rt::record({{"key", key}, {"moudle", module}}) : nullptr;
}

std::optional<rt::Rect> PropDetail::getGuideRect(const Value& step)
{
    // Both keys must be present before they are compared; a step that isn't about the mask gets no
    // rectangle.
    if (!step.has("key") || !step.has("moudle") || !isMask(step["key"], step["moudle"])) return {};
    // A spot of 2 by 2 at mid-width, at half the height the frame leaves over: a stage of 1000
    // with a frame of 600 gives 200.
    return rt::Rect{UiBaseConfig::stageW() / 2.0, (UiBaseConfig::stageH() - frameHeight_) / 2, 2, 2};
}

} // namespace game
