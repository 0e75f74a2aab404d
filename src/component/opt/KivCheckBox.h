// A box without a word, which a tap ticks and unticks:
//
//     remember_ = keep(KivCheckBox::borrow());
//     remember_->init(NAME, side, side);                  scripts find it as NAME "checkBox"
//     remember_->setSelected(true);
#pragma once

#include "basic/component/img/QmImage.h"
#include "component/base/PooledSprite.h"

namespace game {

class KivCheckBox final : public PooledSprite<KivCheckBox>
{
public:
    static constexpr auto NAME = "KivCheckBox";
    using Change = rt::Handler<void(bool isSelected)>; // by the player
    static rt::Ref<KivCheckBox> getKivCheckBox() { return take(); }
    static void disKivCheckBox(const rt::Ref<KivCheckBox>& box) { giveBack(box); }

    void init(const rt::Key& module, double width, double height, const Change& change = {},
              const rt::Key& texture = "fk_card8");
    bool selected() const { return isSelected_; }
    void setSelected(bool isSelected);

private:
    void onTouch(const rt::Key& key, const rt::Key& type);

    bool isSelected_ = false;
    Change change_;
    rt::Borrowed<QmImage> box_, tick_;
};

} // namespace game
