// The base of the three windows of RwdListBox. Each is made for one showing, covers the stage, and keeps all touches
// from what lies beneath.
#pragma once

#include "ani2d/Ani.h"
#include "component/base/BorrowedGroups.h"

namespace game {

class RwdWindow : public rt::Sprite
{
public:
    using Confirmed = rt::Handler<void()>;

    void dispose() override;

protected:
    explicit RwdWindow(const rt::Key& module);

    template <class Part> // borrowed, or made; until the window is disposed
    auto add(rt::Sprite& parent, Part part)
    {
        const auto shown = parts_.keep(std::move(part), {});
        parent.addChild(shown);
        return shown;
    }

    // One that the content lacks is logged, and gives none.
    rt::Ref<Ani> play(rt::Sprite& parent, const rt::Key& aniKey, const AniParam& param = {});
    rt::Ref<Ani> playOverStage(rt::Sprite& parent, const rt::Key& aniKey, const AniParam& param = {}); // as high as it
    static void playSound(std::string_view name);

private:
    const rt::Key module_;
    BorrowedGroups parts_;
    std::vector<rt::Ref<Ani>> anis_;
};

} // namespace game
