// A message as one step of an act. The player of the step has to wait while its window is covered, so that the act goes
// on when the box has closed.
#pragma once

#include "component/battlePlayer/StepList.h"
#include "sections/message/FlyBox.h"
#include "sections/message/MsgBox.h"

namespace game {

class MsgAni final : public rt::Counted
{
public:
    static constexpr auto NAME = "MsgAni";
    static MsgAni& instance() { return rt::singleton<MsgAni>(); }

    Timeline getMsgBoxAniPms(const std::string& msg, const StepList::Done& done)
    {
        return showing([msg] { MsgBox::addMsg(msg, NAME); }, 3, done);
    }
    Timeline getTipMsgAniPms(const std::string& msg, const StepList::Done& done)
    {
        return showing([msg] { FlyBox::addFlyMsg(msg, NAME); }, 10, done);
    }
    Timeline showing(std::function<void()> show, int frames, const StepList::Done& done)
    {
        StepList steps(this, done);
        steps.at(0, std::move(show));
        steps.lastUntil(frames);
        return steps.take();
    }

private:
    friend MsgAni& rt::singleton<MsgAni>();
    MsgAni() = default;
};

} // namespace game
