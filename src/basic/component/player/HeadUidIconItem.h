// The button of the login that leads to the choice of a role: the head of one, and a bubble that says so.
//
//     const auto button = keep(HeadUidIconItem::borrow());
//     button->resetUseIcon(roles[0], rt::handler(this, &Login::chooseRole));
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "basic/component/player/UidIcon.h"
#include "component/base/PooledSprite.h"

namespace game {

class HeadUidIconItem final : public PooledSprite<HeadUidIconItem, ButtonBase>
{
public:
    static constexpr auto NAME = "HeadUidIconItem";
    static rt::Ref<HeadUidIconItem> getObject() { return take(); }
    static void disObject(const rt::Ref<HeadUidIconItem>& button) { giveBack(button); }

    void resetUseIcon(const rt::Value& role, const Handler& click = {});
    int btnWidth() const;

protected:
    rt::Key touchKey() const override { return NAME; }

private:
    const rt::Borrowed<UidIcon> head_ = UidIcon::borrow();
    rt::Borrowed<QmImage> bubble_;
    rt::Borrowed<QmTextfield> words_;
};

} // namespace game
