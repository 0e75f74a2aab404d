#include "sections/message/MovingMsgBox.h"

#include "runtime/value/Text.h"
#include "sections/worldmap/slg/SLGDraw.h"
#include "utils/DelayCall.h"

namespace game {

const rt::Key MovingMsgBox::NAME{"MovingMsgBox"};

using Ui = UiBaseConfig;

constexpr double horseman = 90;               // his height, with his pennant
constexpr int toLookMs = 600, toReadMs = 120; // him, and one letter

void MovingMsgBox::initEvtFun()
{
    MapMsgBox::initEvtFun();
    eachFrame(rt::handler(this, &MovingMsgBox::follow));
}

void MovingMsgBox::runCurModFun()
{
    MapMsgBox::runCurModFun();
    refreshUi();
    const auto& path = param().path;
    if (!path || !isOnTheMap(path->startCity) || !isOnTheMap(path->endCity)) return closeAfter(1);

    // He may be there before one has read what he says.
    awaited_ = 2;
    const auto oneIsDone = [this] {
        if (--awaited_ == 0) closeAfter(1);
    };
    DelayCall::addTimeEvtFun(NAME, rt::handler(anchor().get(), oneIsDone), 1,
                             toLookMs + toReadMs * rt::unitCount(param().text));
    SLGDraw::getInstance().showHorseEffect(path->startCity, path->endCity, whileThisOneShows(oneIsDone));
}

void MovingMsgBox::refreshUi()
{
    halfCard_ = 0;
    if (const auto speaker = makeSpeaker()) {
        halfCard_ = speaker->width() / 2;
        const double gap = param().text.empty() ? Ui::verSpace3() : Ui::verSpace4();
        speaker->moveTo(-speaker->width() / 2, -speaker->height() - gap);
        anchor()->addChild(speaker);
    }
    addAnimation();
    anchor()->moveTo(std::trunc(Ui::centerX()), std::trunc(Ui::centerY()));
    anchor()->setVisible(false); // until the horse is somewhere
}

void MovingMsgBox::follow()
{
    if (!anchor()) return;
    anchor()->setVisible(true);
    // The camera may still be on its way to him. His words stay on the stage.
    if (const auto horse = SLGDraw::getInstance().getCameraHorseV3d())
        anchor()->moveTo(std::clamp(horse->x, halfCard_, Ui::stageW() - halfCard_), horse->y - Ui::px(horseman));
}

} // namespace game
