#include "sections/fightshowA/ui/ControlParts.h"

#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

double halfCircleHeight() { return Ui::GenFightAIconWH() + 2 * Ui::verSpace4() + 3 * Ui::verSpace1(); }
double halfCircleBottom() { return Ui::stageH() - 0.65 * FightLayout::barHeight(); }

} // namespace

double FightLayout::barHeight() { return Ui::px(76) * (1 + std::clamp((Ui::stageH() - 800) / Ui::stageH(), 0.0, 0.8)); }

double FightLayout::halfCircleY() { return halfCircleBottom() - halfCircleHeight(); }

double FightLayout::halfBarY() { return halfCircleBottom() - 144 * halfCircleHeight() / 194; }

double FightLayout::headWidth()
{
    return std::floor(std::min(Ui::GenFightAIconWH(), (Ui::stageW() - drumWidth() - 6 * Ui::leftGap4()) / 4));
}

void PictureButton::build(std::string_view key, const rt::Key& picture, double width, double height,
                          const rt::Handler<void()>& tapped)
{
    setExtKey(key);
    init();
    setClsName(picture);
    setBkWidth(width);
    setBkHeight(height);
    setMouseEvtFun(rt::handler(this, [tapped] { tapped(); }));
}

void PopPanel::open(const rt::Key& module, double width, double height)
{
    removeAll();
    const rt::Rect box{0, 0, width, height};
    const auto back = makeImage("fight_panel", module, box);
    const auto outside = rt::make<rt::Sprite>();
    addChild(outside);
    addChild(back);
    TouchObjects::add(outside.get(), module, "beside", box, rt::handler(this, &PopPanel::removeFromParent),
                      {.stopEvt = false, .negation = true});
    TouchObjects::add(back.get(), module, "panel", box);
}

} // namespace game
