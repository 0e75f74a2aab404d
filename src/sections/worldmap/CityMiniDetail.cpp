#include "sections/worldmap/CityMiniDetail.h"

#include "basic/component/cirIcon/BtnCirIcon.h"
#include "basic/fight/Fight.h"
#include "basic/language/Say.h"
#include "basic/net/command/FightCmd.h"
#include "basic/usrdtsystem/mission/Mission.h"
#include "core/Sections.h"
#include "sections/atvList/AtvRunning.h"
#include "sections/city/CityDetail.h"
#include "sections/worldmap/GoFight.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/state/CityDetailState.h"

namespace game {

namespace {

constexpr auto NAME = CityMiniDetail::NAME;
constexpr auto detail = "CityDetail", ladders = "YanWuTaiRankFirstList", ennoblement = "FengHouSectionView";

bool isOrdinary(const City& city) { return city.type() == rules::CITY_ORDINARY; }
bool isArena(const City& city) { return city.type() == rules::CITY_ARENA; }
void attack(const City& city) { GoFight::instance().fight(city.cityKey()); }

void watchFight(const City& city)
{
    const auto fights = city.cityFightList().fightList();
    if (fights.empty()) return;
    FightCmd::enterWitness(city.area(), rt::record({{"city", city.cityKey()}, {"id", fights.front()["id"]}}));
    Fight::start(city.area(), city.cityKey(), fights.front());
}

struct Button
{
    BtnCirIcon::Type type;
    const char* caption;
    bool (*isOffered)(const City&);
    void (*work)(const City&);
};

const Button buttons[] = {
    {BtnCirIcon::TYPE_BTN_FIGHT, "map_btn_fight", [](const City& city) { return isOrdinary(city) && city.canFight(); },
     &attack},
    {BtnCirIcon::TYPE_SOURCE, "map_btn_source", [](const City& city) { return city.isDropOutCity(); }, &attack},
    {BtnCirIcon::TYPE_BTN_GUANZHAN, "map_btn_watch", [](const City& city) { return city.cityFightList().isFightIng(); },
     &watchFight},
    {BtnCirIcon::TYPE_BTN_GENERAL, "map_btn_detail", &isOrdinary,
     [](const City& city) { CityMiniDetail::openDetail(city); }},
    {BtnCirIcon::TYPE_BTN_YANWUTAI, "map_btn_arena", &isArena,
     [](const City& city) { Sections::show(ladders, NAME, rt::record({{"cityId", city.cityKey()}})); }},
    {BtnCirIcon::TYPE_BTN_FENGHOU, "map_btn_fenghou", &isArena,
     [](const City& city) { Sections::show(ennoblement, NAME, rt::record({{"cityId", city.cityKey()}})); }},
};

} // namespace

void CityMiniDetail::openDetail(const City& city)
{
    Sections::actSection(detail, CityDetail::createParam(city.area(), city.cityKey()), NAME);
}

// --- Coming and going

void CityMiniDetail::show(const rt::Ref<City>& city, const rt::Key& markedMission)
{
    hide();
    const auto layer = layer_.lock();
    if (!layer) return;
    city_ = city;
    ring_ = rt::make<rt::Sprite>();
    addButtons();
    addMissions(markedMission);
    if (!ring_->childCount()) return hide();

    arrange();
    layer->addChild(ring_);
    hideMissTag();
    SLGDraw::getInstance().resetAotuCityXY(city->cityKey());
    CityDetailState::instance().setCityDetailState(NAME, CityDetailState::FOCUS_CLEAR, city->cityKey(), {});
    update();
}

void CityMiniDetail::hide()
{
    const auto city = std::exchange(city_, nullptr);
    if (!city) return;
    icons_.giveBackAll(NAME);
    std::exchange(ring_, nullptr)->removeFromParent();
    if (const auto sprite = SLGDraw::getInstance().getCitySpr(city->cityKey())) sprite->showMissTag();
    CityDetailState::instance().clearCityDetailState(NAME);
}

void CityMiniDetail::hideMissTag() const
{
    const auto sprite = city_ ? SLGDraw::getInstance().getCitySpr(city_->cityKey()) : nullptr;
    if (sprite) sprite->hideMissTag();
}

void CityMiniDetail::update() const
{
    if (!city_) return;
    if (const auto seen = SLGDraw::getInstance().getCitySprXY(city_->cityKey()))
        ring_->moveTo(std::round(seen->x), std::round(seen->y));
}

// --- Its icons

void CityMiniDetail::addButtons()
{
    for (const Button& row : buttons) {
        if (!row.isOffered(*city_)) continue;
        const auto button = icons_.keep(BtnCirIcon::borrow(), NAME);
        button->extKey = row.caption;
        button->resetBtnCirIcon(row.type, say(row.caption));
        if (row.type == BtnCirIcon::TYPE_SOURCE)
            button->setUpRightText(rt::textOf(std::lround(city_->dropOut().getRemainScale() * 100), "%"));
        add(button, row.work);
    }
}

void CityMiniDetail::addMissions(const rt::Key& marked)
{
    for (const auto& mission : city_->cityMissList().getMissList()) {
        const auto head = icons_.keep(MissionTagManager::headOf(*mission, mission->id().text()), NAME);
        if (mission->id() == marked) {
            head->resetCirIconBtn(mission->general(), CirIconBase::SIZE_TYPE2);
            if (!mission->general()) head->setIconImg(mission->genIconUrl());
        }
        add(head, [id = mission->id()](const City&) { AtvRunning::runUsrMission(id); });
    }
}

void CityMiniDetail::add(const rt::Ref<CirIconBase>& icon, std::function<void(const City&)> work)
{
    ring_->addChild(icon);
    icon->setMouseEvtFun(rt::handler(this, [this, work = std::move(work)] {
        const auto city = city_;
        const auto chosen = work; // this handler ends with the ring
        hide();
        if (city) chosen(*city);
    }));
}

// The buttons stand in an arc over the city. The more there are, the farther the arc reaches down at both sides.
void CityMiniDetail::arrange() const
{
    const int count = ring_->childCount();
    const double radius = UiBaseConfig::px(std::max(135, 22 * count)), step = UiBaseConfig::px(122) / radius;
    for (int i = 0; i < count; ++i) {
        const auto icon = ring_->childAt(i);
        const double angle = (i - (count - 1) / 2.0) * step;
        icon->moveTo(std::sin(angle) * radius - icon->width() / 2, -std::cos(angle) * radius - icon->height() / 2);
    }
}

} // namespace game
