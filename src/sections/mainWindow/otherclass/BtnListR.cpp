/*
 * Fills the lower right column and keeps up to date what its buttons wear and what points at them:
 * the login gift, the call for troops, the bubble of the next mission and the tip about mail.
 * refreshUi clears the pointers, lets the base renew the buttons and then dresses them, while
 * getAniShow puts up the bubble and the call as a side effect of its answer. Events and data
 * changes redo the part they touch, several of them with a delay. The bubble's state is in
 * missWord_ and tip_; isMailPromptDue_ remembers a tip that had to wait.
 */
#include "sections/mainWindow/otherclass/BtnListR.h"

#include "basic/component/bar/AnimationBar.h"
#include "basic/component/bar/GuideBar.h"
#include "basic/component/msg/SmallHelp.h"
#include "basic/language/Say.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/UGuideMiss.h"
#include "basic/usrdtsystem/UKingdomList.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UPvpArea.h"
#include "basic/usrdtsystem/constdt/ConKingdomKey.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "sections/btlDengLuLiBao/BtlDengLuLiBao.h"
#include "sections/drugwine/DrugWineEntry.h"
#include "utils/Cookie.h"
#include "utils/events/TouchGuideManager.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

const rt::Key lessons{"zhandoujiaoxue"}, gift{"btlRwd"}, missions{"cityMissions"}, troops{"diaobing"}, mail{"mail"};
constexpr int youngRealm = 12; // cities; a larger one is told of fights, not of the guide's missions

} // namespace

// --- The group

void BtnListR::resetRDBtnList(const Click& click, double height)
{
    // Stored before the reset, since mostRows answers from it.
    height_ = height;
    GBtnList::resetBtnList(click, PST_TYPE_DOWN_RIGHT);
}

GBtnList::Rows BtnListR::atvBtns() const
{
    if (isReviewServer() || isReviewBuild()) return {{mail}};
    return eachInARow(MainBtn::keysAt(MainBtn::Look::LOWER_RIGHT));
}

// The space is counted for each row, the last one too, and the fraction is cut off: a height of
// 500 with buttons of 80 and a space of 10 gives 5 rows. The default height, the largest int,
// still fits an int after the division as long as a row is at least 1 high.
int BtnListR::mostRows() const { return int(height_ / (Ui::modBtnH() + Ui::verSpace0())); }

void BtnListR::initEvtFun()
{
    MainBtnList::initEvtFun();
    watch(UKingdomList::instance(), rt::handler(this, &BtnListR::onKingdom));
    watchUserData(rt::handler(this, &BtnListR::onData));
    listen("kongchengbianhua", rt::handler(this, &BtnListR::refreshBtnsAni));
    listen("Logic208EditorEvent", rt::handler(this, &BtnListR::onReward));
    listen("userMailDataRefreshed", rt::handler(this, &BtnListR::onMail));
    listen("hideTouchGuide", rt::handler(this, &BtnListR::showDueMailPrompt));
}

void BtnListR::refreshUi()
{
    // The pointers were placed by the old buttons, so they go before these are renewed.
    hideMissWord();
    AnimationBar::instance().hide();
    MainBtnList::refreshUi();
    refreshLoginGift();
    refreshSoon(rt::handler(this, &BtnListR::showDueMailPrompt));
}

void BtnListR::disposeUiFun()
{
    hideMissWord();
    // hideMissWord keeps the bubble for its next use; here the last hold on it is given up as
    // well.
    missWord_ = nullptr;
    AnimationBar::instance().hide();
    MainBtnList::disposeUiFun();
}

bool BtnListR::getAniShow(const rt::Key& key)
{
    // For the missions button the question only serves to renew the bubble, and the answer is
    // false. Only the troops button can get true.
    if (key == missions) refreshMissWord();
    return key == troops && callForTroops();
}

// What points at a button must not cover one of the second column.
double BtnListR::leftEndAt(const QmModBtn& shown) const
{
    // Buttons of one row are known by an equal y. With the button at x = 90 and another of its row
    // at 0 the result is 0; alone in its row it gives 90.
    double left = shown.x();
    for (const auto& child : children())
        if (rt::refCast<QmModBtn>(child) && child->y() == shown.y()) left = std::min(left, child->x());
    return left;
}

// --- The gift for logging in

void BtnListR::refreshLoginGift()
{
    const auto shown = button(gift);
    if (!shown) return;
    const int state = BtlDengLuLiBao::getMissionState();
    // The old countdown goes first, so none is left over when there is no mission or no time
    // remaining.
    shown->unsetCd();
    if (state == BtlDengLuLiBao::BTL_NO_MISSION) return;
    const int seconds = BtlDengLuLiBao::getMissTimeLeft();
    // With 30 seconds left isDue is false and the countdown is shown, whatever the state. At 0 a
    // running mission makes the gift due, and any other state gets the third picture. The handler
    // given to setCd comes back here to choose again.
    const bool isDue = state == BtlDengLuLiBao::BTL_MISSION_RUNNING && seconds <= 0;
    shown->setBtnClsName(isDue ? "icon_img_jinrilibao" : seconds > 0 ? "icon_img_daojishi" : "icon_img_mingrilibao");
    if (seconds > 0) shown->setCd(seconds, rt::handler(this, &BtnListR::refreshLoginGift));
    // The test holds a copy of isDue, so the red point tells the state of this refresh until the
    // next one replaces it.
    shown->showRedPoint(rt::handler(this, [isDue] { return isDue; }));
}

// --- Troops for the shared world

bool BtnListR::callForTroops() const
{
    // A fight that is already on withdraws the call, also one that an earlier refresh put up.
    if (UPvpArea::instance().isHasPvpNow()) {
        AnimationBar::instance().hide();
        return false;
    }
    // Used without a test, so this may only be called while the troops button stands.
    const auto shown = button(troops);
    const std::string text =
        UCityList::instance().pvpCanFightIn() ? say("pvpNoMan_fightcity") : say("pvpNoMan_diaobing");
    AnimationBar::instance().show(text, shown->parent(), leftEndAt(*shown), shown->y() + shown->height() / 2);
    return true;
}

void BtnListR::onKingdom(const DataChange& change)
{
    // Only the player's own entry in the shared world matters here; changes to other kingdoms are
    // passed over.
    if (change.area == UserData::pvpKey() && change.childKey == ConKingdomKey::getUsrUUKey(UserData::uid()))
        refreshBtnsAni();
}

// --- Mail

void BtnListR::onMail(const rt::Key&, const rt::Value& news)
{
    constexpr int newLists = 10;
    if (news["type"] == newLists) refreshSoon(rt::handler(this, &BtnListR::tellOfMail)); // the store takes them first
}

void BtnListR::tellOfMail()
{
    refreshBtnsRedPoint();
    refreshLoginGift();
    showMailBtnPrompt();
}

void BtnListR::showDueMailPrompt()
{
    // Makes up for a tip that was put off; without one, a refresh or the end of a touch guide
    // shows nothing.
    if (isMailPromptDue_) showMailBtnPrompt();
}

void BtnListR::showMailBtnPrompt()
{
    const auto current = Sections::nearActSection();
    const bool isOnTheMap = current && current->name().text() == "worldMap";
    // It would lie over the adviser, who speaks beside these buttons.
    const bool isAdviserSpeaking = TouchGuideManager::isGuide || GuideBar::instance().showing();
    // A speaking adviser always sets the flag. When he is silent, a set flag survives as long as
    // another screen is in front, and is cleared on the map, where the tip may then appear. Off
    // the map with a silent adviser, an unset flag stays unset.
    isMailPromptDue_ = isAdviserSpeaking || (isMailPromptDue_ && !isOnTheMap);
    const auto shown = button(mail);
    if (isMailPromptDue_ || !isOnTheMap || !shown || !UMail::instance().isMailBtnRedPoint()) return;
    const auto unread = UMail::instance().getFirstUnreadMail();
    if (!unread) return;
    // The tip gets the button's middle and the distance from there to the left end of its row,
    // both on the stage. A middle at 940 and a left end at 810 give 130, which takes in a button
    // of the second column.
    const rt::Point middle = shown->localToStage(shown->width() / 2, shown->height() / 2);
    SmallHelp::showLongSmallTipHelp(say("mail_miniPromptMsg", rt::record({{"mailTitle", unread->title()}})), middle.x,
                                    middle.y, middle.x - localToStage(leftEndAt(*shown), 0).x);
}

// --- The next mission

rt::Point BtnListR::getMissBtnGlobeXY() const
{
    const auto shown = button(missions);
    if (!shown || !shown->onStage()) return {Ui::centerX(), Ui::centerY()};
    return shown->localToStage(-Ui::verSpace1(), shown->height() / 2);
}

ShowMissList::Tip BtnListR::nextMission() const
{
    // Without an entry in the cookie the bubble counts as wanted. The empty Tip returned below is
    // what refreshMissWord reads as no bubble.
    const bool isWanted = Cookie::user()["showMissWord"].orElse(true).truthy();
    if (!button(missions) || !isWanted || DrugWineEntry::cfAniShowRed2Fun() || DrugWineEntry::cfAniShowRed3Fun() ||
        !UChapter::instance().isChapterCom())
        return {};
    // Exactly 12 cities still count as young; from 13 on the tip comes from getScMissTip.
    const bool isYoung = UCityList::instance().getCityNum(UserData::pveKey(), UserData::uid()) <= youngRealm;
    return isYoung ? ShowMissList::instance().getTipObj() : ShowMissList::instance().getScMissTip();
}

void BtnListR::refreshMissWord()
{
    tip_ = nextMission();
    // This leaves before the button is used: nextMission gives a text only while the missions
    // button exists.
    if (tip_.tip.empty()) return hideMissWord();
    if (!missWord_) missWord_ = rt::make<WordBubblePrize>();
    const auto shown = button(missions);
    missWord_->showWorldBubble(tip_.tip, tip_.prize, leftEndAt(*shown), shown->y() + shown->height() / 2);
    addChild(missWord_);
    // The tap area is measured from the placed bubble, so it follows showWorldBubble. It leaves
    // the right tenth of the width free.
    onTap(*missWord_, NAME, NAME, {missWord_->x(), missWord_->y(), 0.9 * missWord_->width(), missWord_->height()},
          [this] { onMissWord(); });
    missWord_->start();
}

void BtnListR::hideMissWord()
{
    if (!missWord_) return;
    // The bubble is only taken off its parent and stays in missWord_ for the next mission;
    // isMissWordShown tells the two states apart by the parent. Its tap area is registered apart
    // from it and is removed by its own call.
    missWord_->stop();
    TouchObjects::remove(missWord_.get());
    missWord_->removeFromParent();
}

void BtnListR::onMissWord()
{
    // Only a tip with a prize starts the hiding move here.
    if (tip_.prize) missWord_->startHideMove();
    ShowMissList::instance().doOutObj();
    SoundManager::instance().PlaySound("tongyong");
}

void BtnListR::onReward(const rt::Key&, const rt::Value& entry)
{
    // A reward is taken up only while the bubble is on display. Its entry may carry a mission, a
    // mail, both or neither, so each is tested by itself.
    if (!isMissWordShown()) return;
    if (entry["missId"].truthy()) {
        ShowMissList::setUsrCookieRwdid(rt::toText(entry["missId"]), 0);
        UGuideMiss::instance().setLitterMissPrize(rt::toText(entry["missId"]));
    }
    if (entry["mailId"].truthy()) UMail::instance().setLitterMailPrize(rt::toText(entry["mailId"]));
    if (entry.truthy()) SoundManager::instance().PlaySound("sou_lingjiang");
    // Asked again when the delayed call runs, because the bubble may have been hidden meanwhile
    // and refreshMissWord would put it up again.
    const auto showNext = [this] {
        if (isMissWordShown()) refreshMissWord();
    };
    DelayCall::addFrameEvtFun(NAME, rt::handler(this, showNext), 1, 3);
}

void BtnListR::onData(const DataChange& change)
{
    if (!changesMainBlock(change)) return;
    // The bubble is renewed at once if its own mission is among the changes; the buttons follow
    // later through refreshSoon.
    if (isMissWordShown() && change.value["mission"].has(tip_.id)) refreshMissWord();
    if (change.value.has("mission")) refreshSoon(rt::handler(this, &BtnListR::followMissions));
}

// Lessons and gifts come and go with missions, which may happen while he looks at the map.
void BtnListR::followMissions()
{
    // The call was delayed, and the list may have been closed since.
    if (!showing()) return;
    // A button is outdated when its presence and the wish for it differ, in either direction. Only
    // that costs a full refresh; otherwise the gift alone is renewed.
    const auto isOutdated = [this](const rt::Key& key) { return bool(button(key)) != isMainBtnShowing(key, 0); };
    isOutdated(lessons) || isOutdated(gift) ? refreshUi() : refreshLoginGift();
}

} // namespace game
