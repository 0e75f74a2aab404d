// One of an account's roles as a row that can be chosen: a box to tick, its head, its name and its uid.
//
//     const auto row = keep(UidIconItem::borrow());
//     row->resetUseIcon(role);
//     row->setMouseEvtFun(rt::handler(this, &SelectAccount::choose));
#pragma once

#include "basic/component/player/UidIcon.h"

namespace game {

class UidIconItem final : public PooledDisplay<UidIconItem>
{
public:
    static constexpr auto NAME = "UidIconItem";

    void resetUseIcon(const rt::Value& role);
    const rt::Value& usrInfo() const { return role_; }

    using Click = rt::Handler<void(UidIconItem& row)>;
    void setMouseEvtFun(const Click& click) { click_ = click; }
    bool selected() const { return isSelected_; }
    void setSelected(bool isSelected);

private:
    void onTouch(const rt::Key& key, const rt::Key& type);

    rt::Value role_;
    Click click_;
    bool isSelected_ = false;
    const rt::Borrowed<UidIcon> head_ = UidIcon::borrow();
    rt::Ref<QmImage> tick_;
};

} // namespace game
