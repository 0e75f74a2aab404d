// A timeline of plain work that ends with a completion, one frame after its last entry:
//
//     StepList steps(this, done);
//     steps.at(4, [this] { turnCard(); });
//     return steps.take();
//
// Nothing of it runs once its owner is gone.
#pragma once

#include "component/battlePlayer/PAniPms.h"

namespace game {

class StepList
{
public:
    using Done = rt::Handler<void()>;

    StepList(rt::Counted* owner, const Done& done) : owner_(owner)
    {
        if (done) at(TimelineEntry::AT_END, [done] { done(); });
    }

    void at(int frame, std::function<void()> work)
    {
        entries_.push_back(PAniPms::getFunCall(frame, rt::handler(owner_, [work = std::move(work)] { work(); })));
    }
    void lastUntil(int frame) { entries_.push_back({.frame = frame}); }
    int lastFrame() const { return PAniPms::getPlayPmsMaxFrame(entries_); }
    Timeline take() { return std::move(entries_); }

private:
    rt::Counted* owner_;
    Timeline entries_;
};

} // namespace game
