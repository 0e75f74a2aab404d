// On a wide stage, what a screen at the right side leaves free is darkened, and a tap there leads back.
#pragma once

#include "core/ModWinBase.h"

namespace game {

class LeftEvtMask final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static LeftEvtMask& instance() { return rt::singleton<LeftEvtMask>(); }

protected:
    void initFun() override;
    void disposeFun() override;

private:
    friend LeftEvtMask& rt::singleton<LeftEvtMask>();
    LeftEvtMask() : ModWinBase(SectionRow{"LeftEvtMask"}) {}

    void refresh();
};

} // namespace game
