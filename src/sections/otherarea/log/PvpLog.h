// The player's war log on a page: what befell his cities in the shared world and those that he attacked, and his places
// on the ladders.
#pragma once

#include "sections/help/WebWindow.h"

namespace game {

class PvpLog final : public WebWindow
{
public:
    static constexpr auto NAME = "PvpLog";
    static PvpLog& instance() { return rt::singleton<PvpLog>(); }
    static rt::Value createParam() { return rt::record(); }

    // By "newPvpTip_" + the kind of event + "_" + his part in it, each counted up to its first gap.
    const rt::Value& tips();

private:
    friend PvpLog& rt::singleton<PvpLog>();
    PvpLog() : WebWindow(NAME, "PvpLog_ganglog_get_SureBtn") {}

    void initEvtFun() override;
    void onLog(const rt::Key& notice, const rt::Value& entries);

    rt::Value tips_ = rt::record();
    std::optional<rt::Value> tipsVersion_; // of the texts
};

} // namespace game
