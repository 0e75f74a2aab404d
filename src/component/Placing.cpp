/*
 * Makes texts, columns and pictures, and places nodes by the sizes they report at that moment. A
 * place is worked out once, so text, variant and font size have to be set before a node is centred
 * or put beside another. Both nodes of such a pair need the same parent, since the sums use x and
 * y as they stand.
 */
#include "component/Placing.h"

namespace game {

rt::Ref<QmTextfield> makeText(const rt::Key& style, std::string_view text, int variant)
{
    const auto field = QmTextfield::getQmTextfield(style);
    if (variant != 0) field->setType(variant);
    field->setText(text);
    return field;
}

rt::Ref<rt::Sprite> makeColumn(const rt::Key& style, std::string_view text, int variant, double fontSize)
{
    const auto column = rt::make<rt::Sprite>();
    for (const char32_t character : rt::toCodePoints(text)) {
        const auto letter = makeText(style, rt::fromCodePoints({&character, 1}), variant);
        if (fontSize > 0) letter->setFontSize(fontSize);
        // The count is read before the letter joins, so at font size 20 the first stands at 0 and
        // the third at 40.
        letter->moveTo((letter->fontSize() - letter->width()) / 2, column->childCount() * letter->fontSize());
        column->addChild(letter);
    }
    return column;
}

rt::Ref<QmImage> makeImage(const rt::Key& name, const rt::Key& module, const rt::Rect& box)
{
    const auto image = QmImage::getQmImage(name, module);
    image->setWidth(box.width);
    image->setHeight(box.height);
    image->moveTo(box.x, box.y);
    return image;
}

rt::Rect boxOf(const rt::Node2D& node) { return {node.x(), node.y(), node.width(), node.height()}; }

void centreIn(rt::Node2D& node, const rt::Rect& box)
{
    node.moveTo(box.x + (box.width - node.width()) / 2, box.y + (box.height - node.height()) / 2);
}

void putRightOf(rt::Node2D& node, const rt::Node2D& other, double gap)
{
    node.moveTo(other.x() + other.width() + gap, other.y() + (other.height() - node.height()) / 2);
}

void setScale(rt::Node2D& node, double scale)
{
    node.setScaleX(scale);
    node.setScaleY(scale);
}

void shrinkTo(QmTextfield& line, double width)
{
    // Rounded down: size 20 at a width of 150 becomes 13 for a limit of 100. A limit of 0 or less
    // changes nothing.
    if (width > 0 && line.width() > width) line.setFontSize(std::floor(line.fontSize() * width / line.width()));
}

} // namespace game
