/*
 * Shows the arrow clip turned to one of four directions, within a square that is measured once and
 * then reported as its bounds.
 */
#include "basic/component/otherclass/ArrowAni.h"

#include "ani2d/AniManager.h"
#include "component/UiBaseConfig.h"

#include <numbers>

namespace game {

namespace {

// The clip points down. Turned, it is put back into its square.
struct Turn
{
    double quarters, x, y;
};
// In the order UP, DOWN, LEFT, RIGHT. The half turn for UP puts the square at -side_ to 0 on both
// axes, so it is moved back by one side in x and y.
constexpr std::array<Turn, 4> turns{{{2, 1, 1}, {0, 0, 0}, {1, 1, 0}, {3, 0, 1}}};

} // namespace

ArrowAni::ArrowAni(int kind) : ani_(AniManager::playAni("arrow"))
{
    const Turn& turn = turns.at(std::size_t(kind));
    ani_->setScaleX(UiBaseConfig::standardScale());
    ani_->setScaleY(UiBaseConfig::standardScale());
    side_ = ani_->realWidth();
    ani_->setRotation(turn.quarters * std::numbers::pi / 2);
    ani_->moveTo(turn.x * side_, turn.y * side_);
    addChild(ani_);
}

void ArrowAni::sclear()
{
    AniManager::disposeAni(ani_);
    Sprite::sclear();
}

} // namespace game
