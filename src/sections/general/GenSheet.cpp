#include "sections/general/GenSheet.h"

#include "basic/component/msg/MsgFigure.h"
#include "basic/component/splitComponent/SplitComponent.h"
#include "basic/language/Languages.h"
#include "basic/usrdtsystem/UManual.h"
#include "sections/help/HelpView.h"
#include "sections/message/MsgBox.h"
#include "utils/events/TouchObjects.h"

namespace game {

using Ui = UiBaseConfig;

// --- Parts at places of their own

rt::Ref<QmTextfield> GenSheet::label(std::string_view words, double x, double y, int variant, const rt::Key& style)
{
    const auto field = add(makeText(style, words, variant));
    field->moveTo(x, y);
    return field;
}

rt::Ref<QmImage> GenSheet::back(const rt::Key& name, const rt::Rect& box)
{
    const auto picture = add(makeImage(name, NAME, box));
    insertChild(picture, 0);
    return picture;
}

// --- Parts below each other

void GenSheet::put(rt::Node2D& part, double x, double gap)
{
    part.moveTo(x, end > 0 ? end + gap : 0);
    end = part.y() + part.height();
}

rt::Ref<QmTextfield> GenSheet::text(std::string_view words, int variant)
{
    const auto field = add(makeText(QmTFStyle::Intro_TF, words, variant));
    field->setMultiLine(true);
    field->setWidth(right() - left());
    put(*field, left());
    return field;
}

void GenSheet::title(std::string_view words)
{
    const auto divider = add(SplitComponent::borrow(SplitStyle::TITLE1_STYLE));
    divider->setText(words);
    centre(*divider, Ui::standardGap1());
}

void GenSheet::line()
{
    centre(*add(SplitComponent::borrow(SplitStyle::LINE_H1)), Ui::standardGap1());
    end += Ui::verSpace0();
}

rt::Ref<TextBox> GenSheet::field(const rt::Key& module, const TextBoxOptions& options,
                                 const rt::Ref<rt::Node2D>& button)
{
    const double width = right() - left() - (button ? button->width() + Ui::leftGap3() : 0);
    const auto box = add(TextBox::borrow());
    box->resetBox(module, QmTFStyle::Gang_OptTF, width, 2 * Ui::fontSize2(), options);
    put(*box, left(), Ui::verSpace2());
    if (button) putRightOf(*button, *box, Ui::leftGap3());
    end += Ui::verSpace1();
    return box;
}

rt::Ref<CostCmpt> GenSheet::costOf(const rt::Key& costId)
{
    const auto row = add(CostCmpt::borrow());
    row->setShowTitle(true);
    row->resetItemsById(costId);
    put(*row, left());
    return row;
}

rt::Ref<CostCmpt> GenSheet::cost(const rt::Value& list, bool showLeft, const std::string& title)
{
    const auto row = add(CostCmpt::borrow());
    row->setShowTitle(true);
    if (!title.empty()) row->setCostTitle(title);
    row->setWidth(right() - left());
    row->resetItems(list, true, showLeft);
    put(*row, left());
    if (!row->items().empty()) end += row->items().back()->y() - row->items().front()->y(); // its further lines
    return row;
}

// --- What several screens say and show alike

std::string starsOf(int filled, int places)
{
    std::string stars;
    for (int i = 0; i < places; ++i)
        stars += i < filled ? "★" : "☆";
    return stars;
}

std::string spacedOut(std::string_view name)
{
    std::string spaced;
    for (const char32_t sign : rt::toCodePoints(name)) {
        if (!spaced.empty()) spaced += ' ';
        rt::appendCodePoint(spaced, sign);
    }
    return spaced;
}

std::string titleInHandbook(const General& general)
{
    const bool isLit = UManual::instance().isGenActive(general);
    return general.fullNameXMZ() + Languages::getLanguage(isLit ? "tujian_yidianliang" : "tujain_weidianliang");
}

const char* periodPicture(int periodIndex)
{
    constexpr std::array pictures{"new_mengdongqi", "new_chengzhangqi", "new_dunwuqi", "new_chengshuqi"};
    return pictures[std::size_t(std::clamp(periodIndex, 0, int(pictures.size()) - 1))];
}

bool hasFigure(const General& general) { return MsgFigure::exists(general); }

void showIntroOf(const rt::Ref<General>& general, const rt::Key& requester)
{
    MsgBox::showMsg(requester, general->intro(), {}, MsgPm::getGen(general->id(), general, MsgPm::GEN_FORCE_ICON));
}

void showHelpAt(const rt::Key& anchor, const rt::Key& requester)
{
    Sections::show(HelpView::NAME, requester, HelpView::createParam(anchor.text()));
}

} // namespace game
