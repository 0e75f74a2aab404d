// A word with a box for a tick. It takes no touches and knows no group: its window does both. Where that is not
// wanted, take an OptionButtonQMR.
//
//     const auto lock = keep(KivOptionText::borrow());
//     lock->init(text, "unlock", UiBaseConfig::fontSize2(), UiBaseConfig::fontColor3());
//     TouchObjects::add(lock.get(), NAME, lock->key(), {x, y, lock->width(), lock->height()}, onOption);
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledSprite.h"
#include "runtime/display/TextField.h"

namespace game {

class KivOptionText final : public PooledSprite<KivOptionText>
{
public:
    static constexpr auto NAME = "KivOptionText";
    static rt::Ref<KivOptionText> getKivOptionText() { return take(); }
    static void disKivOptionText(const rt::Ref<KivOptionText>& option) { giveBack(option); }

    KivOptionText();
    void init(std::string_view text, const rt::Key& key, double fontSize, std::uint32_t color);
    const rt::Key& key() const { return key_; }
    const std::string& text() const { return label_->text(); }
    void setText(std::string_view text);
    void setIsNear(bool isNear); // the box close to the word

    bool selected() const { return tick_->visible(); }
    void setSelected(bool isSelected) { tick_->setVisible(isSelected); }
    bool clickEnabled() const { return isEnabled_; }
    void setClickEnabled(bool isEnabled); // off: it is faint, and its window lets nobody choose it

private:
    void refresh();

    rt::Key key_;
    std::uint32_t textColor_ = 0xFFFFFF;
    bool isNear_ = false, isEnabled_ = true;
    const rt::Borrowed<QmImage> box_, tick_;
    const rt::Ref<rt::TextField> label_;
};

} // namespace game
