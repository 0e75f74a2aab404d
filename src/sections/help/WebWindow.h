// The base of the screens that show a page between two black bands, with a button that closes them.
//
//     GangLogView::GangLogView() : WebWindow(NAME, "GangLogView_ganglog_get_SureBtn") {}
//     void GangLogView::runCurModFun() { showText(pageOf(title, "<table>" + rows + "</table>")); }
//
// Its links lead nowhere, and after an error it is loaded again. The page stands above all layers, so the screen hides
// before any other one opens, a box of its own too, and shows anew when it is uncovered. Pages run no scripts: whoever
// fills one passes every foreign text through rt::escapeHtml.
#pragma once

#include "core/ModWinBase.h"
#include "runtime/media/WebPage.h"

namespace game {

class WebWindow : public ModWinBase
{
public:
    // A page in the game's look: a sheet of paper under a title. The style sheet is there for pages of one's own, and
    // knows h1, h2, p, table, and the classes "sheet", "time", "name", "good", "bad" and "empty".
    static std::string pageOf(std::string_view title, std::string_view body);
    static std::string styleSheet();

    TopBarType::Word getTopBarValue() const override { return TopBarType::NONE; }
    BotBarType::Word getBottomBarValue() const override { return BotBarType::NONE; }
    const rt::Ref<rt::WebPage>& page() const { return page_; } // none while it is hidden

protected:
    WebWindow(const rt::Key& name, std::string closeKey) : ModWinBase(name), closeKey_(std::move(closeKey)) {}

    // --- One frame later, if it is still shown then
    void showText(std::string html);
    void showAddress(std::string address);

    virtual void close();

    void showFun() override;
    void hideFun() override;
    void initUiFun() override;
    void initEvtFun() override;

private:
    void makePage();
    void loadSoon(std::function<void()> load);
    void onError();

    const std::string closeKey_;
    rt::Ref<rt::WebPage> page_;
    std::function<void()> load_;
    int retryDelay_ = 0; // ms
    std::uint32_t retry_ = 0;
};

} // namespace game
