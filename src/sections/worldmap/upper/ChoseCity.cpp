#include "sections/worldmap/upper/ChoseCity.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/UCityList.h"
#include "core/Sections.h"
#include "sections/worldmap/WorldMap.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/state/MapState.h"

namespace game {

namespace {

constexpr int confirmButton = 1;

} // namespace

rt::Value ChoseCity::createParam(Request request) { return rt::make<Param>(std::move(request)); }
void ChoseCity::close() { Sections::hide(NAME, NAME); }

// --- Coming and going

bool ChoseCity::reset(const rt::Value& actPar)
{
    if (topBar_) {
        if (param_->type == MOVE && param_->lastChose) tell(CHOSEOK, param_->lastChose, false);
        return true;
    }
    param_ = actPar.as<Param>();
    if (!param_) return false;

    topBar_ = KivTopTextBar::borrow();
    topBar_->init(title());
    topBar_->setY(param_->type == MOVE ? UiBaseConfig::topH1() : 0);
    topSprite()->addChild(topBar_.ref());

    confirmBar_ = DownConfirmBox::borrow();
    confirmBar_->extKey = "ChoseCity_";
    confirmBar_->resetBtnListBox(say("map_chose_null"), {}, rt::handler(this, &ChoseCity::onButton));
    confirmBar_->setY(UiBaseConfig::stageH() - confirmBar_->height());
    topSprite()->addChild(confirmBar_.ref());
    if (param_->type == MOVE) confirmBar_->setBtnClickEnable(confirmButton, false);
    confirmBar_->forcePlayAni();

    tell(SHOWOK, param_->sourceCity);
    if (param_->type != AMAPBEATTACK) MapState::setMapState(NAME, MapState::CANMOUSE);
    return true;
}

void ChoseCity::stop(bool)
{
    topBar_.reset();
    confirmBar_.reset();
    chosen_ = {};
    tell(HIDEOK, {});
    param_ = nullptr;
    MapState::setMapState(NAME, MapState::NORMAL);
}

std::string ChoseCity::title() const
{
    if (param_->type == ATTACK) return say("map_chose_enemy");
    if (param_->type == MOVE && !param_->genList.empty()) {
        const General& first = *param_->genList.front();
        const auto isElsewhere = [&](const auto& general) { return general->cityKey() != first.cityKey(); };
        if (std::ranges::any_of(param_->genList, isElsewhere)) return say("map_chose_moveAll");
        const std::string city = UCityList::instance().getCityName(first.area(), first.cityKey());
        return say("map_chose_move1", rt::record({{"city", city}}));
    }
    const auto source = SLGDraw::getInstance().getCitySpr(param_->sourceCity);
    return say(param_->type == BEATTACK && source && source->type() ? "map_chose_self_1" : "map_chose_self");
}

TopBarType::Word ChoseCity::getTopBarValue() const
{
    return param_ && param_->type == MOVE ? TopBarType::FOOD | TopBarType::GAME_MONEY : TopBarType::NONE;
}

// --- Choosing

void ChoseCity::changeCity(const CitySpr& sprite)
{
    if (!param_) return;
    if (sprite.cityId() == chosen_) return answer(true);
    if (param_->stateCall) tell(CHOSEOK, param_->lastChose = sprite.cityId());
}

void ChoseCity::setChoseCityId(const rt::Key& cityKey)
{
    if (!param_) return;
    chosen_ = cityKey;
    if (param_->type == MOVE)
        confirmBar_->setBtnClickEnable(confirmButton, bool(chosen_));
    else if (chosen_)
        answer(true);
}

void ChoseCity::setBottomText(const std::string& text) const
{
    if (confirmBar_) confirmBar_->setUpText(text);
}

void ChoseCity::onButton(const std::string& tag)
{
    if (tag == DownConfirmBox::BTN_KEY_CANCEL) return answer(false);
    chosen_ ? answer(true) : setBottomText(say("map_chose_noOk"));
}

bool ChoseCity::tryDoEscapeEvtFun()
{
    answer(false);
    return true;
}

// Both functions hold the parameter while they call the opener, who may close this screen and drop it.

void ChoseCity::answer(bool isAccepted) const
{
    if (const auto param = param_) param->callBack(isAccepted, rt::Key(chosen_), param->type, param->genList);
}

void ChoseCity::tell(State state, const rt::Key& cityKey, bool showsMessage) const
{
    if (const auto param = param_) param->stateCall(state, cityKey, showsMessage, param->type);
}

// --- Guides see the map

rt::Value ChoseCity::getGuidePar(const rt::Key& key, const rt::Key& module, int x, int y)
{
    return WorldMap::instance().getGuidePar(key, module, x, y);
}

std::optional<rt::Rect> ChoseCity::getGuideRect(const rt::Value& step)
{
    return WorldMap::instance().getGuideRect(step);
}
bool ChoseCity::isGuideTouch(int x, int y, const rt::Value& step)
{
    return WorldMap::instance().isGuideTouch(x, y, step);
}
void ChoseCity::resetGuideObj(const rt::Value& step) { WorldMap::instance().resetGuideObj(step); }

} // namespace game
