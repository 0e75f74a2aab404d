/*
 * Fills the stage of the map screen with a picture of the ground, tells which counters the top bar
 * shows there, and answers the escape key with the settings.
 */
#include "sections/mainWindow/WorldMap.h"

#include "basic/component/img/QmImage.h"
#include "core/Sections.h"
#include "utils/events/TouchGuideManager.h"

namespace game {

void WorldMap::backCurrentArea(const rt::Value& doArr)
{
    const rt::Key& name = instance().name();
    Sections::actSection(name, rt::record({{"doArr", doArr}}), name, {.repeatRun = false});
}

TopBarType::Word WorldMap::getTopBarValue() const
{
    return TopBarType::GAME_MONEY | TopBarType::USER_MONEY | TopBarType::FOOD | TopBarType::USR_ICON;
}

bool WorldMap::tryDoEscapeEvtFun()
{
    // A forced touch guide keeps the settings shut, yet the answer below is still true.
    if (!TouchGuideManager::isForce) Sections::actSection("GameSetting", {}, name());
    return true;
}

void WorldMap::initUiFun()
{
    ModWinBase::initUiFun();
    using Ui = UiBaseConfig;
    const auto ground = keep(QmImage::borrow(Ui::isHorVersionClient() ? "main_ground_h" : "main_ground_v", name()));
    // The larger ratio makes the picture cover the stage both ways. A stage of 1000 by 600 and a
    // picture of 500 by 400 give max(2, 1.5) = 2, hence 1000 by 800, and the centring lets 100
    // hang over above and below.
    const double scale = std::max(Ui::stageW() / ground->width(), Ui::stageH() / ground->height());
    ground->setWidth(ground->width() * scale);
    ground->setHeight(ground->height() * scale);
    ground->moveTo((Ui::stageW() - ground->width()) / 2, (Ui::stageH() - ground->height()) / 2);
    bottomSprite()->addChild(ground);
}

} // namespace game
