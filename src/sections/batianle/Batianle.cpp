/*
 * Shows a window of packs, one tab for each kind, from which the player claims within a daily
 * limit. The frame is built and measured once; refreshUi then rebuilds the page of the chosen tab
 * from the settings, the counter of the day and the number of days played. It runs on opening, on
 * a change of tab, on a notice from the server and when the day turns. Some tabs draw random
 * goods, so what the icons hold at the moment of the claim is what goes into the request.
 */
#include "sections/batianle/Batianle.h"

#include "BaseFun.h"
#include "basic/component/opt/IconOptions.h"
#include "basic/component/rwd/RwdCmpt.h"
#include "basic/component/window/GoldWindow.h"
#include "basic/language/Say.h"
#include "basic/net/command/Send.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GRwdCost.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/UAny.h"
#include "basic/usrdtsystem/UGenList.h"
#include "basic/usrdtsystem/ULogin.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConGenBase.h"
#include "basic/usrdtsystem/gcondt/ConRwdListBase.h"
#include "basic/usrdtsystem/rules/DayPacks.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "runtime/value/Random.h"
#include "sections/batianle/BaTianLeContineDayView.h"
#include "sections/prop/GenPieceDetail.h"
#include "sections/prop/PropDetail.h"
#include "utils/Channel.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

namespace packs = rules::packs;
using Ui = UiBaseConfig;
using rt::Value;

// The order here is the order in the bar, and tabIndex_ points into it. The key serves three
// times: for the entry in the settings, for the counter of the day and as the type in the request.
// Where icons is 0, the page has no goods to tap.
constexpr struct
{
    std::string_view key;
    const char *text, *icon; // with "_x" when it is chosen; with "_bg" its animation
    int icons = 0;
} tabs[]{
    {packs::DAILY, "batianle_title_meirilibao", "btl_meirilibao"},
    {packs::PIECES, "batianle_title_zixuansuipian", "btl_zixuansuipian", 8},
    {"yipingmeijiu", "batianle_title_yipingmeijiu", "btl_yipinmeijiu"},
    {"yipingdanyao", "batianle_title_yipingdanyao", "btl_yipindanyao"},
    {"ruanjinlibao", "batianle_title_ruanjinlibao", "btl_ruanjinlibao"},
    {"yuandonglingbao", "batianle_title_yuandonglibao", "btl_yuandonglingbao"},
    {packs::SKILLS, "batianle_title_jinenglibao", "btl_jinenglibao", 2},
    {packs::GEAR, "batianle_title_gongnufangju", "btl_gongnufangju", 2},
    {packs::ARMS, "batianle_title_wuqimapi", "btl_wuqimapi", 2},
};
constexpr auto tallestAnimation = "btl_yipinmeijiu_bg", page = "page";
constexpr int iconsInARow = 4, enoughCandidates = 10;

// The same value picks the entry of the settings and goes along with the claim, so the server can
// reckon with the entry that was shown.
std::string subChannel() { return textOrEmpty(Channel::sourceObj()["subqudao"]); }
Value settings() { return ConBasicPubBase::instance().getBasicPubKeyVal(packs::SETTINGS); }
Value previewOf(const Value& id) { return ConRwdListBase::instance().getPreViewRwdList(textOrEmpty(id)); }
// In these tabs he redraws until he likes the goods, and their ids go into the request.
bool offersChoice(std::string_view key) { return key == packs::GEAR || key == packs::ARMS; }

// The counters begin anew with the first, the pack of the day changes with the second.
std::pair<std::int64_t, int> today()
{
    return {GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_START), ULogin::instance().getPlayDays()};
}

double rim() { return Ui::px(2); }
double stripHeight() { return Ui::px(84); }

} // namespace

// --- The frame

void Batianle::initUiFun()
{
    CoverableWin::initUiFun();
    // Buttons and bar are borrowed before anything is placed, since measure needs the height of
    // the buttons and pageTop_, which needs that of the bar.
    buttons_ = keep(QmBtnList::borrow());
    buttons_->resetQmBtnList(
        QmBtnPm::getAtsBtns(QmBtnPm::getSglBtn(QmBtnPm::COLOR_RED, say("batianle_title_huoqu"), "sure")));
    const auto bar = keep(IconOptions::borrow());
    pageTop_ = stripHeight() + Ui::verSpace0() + bar->height() + Ui::verSpace0();
    measure();

    const auto shade = keep(rt::make<rt::Quad>(modStageW(), Ui::stageH(), Ui::BLACK()));
    shade->setAlpha(0.45);
    bottomSprite()->addChild(shade);
    TouchObjects::add(shade.get(), NAME, "shade", boxOf(*shade)); // the map is out of reach meanwhile
    const auto frame = keep(rt::make<GoldWindow>(frame_.width, frame_.height));
    frame->moveTo(frame_.x, frame_.y);
    bottomSprite()->addChild(frame);
    addStrip();

    std::vector<IconOptions::Item> items;
    for (const auto& tab : tabs)
        items.push_back({tab.icon, rt::textOf(tab.icon, "_x"), say(tab.text)});
    bar->resetIconItems(items, tabIndex_, "btl_iconOptions", frame_.width - 2 * rim());
    bar->tabSltChgCallBack = rt::handler(this, &Batianle::onTab);
    bar->moveTo(frame_.x + rim(), frame_.y + stripHeight() + Ui::verSpace0());
    bottomSprite()->addChild(bar);
    // The buttons are kept outside the group of the page, so refreshUi may give the page back and
    // merely refill and move them.
    bottomSprite()->addChild(buttons_);
}

// It is as wide as a screen at the side, unless the stage is too low for that.
void Batianle::measure()
{
    const auto reference = AniMovie::borrow();
    reference->resetAniMovie(tallestAnimation);
    const double around = pageTop_ + 2 * Ui::verSpace2() + buttons_->height();
    scale_ = std::min((Ui::rightSideModStageW() - 4 * Ui::verSpace1() - 2 * rim()) / reference->realWidth(),
                      (Ui::stageH() - Ui::px(20) - around) / reference->realHeight());
    const double width = reference->realWidth() * scale_ + 2 * rim(),
                 height = around + reference->realHeight() * scale_;
    frame_ = {(modStageW() - width) / 2, (Ui::stageH() - height) / 2, width, height};
}

void Batianle::addStrip()
{
    const rt::Rect strip{frame_.x, frame_.y, frame_.width, stripHeight()};
    const auto ground = keep(makeImage("renwu_top", NAME, strip));
    const auto title = keep(makeText(QmTFStyle::Task_Section_TF, say("batianle_Title"), 1));
    centreIn(*title, strip);
    // The touch area is a square as high as the strip, whatever the size of the cross in it.
    const rt::Rect corner{strip.right() - strip.height, strip.y, strip.height, strip.height};
    const auto cross = keep(QmImage::borrow("tck_close", NAME));
    centreIn(*cross, corner);
    bottomSprite()->addChild(ground);
    bottomSprite()->addChild(title);
    bottomSprite()->addChild(cross);
    onTap(*cross, NAME, "close", corner, [] { Sections::backSection(true); });
}

void Batianle::disposeUiFun()
{
    // The references to the page's parts are let go before the base class disposes of the window.
    icons_.clear();
    title_ = nullptr;
    buttons_ = nullptr;
    CoverableWin::disposeUiFun();
}

void Batianle::initEvtFun()
{
    CoverableWin::initEvtFun();
    listen(Logic220Editor::EVENT, rt::handler(this, &Batianle::refreshUi));
    eachSecond(rt::handler(this, &Batianle::followDay));
}

void Batianle::runCurModFun()
{
    // Stored before the first drawing, so that the first tick of followDay finds no change and
    // does not draw the random goods a second time.
    day_ = today();
    refreshUi();
}

void Batianle::followDay()
{
    const auto day = today();
    // The exchange stores the new day and yields the old one for the comparison. A redraw each
    // second would keep changing the goods before his eyes.
    if (std::exchange(day_, day) != day) refreshUi();
}

void Batianle::onTab(int index)
{
    tabIndex_ = index;
    refreshUi();
}

// --- The page

std::string_view Batianle::key() const { return tabs[tabIndex_].key; }

Value Batianle::entry() const { return packs::entry(settings(), key(), subChannel()); }

int Batianle::claimedToday() const { return int(UAny::instance().getDayAny(key())); }

void Batianle::refreshUi()
{
    // Icons and title belong to the group that is given back below, so the references to them go
    // first.
    icons_.clear();
    title_ = nullptr;
    giveBackAll(page);
    const double animationEnd = addAnimation();
    double end = animationEnd;
    const double lowest = frame_.bottom() - Ui::verSpace2() - buttons_->height(); // that the buttons may stand
    // Without settings just the animation is drawn, and the buttons keep what they had.
    if (settings().isRecord()) {
        // Here the title only gets its room of 70. fillIcons writes its text, and its place in
        // that room is set after that, when its height is known.
        if (!title().empty()) {
            title_ = keep(SplitComponent::borrow(SplitStyle::TITLE1_STYLE), page);
            bottomSprite()->addChild(title_);
            end += Ui::px(70);
        }
        if (key() == packs::DAILY) end = addDay(animationEnd, end);
        if (tabs[tabIndex_].icons) end = addIcons(tabs[tabIndex_].icons, end);
        // Needed also for tabs without icons, because it writes the title.
        fillIcons();
        if (title_) title_->setY(animationEnd + (Ui::px(70) - title_->height()) / 2);
        setButtons();
    }

    // The spare height is shared out evenly. With icons and 90 to spare, they move down by 30 and
    // the buttons by 60, which leaves 30 below; without icons it is 45 above the buttons and 45
    // below. If the content is too high, nothing is spare and the buttons stop at the lowest
    // place.
    const double free = std::max(lowest - Ui::verSpace2() - end, 0.0);
    for (int index = 0; const auto& icon : icons_) {
        icon->setY(icon->y() + free / 3);
        // The tap holds the position and not the thing, so it stays right when fillIcons puts
        // other goods into the icon.
        onTap(*icon, NAME, rt::textOf("icon", index), [this, index] { showOffer(index); });
        ++index;
    }
    buttons_->moveTo((modStageW() - buttons_->width()) / 2,
                     std::min(end + Ui::verSpace2() + free / (icons_.empty() ? 2 : 1.5), lowest));
}

double Batianle::addAnimation()
{
    const auto animation = keep(AniMovie::borrow(), page);
    animation->resetAniMovie(rt::textOf(tabs[tabIndex_].icon, "_bg"));
    // The scaled height is reckoned from the animation's real one; the returned value is the lower
    // edge, where the content of the tab begins.
    const double height = animation->realHeight() * scale_;
    setScale(*animation, scale_);
    animation->moveTo(frame_.x + rim(), frame_.y + pageTop_);
    bottomSprite()->addChild(animation);
    return animation->y() + height;
}

std::string Batianle::title() const
{
    if (key() == packs::DAILY) {
        const int playDays = ULogin::instance().getPlayDays();
        if (playDays > packs::days) return say("batianle_title_meiriTian2");
        // On any day but the last, the text changes once he has claimed. If there are 7 days, day
        // 3 changes after the claim, while day 7 keeps its text.
        const bool hasMoreToCome = playDays < packs::days && claimedToday() > 0;
        return say(hasMoreToCome ? "batianle_title_meiriTian1" : "batianle_title_meiriTian",
                   rt::record({{"day", packs::shownDay(playDays)}}));
    }
    if (key() == packs::PIECES)
        return say("batianle_title_wujiangsuipian",
                   rt::record({{"curNum", claimedToday()}, {"maxNum", packs::claimsADay(key(), entry())}}));
    // roleType_ is 0 or 1, and onButton switches it with each redraw of this tab.
    if (key() == packs::GEAR)
        return say(roleType_ ? "batianle_title_wenguanzhuangbeilibao" : "batianle_title_wuguangzhuangbeilibao");
    if (key() == packs::SKILLS) return say("batianle_title_jinenglibao_title");
    return key() == packs::ARMS ? say("batianle_title_wuqimapiLibao") : "";
}

double Batianle::addDay(double animationEnd, double top)
{
    const int playDays = ULogin::instance().getPlayDays();
    const auto marks = keep(rt::make<BaTianLeContineDayView>(packs::days), page);
    // The days played count from 1, the marks from 0. The upper bound is the number of days and
    // not the last index: with 7 days, the 8th day and later ones give 7, and all marks are
    // stamped as past.
    marks->refreshDay(std::clamp(playDays - 1, 0, packs::days));
    const auto band = keep(rt::make<rt::Quad>(frame_.width - 2 * rim(), 2 * marks->height(), Ui::BLACK()), page);
    band->setAlpha(0.5);
    // The band lies over the lower end of the animation, so the marks take no room from the
    // rewards below.
    band->moveTo(frame_.x + rim(), animationEnd - band->height());
    centreIn(*marks, boxOf(*band));

    const auto rewards = keep(RwdCmpt::borrow(), page);
    rewards->resetRwdCmpt(RwdCmpt::LINE, previewOf(packs::rewardOfDay(playDays)));
    rewards->moveTo((modStageW() - rewards->width()) / 2, top);
    bottomSprite()->addChild(band);
    bottomSprite()->addChild(marks);
    bottomSprite()->addChild(rewards);
    return top + rewards->height();
}

// In rows with equal gaps.
double Batianle::addIcons(int count, double top)
{
    // At most four in a row: 8 icons make two rows of the smaller size, 2 make one row of the
    // larger.
    const int columns = std::min(count, iconsInARow);
    const double side = Ui::iconSize(count > columns ? IconBase::SIZE_TYPE2 : IconBase::SIZE_TYPE1).width;
    // The gaps at both edges count too. With a width of 500 and four icons of 80, it is 180 / 5 =
    // 36, and the second icon begins at 152.
    const double gap = (frame_.width - columns * side) / (columns + 1);
    for (int index = 0; index < count; ++index) {
        const auto& icon = icons_.emplace_back(keep(ObjIcon::borrow(), page));
        icon->moveTo(frame_.x + gap + index % columns * (side + gap),
                     top + index / columns * (side + Ui::standardGap1()));
        bottomSprite()->addChild(icon);
    }
    // There must be at least one icon, or back() would have nothing to refer to; refreshUi calls
    // this only for a count other than 0.
    return icons_.back()->y() + side;
}

// Each call draws anew.
void Batianle::fillIcons()
{
    const Value candidates = key() == packs::PIECES ? pieceCandidates() : Value();
    for (int index = 0; const auto& icon : icons_) {
        Value thing;
        if (offersChoice(key())) {
            // Every icon has a list of its own, chosen by its position and, where it matters, by
            // the role. An empty list leaves the icon without a thing, and setButtons then bars
            // the claim.
            const Value list = previewOf(entry()[packs::choicesOf(key(), roleType_)[std::size_t(index)].list]);
            if (list.size()) thing = list[rt::randomIndex(list.size())];
        } else if (key() == packs::SKILLS) {
            // Nothing random here: the things of the reward are shown in their order.
            thing = previewOf(entry()["rewardId"])[index];
        } else if (index < candidates.size()) {
            // With fewer candidates than icons, the remaining icons stay empty.
            thing = GRwdCost::addGenPieceToParam(candidates[index].text(), 1)[0];
        }
        // The size follows the same rule as in addIcons; a different one would not fit the places
        // reckoned there.
        icon->resetObjIcon(thing, icons_.size() > iconsInARow ? IconBase::SIZE_TYPE2 : IconBase::SIZE_TYPE1);
        ++index;
    }
    if (!title_) return;
    // Written here and not in refreshUi, because a redraw of the gear switches the role, and with
    // it the title, without rebuilding the page.
    title_->setText(title());
    title_->setX((modStageW() - title_->width()) / 2);
}

// His own generals; the settings' ones make up the number.
Value Batianle::pieceCandidates() const
{
    const Value ids = rt::array();
    const auto add = [&](const Value& id) {
        // Custom generals are left out, and an id that is already there is not added twice.
        if (!ConGenBase::isCustGenId(id.text()) && ids.indexOf(id) < 0) ids.push(id);
    };
    for (const auto& general :
         UGenList::instance().getGenVecMatchTerm(NAME, GenSltTerm::getTermAreaKingdom({}, UserData::uid())))
        add(general->id());
    for (const Value id : entry()["genIds"].items())
        if (ids.size() < enoughCandidates) add(id);
    // Mixed at the end, since the icons show the first ones and would otherwise favour the order
    // of the list.
    BaseFun::shuffleExchange(ids);
    return ids;
}

std::vector<std::string> Batianle::shownIds() const
{
    std::vector<std::string> ids;
    for (const auto& icon : icons_)
        ids.push_back(textOrEmpty(icon->iconObj()["id"]));
    // An empty icon gives an empty text, so the positions stay in step with the icons and
    // setButtons can count the gaps.
    return ids;
}

void Batianle::setButtons()
{
    const auto button = [this](const char* text, int colour, const char* action) {
        // The label is the key followed by the action, and onButton tells a redraw from a claim by
        // that ending.
        return QmBtnPm::getSglBtn(colour, say(text), rt::textOf(key(), action));
    };
    const bool isUsedUp = claimedToday() >= packs::claimsADay(key(), entry());
    const Value take = button(isUsedUp ? "batianle_title_yilingqu" : "batianle_title_lingqu", 0, "_lingqu");
    Value row = QmBtnPm::getAtsBtns(take);
    // No button to claim here: he taps a piece, and its detail window reports back to onPiece.
    if (!isUsedUp && key() == packs::PIECES) row = QmBtnPm::getAtsBtns(button("batianle_title_shauxin", 0, "_shuaxin"));
    if (!isUsedUp && offersChoice(key()))
        row = QmBtnPm::getAtsBtns(button("batianle_title_shauxin", QmBtnPm::COLOR_YELLOW, "_shuaxin"), take);
    buttons_->resetQmBtnList(row, rt::handler(this, &Batianle::onButton));

    const bool lacksAThing = offersChoice(key()) && std::ranges::count(shownIds(), "");
    // The last button is the one to bar. When the claims are used up it is the only one, and where
    // he can redraw it stands after the redraw, which stays open to him if a thing is missing.
    buttons_->getIndexBtn(buttons_->buttonNum() - 1)->setClickEnabled(!isUsedUp && !lacksAThing);
}

// --- The player

void Batianle::onButton(ButtonBase& button)
{
    if (button.label().text().ends_with("_shuaxin")) {
        if (key() == packs::GEAR) roleType_ = 1 - roleType_;
        fillIcons();
        // The buttons come after the icons, since they depend on whether the new draw has filled
        // all of them.
        return setButtons();
    }
    const Value request = rt::record({{"type", key()}});
    if (key() == packs::GEAR) request.set("roleType", roleType_);
    // Field and icon go by the same position in choicesOf, so each id is sent under the name of
    // its own list.
    for (std::size_t i = 0; offersChoice(key()) && i < icons_.size(); ++i)
        request.set(packs::choicesOf(key(), roleType_)[i].field, shownIds()[i]);
    claim(request);
}

void Batianle::showOffer(int index)
{
    const auto icon = icons_.at(std::size_t(index));
    // An icon with neither a piece nor a prop, as when too few candidates were found, opens
    // nothing.
    if (icon->genPiece()) {
        Sections::show(GenPieceDetail::NAME, asideName(),
                       GenPieceDetail::createBaTianLeParam(icon->genPiece(), rt::handler(this, &Batianle::onPiece)));
    } else if (icon->propData()) {
        Sections::show(PropDetail::NAME, asideName(), PropDetail::createJustShowParam(icon->propData()));
    }
}

void Batianle::onPiece(const rt::Ref<GenPiece>& piece, const std::string& report)
{
    // Any other report from the detail window claims nothing and leaves that window open.
    if (report != "Get") return;
    claim(rt::record({{"type", packs::PIECES}, {"gid", piece->genId()}}));
    Sections::clearSection(GenPieceDetail::NAME, true);
}

// Adds the channel to the caller's own record and sends it. The counter is not touched here; the
// page is redrawn when the notice that initEvtFun listens for comes in.
void Batianle::claim(const Value& request) const
{
    request.set("subQuDao", subChannel());
    NetworkBasic::putCommand(UserData::pveKey(), NetCCmdType::BA_TIAN_LE, request);
}

} // namespace game
