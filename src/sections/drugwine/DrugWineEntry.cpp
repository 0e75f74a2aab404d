#include "sections/drugwine/DrugWineEntry.h"

#include "ani2d/AniManager.h"
#include "basic/usrdtsystem/MissConditionFun.h"
#include "basic/usrdtsystem/Now.h"
#include "basic/verifying/Verifying.h"
#include "component/Placing.h"
#include "component/Taps.h"
#include "core/Sections.h"
#include "sections/drugwine/DrugWineBox2.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

struct Door
{
    const char *clip, *touchKey, *screen;
    rt::Value (*param)();
    bool (*isReady)() = nullptr;
    bool (*isShown)() = nullptr;
};
constexpr Door doors[]{
    {"jiudan_danlu", "cdAniClick", DrugWineBox2::NAME, [] { return DrugWineBox2::createParam(rules::FURNACE); },
     &DrugWineEntry::cfAniShowRedFun},
    {"jiudan_jiufang", "hjAniClick", DrugWineBox2::NAME, [] { return DrugWineBox2::createParam(rules::BREWERY); },
     &DrugWineEntry::hjAniShowRedFun},
    {"jiudan_dayanqunchen", "dyqcAniClick", "GeneralDaYaQunChenBox", [] { return rt::record(); }, nullptr,
     &Verifying::isShowDYQC},
};

constexpr int citiesForRedPoints = 6, citiesForTips = 8, citiesBeyondTips = 20;

int cities() { return MissConditionFun::instance().ownCityNumFun(); }

bool wantsTips() { return cities() >= citiesForTips && cities() < citiesBeyondTips; }

bool isReady(int type, bool ifNeverUsed)
{
    if (!DrugWineUtils::recordOf(type).isRecord()) return ifNeverUsed;
    const rules::DayMakes today = DrugWineUtils::dayMakes(type);
    return DrugWineUtils::coolDownEnd(type) < now() && today.made < today.limit;
}

} // namespace

bool DrugWineEntry::cfAniShowRedFun() { return cities() >= citiesForRedPoints && isReady(rules::FURNACE, true); }

bool DrugWineEntry::hjAniShowRedFun() { return cities() >= citiesForRedPoints && isReady(rules::BREWERY, true); }

bool DrugWineEntry::cfAniShowRed2Fun() { return wantsTips() && isReady(rules::FURNACE, false); }

bool DrugWineEntry::cfAniShowRed3Fun() { return wantsTips() && isReady(rules::BREWERY, true); }

// --- Life

void DrugWineEntry::showFun()
{
    ModWinBase::showFun();
    courtyard_->gotoAndPlay(0);
    for (const auto& door : doors_)
        door->gotoAndPlay(0);
    runCurModule();
}

void DrugWineEntry::hideFun()
{
    stopCurModule();
    ModWinBase::hideFun();
}

void DrugWineEntry::initUiFun()
{
    ModWinBase::initUiFun();
    addCourtyard();
    addDoors();
}

void DrugWineEntry::disposeUiFun()
{
    doors_.clear();
    courtyard_ = nullptr;
    ModWinBase::disposeUiFun();
}

void DrugWineEntry::runCurModFun()
{
    for (std::size_t i = 0; i < doors_.size(); ++i)
        if (doors[i].isReady) doors_[i]->showRedPoint(rt::handler(doors[i].isReady));
}

// --- What it shows

void DrugWineEntry::addCourtyard()
{
    const rt::Rect stage{0, 0, modStageW(), Ui::stageH()};
    courtyard_ = keep(AniManager::playAni(Verifying::isZhaoXianBackVerifying() ? "replace_jiudan_bg" : "jiudan_bg"));
    setScale(*courtyard_, std::max(stage.width / courtyard_->realWidth(), stage.height / courtyard_->realHeight()));
    courtyard_->moveTo((stage.width - courtyard_->realWidth()) / 2, stage.height - courtyard_->realHeight());

    const auto frame = keep(rt::make<rt::Sprite>());
    frame->setClipRect(stage);
    frame->addChild(courtyard_);
    bottomSprite()->addChild(frame);
    TouchObjects::add(frame.get(), NAME, "courtyard", stage);
}

void DrugWineEntry::addDoors()
{
    constexpr double count = std::size(doors);
    for (const Door& row : doors) {
        const auto door = keep(AniManager::playAni(row.clip));
        setScale(*door, Ui::standardScale());
        const double width = door->realWidth(), gap = (modStageW() - count * width) / (count + 1);
        door->moveTo(gap + (gap + width) * double(doors_.size()),
                     Ui::bottomY1() - Ui::verSpace2() - door->realHeight());
        doors_.push_back(door);
        if (row.isShown && !row.isShown()) continue;

        bottomSprite()->addChild(door);
        onTap(*door, NAME, row.touchKey, {door->x(), door->y(), width, door->realHeight()},
              [&row] { Sections::show(row.screen, NAME, row.param()); });
    }
}

} // namespace game
