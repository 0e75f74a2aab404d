#include "sections/yanwutai/view/RankRow.h"

#include "basic/component/player/PName.h"

namespace game {

using Ui = UiBaseConfig;

namespace {

constexpr std::array medals{"newSC_ranking_01", "newSC_ranking_02", "newSC_ranking_03", "newSC_ranking_diwen"};
constexpr std::array seals{"ywt_seal_gold", "ywt_seal_silver", "ywt_seal_bronze", "ywt_seal_plain"};
constexpr int honoured = 3;

std::size_t badgeOf(int place) { return std::size_t(place >= 0 && place < honoured ? place : honoured); }
std::string numberOf(int place) { return place < 0 ? "-" : place < honoured ? "" : rt::textOf(place + 1); }

} // namespace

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

void RankRow::addMedal(int place, double scale)
{
    addBadge(medals[badgeOf(place)], scale * QmImage::getPlanW(medals.front()), numberOf(place));
}

void RankRow::addSeal(int place)
{
    end_ += Ui::verSpace1();
    addBadge(seals[badgeOf(place)], QmImage::getPlanW(seals.front()), numberOf(place));
}

void RankRow::addBadge(const rt::Key& picture, double side, const std::string& number)
{
    const auto badge = add(makeImage(picture, NAME, {0, 0, side, side}));
    place(*badge);
    if (!number.empty()) centreIn(*add(makeText(QmTFStyle::Intro_TF, number)), boxOf(*badge));
}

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
