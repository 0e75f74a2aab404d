// On a wide stage, what a screen at the right side leaves free is darkened, and a tap there leads back. While
// a window stands before that screen, all beneath the window is as dark.
#pragma once

#include "core/ModWinBase.h"
#include "runtime/display/Quad.h"

namespace game {

class LeftEvtMask final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static LeftEvtMask& instance() { return rt::singleton<LeftEvtMask>(); }

    // Without either of the two, nowhere. The top bar stays bright.
    void shadeAround(const rt::Ref<Section>& panel, const rt::Ref<Section>& window, bool hasTopBar);
    std::vector<rt::Ref<rt::Quad>> shades() const { return shades_; }

private:
    friend LeftEvtMask& rt::singleton<LeftEvtMask>();
    LeftEvtMask() : ModWinBase(SectionRow{"LeftEvtMask"}) {}

    rt::Ref<rt::Quad> addShade(const rt::Rect& box, rt::Sprite& below);

    std::vector<rt::Ref<rt::Quad>> shades_;
};

} // namespace game
