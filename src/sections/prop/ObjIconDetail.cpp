/*
 * Explains whatever an icon's record stands for: an item, pieces, a general or a kind of wealth.
 * The icon is filled from the record first, and describe then asks that icon which item or piece
 * it found, so the icon has to come before the text. Each branch writes its lines to the sheet and
 * returns the title. The second box takes an id and an amount instead and reuses the same icon and
 * wealth helpers.
 */
#include "sections/prop/ObjIconDetail.h"

#include "basic/component/icon/ObjIcon.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/general/General.h"

namespace game {

using rt::Value;

namespace {

// Each has the texts "ID" and "IDInfo".
constexpr std::string_view knownWealth[]{GRwdCost::ID_GAME_MONEY, GRwdCost::ID_USER_MONEY, GRwdCost::ID_FOOD,
                                         GRwdCost::ID_VIPINTERGRAL};

// An id outside knownWealth writes nothing and gives an empty title, since its text keys aren't
// known to exist.
std::string describeWealth(Sheet& sheet, const std::string& id)
{
    if (!std::ranges::count(knownWealth, id)) return {};
    sheet.text(say(rt::textOf(id, "Info")));
    return say(id);
}

rt::Ref<ObjIcon> addIcon(Sheet& sheet, const Value& record)
{
    const auto icon = sheet.add(ObjIcon::borrow());
    icon->resetObjIcon(record, IconBase::SIZE_TYPE1);
    // The name goes into the box's title instead.
    icon->unsetName();
    return icon;
}

} // namespace

SheetBox::Look ObjIconDetail::draw(Sheet& sheet)
{
    const auto icon = addIcon(sheet, sectionSwitch()["inObj"]);
    // The initialisers run from left to right, so the description is on the sheet before the
    // caller's extra text is added.
    const std::string title = describe(sheet, *icon), more = textOrEmpty(sectionSwitch()["downExtStr"]);
    sheet.line();
    if (!more.empty()) sheet.text(more, 3);
    return {.title = title, .buttons = sureButton(), .icon = icon, .showLine = false};
}

std::string ObjIconDetail::describe(Sheet& sheet, const ObjIcon& icon)
{
    // The & belongs to record alone; type is a value of its own.
    const Value &record = icon.iconObj(), type = record["type"];
    if (const auto& prop = icon.propData()) {
        describeItem(sheet, *prop);
        return prop->name();
    }
    if (const auto& piece = icon.genPiece()) {
        sheet.text(piece->intro());
        addLimits(sheet, piece->general());
        return piece->name();
    }
    // An id without a general leaves this null, and the function then ends with an empty title.
    if (const auto general = rt::toInt(type) == GRwdCost::TYPE_GENERAL ? General::ofId(keyOf(record["id"])) : nullptr) {
        sheet.text(general->intro());
        addLimits(sheet, general);
        return general->name();
    }
    return rt::toInt(type) == GRwdCost::TYPE_WEALTH ? describeWealth(sheet, textOrEmpty(record["id"])) : "";
}

void ObjIconDetail::describeItem(Sheet& sheet, const Prop& prop)
{
    sheet.text(prop.intro());
    // Other items end with the number held; the rest applies to equipment only.
    if (!prop.isEquip()) return addStock(sheet, prop.id());
    sheet.text(field("propDetail_type", prop.equTypeName()));
    // Quality is counted from 0 but shown from 1, so a stored 0 reads as 1.
    sheet.text(field("propDetail_quality", rt::toText(prop.quality() + 1)));
    addStock(sheet, prop.id());
    sheet.title(say("propDetail_equStatus"));
    addAttributes(sheet, prop);
}

SheetBox::Look MoneyFoodEtcDetail::draw(Sheet& sheet)
{
    const Value id = sectionSwitch()["id"], num = sectionSwitch()["num"];
    // Builds the same type and id record that reward icons use, so addIcon needs no second path.
    const auto icon = addIcon(sheet, rt::record({{"type", GRwdCost::TYPE_WEALTH}, {"id", id}}));
    const std::string title = describeWealth(sheet, textOrEmpty(id));
    sheet.text(field("propDetail_num", rt::toText(rt::toInt(num))), 3);
    return {.title = title, .buttons = sureButton(), .icon = icon};
}

} // namespace game
