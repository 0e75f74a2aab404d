/*
 * Builds a box image with a tick over it and toggles the tick on each click, playing a sound and
 * then reporting the new state to the callback.
 */
#include "component/opt/KivCheckBox.h"

#include "utils/events/TouchObjects.h"
#include "utils/sound/SoundManager.h"

namespace game {

void KivCheckBox::init(const rt::Key& module, double width, double height, const Change& change, const rt::Key& texture)
{
    change_ = change;
    box_ = QmImage::borrow(texture, module);
    tick_ = QmImage::borrow("icon_gou", module);
    for (const auto& image : {box_.ref(), tick_.ref()}) {
        image->setWidth(width);
        image->setHeight(height);
        addChild(image);
    }
    // Shows a state that was set before init, when there was no tick to show it.
    setSelected(isSelected_);
    TouchObjects::add(box_.ref().get(), module, "checkBox", {0, 0, width, height},
                      rt::handler(this, &KivCheckBox::onTouch));
}

// Does not call change_, which hears of taps alone.
void KivCheckBox::setSelected(bool isSelected)
{
    isSelected_ = isSelected;
    if (tick_) tick_->setVisible(isSelected);
}

void KivCheckBox::onTouch(const rt::Key&, const rt::Key& type)
{
    if (type != TouchType::CLICK) return;
    SoundManager::instance().PlaySound("tongyong");
    setSelected(!isSelected_);
    Change{change_}(isSelected_); // a copy, since the callback may give the box back
}

} // namespace game
