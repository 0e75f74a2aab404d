#include "sections/yanwutai/view/RankRow.h"

#include "basic/component/player/PName.h"
#include "basic/component/player/RankMedal.h"

namespace game {

using Ui = UiBaseConfig;

ListLayout RankRow::layoutIn(const rt::Rect& box, double rowHeight)
{
    return {.view = {box.width, box.height},
            .cell = {Ui::standardWidth3(), rowHeight},
            .gap = {0, Ui::verSpace0()},
            .margin = {(box.width - Ui::standardWidth3()) / 2, Ui::verSpace1()}};
}

void RankRow::begin(const rt::Key& ground)
{
    parts_.giveBackAll();
    add(makeImage(ground, NAME, {0, 0, width(), height()}));
    end_ = Ui::leftGap4();
}

void RankRow::addMedal(int index, double scale) { place(*add(makeRankMedal(index, scale))); }

void RankRow::addSeal(int index) { place(*add(makeRankSeal(index)), 2 * Ui::verSpace1()); }

rt::Ref<PlayerHead> RankRow::addHead(const std::string& uid, int sizeType)
{
    const auto head = add(PlayerHead::borrow(uid, sizeType));
    head->setShowCityNum(false);
    place(*head);
    return head;
}

void RankRow::addName(const std::string& uid, Line line)
{
    const auto name = add(PName::borrow());
    name->resetPlayerName(uid, PName::STYLE_RANK_LIST_BAR_NAME);
    putOn(line, *name, end_ + Ui::leftGap3());
}

rt::Ref<QmTextfield> RankRow::addWords(const std::string& words, Line line, Colour colour)
{
    const auto field = add(makeText(QmTFStyle::Rank_Proper, words, colour));
    shrinkTo(*field, right() - end_ - Ui::leftGap3());
    putOn(line, *field, end_ + Ui::leftGap3());
    return field;
}

rt::Ref<QmTextfield> RankRow::addAtEnd(const std::string& words, Line line, Colour colour)
{
    const auto field = add(makeText(QmTFStyle::Rank_Proper, words, colour));
    putOn(line, *field, right() - field->width());
    return field;
}

void RankRow::place(rt::Node2D& part, double gap)
{
    part.moveTo(end_ + gap, (height() - part.height()) / 2);
    end_ = part.x() + part.width();
}

void RankRow::putOn(Line line, rt::Node2D& part, double x) const
{
    part.moveTo(x, (height() - part.height()) / 2 + int(line) * Ui::px(20));
}

} // namespace game
