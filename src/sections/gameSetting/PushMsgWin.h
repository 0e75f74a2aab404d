// The player turns the kinds of reminders on and off that his device gives while he is away.
#pragma once

#include "sections/message/SheetBox.h"

namespace game {

class OptionButtonQMR;

class PushMsgWin final : public SheetBox
{
public:
    static constexpr auto NAME = "PushMsgWin";
    static PushMsgWin& instance() { return rt::singleton<PushMsgWin>(); }

protected:
    void initEvtFun() override;
    Look draw(Sheet& sheet) override;
    void stopCurModFun() override;

private:
    friend PushMsgWin& rt::singleton<PushMsgWin>();
    PushMsgWin();
    ~PushMsgWin() override;

    void store() const;

    std::vector<std::pair<rt::Key, rt::Ref<OptionButtonQMR>>> boxes_;
};

} // namespace game
