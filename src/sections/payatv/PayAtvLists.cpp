#include "sections/payatv/PayAtvLists.h"

#include "basic/component/back/Scenery.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/gang/Gang.h"
#include "component/Taps.h"
#include "runtime/value/Sort.h"
#include "sections/payatv/PayAtv.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;

constexpr int secondsBetweenAsking = 5;

PayAtv& window() { return PayAtv::instance(); }
double headHeight() { return Ui::px(86); }

} // namespace

// --- Any list

void PayAtvList::build()
{
    panel_ = widgets_.keep(ScrollUiDisplay::borrow(), fixed);
    panel_->setScrollBase(size_.x, foot().y - headHeight());
    panel_->setY(headHeight());
    addChild(panel_);
}

rt::Rect PayAtvList::foot() const { return {0, size_.y - Ui::px(90), size_.x, Ui::px(90)}; }

rt::Sprite& PayAtvList::showRows(const std::string& title, const Value& list, int slots, Kind kind)
{
    constexpr int fewRows = 4; // that leave the foot of the page free
    rt::Sprite& sheet = redraw();
    const rt::Rect head{0, 0, size_.x, headHeight()};
    const auto words = addLine(sheet, QmTFStyle::Title_TF1, title, head);
    const auto plate = makeImage("fk_card0", PayAtv::NAME, {0, 0, words->width() + 2 * Ui::leftGap1(), Ui::px(60)});
    centreIn(*plate, head);
    sheet.insertChild(plate, 0);
    if (slots < fewRows) sheet.insertChild(Scenery::wash(Scenery::walls, {0, 0, size_.x, foot().y}, 0.8), 0);

    const double height = Ui::px(95), pitch = height + Ui::verSpace0(), scrolled = panel_->itemY();
    rows_.resize(std::size_t(slots));
    for (int place = 0; auto& row : rows_) {
        if (!row) {
            row = ShowPayItem::borrow();
            row->init(size_.x, height);
            panel_->addToItemSpr(row.ref(), 0, place * pitch);
        }
        row->resetData(list[place], place, kind);
        ++place;
    }
    panel_->refreshItemSize(size_.x, slots * pitch);
    panel_->setItemY(scrolled);
    return sheet;
}

// --- The two rankings

void PayAtvRanking::refresh(const Value& list)
{
    rt::Sprite& sheet = showRows(title(), list, std::max(list.size(), leastSlots_), kind_);
    int ownPlace = 0;
    for (int place = 0; const auto& row : rows_) {
        onTap(*row, name_, rt::textOf(place),
              [this, place, entry = list[place]] { window().showPrizeIndex(place, entry, kind_); });
        if (list[place++]["name"] == ownName()) ownPlace = place;
    }
    if (window().isPrizeTime()) return;
    const auto countdown = addCountdown(sheet);
    addLeftLine(sheet, QmTFStyle::Atv_Mainbody, placeLine(ownPlace),
                {0, foot().y, countdown->x() - Ui::leftGap3(), foot().height}, OnPaper::WINE);
}

rt::Ref<KivCDText> PayAtvRanking::addCountdown(rt::Sprite& sheet)
{
    const std::int64_t now = game::now();
    const std::int64_t age = now - rt::toInt64(PayAtv::cacheOf(window().missId())["rankTime"].orFalsy(now));
    const std::int64_t left = std::max<std::int64_t>(rt::toInt(window().config()["refreshRank"]) - age, 0);
    const auto countdown = widgets_.keep(KivCDText::borrow(), drawn);
    countdown->init(QmTFStyle::Atv_Mainbody, double(left), true, rt::handler(this, &PayAtvRanking::askAgain));
    countdown->setPostfixText(say("payAtv_rank_timePost"));
    centreIn(*countdown, foot());
    countdown->setX(size_.x - countdown->width());
    sheet.addChild(countdown);
    if (!left && now - askedAt_ >= secondsBetweenAsking) askAgain(); // a count from 0 calls nobody
    return countdown;
}

void PayAtvRanking::askAgain()
{
    if (!visible()) return; // the answer would lead him away from the page that he reads
    askedAt_ = now();
    window().getData();
}

std::string PayAtvRank::title() const
{
    return say(rt::textOf(window().isPrizeTime() ? "payAtv_prize_title" : "payAtv_rank_title",
                          window().isHasGangRank() ? "1" : ""));
}

std::string PayAtvRank::ownName() const { return UserData::uid(); }

std::string PayAtvRank::placeLine(int ownPlace) const
{
    const std::string line =
        rt::replaceFirst(say(window().isHasGangRank() ? "payAtv_rank_numAndIndex1" : "payAtv_rank_numAndIndex"),
                         "[pay]", rt::textOf(UAny::instance().getMissAny(window().missIdEx())));
    return ownPlace ? rt::replaceFirst(line, "[num]", rt::textOf(ownPlace))
                    : rt::replaceFirst(line, say("payAtv_rank_inRank"), say("payAtv_rank_outRank"));
}

std::string PayAtvGangRank::title() const
{
    return say(window().isPrizeTime() ? "payAtv_prize_gang_title1" : "payAtv_rank_gang_title1");
}

std::string PayAtvGangRank::ownName() const { return UGang::instance().gangId(); }

std::string PayAtvGangRank::placeLine(int ownPlace) const
{
    if (ownPlace) return say("payAtv_rank_gang_indexRank", rt::record({{"num", ownPlace}}));
    return say(ownName().empty() ? "payAtv_rank_gang_outRank" : "payAtv_rank_gang_outRank1");
}

// --- The members of a guild

void PayAtvOneRank::refresh(int index, const Value& guildRow, int kind)
{
    const Value members = rt::array();
    for (const auto& [uid, amount] : guildRow["payList"].entries())
        members.push(rt::record({{"name", uid}, {"pay", amount}}));
    rt::sortBy(members, [](const Value& member) { return rt::finiteOr(member["pay"], 0); }, rt::Order::falling);

    const auto guild = GGangList::instance().getGangDt(rules::keyOf(guildRow["name"]));
    rt::Sprite& sheet = showRows(say("payAtv_onerank_t", rt::record({{"gangName", guild ? guild->gangName() : ""}})),
                                 members, members.size(), PERSONAL);
    widgets_.keep(borrowButton(sheet, QmButtonStyle::BtnC_V1, NAME, say("btn_sure"), foot(),
                               rt::handler(this, [=] { window().showPrizeIndex(index, guildRow, kind); })),
                  drawn);
}

} // namespace game
