// What the controls of a fight are put together from, and the lines along which they stand.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "basic/component/text/QmTFStyle.h"
#include "component/Placing.h"
#include "component/Taps.h"

namespace game {

// A bar along the bottom; above it the drum in the middle, with two heads on either side.
struct FightLayout
{
    static double barHeight();
    static double barY() { return UiBaseConfig::stageH() - barHeight(); }
    static double halfCircleY();
    static double halfBarY(); // the heads stand below this line, skill points and auto fight above it
    static double drumWidth() { return 1.25 * UiBaseConfig::GenFightAIconWH(); }
    static double headWidth();
    static double wingWidth() { return 2 * headWidth() + UiBaseConfig::leftGap4(); } // of two heads
    static double leftWingX()
    {
        return (UiBaseConfig::stageW() - drumWidth()) / 2 - UiBaseConfig::leftGap4() - wingWidth();
    }
    static double rightWingX() { return (UiBaseConfig::stageW() + drumWidth()) / 2 + UiBaseConfig::leftGap4(); }
};

// A button that is one picture. Scripts tap it by its key.
class PictureButton : public ButtonBase
{
public:
    void build(std::string_view key, const rt::Key& picture, double width, double height,
               const rt::Handler<void()>& tapped);

protected:
    rt::Key touchKey() const override { return extKey() + "_buttonBk"; }
};

// A part of the controls of which there is one. It has nothing in it between two fights.
template <class T>
class SinglePart : public rt::Sprite
{
public:
    static T& instance() { return rt::singleton<T>(); }
    void dispose() override
    {
        removeAll();
        removeFromParent();
    }

protected:
    void enter(rt::Sprite& contain)
    {
        if (parent() != &contain) contain.addChild(rt::Ref<rt::Sprite>(this));
    }
};

// A small panel that closes with a tap beside it.
class PopPanel : public rt::Sprite
{
protected:
    void open(const rt::Key& module, double width, double height); // without its old contents
};

} // namespace game
