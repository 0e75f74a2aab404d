// A general rises to a higher post, or by one grade. Both windows show what is and what will be, and test the cost.
#pragma once

#include "core/TopBars.h"
#include "sections/message/SheetBox.h"

namespace game {

class GenRiseWindow : public SheetBox
{
public:
    static rt::Value createParam(const rt::Ref<General>& general) { return rt::record({{"general", general}}); }

protected:
    explicit GenRiseWindow(const rt::Key& name) : SheetBox(name, {TopBars::WEALTH, BotBarType::NONE}) {}

    Look lookFor(const rt::Key& buttonText, const rt::Key& helpId) const;
    void send(int command); // and close, if he can pay
};

class GenUpPvtWindow final : public GenRiseWindow
{
public:
    static constexpr auto NAME = "GenUpPvtWindow";
    static GenUpPvtWindow& instance() { return rt::singleton<GenUpPvtWindow>(); }

private:
    friend GenUpPvtWindow& rt::singleton<GenUpPvtWindow>();
    GenUpPvtWindow() : GenRiseWindow(NAME) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;
    int targetLv() const;
    int lackingService() const; // for that post; at most 0: none
};

class GenUpGradeWindow final : public GenRiseWindow
{
public:
    static constexpr auto NAME = "GenUpGradeWindow";
    static GenUpGradeWindow& instance() { return rt::singleton<GenUpGradeWindow>(); }

private:
    friend GenUpGradeWindow& rt::singleton<GenUpGradeWindow>();
    GenUpGradeWindow() : GenRiseWindow(NAME) {}

    Look draw(Sheet& sheet) override;
    void confirm() override;
};

} // namespace game
