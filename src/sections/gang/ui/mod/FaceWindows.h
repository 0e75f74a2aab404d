// The windows in which a guild gets its name and its emblem.
#pragma once

#include "basic/component/icon/GangIcon.h"
#include "sections/gang/ui/mod/GangPopup.h"

namespace game {

// Founds a guild under an emblem that chance chooses. It stays until the player is in one, by whichever way.
class CreateWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "CreateWindow";
    static CreateWindow& instance() { return rt::singleton<CreateWindow>(); }

private:
    friend CreateWindow& rt::singleton<CreateWindow>();
    CreateWindow();

    void initEvtFun() override;
    void addContent(AutoTypeSet& rows) override;
    rt::Value cost() const override;
    std::string footnote() const override;
    void confirm() override;
    void onMembership();

    rt::Ref<TextBox> box_;
};

// It stays until the guild bears the name that was sent.
class EditNameWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "EditNameWindow";
    static EditNameWindow& instance() { return rt::singleton<EditNameWindow>(); }

private:
    friend EditNameWindow& rt::singleton<EditNameWindow>();
    EditNameWindow();

    void initEvtFun() override;
    void addContent(AutoTypeSet& rows) override;
    rt::Value cost() const override;
    void confirm() override;
    void checkNameChange();

    rt::Ref<TextBox> box_;
    std::optional<std::string> sent_;
};

// Drawing costs nothing; only the emblem that he takes is paid for.
class EditIconWindow final : public GangPopup
{
public:
    static constexpr auto NAME = "EditIconWindow";
    static EditIconWindow& instance() { return rt::singleton<EditIconWindow>(); }

private:
    friend EditIconWindow& rt::singleton<EditIconWindow>();
    EditIconWindow();

    void addContent(AutoTypeSet& rows) override;
    rt::Value cost() const override;
    void confirm() override;
    void refGangIcon();

    rt::Ref<GangIcon> icon_;
    std::string curIconId_; // drawn last
};

} // namespace game
