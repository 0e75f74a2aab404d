// The strip at the foot of a general's card: his stamina and fight power, or what he says while he is on a task.
#pragma once

#include "basic/usrdtsystem/general/General.h"
#include "component/base/PooledDisplay.h"
#include "utils/DelayCall.h"

namespace game {

class GenProperBar final : public PooledDisplay<GenProperBar>
{
public:
    static constexpr auto NAME = "GenProperBar";
    static rt::Ref<GenProperBar> getGenProBar(const rt::Ref<General>& general = {});
    static void disGenProBar(const rt::Ref<GenProperBar>& bar) { disObject(bar); }

    void resetGenProBar(const rt::Ref<General>& general); // none leaves the bare back

    // --- Without its scale
    double width() const override;
    double height() const override;

protected:
    void initEvtFun() override;
    void disposeEvtFun() override;

private:
    void refreshUi();
    void addValues();

    rt::Ref<General> general_;
    DelayCall::Key staminaKey_ = 0;
};

} // namespace game
