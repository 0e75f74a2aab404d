#include "sections/message/Sheet.h"

#include "basic/component/splitComponent/SplitComponent.h"

namespace game {

using Ui = UiBaseConfig;

// --- Parts at places of their own

rt::Ref<QmTextfield> Sheet::label(std::string_view words, double x, double y, int variant, const rt::Key& style)
{
    const auto field = add(makeText(style, words, variant));
    field->moveTo(x, y);
    return field;
}

rt::Ref<QmImage> Sheet::back(const rt::Key& name, const rt::Rect& box)
{
    const auto picture = add(makeImage(name, NAME, box));
    insertChild(picture, 0);
    return picture;
}

// --- Parts below each other

void Sheet::put(rt::Node2D& part, double x, double gap)
{
    part.moveTo(x, end > 0 ? end + gap : 0);
    end = part.y() + part.height();
}

rt::Ref<QmTextfield> Sheet::text(std::string_view words, int variant)
{
    const auto field = add(makeText(QmTFStyle::Intro_TF, words, variant));
    field->setMultiLine(true);
    field->setWidth(right() - left());
    put(*field, left());
    return field;
}

void Sheet::title(std::string_view words)
{
    const auto divider = add(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
    divider->setText(words);
    centre(*divider, Ui::isHorVersionClient() ? Ui::standardGap1() : Ui::verSpace2()); // a phone has room
}

void Sheet::line()
{
    centre(*add(SplitComponent::borrow(SplitStyle::LINE_H1)), Ui::standardGap1());
    end += Ui::verSpace0();
}

rt::Ref<TextBox> Sheet::field(const rt::Key& module, const TextBoxOptions& options, const rt::Ref<rt::Node2D>& button)
{
    const double width = right() - left() - (button ? button->width() + Ui::leftGap3() : 0);
    const auto box = add(TextBox::borrow());
    box->resetBox(module, QmTFStyle::Gang_OptTF, width, 2 * Ui::fontSize2(), options);
    put(*box, left(), Ui::verSpace2());
    if (button) putRightOf(*button, *box, Ui::leftGap3());
    end += Ui::verSpace1();
    return box;
}

rt::Ref<CostCmpt> Sheet::costOf(const rt::Key& costId)
{
    const auto row = add(CostCmpt::borrow());
    row->setShowTitle(true);
    row->resetItemsById(costId);
    put(*row, left());
    return row;
}

rt::Ref<CostCmpt> Sheet::cost(const rt::Value& list, bool showLeft, const std::string& title)
{
    price = list;
    const auto row = add(CostCmpt::borrow());
    row->setShowTitle(true);
    if (!title.empty()) row->setCostTitle(title);
    row->setWidth(right() - left());
    row->resetItems(list, true, showLeft);
    put(*row, left());
    if (!row->items().empty()) end += row->items().back()->y() - row->items().front()->y(); // its further lines
    return row;
}

} // namespace game
