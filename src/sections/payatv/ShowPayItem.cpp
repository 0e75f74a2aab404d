/*
 * Builds one row of a ranking anew each time resetData is called: the card, the medal, then a
 * guild's emblem or a player's head, and the amount at the right. The name has a sprite of its
 * own, name_, which outlives the rebuilding. So refreshPlayer can replace the name alone when the
 * head calls back, without touching the rest of the row.
 */
#include "sections/payatv/ShowPayItem.h"

#include "basic/component/player/RankMedal.h"
#include "basic/usrdtsystem/GGangList.h"
#include "basic/usrdtsystem/UGang.h"
#include "basic/usrdtsystem/gang/Gang.h"
#include "basic/usrdtsystem/otherclass/UsrInfo.h"
#include "sections/payatv/PayAtvPage.h"
#include "sections/pei/RewardWidgets.h"
#include "utils/user/UserData.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

// Scales by the smaller ratio, so the node keeps its proportions, and centres it on the axis with
// room to spare. A node of 200 by 100 in a box of 50 by 50 gets min(0.25, 0.5) = 0.25 and stands
// 12.5 below the top. Its own width and height must not be zero.
void fitInto(rt::Node2D& node, const rt::Rect& box)
{
    const rt::Point own{node.width(), node.height()};
    const double scale = std::min(box.width / own.x, box.height / own.y);
    setScale(node, scale);
    node.moveTo(box.x + (box.width - own.x * scale) / 2, box.y + (box.height - own.y * scale) / 2);
}

} // namespace

void ShowPayItem::resetData(const rt::Value& row, int index, int kind)
{
    // Both go, whichever the row held before: a row that turns from player to guild must not keep
    // a head from which refreshPlayer would write a name.
    head_.reset();
    emblem_.reset();
    name_->removeFromParent();
    removeAll();
    addChild(makeImage("fk_card0_1", NAME, {0, 0, size_.x, size_.y}));
    const auto medal = makeRankMedal(index, 0.85);
    centreIn(*medal, {Ui::px(22), (size_.y - Ui::px(64)) / 2, Ui::px(64), Ui::px(64)});
    addChild(medal);
    addChild(name_);
    // An empty place keeps its card and medal, but gets neither a picture nor an amount.
    if (!row["name"].truthy()) return setName(say("payAtv_rank_empty"), OnPaper::GREY);

    const rt::Rect face{Ui::px(104), Ui::px(10), size_.y - Ui::px(20), size_.y - Ui::px(20)};
    if (kind == PayAtvPage::GUILD) {
        const auto guild = GGangList::instance().getGangDt(rules::keyOf(row["name"]));
        emblem_ = GangIcon::borrow();
        emblem_->resetGangIcon(guild ? guild->icon() : "", GangIcon::SMALL);
        fitInto(*emblem_, face);
        addChild(emblem_.ref());
        setName(guild ? guild->gangName() : say("payAtv_rank_gang_gone"),
                row["name"] == UGang::instance().gangId() ? OnPaper::WINE : OnPaper::BLACK);
    } else {
        // The handler writes the name again later, for the user's data may still be missing when
        // the row is filled.
        head_ = PlayerHead::borrow(rt::toText(row["name"]), 0,
                                   rt::handler(this, [this](const std::string&) { refreshPlayer(); }));
        fitInto(*head_, face);
        addChild(head_.ref());
        refreshPlayer();
    }
    if (row["pay"].isNothing()) return;
    // The box only limits the width and gives the height; the line then moves to the right edge,
    // by its width after shrinking.
    const auto amount =
        addLine(*this, QmTFStyle::Atv_Mainbody, rt::textOf("¤", row["pay"]), {0, 0, Ui::px(170), size_.y});
    amount->setX(size_.x - Ui::leftGap2() - amount->width());
}

void ShowPayItem::refreshPlayer()
{
    // Without a head there is no player to name. Until usrInfo is there, the name stays blank.
    if (head_)
        setName(head_->usrInfo() ? head_->usrInfo()->nickName() : "",
                head_->uid() == UserData::uid() ? OnPaper::WINE : OnPaper::BLACK);
}

void ShowPayItem::setName(const std::string& name, int variant)
{
    name_->removeAll();
    addLeftLine(*name_, QmTFStyle::Atv_Mainbody, name, {Ui::px(200), 0, size_.x - Ui::px(400), size_.y}, variant);
}

void ShowPayItem::sclear()
{
    head_.reset();
    emblem_.reset();
    PooledSprite::sclear();
}

} // namespace game
