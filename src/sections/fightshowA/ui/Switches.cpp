/*
 * Runs the button for automatic fighting and the one for the speed of the show. Both are built at
 * the first call that finds no children, and later calls only place or refresh them. The chosen
 * speed lives in the user's cookie and is checked against the VIP rules at each reading.
 */
#include "sections/fightshowA/ui/Switches.h"

#include "basic/language/Say.h"
#include "basic/usrdtsystem/gcondt/ConVipBase.h"
#include "sections/fightshowA/data/FightData.h"
#include "sections/fightshowA/face/FightShowAInterface.h"
#include "sections/message/FlyBox.h"
#include "utils/Cookie.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr const char* speeds[] = {"fight_speed1", "fight_speed2", "fight_speed3"};
constexpr int fastest = std::size(speeds);

int speed()
{
    const int chosen = std::clamp(rt::toInt(Cookie::user()["speed"]), 1, fastest);
    // A stored level that is not allowed counts as 1, but the cookie keeps it.
    return ConVipBase::instance().canSpeed(chosen) ? chosen : 1;
}

} // namespace

void AutoFightUI::init(rt::Sprite& contain, double bottom, const rt::Handler<void()>& toggled)
{
    enter(contain);
    if (childCount() == 0) {
        addChild(switch_ = rt::make<PictureButton>());
        // The handler of the call that builds the button stays; later calls do not replace it.
        switch_->build("FightUI_auto", "fight_auto_off", Ui::px(168), Ui::px(56), toggled);
    }
    moveTo(FightLayout::rightWingX() + FightLayout::wingWidth() - switch_->width(), bottom - switch_->height());
}

void AutoFightUI::standAlone(rt::Sprite& contain)
{
    if (!switch_) return;
    contain.addChild(rt::Ref<rt::Node2D>(this));
    moveTo(Ui::stageW() - Ui::leftGap3() - switch_->width(), Ui::stageH() - Ui::leftGap3() - switch_->height());
}

void AutoFightUI::show(bool isOn)
{
    setVisible(true);
    if (switch_) switch_->setClsName(isOn ? "fight_auto_on" : "fight_auto_off");
}

void AutoFightUI::dispose()
{
    SinglePart::dispose();
    // Must be cleared together with the children, since show and standAlone take it as the sign
    // that a button exists.
    switch_ = nullptr;
}

// Where others take part or watch, all see it at the same pace.
void SpeedUpUI::show(rt::Sprite& contain, double barY, double barHeight)
{
    enter(contain);
    setVisible(!FightData::isPvp() && !FightData::witness());
    if (childCount() == 0) {
        addChild(button_ = rt::make<PictureButton>());
        button_->build("FightUI_speed", speeds[0], Ui::px(138), Ui::px(46), rt::handler(this, &SpeedUpUI::next));
        moveTo(FightLayout::rightWingX() + FightLayout::wingWidth() - button_->width(),
               barY + 0.675 * barHeight - button_->height() / 2);
    }
    refresh();
}

void SpeedUpUI::dispose()
{
    SinglePart::dispose();
    button_ = nullptr;
}

void SpeedUpUI::next()
{
    // Goes 1, 2, 3 and back to 1. If 3 is locked, a tap at 2 tells what it needs and returns to 1,
    // so the player never gets stuck at a locked level.
    int wanted = speed() % fastest + 1;
    if (const auto& vip = ConVipBase::instance(); wanted > 1 && !vip.canSpeed(wanted)) {
        FlyBox::addFlyMsg(sayNum("fight_speedLocked", vip.getSpeedNeed(wanted)), NAME);
        wanted = 1;
    }
    Cookie::user().set("speed", wanted);
    Cookie::flush();
    FightShowAInterface::setFrameRateScale(wanted);
    // Reads the level back from the cookie, so it has to follow the set above.
    refresh();
}

void SpeedUpUI::refresh() const { button_->setClsName(speeds[speed() - 1]); }

} // namespace game
