// The book of help, opened at the entry of a screen:
//
//     Sections::show(HelpView::NAME, NAME, HelpView::createParam("GuiYuan"));
#pragma once

#include "core/Sections.h"
#include "sections/help/HelpManager.h"
#include "sections/help/WebWindow.h"

namespace game {

// Shows the part of the book that the switch to this section asks for, under the two keys that
// createParam() writes. With both left empty no entry is found, and the whole book appears without
// marks.
class HelpView final : public WebWindow
{
public:
    static constexpr auto NAME = "HelpView";
    static HelpView& instance() { return rt::singleton<HelpView>(); }
    static rt::Value createParam(std::string_view showID = "", std::string_view searchStr = "")
    {
        return rt::record({{"showID", showID}, {"searchStr", searchStr}});
    }

private:
    friend HelpView& rt::singleton<HelpView>();
    HelpView() : WebWindow(NAME, "HelpView_help_get_SureBtn") {}

    void runCurModFun() override
    {
        // The book is read again on each run, and before setupId() cuts from it.
        HelpManager::instance().setup();
        showText(
            HelpManager::instance().setupId(sectionSwitch()["showID"].text(), sectionSwitch()["searchStr"].text()));
    }
    void close() override { Sections::backSection(true); }
};

} // namespace game
