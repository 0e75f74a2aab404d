#include "sections/showMissList/ShowMissList.h"

#include "basic/component/otherclass/AniMovie.h"
#include "basic/language/Say.h"
#include "basic/net/command/MissionCommands.h"
#include "basic/net/logic/PushNotices.h"
#include "basic/usrdtsystem/GTimer.h"
#include "basic/usrdtsystem/MainBlock.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/usrdtsystem/UChapter.h"
#include "basic/usrdtsystem/UGuideMiss.h"
#include "basic/usrdtsystem/UMail.h"
#include "basic/usrdtsystem/UMission.h"
#include "basic/usrdtsystem/city/City.h"
#include "basic/usrdtsystem/gcondt/ConBasicPubBase.h"
#include "basic/usrdtsystem/gcondt/ConGuideMiss.h"
#include "component/Placing.h"
#include "core/Sections.h"
#include "runtime/value/Random.h"
#include "sections/message/FlyBox.h"
#include "sections/showMissList/ui/MissCanDoIteam.h"
#include "sections/worldmap/GoToMission.h"
#include "utils/Cookie.h"
#include "utils/events/TouchGuideManager.h"

namespace game {

namespace {

using Ui = UiBaseConfig;
using rt::Key;
using rt::Value;

constexpr int lessons = 13, claimAllLock = 5000, claimLock = 3000, askLock = 3;
constexpr double lessonShape = 250.0 / 720;
constexpr int colorsByRank[]{Mission::MAIN_LINE, Mission::DAILY, Mission::SIDE_STORY};

Value setting(const Key& key) { return ConBasicPubBase::instance().getBasicMissKeyVal(key); }
bool isUnderWay(const Key& id) { return UMission::instance().isMissStart(id) && UMission::instance().canMissShow(id); }
int guideTypeOf(const Key& id) { return ConGuideMiss::instance().getGuideMissType(id); }
bool isFightOver(const Mission& fight)
{
    return UMission::instance().isMissComplete(fight.id()) || fight.getTodayEndTimeStamp() < now();
}

Key idOf(const Value& entry)
{
    const auto mail = entry.as<MailIteamData>();
    return mail ? mail->id : entry.as<Mission>()->id();
}

// Those of the chapters have their own window.
std::vector<Key> guideMissions()
{
    auto ids = UGuideMiss::instance().getTotalMissList();
    std::erase_if(ids, [](const Key& id) { return UChapter::instance().getChapterAllMissObj().has(id); });
    return ids;
}

UMail::MailVec unclaimedMails()
{
    UMail::MailVec mails = UMail::instance().getGuideMissMailVec();
    std::erase_if(mails, [](const auto& mail) { return UMail::instance().getLitterMailPrize(mail->id()); });
    return mails;
}

// A reward that was never drawn lapses after a time; otherwise it is drawn now.
bool keepsSmallRwd(const Key& id)
{
    if (ShowMissList::getUsrCookieRwdid(id).truthy()) return true;
    const std::int64_t age = now() - UMission::instance().getMissLastTime(id);
    if (age > rt::toInt64(setting("prizeOutTime"))) return false;
    ShowMissList::setUsrCookieRwdid(id);
    return true;
}

bool isLocked(const std::optional<std::int64_t>& since, int lock)
{
    return since && rt::App::instance().now() - *since < lock;
}

struct RowCell
{
    explicit RowCell(rt::Sprite& cell) { cell.addChild(row.ref()); }
    rt::Borrowed<MissCanDoIteam> row = MissCanDoIteam::borrow();
};

} // namespace

ShowMissList::ShowMissList() : CoverableWin(NAME, "dormantLastTime") {}
ShowMissList::~ShowMissList() = default;

// --- Small rewards

Value ShowMissList::getUsrCookieRwdid(const Key& missId, bool create)
{
    if (create && !getUsrCookieRwdid(missId).truthy()) setUsrCookieRwdid(missId);
    return Cookie::getUsrPathVal("showMissList", missId).orElse(nullptr);
}

void ShowMissList::setUsrCookieRwdid(const Key& missId, int state)
{
    const std::string rwdId =
        state ? rt::textOf("smallRew_", rt::toInt(rt::random() * rt::toInt(setting("randPrizeNum"))) + 1) : "";
    Cookie::setUsrPathVal(rwdId, "showMissList", missId);
    Cookie::flush();
}

std::string ShowMissList::rwdIdOf(const Key& missId)
{
    const auto& table = ConMissionBase::instance();
    const std::string own = Mission::ofId(missId)->rewardId();
    const bool isItsOwn = !own.empty() && table.getMissCityKey(missId) == table.getGuideMissCityKey();
    return isItsOwn ? own : getUsrCookieRwdid(missId, true).text();
}

bool ShowMissList::offersSmallRwd(const Key& missId)
{
    const UGuideMiss& guide = UGuideMiss::instance();
    return guide.isGuideMissComplete(missId) && ConGuideMiss::instance().isSmallRwdExist(missId) &&
           !guide.isSmallRwdGot(missId) && !guide.getLitterMissPrize(missId);
}

// --- The main screen

bool ShowMissList::hasPrize()
{
    return !unclaimedMails().empty() ||
           std::ranges::any_of(guideMissions(), [](const Key& id) { return offersSmallRwd(id) && keepsSmallRwd(id); });
}

ShowMissList::Tip ShowMissList::getTipObj()
{
    if (const auto mails = unclaimedMails(); !mails.empty())
        return tipObj = {mails[0]->title(), mails[0]->id(), true, OF_MAIL};

    const auto nameOf = [](const Key& id) {
        const std::string name = ConGuideMiss::instance().getGuideMissShowName(id);
        return name.empty() ? Mission::ofId(id)->genName() : name;
    };
    tipObj.tip.clear();
    tipObj.prize = false;
    for (const Key& id : guideMissions()) {
        if (offersSmallRwd(id)) {
            if (keepsSmallRwd(id)) return tipObj = {nameOf(id), id, true, OF_MISSION};
        } else if (tipObj.tip.empty() && isUnderWay(id) && guideTypeOf(id) == ConGuideMiss::GUIDE_MISS_TYPE_NORMAL) {
            tipObj = {nameOf(id), id, false, OF_MISSION};
        }
    }
    return tipObj;
}

ShowMissList::Tip ShowMissList::getScMissTip()
{
    for (const auto& fight : UGuideMiss::instance().getFightingMissList())
        if (fight && isUnderWay(fight->id())) return tipObj = {fight->genName(), fight->id(), false, OF_MISSION};
    return tipObj = {"", tipObj.id, false, OF_MISSION};
}

void ShowMissList::doOutObj()
{
    if (tipObj.tip.empty() || !tipObj.id) return;
    if (tipObj.prize) return claim(tipObj.id, tipObj.type == OF_MISSION ? rwdIdOf(tipObj.id) : "");
    if (tipObj.type == OF_MISSION) goToMission(tipObj.id, UMission::instance().getMissCityKey(tipObj.id), NAME);
}

Key ShowMissList::getDianJiangTaiGuideMiss()
{
    constexpr int touchGuide = 9;
    for (const Key& id : UGuideMiss::instance().getTotalMissList()) {
        const auto mission = Mission::ofId(id);
        if (!isUnderWay(id) || mission->actionType() != touchGuide) continue;
        const Value step = TouchGuideManager::getGuideArr(mission->actionData())[0];
        if (step["module"] == "KivBottomBar" && step["actMode"] == "worldMap" && step["key"] == "back1") return id;
    }
    return {};
}

// --- Life

void ShowMissList::initUiFun()
{
    CoverableWin::initUiFun();
    setBottom();
    const rt::Rect scene = aniBox();
    ani_ = keep(AniMovie::borrow());
    bottomSprite()->addChild(ani_);
    resetBackAni();

    const auto flip = keep(QmButton::borrow(QmButtonStyle::Btn_rw_fanye, "ShowMissList_flip"));
    flip->setMouseEvtFun(rt::handler(this, &ShowMissList::resetBackAni));
    flip->moveTo(scene.right() - Ui::leftGap3() - flip->width(), scene.y + Ui::verSpace1());
    bottomSprite()->addChild(flip);
    claimAllButton_ = keep(QmButton::borrow(QmButtonStyle::BtnD_V2, "ShowMissList_yijian"));
    claimAllButton_->setText(say("showMissList_yijian"));
    claimAllButton_->setMouseEvtFun(rt::handler(this, &ShowMissList::claimAll));
    claimAllButton_->moveTo(scene.right() - Ui::leftGap3() - claimAllButton_->width(),
                            scene.bottom() - Ui::verSpace1() - claimAllButton_->height());
    bottomSprite()->addChild(claimAllButton_);

    tabs_ = keep(TabTFOptions::borrow());
    tabs_->setTabSltChgCallBack(rt::handler(this, &ShowMissList::showTab));
    tabs_->resetTabItems({say("showMissList_tab0"), say("showMissList_tab2"), say("showMissList_tab1")}, tabIndex_,
                         NAME);
    tabs_->moveTo((modStageW() - tabs_->width()) / 2, scene.bottom());
    bottomSprite()->addChild(tabs_);

    const double top = tabs_->y() + tabs_->height();
    list_ = keep(ScrollItemList::borrow());
    list_->setLayout({.view = {modStageW(), Ui::bottomY1() - top},
                      .cell = {MissCanDoIteam::iteamWid(), MissCanDoIteam::iteamHei()},
                      .gap = {0, Ui::verSpace1()},
                      .margin = {(modStageW() - MissCanDoIteam::iteamWid()) / 2, Ui::verSpace1()}});
    list_->setLockDirection(false);
    list_->setStopEvt(false);
    list_->setY(top);
    bottomSprite()->addChild(list_);
    tabs_->resetTabEvent(bottomSprite().get(), 0, top, list_->width(), list_->height());
}

void ShowMissList::disposeUiFun()
{
    ani_ = nullptr;
    claimAllButton_ = nullptr;
    tabs_ = nullptr;
    list_ = nullptr;
    CoverableWin::disposeUiFun();
    dropEntries();
}

void ShowMissList::initEvtFun()
{
    CoverableWin::initEvtFun();
    watchUserData(rt::handler(this, &ShowMissList::onData));
    listen(Logic208Editor::EVENT, rt::handler(this, &ShowMissList::onClaimed));
    refreshOn(UMail::MAIL_VEC_CHANGE, rt::handler(this, &ShowMissList::onMails));
    eachSecond(rt::handler(this, &ShowMissList::followDay));
}

void ShowMissList::runCurModFun()
{
    list_->setItemY(0); // before its rows lose their entries
    collect();
    const auto filled = std::ranges::find_if(entries_, &Value::size);
    showTab(filled == entries_.end() ? GUIDE : int(filled - entries_.begin()));
}

// --- Its entries

void ShowMissList::dropEntries()
{
    for (Value& list : entries_)
        for (const Value entry : std::exchange(list, rt::array()).items())
            if (const auto mail = entry.as<MailIteamData>()) MailIteamData::disShowItem(mail, NAME);
    missions_.clear();
    clearLingQu();
    scrollY_ = {};
}

// At midnight all fights are over, so no row is left that could tell of it.
void ShowMissList::followDay()
{
    if (GTimer::instance().isTimeStampToday(day_)) return;
    collect();
    showTabAgain();
}

void ShowMissList::collect()
{
    dropEntries();
    day_ = GTimer::instance().getCustTimeStamp(GTimer::TSTYPE_DAY_START);
    for (const auto& mail : unclaimedMails()) {
        const auto entry = MailIteamData::getShowItem(NAME);
        entry->init(mail);
        entries_[GUIDE].push(entry);
    }

    const int mails = entries_[GUIDE].size();
    std::vector<rt::Ref<Mission>> started;
    for (const Key& id : guideMissions()) {
        const bool hasPrize = offersSmallRwd(id), isWelfare = guideTypeOf(id) == ConGuideMiss::GUIDE_MISS_TYPE_FULI;
        if (hasPrize ? !keepsSmallRwd(id) : !isUnderWay(id)) continue;
        const rt::Ref<Mission> mission = missions_.emplace_back(Mission::ofId(id)).ref();
        if (hasPrize)
            entries_[isWelfare].insert(isWelfare ? 0 : mails, mission);
        else if (isWelfare)
            entries_[WELFARE].push(mission);
        else
            started.push_back(mission);
    }
    for (const auto& mission : inGroups(std::move(started)))
        entries_[GUIDE].push(mission);
    collectFights();
}

// A group follows its leader: the earliest of those that are left with the best colour.
std::vector<rt::Ref<Mission>> ShowMissList::inGroups(std::vector<rt::Ref<Mission>> started)
{
    const auto rankOf = [](const auto& mission) {
        return std::ranges::find(colorsByRank, mission->tipColor()) - colorsByRank;
    };
    std::ranges::stable_sort(started, {}, rankOf);
    for (auto next = started.begin(); next != started.end();) {
        const auto leader = std::ranges::min_element(next, started.end(), {}, [&](const auto& mission) {
            return std::pair(rankOf(mission), UMission::instance().getMissStartLastTime(mission->id()));
        });
        std::rotate(next, leader, leader + 1);
        next = std::stable_partition(next + 1, started.end(),
                                     [group = (*next)->group()](const auto& other) { return other->group() == group; });
    }
    return started;
}

void ShowMissList::collectFights()
{
    auto fights = UGuideMiss::instance().getFightingMissList();
    std::erase_if(fights, [](const auto& fight) {
        return !fight || isFightOver(*fight) || !UMission::instance().canMissShow(fight->id());
    });
    std::ranges::stable_sort(fights, {}, [](const auto& fight) { return fight->getTodayStartTimeStamp(); });
    for (const auto& fight : fights)
        entries_[FIGHTS].push(fight);
}

// --- What it shows

rt::Rect ShowMissList::aniBox() const { return {0, Ui::topY1(), modStageW(), modStageW() * lessonShape}; }

void ShowMissList::resetBackAni()
{
    if (!ani_) return;
    for (const int last = aniIndex_; aniIndex_ == last;)
        aniIndex_ = rt::randomIndex(lessons);
    ani_->resetAniMovie(rt::textOf("rw_jiaoxue", aniIndex_));
    setScale(*ani_, modStageW() / ani_->realWidth());
    ani_->moveTo(0, aniBox().y);
}

void ShowMissList::showTab(int index)
{
    scrollY_[tabIndex_] = list_->itemY();
    if (std::exchange(tabIndex_, index) != index) resetBackAni();
    tabs_->setSelectedIndex(index);

    const Value entries = entries_[index];
    for (int i = entries.size() - 1; i >= 0; --i) {
        const Key id = idOf(entries[i]);
        const auto mail = entries[i].as<MailIteamData>();
        const bool isOver = index == FIGHTS
                                ? isFightOver(*entries[i].as<Mission>())
                                : getLingQuState(id) || (!mail && UGuideMiss::instance().isGuideMissComplete(id) &&
                                                         !ConGuideMiss::instance().isSmallRwdExist(id));
        if (!isOver) continue;
        entries.removeAt(i);
        if (mail) MailIteamData::disShowItem(mail, NAME);
    }
    list_->resetItemDtAndDyExtCallFun(entries, rt::handler(this, &ShowMissList::fillRow));
    list_->setItemY(scrollY_[index]);
    entries.size() ? unsetNullSign() : setNullSign(0, boxOf(*list_));
    claimAllButton_->setVisible(index == GUIDE);
    for (const Tab tab : {GUIDE, WELFARE})
        tabs_->setTabRedPoint(tab, rt::handler(this, [this, tab] { return hasPrizeIn(tab); }));
}

bool ShowMissList::hasPrizeIn(Tab tab) const
{
    for (const Value entry : entries_[tab].items())
        if (!getLingQuState(idOf(entry)) && (entry.as<MailIteamData>() || offersSmallRwd(idOf(entry)))) return true;
    return false;
}

void ShowMissList::fillRow(KivChildItem& cell)
{
    const auto& row = cell.extraUiObj<RowCell>().row;
    row->setBack(cell.dataIndex() == 0 ? 0 : 1);
    row->setData(cell.itemDt(), rt::handler(this, &ShowMissList::onRow));
}

// --- News

void ShowMissList::onData(const DataChange& change)
{
    if (!changesMainBlock(change)) return;
    for (const Value entry : entries_[tabIndex_].items())
        if (change.value["mission"].has(idOf(entry)))
            return refreshSoon(rt::handler(this, &ShowMissList::showTabAgain));
}

void ShowMissList::onMails()
{
    const auto isListed = [&](const auto& mail) {
        for (const Value entry : entries_[GUIDE].items())
            if (idOf(entry) == mail->id()) return true;
        return false;
    };
    if (std::ranges::all_of(unclaimedMails(), isListed)) return;
    collect();
    showTabAgain();
}

// An entry that is out of view has no row to tell of it.
void ShowMissList::onClaimed(const Key&, const Value& result)
{
    const Value id = result["missId"].orElse(result["mailId"]);
    if (!id.isText()) return;
    setLingQuState(id.text());
    refreshSoon(rt::handler(this, &ShowMissList::showTabAgain));
}

// --- What the player does

void ShowMissList::onRow(MissCanDoIteam& row, std::string_view event)
{
    const auto mission = row.miss();
    if (event == "prize") {
        claim(mission ? mission->id() : row.mail()->id, row.rwdId());
    } else if (event == "goto" && mission) {
        const Key id = mission->id(), cityKey = mission->city() ? mission->city()->cityKey() : Key();
        Sections::backSection(true);
        goToMission(id, cityKey, NAME);
    } else if (event == "timeok" && now() - askedAt_ > askLock) {
        askedAt_ = now();
        UMission::instance().doPveCityMissListRefreshCmd();
        refreshSoon(rt::handler(this, &ShowMissList::showTabAgain));
    } else if (event == "prizeok") {
        refreshSoon(rt::handler(this, &ShowMissList::showTabAgain));
    }
}

void ShowMissList::claimAll()
{
    if (isLocked(claimedAllAt_, claimAllLock)) return;
    std::vector<std::string> mails, missions, rewards;
    for (const Value entry : entries_[GUIDE].items()) {
        const Key id = idOf(entry);
        if (entry.as<MailIteamData>()) {
            mails.push_back(id.text());
        } else if (offersSmallRwd(id)) {
            missions.push_back(id.text());
            rewards.push_back(rwdIdOf(id));
        }
    }
    if (mails.empty() && missions.empty()) return FlyBox::addFlyMsg(say("showMissList_noPrize"), NAME);
    claimedAllAt_ = rt::App::instance().now();
    DoGuideMissAction::getGuildAllRwd(mails, missions, rewards);
}

void ShowMissList::claim(const Key& id, const std::string& rwdId)
{
    if (id == lastClaimed_ && isLocked(claimedAt_, claimLock)) return;
    lastClaimed_ = id;
    claimedAt_ = rt::App::instance().now();
    rwdId.empty() ? DoGuideMissAction::getGuideMailRwd(id) : DoGuideMissAction::getGuideMissRwd(id, rwdId);
}

} // namespace game
