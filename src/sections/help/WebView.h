// One page of the web inside the game:
//
//     Sections::show(WebView::NAME, NAME, WebView::createParam(address));
#pragma once

#include "sections/help/WebWindow.h"

namespace game {

class WebView final : public WebWindow
{
public:
    static constexpr auto NAME = "WebView";
    static WebView& instance() { return rt::singleton<WebView>(); }
    static rt::Value createParam(std::string_view url) { return rt::record({{"url", url}}); }

private:
    friend WebView& rt::singleton<WebView>();
    WebView() : WebWindow(NAME, "WebView_help_get_SureBtn") {}

    void runCurModFun() override { showAddress(sectionSwitch()["url"].text()); }
};

} // namespace game
