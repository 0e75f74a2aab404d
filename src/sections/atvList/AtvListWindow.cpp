#include "sections/atvList/AtvListWindow.h"

#include "basic/usrdtsystem/UCityList.h"
#include "basic/usrdtsystem/gcondt/ConAtvPubBase.h"
#include "basic/usrdtsystem/gcondt/ConMissionBase.h"
#include "sections/atvList/AtvRunning.h"

namespace game {

using rt::Value;

Value AtvListWindow::createParam(int index, int type) { return rt::record({{"index", index}, {"type", type}}); }

void AtvListWindow::forceRunCustPmModule(const Value& settings)
{
    Sections::clearSectionList(false);
    Sections::show(
        NAME, NAME,
        createParam(rt::toInt(settings["index"].orElse(-1)), rt::toInt(settings["type"].orElse(AtvItemList::WELFARE))));
}

// --- Rewards

rt::Ref<City> AtvListWindow::pubCity()
{
    return UCityList::instance().getCity(UserData::pveKey(), ConMissionBase::instance().getMissAtvDefCityKey());
}

bool AtvListWindow::hasReward(int tab)
{
    const auto city = pubCity();
    if (!city) return false;
    const Value leftOut = ConAtvPubBase::instance().getAtvAllConfigByKey("atvBlackArr");
    auto missions = city->cityMissList().getMissList();
    std::erase_if(missions, [&](const rt::Ref<Mission>& mission) {
        return !AtvItemList::isInTab(*mission, tab) ||
               (leftOut.isArray() && leftOut.indexOf(mission->actionData()) >= 0);
    });
    return canLingqu(missions);
}

bool AtvListWindow::canLingqu(const AtvItemList::Missions& missions)
{
    for (const auto& mission : missions) {
        try {
            if (AtvItemList::getMissionState(*mission) == AtvItemList::HAS_REWARD) return true;
        } catch (const std::exception& error) {
            Log::pushLogToNet(rt::textOf(error.what(), "||", mission->id().text()));
            break;
        }
    }
    return false;
}

// --- Life

void AtvListWindow::showFun()
{
    ModWinBase::showFun();
    bottomSprite()->setVisible(true);
    refreshUi();
}

void AtvListWindow::hideFun()
{
    bottomSprite()->setVisible(false);
    if (list_) std::exchange(list_, nullptr)->removeFromParent();
    ModWinBase::hideFun();
}

void AtvListWindow::initEvtFun()
{
    ModWinBase::initEvtFun();
    if (const auto city = pubCity()) watch(*city, rt::handler(this, &AtvListWindow::onCity));
    eachSecond(rt::handler(this, &AtvListWindow::checkShown));
}

bool AtvListWindow::dormant(const rt::Key&)
{
    if (list_) list_->saveScroll();
    return mark_.put(sectionSwitch());
}

void AtvListWindow::doSecAutoStart()
{
    if (!mark_.isOn(sectionSwitch())) refreshUi();
}

// --- The list

void AtvListWindow::refreshUi()
{
    const auto city = pubCity();
    if (!city) return;
    setBottom();
    if (!list_) list_ = rt::make<AtvItemList>(modStageW(), rt::handler(this, &AtvListWindow::pick));
    bottomSprite()->addChild(list_);
    list_->resetMissionList(city->cityMissList().getMissList(), sectionSwitch().orFalsy(createParam()));
    list_->setTabRedPoints(rt::handler(&isAtvLingjiang), rt::handler(&isFuLiRwding));
}

void AtvListWindow::onCity(const DataChange& change)
{
    if (!change.value["addObj"].has("storyMissArr")) return;
    if (list_) list_->saveScroll();
    refreshUi();
}

// A mission may show or hide while it runs: that of a guild's boss does, when the boss is opened.
void AtvListWindow::checkShown()
{
    const auto city = pubCity();
    if (!city || !list_ || list_->holds(city->cityMissList().getMissList())) return;
    list_->saveScroll();
    refreshUi();
}

void AtvListWindow::pick(const rt::Key& missId)
{
    const auto list = list_; // which hiding lets go of, in the middle of its touch
    AtvRunning::runUsrMission(missId);
}

} // namespace game
