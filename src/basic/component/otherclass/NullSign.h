// Stands where a list has nothing to show: the animation "nothing", as large as its room allows, about its own origin.
#pragma once

#include "basic/component/otherclass/AniMovie.h"
#include "runtime/display/Quad.h"

namespace game {

class NullSign final : public PooledDisplay<NullSign>
{
public:
    static constexpr auto NAME = "NullInfoSign";
    static constexpr int TYPE_NULL_SIGN_NROMAL = 0; // there is no other yet

    // A side of 0 or less is that of the stage.
    using Click = rt::Handler<void()>;
    void resetNullSign(int type = TYPE_NULL_SIGN_NROMAL, double width = 0, double height = 0, const Click& click = {});

protected:
    void initUiFun() override;
    void showFun() override;
    void disposeEvtFun() override;
    void disposeUiFun() override;

private:
    void refresh();
    void onTouch(const rt::Key& key, const rt::Key& type);

    rt::Point room_;
    Click click_;
    rt::Ref<rt::Sprite> contain_;
    rt::Ref<rt::Quad> backQuad_; // keeps touches from what lies behind
    rt::Borrowed<AniMovie> ani_;
};

} // namespace game
