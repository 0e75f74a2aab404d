// What has happened in the player's guild, as a page of its ledger. A copy of the page is kept among his files.
#pragma once

#include "sections/gang/GangWindow.h"
#include "sections/help/WebWindow.h"

namespace game {

class GangLogView final : public WebWindow
{
public:
    static constexpr auto NAME = "GangLogView";
    static GangLogView& instance() { return rt::singleton<GangLogView>(); }
    static rt::Value createParam(std::string_view gangId) { return rt::record({{"gangId", gangId}}); }

private:
    friend GangLogView& rt::singleton<GangLogView>();
    GangLogView() : WebWindow(NAME, "GangLogView_ganglog_get_SureBtn") {}

    void initEvtFun() override;
    void runCurModFun() override;

    std::string gangId() const;
    void refreshUi();
    void giveUp();

    struct Texts // by kind of entry
    {
        int version;
        rt::Value byKind;
        std::string json;
    };
    const Texts& texts();
    std::optional<Texts> texts_;
    std::string shown_; // loading it again would scroll back to its top
};

} // namespace game
