// A row of the chapter's window: who speaks, what is to be done, and a button that leads there or else a tick. It
// follows its missions. Scripts tap the button as "Chapter_go_" and the mission's id.
#pragma once

#include "basic/component/button/QmButton.h"
#include "sections/chapter/data/OneMissKeys.h"
#include "utils/Subscriptions.h"

namespace game {

class ChapterIteam final : public rt::Sprite, Subscriptions
{
public:
    static constexpr auto NAME = "ChapterIteam";
    static double rowHeight();

    using Go = rt::Handler<void(const rt::Key& missId)>;
    ChapterIteam();
    void setData(const OneMissKeys& row, double width, const Go& go);

private:
    void refresh();
    void addGoButton(const rt::Rect& place);
    void onData(const DataChange& change);

    OneMissKeys row_;
    double width_ = 0;
    Go go_;
    rt::Borrowed<QmButton> button_;
};

} // namespace game
