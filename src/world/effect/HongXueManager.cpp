/*
 * Lays one picture over the stage for the fighter in danger and redraws it in each step.
 * SetHongXueId replaces what was there, and Clear takes down both the picture and the redrawing.
 */
#include "world/effect/HongXueManager.h"

#include "basic/component/img/QmImage.h"
#include "utils/styles/UIStyle.h"
#include "world/game/GameBase.h"
#include "world/manager/SceneManager.h"

namespace game::world {

namespace {

constexpr auto edgePicture = "fight/atf/lowLife.atf";
constexpr double steadyAlpha = 0.5, pulseAlpha = 0.5;
constexpr int pulseSteps = 14;

} // namespace

HongXueManager::HongXueManager() = default;
HongXueManager::~HongXueManager() = default;

void HongXueManager::SetHongXueId(const std::string& fighterId, int danger)
{
    // Without this a second call would register draw() again.
    Clear();
    fighterId_ = fighterId;
    danger_ = danger;
    auto& scene = SceneManager::instance();
    if (danger == 0 || !scene.currentGame || !scene.currentGame->contain) return;
    edge_ = QmImage::borrow(edgePicture, NAME);
    scene.currentGame->contain->insertChild(edge_.ref(), 0);
    scene.eachStep(rt::handler(this, &HongXueManager::draw));
    draw();
}

void HongXueManager::DelHongXueId(const std::string& fighterId)
{
    // The edge may by now belong to another fighter, and then it stays.
    if (fighterId == fighterId_) Clear();
}

void HongXueManager::Clear()
{
    // draw() uses the picture untested, so it must stop before that is given back.
    SceneManager::instance().removeEventListener(SceneManager::ENTER_FRAME, rt::handler(this, &HongXueManager::draw));
    edge_.reset();
    danger_ = 0;
}

void HongXueManager::draw() const
{
    // When critical, alpha falls from 1 at step 0 to 0.5 at step 7, then rises again.
    const double phase = double(SceneManager::instance().currentFrame % pulseSteps) / pulseSteps;
    edge_->setAlpha(steadyAlpha + (danger_ > 1 ? pulseAlpha * std::abs(1 - 2 * phase) : 0));
    edge_->setWidth(UIStyle::stageWidth());
    edge_->setHeight(UIStyle::stageHeight());
}

} // namespace game::world
