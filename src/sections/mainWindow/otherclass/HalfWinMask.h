// While only half-screen windows lie over the map, a small still picture of it covers it. The picture is taken as the
// first of them opens, and serves for all that open above.
#pragma once

#include "core/ModWinBase.h"
#include "runtime/display/Image.h"

namespace game {

class HalfWinMask final : public ModWinBase
{
public:
    static const rt::Key NAME;
    static HalfWinMask& instance() { return rt::singleton<HalfWinMask>(); }

    void setShown(bool isShown);
    const rt::Ref<rt::Image>& screenMaskImage() const { return screenMaskImage_; } // or none
    void capture();

protected:
    void initFun() override;
    void disposeFun() override;
    void showFun() override;
    void hideFun() override;

private:
    friend HalfWinMask& rt::singleton<HalfWinMask>();
    HalfWinMask() : ModWinBase(SectionRow{"HalfWinMask", SectionType::MAP_SCREEN_MASK}) {}

    void onGpu(bool isReady);
    void retake();
    void putPicture() const;
    void dropPicture();

    rt::Ref<rt::Image> screenMaskImage_;
};

} // namespace game
