// While only half-screen windows lie over the map, a small still picture of the stage covers it. The picture is taken
// just before the first of them draws, and serves for all that open above.
#pragma once

#include "core/ModWinBase.h"
#include "runtime/display/Image.h"

namespace game {

class HalfWinMask final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static HalfWinMask& instance() { return rt::singleton<HalfWinMask>(); }

    const rt::Ref<rt::Image>& screenMaskImage() const { return screenMaskImage_; } // or none
    void capture();

protected:
    void initFun() override;
    void disposeFun() override;
    void showFun() override;

private:
    friend HalfWinMask& rt::singleton<HalfWinMask>();
    HalfWinMask() : ModWinBase(SectionRow{"HalfWinMask", SectionType::MAP_SCREEN_MASK}) {}

    void onNextScreen(const rt::Key& notice, const rt::Value& name);
    void onSections();
    void onGpu(bool isReady);
    void retake();
    void putPicture() const;
    void dropPicture();

    rt::Ref<rt::Image> screenMaskImage_;
};

} // namespace game
