// A ranking of any length, and how a list shows one row of it: a picture and two texts.
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/text/QmTextfield.h"
#include "component/otherclass/KivChildItem.h"

// Makes ranking records and shows one of them in a cell: ranks builds the data, RankRow holds a
// cell's widgets, and fillRank writes a record into them and places the texts.
inline rt::Value ranks(int count)
{
    constexpr const char* names[]{"韩彻", "公孙岳", "田弘", "岑瑛", "贺兰朔风", "秦朔", "陆望舒"};
    const auto all = rt::array();
    // Names recur after seven places, while power falls by 83 a place: place 100 has 981783.
    for (int i = 0; i < count; ++i)
        all.push(rt::record({{"place", i + 1}, {"name", names[i % 7]}, {"power", 990'000 - 83 * i}}));
    return all;
}

struct RankRow
{
    explicit RankRow(rt::Sprite& cell)
    {
        card->setWidth(cell.width());
        card->setHeight(cell.height());
        cell.addChild(card.ref());
        cell.addChild(name.ref());
        cell.addChild(power.ref());
    }
    rt::Borrowed<game::QmImage> card = game::QmImage::borrow("fk_card0", "Ranks");
    rt::Borrowed<game::QmTextfield> name = game::QmTextfield::borrow(game::QmTFStyle::Proper_TF1),
                                    power = game::QmTextfield::borrow(game::QmTFStyle::Cost_TF);
};

inline void fillRank(game::KivChildItem& cell)
{
    const auto& row = cell.extraUiObj<RankRow>();
    row.name->setText(rt::textOf(cell.itemDt()["place"], "　", cell.itemDt()["name"]));
    row.power->setText(rt::textOf("◣", cell.itemDt()["power"]));
    // Placed only after both texts are set, since their sizes depend on the words. Power ends 24
    // short of the right edge however long it is.
    row.name->moveTo(24, (cell.height() - row.name->height()) / 2);
    row.power->moveTo(cell.width() - 24 - row.power->width(), row.name->y());
}
