#include "sections/worldmap/slg/state/CityDetailState.h"

#include "sections/worldmap/slg/SLGDraw.h"
#include "sections/worldmap/slg/SLGMain.h"
#include "sections/worldmap/slg/SlgCamera.h"

namespace game {

namespace {

constexpr double nearScale = 0.9; // of the camera: from nearer than this every label shows

SLGDraw& draw() { return SLGDraw::getInstance(); }

} // namespace

void CityDetailState::init()
{
    if (std::exchange(isRunning_, true)) return;
    listen(SHOWING, rt::handler(this, &CityDetailState::onShowing));
    listen(HIDE, rt::handler(this, &CityDetailState::onHide));
}

void CityDetailState::clear()
{
    for (const auto& [key, sprite] : draw().getAllCitySpr())
        sprite->hideDetail();
    stateDataVec_.clear();
    endSubscriptions();
    isRunning_ = false;
}

// --- The records of screens

void CityDetailState::setCityDetailState(const rt::Key& name, int type, const rt::Key& cityKey,
                                         std::vector<rt::Key> showArr)
{
    if (!isRunning_) return;
    const auto found = std::ranges::find(stateDataVec_, name, &StateData::name);
    (found == stateDataVec_.end() ? stateDataVec_.emplace_back() : *found) =
        StateData{name, type, cityKey, std::move(showArr)};
    if (stateDataVec_.front().name == name) refreshCityDetailState(false);
}

void CityDetailState::clearCityDetailState(const rt::Key& name)
{
    const auto found = std::ranges::find(stateDataVec_, name, &StateData::name);
    if (found == stateDataVec_.end()) return;
    const bool wasFirst = found == stateDataVec_.begin();
    found->hide();
    stateDataVec_.erase(found);
    if (wasFirst) refreshCityDetailState(false);
}

void CityDetailState::onShowing(const rt::Key&, const rt::Value& data)
{
    const rt::Key cityKey = keyOf(data["cityKey"]);
    const auto focus = draw().getCitySpr(cityKey);
    const std::string owner = focus ? focus->cityObj()->masterId() : "";

    std::vector<rt::Key> companions;
    for (const auto& [key, sprite] : draw().getAllCitySpr())
        if (!owner.empty() && key != cityKey && sprite->cityObj()->masterId() == owner) companions.push_back(key);
    setCityDetailState(keyOf(data["modKeyName"]), FOCUS_HIDDEN, cityKey, std::move(companions));
}

void CityDetailState::onHide(const rt::Key&, const rt::Value& data) { clearCityDetailState(keyOf(data["modKeyName"])); }

// --- What is shown

void CityDetailState::refreshCityDetailState(bool isCamera)
{
    if (stateDataVec_.empty()) return checkShowCityDetail(isCamera);
    if (showStateData_) std::exchange(*showStateData_, {NAME}).hide();
    isCameraShow_ = false;
    stateDataVec_.front().show();
}

void CityDetailState::checkShowCityDetail(bool isCamera)
{
    if (!SLGMain::getInstance().showsCampaign()) return;
    const bool isNear = SlgCamera::getInstance().realScale() < nearScale;
    if (isCamera && showStateData_ && isCameraShow_ == isNear) return;

    if (showStateData_) showStateData_->hide();
    showStateData_ = {NAME};
    isCameraShow_ = isNear;
    for (const auto& [key, sprite] : draw().getAllCitySpr())
        if (isNear || sprite->isCanZiYuan()) showStateData_->showArr.push_back(key);
    showStateData_->show();
}

void CityDetailState::StateData::show() const
{
    if (const auto focus = draw().getCitySpr(cityKey))
        type == FOCUS_HIDDEN ? focus->hideDetail()
                             : focus->showDetail(type == FOCUS_FAINT ? CitySpr::DETAILSTATE1 : CitySpr::DETAILSTATE0);
    for (const rt::Key& key : showArr)
        if (const auto sprite = draw().getCitySpr(key))
            sprite->showDetail(type == FOCUS_FAINT ? CitySpr::DETAILSTATE0 : CitySpr::DETAILSTATE1);
}

void CityDetailState::StateData::hide() const
{
    draw().hideOneCityName(cityKey);
    for (const rt::Key& key : showArr)
        draw().hideOneCityName(key);
}

} // namespace game
