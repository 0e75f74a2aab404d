// All text styles with their variants, light ones on lacquer and dark ones on paper.
#include "basic/component/back/BackGround.h"
#include "basic/component/text/QmTextfield.h"
#include "tests/play/gallery/Gallery.h"

using namespace game;

namespace {

// Draws one labelled sample for each style in the included list and saves them as a single
// picture. A style's own colour picks the ground of its sample, and a variant whose colour falls
// on the other side gets a strip of the other ground behind it.
std::vector<const char*> styles{
#define STYLE(name) QmTFStyle::name,
#include "basic/component/text/QmTFStyle.inc"
};

// Blue is left out of the sum: 0xFF0000 gives 255 and is dark, 0x808000 gives 256 and is light.
bool isDark(std::uint32_t rgb) { return (rgb >> 16 & 0xFF) + (rgb >> 8 & 0xFF) < 0x100; }
bool isDark(const char* style) { return isDark(QmTextfield::getQmTextfield(style)->color()); }

rt::Ref<rt::Node2D> ground(bool isPaper, double width, double height)
{
    const auto ground = BackGround::getObject();
    ground->resetBackGround(isPaper ? 4 : 6, width, height);
    return ground;
}

rt::Ref<rt::Sprite> sample(const char* style, double width, double height)
{
    const auto cell = rt::make<rt::Sprite>();
    const bool isOnPaper = isDark(style);
    cell->addChild(ground(isOnPaper, width, height));
    const auto name = QmTextfield::getQmTextfield(style);
    name->setText(style);
    name->setFontName("");
    name->setFontSize(13);
    name->moveTo(6, (height - name->height()) / 2);
    cell->addChild(name);

    AutoTypeSet row(cell, {0, 0, width, height}, AutoTypeSet::END, AutoTypeSet::MIDDLE);
    row.lineFeedType = AutoTypeSet::NEVER;
    row.gap = 6;
    for (int variant = 4; variant >= 0; --variant) {
        const auto field = QmTextfield::getQmTextfield(style);
        field->setType(variant);
        field->setText(rt::textOf(variant % 2 ? "" : "山", variant));
        const bool isOther = isDark(field->color()) != isOnPaper; // meant for the other ground
        if (isOther) row.add(ground(!isOnPaper, field->width(), height), 0, 0, 0, 0);
        // Steps by the strip's width, so that the text lands on the strip and not beside it.
        if (isOther) row.leftX += field->width();
        row.add(field);
    }
    return cell;
}

} // namespace

TEST(Gallery, Texts)
{
    const auto gallery = rt::make<Gallery>(1600, 1020, 0.6);
    AutoTypeSet columns(gallery->stage(), {0, 0, 1600, 1020});
    columns.lineFeedType = AutoTypeSet::WHEN_FULL;
    // Light styles come first, and within both groups the order of the list is kept.
    std::ranges::stable_partition(styles, [](const char* style) { return !isDark(style); });
    for (const char* style : styles)
        columns.add(sample(style, 318, 31), 320, 33);
    gallery->save("texts");
}
