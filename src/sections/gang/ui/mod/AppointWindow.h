// Makes a member of the player's guild a deputy, or a deputy a member again.
#pragma once

#include "sections/gang/ui/mod/GangPopup.h"

namespace game {

class AppointWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "AppointWindow";
    static AppointWindow& instance() { return rt::singleton<AppointWindow>(); }
    static rt::Value createParam(std::string_view targetUid) { return rt::record({{"targetUid", targetUid}}); }

    bool reset(const rt::Value& actPar) override;

private:
    friend AppointWindow& rt::singleton<AppointWindow>();
    AppointWindow();

    void addContent(AutoTypeSet& rows) override;
    std::string confirmText() const override;
    void confirm() override;

    std::string targetUid_;
    std::optional<int> position_; // his, when the window started; none when it could not be read
};

} // namespace game
