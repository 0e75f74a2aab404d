#include "sections/mainWindow/otherclass/EnterGameMove.h"

#include "ani2d/AniManager.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/display/GpuStage.h"
#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"
#include "utils/view/View.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr int gongAfterMs = 1500;
constexpr double shutFrame = 12; // of the film, which keeps its pace at any frame rate

void strikeGong() { SoundManager::instance().PlaySound("sou_luosheng"); }

} // namespace

void EnterGameMove::show()
{
    hide();
    keepStill();
    const bool isWide = Ui::isHorVersionClient();
    moveAni_ = isWide ? AniManager::playAni("pc_game_enter") : AniManager::playAni("game_enter");
    const double filling = std::max(Ui::stageH() / moveAni_->realHeight(), Ui::stageW() / moveAni_->realWidth());
    setScale(*moveAni_, isWide ? filling : std::max(Ui::standardScale(), filling));
    moveAni_->setX((Ui::stageW() - moveAni_->realWidth()) / 2);
    View::getContainByKey("topSprite")->addChild(moveAni_);
    TouchObjects::add(moveAni_.get(), NAME, "film",
                      {0, 0, Ui::stageW(), Ui::stageH()}); // nobody sees what lies beneath
    moveAni_->addEventListener(Ani::COMPLETE, rt::handler(this, &EnterGameMove::onOpen));
    timeKey_ = DelayCall::addTimeEvtFun(NAME, rt::handler(&strikeGong), 1, gongAfterMs);
}

// The map and its first story may just be opening. In the gap between the closing gates they would flash up one by one.
void EnterGameMove::keepStill()
{
    const auto frozen = rt::GpuStage::instance().freeze(1, NAME);
    if (!frozen) return;
    still_ = rt::make<rt::Image>(frozen);
    still_->setWidth(Ui::stageW());
    still_->setHeight(Ui::stageH());
    View::getContainByKey("topSprite")->addChild(still_);
    stillKey_ = DelayCall::addFrameEvtFun(NAME, rt::handler(this, [this] {
                                              if (moveAni_->mFps() >= shutFrame) dropStill();
                                          }));
}

void EnterGameMove::dropStill()
{
    DelayCall::dlt(std::exchange(stillKey_, 0));
    if (const auto still = std::exchange(still_, nullptr)) still->dispose();
}

// In the frame in which the gong is due, and nobody knows which of the two comes first.
void EnterGameMove::onOpen()
{
    if (DelayCall::dlt(std::exchange(timeKey_, 0))) strikeGong();
    hide();
}

void EnterGameMove::hide()
{
    dropStill();
    DelayCall::dlt(std::exchange(timeKey_, 0));
    TouchObjects::remove(moveAni_.get());
    AniManager::disposeAni(std::exchange(moveAni_, nullptr));
}

} // namespace game
