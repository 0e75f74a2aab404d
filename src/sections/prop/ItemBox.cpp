/*
 * Gives the detail boxes their common behaviour when covered, and the blocks of text and lists
 * that they share. Going dormant only hides the top sprite; the next run shows it again and
 * redraws, so the content is fresh after a cover is gone. The helpers keep no state of their own:
 * they append to the caller's sheet, so the order of calls is the order on screen.
 */
#include "sections/prop/ItemBox.h"

#include "basic/component/general/GenStatusList.h"
#include "basic/component/opt/OptionButtonQMR.h"
#include "basic/component/prop/EquStatusList.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/UPropList.h"

namespace game {

bool ItemBox::dormant(const rt::Key&)
{
    stepAside();
    return true;
}

void ItemBox::runCurModFun()
{
    // Undoes stepAside; without it a box that had been covered would be redrawn but stay out of
    // sight.
    topSprite()->setVisible(true);
    redraw();
}

rt::Value ItemBox::cancelAnd(const rt::Key& textKey, std::string_view tag) const
{
    return QmBtnPm::getAtsBtns(QmBtnPm::BTN_CANCEL(), button(QmBtnPm::COLOR_RED, say(textKey), tag));
}

// --- What several of them show

std::string ItemBox::field(const rt::Key& nameKey, const std::string& value) { return say(nameKey) + "：" + value; }

void ItemBox::addKind(Sheet& sheet, const Prop& piece)
{
    // The quality number completes the text key: 2 gives "propDetail_qltName2".
    const rt::Key quality = rt::textOf("propDetail_qltName", piece.quality());
    sheet.text(field("propDetail_type", piece.equTypeName() + "（" + say(quality) + "）"));
}

void ItemBox::addStock(Sheet& sheet, const rt::Key& propId)
{
    // Counts by item id, so it is the player's total of that item and not the size of one stack.
    const int held = UPropList::instance().getPropNum(propId);
    sheet.text(sayNum("propDetail_hasNum", held), 3);
}

void ItemBox::addAttributes(Sheet& sheet, const Prop& piece, std::optional<rules::Treatment> treatment)
{
    const auto list = sheet.add(EquStatusList::borrow());
    list->resetEquStatusList(piece, {}, treatment);
    sheet.put(*list, sheet.left());
}

void ItemBox::addLimits(Sheet& sheet, const rt::Ref<General>& general)
{
    sheet.title(say("genPieceDetail_statusLmt"));
    const auto list = sheet.add(GenStatusList::borrow());
    list->setType(GenStatusList::TYPE_LIMITS);
    list->resetGenStatusList(general);
    sheet.put(*list, sheet.left());
}

void ItemBox::addOptions(Sheet& sheet, const rt::Key& group, const std::vector<std::string>& names, int selected,
                         const rt::Handler<void(int index)>& chosen)
{
    // Fewer than four names share the full width. Six names on 600 units get four columns of 150;
    // index 5 falls in column 1 of row 1, and a button 100 wide is set 25 into its column.
    const int count = int(names.size()), columns = std::min(count, 4);
    const double top = sheet.end + UiBaseConfig::standardGap1(), room = (sheet.right() - sheet.left()) / columns;
    for (int i = 0; i < count; ++i) {
        const auto option = sheet.add(OptionButtonQMR::borrow(rt::textOf(group, i)));
        option->resetOptButton(names[std::size_t(i)], 1);
        option->setGroupName(group);
        option->setSelected(i == selected);
        // The tag carries the index back to the group's callback below.
        option->tag = i;
        option->moveTo(sheet.left() + i % columns * room + (room - option->width()) / 2,
                       top + i / columns * (option->height() + UiBaseConfig::verSpace1()));
        // The last option sets the final value, so what follows starts beneath the bottom row.
        sheet.end = option->y() + option->height();
    }
    // One callback serves the whole group and reads the tag of its first selected option.
    OptionButton::addGroupCallBack(
        group, rt::handler(&sheet, [group, chosen] { chosen(rt::toInt(OptionButton::getSltTags(group)[0])); }));
}

} // namespace game
