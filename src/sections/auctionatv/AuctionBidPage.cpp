/*
 * Lays out the bidding page once, in bands that are shares of the canvas's height, and fills it
 * again from each answer that show receives. The constructor borrows and adds the parts, mostly
 * still empty; show stores the answer and the currency sign, which the methods for lot, leader and
 * steps then read. The head is the exception, being borrowed anew each time. Nothing here talks to
 * the server: bids and the end of a round go out through calls_.
 */
#include "sections/auctionatv/AuctionBidPage.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/GTimer.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "sections/prop/ObjIconDetail.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Value;

// From top to bottom: where each part begins, and how high it is.
constexpr std::pair titleRow{0.0, 0.1}, lotRow{0.1, 0.27}, leaderRow{0.39, 0.22}, stepRow{0.63, 0.11},
    buttonRow{0.75, 0.16}, tipRow{0.925, 0.075};
// The group ties the three options together, and onButton asks it which one is chosen. The tag
// tells the anonymous button from the normal one.
constexpr auto stepGroup = "AuctionAtv_steps", anonymousTag = "special";
constexpr int linesOfABlock = 3, wine = 3, brown = 2; // the last two: variants of the styles on paper

double pictureWidth() { return Ui::px(210); } // the room of lot and head

} // namespace

AuctionBidPage::AuctionBidPage(const rt::Rect& canvas, Calls calls) : canvas_(canvas), calls_(std::move(calls))
{
    addChild(title_.ref());
    // The two cards go in before the lot and the texts, so that these lie on top of them.
    addChild(makeImage("fk_card0_1", NAME, band(lotRow.first, lotRow.second)));
    addChild(makeImage("fk_card0_1", NAME, band(leaderRow.first, leaderRow.second)));
    addChild(lot_.ref());
    addChild(countdown_.ref());
    lotName_ = addText(QmTFStyle::Atv_Title, 0);
    bids_ = addText(QmTFStyle::Atv_Mainbody, brown);
    price_ = addText(QmTFStyle::Atv_Title, wine);
    bidder_ = addText(QmTFStyle::Atv_Mainbody, 0);
    bidTime_ = addText(QmTFStyle::Atv_Mainbody, brown);

    // This caption does not change later, so its field is not held in a member.
    write(*addText(QmTFStyle::Atv_Mainbody, 0), say("AuctionAtv_Tip8"), band(stepRow.first, stepRow.second));
    for (int index = 0; auto& option : steps_) {
        option = OptionButtonQMR::borrow(rt::textOf(stepGroup, index));
        option->setUseCustColor(true);
        option->setFontColor(Ui::fontColor5());
        option->resetOptButton("", 1);
        option->setGroupName(stepGroup);
        // The tag is the option's position, from 0 to 2. onButton hands it on as the step, and
        // showSteps labels the options in the same order, so the amount he reads is the one he
        // bids.
        option->tag = index++;
        addChild(option.ref());
    }

    buttons_->resetQmBtnList(QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_YELLOW, say("AuctionAtv_SpeBtn"),
                                                                    anonymousTag, "", false, "auction_gong"),
                                                 QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("AuctionAtv_NorBtn"),
                                                                    "normal", "", false, "auction_gong")),
                             rt::handler(this, &AuctionBidPage::onButton));
    centreIn(*buttons_, band(buttonRow.first, buttonRow.second));
    addChild(buttons_.ref());

    const rt::Rect foot = band(tipRow.first, tipRow.second);
    // The strip starts at 0 and not at the canvas's edge, so it also covers the margins: with x 20
    // and a width of 600 it is 640 wide.
    const auto strip = rt::make<rt::Quad>(foot.width + 2 * foot.x, foot.height, Ui::BLACK());
    strip->setAlpha(0.6);
    strip->setY(foot.y);
    addChild(strip);
    tip_ = addText(QmTFStyle::PaiMai_TF, 0);
}

// --- Places

rt::Rect AuctionBidPage::band(double top, double height) const
{
    return {canvas_.x, canvas_.y + top * canvas_.height, canvas_.width, height * canvas_.height};
}

rt::Rect AuctionBidPage::besideOf(const rt::Rect& block, int line) const
{
    const double rim = Ui::verSpace1(), pitch = (block.height - 2 * rim) / linesOfABlock;
    return {block.x + pictureWidth(), block.y + rim + line * pitch, block.width - pictureWidth() - 2 * rim, pitch};
}

rt::Ref<QmTextfield> AuctionBidPage::addText(const rt::Key& style, int variant)
{
    const auto field = makeText(style, "", variant);
    addChild(field);
    return field;
}

// The box for centring is as wide as the field itself, so the text is centred in height but keeps
// to the left. Its width is settled only by the text and the shrinking, which therefore come
// first.
void AuctionBidPage::write(QmTextfield& field, const std::string& text, const rt::Rect& line)
{
    field.setText(text);
    shrinkTo(field, line.width);
    centreIn(field, {line.x, line.y, field.width(), line.height});
}

// --- What it shows

void AuctionBidPage::show(const rules::Auction& auction, const Value& info)
{
    // Without a bidder, or with one who hides his name, the anonymous head is shown.
    const bool isKnown = info["curBidder"].truthy() && !info["isAnonymous"].truthy();
    // The head is handed showLeader, as the nickname comes from its usrInfo, which may not be
    // there yet when the lines are first written.
    head_ = PlayerHead::borrow(isKnown ? info["curBidder"].text() : PlayerHead::ANO_ID, CirIconBase::SIZE_TYPE2,
                               rt::handler(this, &AuctionBidPage::showLeader));
    const rt::Rect block = band(leaderRow.first, leaderRow.second);
    centreIn(*head_, {block.x, block.y, pictureWidth(), block.height});
    addChild(head_.ref());
    // Until there is an answer the other parts, and info_ with them, stay as they were.
    if (!info.isRecord()) return;

    info_ = info;
    // Set before the calls below, since showLeader and showSteps put the sign in front of their
    // amounts.
    sign_ = auction.isInGold(rt::toInt(info["round"])) ? "¤" : "▽";
    showLot(auction);
    showLeader();
    showSteps(auction);
}

void AuctionBidPage::showLot(const rules::Auction& auction)
{
    // Rounds count from 0 but are shown from 1: round 2 of 8 reads 3 and 8. Round 7 gives 8, the
    // last, which has a title of its own without numbers.
    const int number = rt::toInt(info_["round"]) + 1;
    title_->setText(number == auction.rounds()
                        ? say("AuctionAtv_Title1")
                        : say("AuctionAtv_Title0", rt::record({{"num", number}, {"num1", auction.rounds()}})));
    centreIn(*title_, band(titleRow.first, titleRow.second));

    const rt::Rect block = band(lotRow.first, lotRow.second);
    const Value thing = info_["saleProp"];
    lot_->resetObjIcon(thing, IconBase::SIZE_TYPE1);
    centreIn(*lot_, {block.x, block.y, pictureWidth(), block.height});
    // The call without an argument picks the const overload, which opens the details of the lot,
    // and not this method.
    onTap(*lot_, NAME, "lot", [this] { showLot(); });
    write(*lotName_, say("AuctionAtv_Tip1") + GRwdCost::getTypeIdName(rt::toInt(thing["type"]), thing["id"].text()),
          besideOf(block, 0));

    // The window binds roundEnded to askForInfo, so the next round comes from the server and is
    // not reckoned here.
    countdown_->resetEndTimeStamp(QmTFStyle::Atv_Mainbody, "mm:ss", auction.endOfRound(info_), calls_.roundEnded,
                                  say("AuctionAtv_Tip0"));
    const rt::Rect line = besideOf(block, 1);
    centreIn(*countdown_, {line.x, line.y, countdown_->width(), line.height});
    write(*bids_, say("AuctionAtv_Tip2", rt::record({{"num", rt::toInt(info_["bidTimes"])}})), besideOf(block, 2));
}

void AuctionBidPage::showLeader()
{
    // The head may call this before any answer was stored, or while it is still being borrowed and
    // head_ is not yet set.
    if (!info_.isRecord() || !head_) return;
    const rt::Rect block = band(leaderRow.first, leaderRow.second);
    // A price equal to lastPrice means that nobody has bid yet. Then the price stands alone in the
    // middle line; otherwise it takes the first and leaves the others to the bidder and the time.
    const bool hasBid = info_["curPrice"] != info_["lastPrice"];
    write(*price_, rt::textOf(say(hasBid ? "AuctionAtv_Tip3" : "AuctionAtv_Tip9"), sign_, info_["curPrice"]),
          besideOf(block, hasBid ? 0 : 1));

    const std::string name = info_["isAnonymous"].truthy() ? say("AuctionAtv_Tip5")
                             : head_->usrInfo()            ? head_->usrInfo()->nickName()
                                                           : "";
    const std::string who = say("AuctionAtv_Tip6", rt::record({{"usrName", name}})) + " " +
                            UDtBase::getEncodeUid(info_["curBidder"].text());
    const std::string when =
        say("AuctionAtv_Tip4") + GDate::getTsDateName(rt::toInt64(info_["timeStamp"]), GDate::STYLE_hhMhmmMhss);
    // Both are written also when empty, since the fields would otherwise keep the leader of the
    // round before.
    write(*bidder_, hasBid ? who : "", besideOf(block, 1));
    write(*bidTime_, hasBid ? when : "", besideOf(block, 2));
}

void AuctionBidPage::showSteps(const rules::Auction& auction)
{
    const rt::Rect row = band(stepRow.first, stepRow.second);
    // The left part of the row is kept for the caption. If it takes 110 of a row 650 wide, the
    // options stand 180 apart, and the second one begins at 290.
    const double left = Ui::px(110), pitch = (row.width - left) / std::size(steps_);
    for (int index = 0; const auto& option : steps_) {
        option->setText(rt::textOf(sign_, rt::toInt(auction.steps(rt::toInt(info_["round"]))[index])));
        centreIn(*option, {row.x + left + index++ * pitch, row.y, option->width(), row.height});
    }
}

// Centred in the strip, unlike the lines of the blocks, which keep to the left.
void AuctionBidPage::showTip(const std::string& tip)
{
    tip_->setText(tip);
    shrinkTo(*tip_, canvas_.width);
    centreIn(*tip_, band(tipRow.first, tipRow.second));
}

// --- The player

void AuctionBidPage::showLot() const
{
    // The lot can be tapped, but until it holds an object there is nothing to open.
    if (lot_->iconObj().isRecord()) ObjIconDetail::open(lot_->iconObj(), NAME);
}

// Both buttons bid with the chosen step; the label decides only whether the name is hidden.
void AuctionBidPage::onButton(ButtonBase& button)
{
    calls_.bid(rt::toInt(OptionButton::getSltTags(stepGroup)[0]), button.label() == anonymousTag);
}

} // namespace game
