/*
 * Turns generals into list items and fills the cells of a scrolling grid with cards. The touch key
 * that a fill registers for a card is the one that the tap test recognises.
 */
#include "basic/component/general/GenCardCell.h"

#include "component/UiBaseConfig.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

ListLayout GenCardCell::layout(double width, double height)
{
    const double side = Ui::getIconWidth(0), gap = Ui::getIconDis(0);
    // The left margin centres the lanes: a width of 700 and a list width of 640 leave 30.
    return {.view = {width, height},
            .cell = {side, side * Ui::genIcon_type1CardHeightToWidth()},
            .gap = {gap, gap},
            .margin = {(width - Ui::icon0_ListWidth()) / 2, gap},
            .lanes = Ui::icon0_Col()};
}

rt::Value GenCardCell::itemsOf(const Generals& generals)
{
    const rt::Value items = rt::array();
    for (const auto& general : generals)
        items.push(general);
    return items;
}

GenCard& GenCardCell::fill(KivChildItem& cell)
{
    const auto general = generalOf(cell);
    const auto& card = cell.extraUiObj<GenCardCell>().genCard.ref();
    card->resetCard(general);
    if (!general) card->setEditSign();
    cell.addChild(card);
    // The card was reset without a key and takes no taps itself, so the cell registers its area.
    cell.addTouch(card.get(), general ? rt::textOf("icon_", general->id()) : PLUS_KEY, 0, 0, card->width(),
                  card->height());
    return *card;
}

bool GenCardCell::isTap(const rt::Key& key, const rt::Key& type)
{
    // The prefix lets both "icon_" with an id and PLUS_KEY through.
    return type == TouchType::CLICK && key.text().starts_with("icon");
}

} // namespace game
