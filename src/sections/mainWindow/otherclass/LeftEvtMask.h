// On a wide stage, what a screen at the right side leaves free is darkened, and a tap there leads back.
#pragma once

#include "core/ModWinBase.h"
#include "runtime/display/Quad.h"

namespace game {

class LeftEvtMask final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static LeftEvtMask& instance() { return rt::singleton<LeftEvtMask>(); }

    void shadeBeside(const rt::Ref<Section>& panel); // or nowhere
    rt::Ref<rt::Quad> shade() const { return shade_.lock(); }

private:
    friend LeftEvtMask& rt::singleton<LeftEvtMask>();
    LeftEvtMask() : ModWinBase(SectionRow{"LeftEvtMask"}) {}

    rt::Weak<rt::Quad> shade_;
};

} // namespace game
