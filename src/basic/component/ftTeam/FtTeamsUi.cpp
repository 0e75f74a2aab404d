// What FtTeams shows of its formation, and what taps on it do.
#include "basic/component/back/BackGround.h"
#include "basic/component/back/Scenery.h"
#include "basic/component/ftTeam/FtTeams.h"
#include "basic/component/processbar/ProcessBar.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConGenStatusBase.h"
#include "basic/usrdtsystem/rules/fight/Fighters.h"
#include "component/Placing.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double FT_TEAM_TWEEN_MOVE_SCALE = 0.5; // of the way that is left, each frame
// The order matters: clickOnSeat reads the first four by mIndex, 0 to 3, and takes the last with
// back() for the leader.
constexpr std::array DEF_INFO_KEYS{"GenFight_Tip0", "GenFight_Tip0", "GenFight_Tip1", "GenFight_Tip1",
                                   "GenFight_Tip2"}; // of the four members, and of the leader
// drawDetails walks through 4 * 2 = 8 cells and reads NORMAL_STATUS_KEY_VEC at 0 to 7, so a larger
// grid needs as many keys there.
constexpr int statusColumns = 4, statusRows = 2;

struct Arrow
{
    int kind, step;
    const char* key;
};
// arrows_ is filled in this order, and refreshPaging and getGlobalXYArrow pair both lists by
// index.
constexpr Arrow arrows[]{{ArrowAni::LEFT, -1, "left"}, {ArrowAni::RIGHT, 1, "right"}};

} // namespace

// --- Life

void FtTeams::initUiFun()
{
    // All places here derive from width(), so backWidth_ has to be set before this runs. The clip
    // at the end cuts off strips that stand beside the box while the pages slide.
    const rt::Rect box{0, 0, width(), height()};
    const auto ground = makeImage("gobattle_bk0", NAME, box);
    addChild(ground);
    TouchObjects::add(ground.get(), NAME, "ftTeamBk", box);
    const auto upGround = BackGround::getObject();
    upGround->resetBackGround(1, width(), UP_UI_HEIGHT());
    addChild(upGround);
    addChild(Scenery::gilt(Scenery::hills, {0, 0, width(), UP_UI_HEIGHT()}));

    for (auto* layer : {&stripsSpr_, &starSpr_, &powersSpr_, &upSpr_})
        addChild(*layer = rt::make<rt::Sprite>());
    stripsSpr_->setY(UP_UI_HEIGHT());
    for (const auto& [kind, step, key] : arrows) {
        const auto& arrow = arrows_.emplace_back(ArrowAni::borrow(kind));
        arrow->moveTo(step < 0 ? 0 : width() - arrow->width(),
                      UP_UI_HEIGHT() + (MID_UI_HEIGHT() - arrow->height()) / 2);
        addChild(arrow.ref());
        // The lambda keeps its own copy of the step, as it is called long after the loop has
        // ended.
        const auto page = [this, by = step](const rt::Key&, const rt::Key& phase) {
            if (phase == TouchType::CLICK) setTeamIndex(curTeamIndex_ + by);
        };
        TouchObjects::add(arrow.ref().get(), NAME, key, boxOf(*arrow), rt::handler(this, page));
    }
    addChild(counter_ = makeText(QmTFStyle::iconLvTF, ""));

    // setDownText stores its text even while nothing is showing; the new bar picks it up here.
    downBar_ = TxtBar::borrow();
    downBar_->resetBrownTxtBar(downTip_, width());
    downBar_->setY(height() - TxtBar::getHeight());
    addChild(downBar_.ref());
    setClipRect(box);
}

void FtTeams::initEvtFun()
{
    eachFrame(rt::handler(this, &FtTeams::ftTeamsFrameEvt));
    // The event only raises a flag. However many changes come within a frame, ftTeamsFrameEvt adds
    // up the power once.
    listen(EVT_TOTAL_FT_POW_CHG, rt::handler(this, [this] { tPowChg_ = true; }));
}

void FtTeams::disposeEvtFun()
{
    endSubscriptions();
    DisplayBase::disposeEvtFun();
}

void FtTeams::disposeUiFun()
{
    strips_.clear();
    arrows_.clear();
    downBar_.reset();
    removeAll();
    upSpr_ = stripsSpr_ = starSpr_ = powersSpr_ = nullptr;
    counter_ = nullptr;
    multiTeamPms_ = {};
    up_ = {};
    clickFtMemberCallBack_ = clickStarCallBack_ = {};
    curTeamIndex_ = totalFtPower_ = 0;
    tjPow_.reset();
    downTip_.clear();
}

// Builds everything anew for a formation or width that has changed. The tip and the count of taps
// go with up_, so texts have to be set afterwards. refreshPaging comes before the strips because
// it brings the page back into range.
void FtTeams::refreshUi()
{
    up_ = {};
    strips_.clear();
    refreshUpArea();
    refreshPaging();
    refreshStrips(true);
    refreshStarSeat();
    refreshTotalPow();
}

void FtTeams::ftTeamsFrameEvt()
{
    if (tPowChg_) refreshTotalPow();
    slide();
}

// --- The upper area

void FtTeams::setGenTip(const rt::Ref<General>& general, const std::string& tipStr)
{
    // With a general and a tip, his icon stands beside the tip; with a general alone, his details
    // do; with neither, the area is left blank. The count of taps is not touched.
    up_.general = general;
    up_.tip = tipStr;
    refreshUpArea();
}

void FtTeams::showRealMaxHp(bool isReal)
{
    up_.isRealMaxHp = isReal;
    refreshUpArea();
}

void FtTeams::refreshUpArea()
{
    if (!showing()) return;
    upSpr_->removeAll();
    const double side = Ui::getIconWidth(IconBase::SIZE_TYPE3), left = Ui::leftGap2() + side + Ui::textGap();
    if (const auto& general = up_.general) {
        // His leader is set before the figures are read, and the leader himself is left out, so
        // that he is not made his own.
        if (general != starGen()) general->setStartGen(starGen());
        const auto icon = GenIcon::getObject();
        icon->resetGenIcon(general, IconBase::SIZE_TYPE3);
        icon->moveTo(Ui::leftGap2(), (UP_UI_HEIGHT() - side) / 2);
        upSpr_->addChild(icon);
        if (up_.tip.empty()) return drawDetails(*general, left);
    }
    const auto tip = makeText(QmTFStyle::GenFight_TipTF, up_.tip, 1);
    tip->setMultiLine(true);
    tip->setWidth(width() - left - Ui::leftGap2() - Ui::textGap());
    // Short tips hang at a fixed gap, tall ones are centred so that they still fit. In an area 100
    // high with a gap of 12, a tip of 40 would centre at 30 and so takes 12, while one of 90 takes
    // 5.
    tip->moveTo(left, std::min(Ui::verSpace2() + Ui::textVerSpace1(), (UP_UI_HEIGHT() - tip->height()) / 2));
    upSpr_->addChild(tip);
}

void FtTeams::drawDetails(General& general, double left)
{
    // One line for the name and the health, two for the status. If the area is 90 high, a line is
    // 30, and cell 5 falls into column 1 of row 1, centred at 2.5 * 30 = 75.
    const double line = UP_UI_HEIGHT() / (1 + statusRows);
    const auto name = makeText(QmTFStyle::GenName_TF, general.name());
    name->moveTo(left, (line - name->height()) / 2 + Ui::px(2));
    upSpr_->addChild(name);

    const auto health = QmBloodBar::getQmBloodBar();
    // With 300 of 1000 health left, the real maximum shows a bar filled to three tenths; otherwise
    // 300 is the maximum too and the bar is full.
    health->setMax(up_.isRealMaxHp ? general.maxHp() : general.hp());
    health->setCur(general.hp());
    putRightOf(*health, *name, Ui::textGap());
    upSpr_->addChild(health);

    const double column = (width() - left - Ui::leftGap3()) / statusColumns;
    for (int i = 0; i < statusColumns * statusRows; ++i) {
        const rt::Key key(ConGenStatusBase::NORMAL_STATUS_KEY_VEC[std::size_t(i)]);
        const auto status =
            makeText(QmTFStyle::GenFight_TipTF, rt::textOf(ConGenStatusBase::instance().getStatusName(key, 1), " ",
                                                           general.genStatus().getStatus(key)));
        shrinkTo(*status, column - Ui::verSpace0());
        status->moveTo(left + i % statusColumns * column, (1.5 + i / statusColumns) * line - status->height() / 2);
        upSpr_->addChild(status);
    }
}

// --- Taps

void FtTeams::touchSeat(const TeamPst& seat, const rt::Key& phase, int, int, int)
{
    if (phase == TouchType::CLICK) clickOnSeat(seat);
}

void FtTeams::clickOnSeat(const TeamPst& seat, int times)
{
    // The first tap on a seat counts 0 and gives the details, the next one 1 and the tip, then 2
    // and the details again. Another seat starts over at 0. Only a positive times replaces this
    // count. An empty seat has no details, so it gives the tip at every tap.
    up_.times = times > 0 ? times : seat == up_.lastClick ? up_.times + 1 : 0;
    up_.lastClick = seat;
    const auto general = getGenFromTeamPst(seat);
    const Shown shown = general && up_.times % 2 == 0 ? DETAILS : TIP;
    const char* tip = seat.isStar() ? DEF_INFO_KEYS.back() : DEF_INFO_KEYS.at(std::size_t(seat.mIndex));
    setGenTip(general, shown == TIP ? say(tip) : "");
    // The handler is copied before the call, so it stays whole if the callback resets this
    // formation and with it the stored handlers. The upper area is already drawn by then, so a
    // callback can replace the tip.
    SeatClick{seat.isStar() ? clickStarCallBack_ : clickFtMemberCallBack_}(general, shown);
}

TeamPst FtTeams::getGlobalXYTeamPst(double globalx, double globaly) const
{
    const rt::Point at = stageToLocal(globalx, globaly);
    // The leader's base is asked first and wins wherever it overlaps a strip. Its whole rectangle
    // counts here, not only the face that takes taps.
    if (starBase().contains(at.x, at.y)) return TeamPst::star();
    for (const auto& [tIndex, strip] : strips_)
        if (const int mIndex = strip->getMemIndexFromGlobalXY(globalx, globaly); mIndex >= 0)
            return TeamPst::member(tIndex, mIndex);
    return {};
}

int FtTeams::getGlobalXYArrow(double globalx, double globaly) const
{
    const rt::Point at = stageToLocal(globalx, globaly);
    // A hidden arrow does not count, so there is no step before the first team or after the last.
    for (std::size_t i = 0; i < arrows_.size(); ++i)
        if (arrows_[i]->visible() && boxOf(*arrows_[i]).contains(at.x, at.y)) return arrows[i].step;
    return 0;
}

// --- The leader

rt::Rect FtTeams::starBase() const
{
    // The width comes from the icon size and the height from the proportions of the picture.
    // UP_UI_HEIGHT() + MID_UI_HEIGHT() is the height less the bottom bar, so the base rests on
    // that bar: at 500 high with a bar of 40, its bottom is 460. The counter and the power line up
    // with the same edge.
    const double wide = 2 * (Ui::getIconWidth(5) + Ui::iconNormalDisX() * Ui::getIconScale(5));
    const double high = wide * QmImage::getPlanH("starbase") / QmImage::getPlanW("starbase");
    return {(width() - wide) / 2, UP_UI_HEIGHT() + MID_UI_HEIGHT() - high, wide, high};
}

void FtTeams::refreshStarSeat()
{
    if (!showing()) return;
    // The face is a square as high as the base, centred across the width: at 600 wide and a base
    // 80 high it runs from 260 to 340.
    const rt::Rect base = starBase(), face{(width() - base.height) / 2, base.y, base.height, base.height};
    starSpr_->removeAll();
    const auto dais = makeImage("starbase", NAME, base);
    starSpr_->addChild(dais);
    // removeAll has dropped the old dais, so the touch area is added to the new one each time. A
    // subclass can let an empty seat take taps as well.
    if (isStarSeatTouchable()) {
        const auto tell = [this](const rt::Key&, const rt::Key& phase, int x, int y, int touchId) {
            touchSeat(TeamPst::star(), phase, x, y, touchId);
        };
        TouchObjects::add(dais.get(), NAME, "starGen", face, rt::handler(this, tell));
    }
    if (!starGen()) return;

    const auto portrait = makeImage(starGen()->iconUrl(), NAME, face);
    portrait->setMask("res/textures/mask/mask0_circle.png", face.width, face.height);
    starSpr_->addChild(portrait);
    const auto name = makeText(QmTFStyle::GenFight_TipTF, starGen()->name());
    const rt::Rect plate{face.x, face.bottom() - name->fontSize(), face.width, name->fontSize()};
    shrinkTo(*name, plate.width);
    centreIn(*name, plate);
    starSpr_->addChild(makeImage("genname_bk", NAME, plate));
    starSpr_->addChild(name);
}

// --- Pages

void FtTeams::setTeamIndex(int tIndex)
{
    // Steps past either end are ignored, which lets gotoPreTeam and gotoNextTeam ask without a
    // check. Only the index changes at once; slide() moves the strips over the next frames.
    if (tIndex < 0 || tIndex >= teamNum()) return;
    curTeamIndex_ = tIndex;
    refreshPaging();
}

void FtTeams::refreshPaging()
{
    // The minimum is taken first, so that no teams at all give min(index, -1) and then 0. If page
    // 2 is open and one team remains, the page becomes 0. This is done even when nothing is
    // showing, to keep the index valid.
    curTeamIndex_ = std::max(std::min(curTeamIndex_, teamNum() - 1), 0);
    if (!showing()) return;
    for (std::size_t i = 0; i < arrows_.size(); ++i) {
        const int neighbour = curTeamIndex_ + arrows[i].step;
        arrows_[i]->setVisible(neighbour >= 0 && neighbour < teamNum());
        TouchObjects::setTouchable(arrows_[i].ref().get(), arrows_[i]->visible());
    }
    counter_->setText(rt::textOf(curTeamIndex_ + 1, "/", teamNum()));
    // The counter is aligned to the right, so it is placed after its text, whose width changes
    // with the numbers.
    counter_->moveTo(width() - Ui::leftGap3() - counter_->width(), starBase().bottom() - counter_->height());
}

// Goes half of the remaining way in each frame: from page 0 to 1 at a width of 600, x runs -300,
// -450, -525 and so on. Under one unit from the target it snaps there exactly; the comparison with
// the target relies on that to end the movement.
void FtTeams::slide()
{
    const double target = -curTeamIndex_ * width();
    if (stripsSpr_->x() == target) return;
    const double x = std::lerp(stripsSpr_->x(), target, FT_TEAM_TWEEN_MOVE_SCALE);
    stripsSpr_->setX(std::abs(target - x) < 1 ? target : x);
    refreshStrips(false);
}

// Only the teams in view have a strip.
void FtTeams::refreshStrips(bool isForced)
{
    if (!showing()) return;
    // A strip is in view while more than half a unit of it overlaps the box. At a width of 600 and
    // x = -300, teams 0 and 1 stand at -300 and 300 and count, team 2 at 900 does not. At x = -600
    // team 0 is dropped. Teams that were removed fail the first test.
    const auto isInView = [this](int tIndex) {
        return tIndex < teamNum() && std::abs(stripsSpr_->x() + tIndex * width()) < width() - 0.5;
    };
    std::erase_if(strips_, [&](const auto& strip) { return !isInView(strip.first); });
    for (int tIndex = 0; tIndex < teamNum(); ++tIndex) {
        // Sliding leaves strips that exist as they are; only a forced refresh gives them their
        // members again.
        if (!isInView(tIndex) || (!isForced && strips_.contains(tIndex))) continue;
        // The index makes an empty entry for a team that has just come into view, and the block
        // below fills it once. Its x is fixed within the layer, so moving stripsSpr_ moves every
        // strip.
        auto& strip = strips_[tIndex];
        if (!strip) {
            strip = FtTeamMems::borrow();
            strip->setSeats(tIndex, width(), MID_UI_HEIGHT(), rt::handler(this, &FtTeams::touchSeat));
            strip->setX(tIndex * width());
            stripsSpr_->addChild(strip.ref());
        }
        strip->resetMembers(multiTeamPms_.teams[std::size_t(tIndex)]);
    }
}

rt::Ref<FtTeamMems> FtTeams::stripOf(int tIndex) const
{
    const auto found = strips_.find(tIndex);
    return found == strips_.end() ? nullptr : found->second.ref();
}

// --- Marks

rt::Ref<GenReadyFightIcon> FtTeams::iconAt(int index) const
{
    // Place 6 is (6 - 1) / 4 = team 1 and (6 - 1) % 4 = seat 1. The leader's place 0, negative
    // places and teams out of view give no icon, and the marks below then do nothing.
    const auto seat = TeamPst::atPlace(index);
    const auto strip = seat.isMember() ? stripOf(seat.tIndex) : nullptr;
    return strip ? strip->getIndexGenIcon(seat.mIndex) : nullptr;
}

void FtTeams::setIconExtText(int index, const std::string& text, bool isShown)
{
    if (const auto icon = iconAt(index))
        isShown ? icon->addExtText(QmTFStyle::GenFight_TipTF, text, 1) : icon->dltExtText();
}

void FtTeams::setIconArrow(int index, bool upArrow, bool downArrow)
{
    if (const auto icon = iconAt(index)) icon->addArrow(upArrow, downArrow);
}

// --- Power, and the line at the foot

// The leader does not fight himself; he adds to each member.
void FtTeams::refreshTotalPow()
{
    // The flag is lowered before the sum, so a change announced meanwhile is counted in the next
    // frame.
    tPowChg_ = false;
    totalFtPower_ = 0;
    for (const TeamPm& team : multiTeamPms_.teams) {
        for (const auto& member : team) {
            // Empty seats and beaten members add nothing. For the others the leader has to be set
            // before the power is read, since it includes his share.
            if (!member || member->hp() <= 0) continue;
            member->setStartGen(starGen());
            totalFtPower_ += member->genStatus().getFightPowerIncludeStar();
        }
    }
    refreshPowers();
}

void FtTeams::setTjFtPow(int power)
{
    tjPow_ = power;
    refreshPowers();
}

void FtTeams::unsetTjFtPow()
{
    tjPow_.reset();
    refreshPowers();
}

void FtTeams::refreshPowers()
{
    if (!showing()) return;
    powersSpr_->removeAll();
    // The text is blank then, but it is still made, because the ribbon takes its place from it.
    // Without a leader, a total of 0 is written out.
    const bool isLeaderAlone = starGen() && !totalFtPower_; // and he does not fight
    const auto total = makeText(QmTFStyle::iconLvTF, isLeaderAlone ? "" : sayNum("GenTeam_TotalFight", totalFtPower_));
    total->moveTo(Ui::leftGap3(), starBase().bottom() - total->height());
    powersSpr_->addChild(total);
    // A recommended power of 0 hides the ribbon just as an unset one does.
    if (!tjPow_.value_or(0)) return;

    const auto ribbon = QmImage::getQmImage("tjzl", NAME);
    setScale(*ribbon, 1.1);
    const auto advised = makeText(QmTFStyle::TuiJianZhanLi_TF, sayNum("genTeam_tjzl", *tjPow_));
    const rt::Rect box{total->x() + total->width() + Ui::verSpace1(), total->y(), 1.1 * ribbon->width(),
                       total->height()};
    ribbon->moveTo(box.x, box.y + (box.height - 1.1 * ribbon->height()) / 2);
    // With a ribbon 100 wide the box is 110, the text at most 88, and it runs from 16.5 to 104.5.
    // centreIn is needed for the height only; setX then replaces its x.
    shrinkTo(*advised, 0.8 * box.width);
    centreIn(*advised, box);
    advised->setX(box.x + 0.15 * box.width);
    powersSpr_->addChild(ribbon);
    powersSpr_->addChild(advised);
}

void FtTeams::setDownText(const std::string& text)
{
    downTip_ = text;
    if (showing()) downBar_->setText(text);
}

} // namespace game
