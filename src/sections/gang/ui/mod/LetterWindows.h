// The windows from which something goes to every member. Both close as soon as it is sent.
#pragma once

#include "sections/gang/ui/mod/GangPopup.h"

namespace game {

// One of three gifts, with a few words.
class WelfareWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "WelfareWindow";
    static WelfareWindow& instance() { return rt::singleton<WelfareWindow>(); }

private:
    friend WelfareWindow& rt::singleton<WelfareWindow>();
    WelfareWindow();

    void addContent(AutoTypeSet& rows) override;
    std::string footnote() const override { return say("Win_Welfare_Tip1"); }
    void confirm() override;

    rt::Ref<TextBox> box_;
};

class EmailWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "EmailWindow";
    static EmailWindow& instance() { return rt::singleton<EmailWindow>(); }

private:
    friend EmailWindow& rt::singleton<EmailWindow>();
    EmailWindow();

    void addContent(AutoTypeSet& rows) override;
    rt::Value cost() const override;
    void confirm() override;

    rt::Ref<TextBox> box_;
};

} // namespace game
