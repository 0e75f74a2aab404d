// The mouse wheel of desktops: it scrolls the vertical area of the current screen that lies under the pointer.
#pragma once

#include "runtime/value/Event.h"

namespace game {

class ScrollArea;

class ScrollWheel
{
public:
    static ScrollWheel& instance() { return rt::singleton<ScrollWheel>(); }

    void join(ScrollArea& area);
    void leave(const ScrollArea& area);

private:
    void onWheel(rt::Event& event);

    std::vector<rt::Weak<ScrollArea>> slots_; // the last is asked first
};

} // namespace game
