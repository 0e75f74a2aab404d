// What the pages of the ranking's window have in common. They lie on its canvas, one shown at a time, and end with it.
#pragma once

#include "component/base/BorrowedGroups.h"
#include "runtime/display/Sprite.h"
#include "utils/Subscriptions.h"

namespace game {

class PayAtvPage : public rt::Sprite, protected Subscriptions
{
public:
    enum Kind // of a ranking, and of its rows and prizes
    {
        PERSONAL,
        GUILD
    };

    void init(double width, double height)
    {
        size_ = {width, height};
        build();
    }
    void dispose() override
    {
        endSubscriptions();
        widgets_.giveBackAll();
        Sprite::dispose();
    }

protected:
    static constexpr auto fixed = "fixed", drawn = "drawn"; // groups of widgets

    virtual void build() {} // what lasts

    rt::Sprite& redraw() // an empty sheet in place of all that was drawn
    {
        widgets_.giveBackAll(drawn);
        const auto sheet = widgets_.keep(rt::make<rt::Sprite>(), drawn);
        addChild(sheet);
        return *sheet;
    }

    rt::Point size_;
    BorrowedGroups widgets_;
};

} // namespace game
