// Founds the ladder of one kind of general, with one of that kind whom the player picks. The server judges the rest.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class YanWuTaiAddBox final : public SheetBox
{
public:
    static constexpr auto NAME = "YanWuTaiAddBox";
    static YanWuTaiAddBox& instance() { return rt::singleton<YanWuTaiAddBox>(); }
    static rt::Value createParam(int smallType, std::string_view singleGid)
    {
        return rt::record({{"type", smallType}, {"singleGid", singleGid}});
    }

private:
    friend YanWuTaiAddBox& rt::singleton<YanWuTaiAddBox>();
    YanWuTaiAddBox() : SheetBox(NAME, SHOWS_WEALTH) {}

    using Selection = std::vector<rt::Ref<General>>;

    void showFun() override;
    void hideFun() override;
    void disposeFun() override;
    Look draw(Sheet& sheet) override;
    void onButton(const std::string& tag) override;
    void pick();
    void onSelection(const Selection& selection);
    bool onPicked(const Selection& selection);

    rt::Ref<General> chosen_;
};

} // namespace game
