// One tier: what it asks and how far the player has come, what it gives, and a button that says where he stands.
#pragma once

#include "basic/component/button/QmButton.h"

namespace game {

class LeichongRwdItem final : public rt::Sprite
{
public:
    static constexpr auto NAME = "LeichongRwdItem";
    static rt::Point size();

    void show(const rt::Value& row); // of LeiChongUI::rowsOf
    rt::Handler<void()> whenClaimed;

private:
    void claim() const;

    rt::Value row_;
    rt::Borrowed<QmButton> button_;
};

} // namespace game
