// What a row about a player begins with in any list: a card, his head and his name.
#pragma once

#include "basic/component/player/PName.h"
#include "basic/component/player/PlayerHead.h"
#include "component/scroll/KivScrollListBase.h"

namespace game {

class PlayerRow
{
public:
    static ListLayout layoutIn(const rt::Rect& box);

    explicit PlayerRow(KivMltUiItem& cell);

    // The name stands halfway down, less the lift. The handler hears of a tap on the head.
    void show(const std::string& uid, const rt::Handler<void()>& onHead, double lift = 0);
    double nameX() const { return name_->x(); }

private:
    KivMltUiItem& cell_;
    rt::Borrowed<PlayerHead> head_;
    rt::Borrowed<PName> name_ = PName::borrow();
};

} // namespace game
