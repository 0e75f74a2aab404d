// The heads of the first five on a single ladder, each of which leads to its player's profile.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class YanWuTaiTopFiveBox final : public SheetBox
{
public:
    static constexpr auto NAME = "YanWuTaiTopFiveBox";
    static YanWuTaiTopFiveBox& instance() { return rt::singleton<YanWuTaiTopFiveBox>(); }
    static rt::Value createParam(const rt::Value& uids) { return rt::record({{"uids", uids}}); }

private:
    friend YanWuTaiTopFiveBox& rt::singleton<YanWuTaiTopFiveBox>();
    YanWuTaiTopFiveBox() : SheetBox(NAME, SHOWS_WEALTH) {}

    Look draw(Sheet& sheet) override;
};

} // namespace game
