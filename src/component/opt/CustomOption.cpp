/*
 * Swaps the widget an option shows and passes styles on to it, refitting the touch area after each
 * change of style.
 */
#include "component/opt/CustomOption.h"

namespace game {

void CustomOption::resetCustomSp(const rt::Ref<CustomSp>& content)
{
    if (content_) content_->removeFromParent();
    content_ = content;
    // Does nothing if the option is already running.
    init();
    addChild(content_);
    setStyle(PLAIN);
}

void CustomOption::setStyle(int style)
{
    if (content_) content_->setStyle(style);
    setY(y()); // fits the touch area
}

void CustomOption::sclear()
{
    if (content_) std::exchange(content_, nullptr)->removeFromParent();
    OptionButton::sclear();
}

} // namespace game
