// The option of all screens: a box, a tick and a word. Its group makes it one of several, or a switch.
//
//     const auto option = keep(OptionButtonQMR::borrow("Welfare0"));        scripts find it as "Welfare0_option"
//     option->resetOptButton(text, 1);
//     option->setGroupName("Welfare");                                      the first of a group is selected
//     option->tag = 0;
//     OptionButton::addGroupCallBack("Welfare", rt::handler(this, &Welfare::onChoice));
#pragma once

#include "ani2d/Ani.h"
#include "basic/component/img/QmImage.h"
#include "component/base/PooledSprite.h"
#include "component/opt/OptionButton.h"

namespace game {

class OptionButtonQMR final : public PooledSprite<OptionButtonQMR, OptionButton>
{
public:
    static constexpr auto NAME = "OptionButtonQMR";

    static rt::Ref<OptionButtonQMR> getObject(std::string_view extKey = {}) { return take(extKey); }
    static void disObject(const rt::Ref<OptionButtonQMR>& option) { giveBack(option); }

    explicit OptionButtonQMR(std::string_view extKey = {}) : extKey(extKey) {}
    ~OptionButtonQMR() override;

    // Style type 0: the mark takes the box's place, else it comes on top. Class type 1: a dot for a tick.
    void resetOptButton(const std::string& text, int styleType = 0, int clsType = 0);
    void init() override { throw rt::Error("不要用基类的初始化，用resetOptButton"); }
    void sclear() override;

    std::string extKey; // names its touch area at the first reset

    void setNeedAni(bool isOn) { needAni_ = isOn; }           // off: selecting is silent and still
    void setUseCustColor(bool isOn) { useCustColor_ = isOn; } // the font colour outlasts resets and enabling
    void setFontColor(std::uint32_t rgb) override;
    void setEnabled(bool isEnabled) override;

protected:
    rt::Key touchKey() const override;
    void playSltSound() override;
    void playUnSltSound() override;

private:
    // The look of the game's options is fixed.
    using OptionButton::setFontName, OptionButton::setFontSize, OptionButton::setHAlign;
    using OptionButton::setStyleImgA, OptionButton::setStyleImgB;

    void colorLabel();
    void play(rt::Ref<Ani>& ani, const rt::Key& aniKey);

    rt::Borrowed<QmImage> box_, mark_;
    rt::Ref<Ani> sltAni_, unSltAni_;
    std::uint32_t custColor_ = 0;
    bool needAni_ = true, useCustColor_ = false;
};

} // namespace game
