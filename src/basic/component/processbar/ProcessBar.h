// A trough that is filled as far as a value has come. Its style gives it colour and size, and may write "30/100" on it.
//
//     const auto bar = keep(ProcessBar::borrow(ProcessBarStyle::Pay));          or QmBloodBar::borrow() and its like
//     bar->setMax(100);
//     bar->setCur(30);
#pragma once

#include "basic/component/img/QmImage.h"
#include "basic/component/processbar/ProcessBarStyle.h"
#include "basic/component/text/QmTextfield.h"
#include "component/base/PooledSprite.h"

namespace game {

class ProcessBar : public PooledSprite<ProcessBar>
{
public:
    static constexpr auto NAME = "ProcessBar", split = "/";
    static rt::Ref<ProcessBar> getProcessBar(std::string_view style) { return take(style); }
    static void disProcessBar(const rt::Ref<ProcessBar>& bar) { giveBack(bar); }

    enum class Numbers // where they stand
    {
        atTop,  // from the upper edge down, meeting in the middle
        above,  // on the upper edge
        inside, // in the middle, as a pair
    };
    explicit ProcessBar(std::string_view style, Numbers numbers = Numbers::atTop);
    void resetStyle(std::string_view style); // the values stay

    double max() const { return max_; }
    void setMax(double value) { setValue(max_, value); }
    double cur() const { return cur_; }
    void setCur(double value) { setValue(cur_, value); }
    double fillWidth() const { return fill_ ? fill_->width() : 0; }

    // --- The size is the trough's. Another width makes it longer and stretches nothing; it outlasts the style.
    double width() const override { return back_ ? back_->width() * std::abs(scaleX()) : 0; }
    void setWidth(double width) override;
    double height() const override { return back_ ? back_->height() * std::abs(scaleY()) : 0; }

    void sclear() override;

private:
    void setValue(double& own, double value);
    void refresh();
    void placeNumbers();

    const Numbers numbers_;
    double cur_ = 0, max_ = 0;
    std::optional<double> givenWidth_;
    rt::Borrowed<QmImage> back_, fill_;
    rt::Borrowed<QmTextfield> curText_, maxText_;
};

// --- Bars that come with their style

class QmBloodBar final : public PooledSprite<QmBloodBar, ProcessBar>
{
public:
    static constexpr auto NAME = "QmBloodBar";
    static rt::Ref<QmBloodBar> getQmBloodBar() { return take(); }
    static void disQmBloodBar(const rt::Ref<QmBloodBar>& bar) { giveBack(bar); }
    QmBloodBar() : PooledSprite(ProcessBarStyle::Blood) {}
};

class QmGangExpBar final : public PooledSprite<QmGangExpBar, ProcessBar>
{
public:
    static constexpr auto NAME = "QmGangExpBar";
    static rt::Ref<QmGangExpBar> getQmGangExpBar() { return take(); }
    static void disQmGangExpBar(const rt::Ref<QmGangExpBar>& bar) { giveBack(bar); }
    QmGangExpBar() : PooledSprite(ProcessBarStyle::GangExp, Numbers::above) {}
};

class QmWineDurgBar final : public PooledSprite<QmWineDurgBar, ProcessBar>
{
public:
    static constexpr auto NAME = "QmWineDurgBar";
    static rt::Ref<QmWineDurgBar> getQmWineDurgBar() { return take(); }
    static void disQmWineDurgBar(const rt::Ref<QmWineDurgBar>& bar) { giveBack(bar); }
    QmWineDurgBar() : PooledSprite(ProcessBarStyle::wjcz, Numbers::inside) {}
};

class QmExpBar final : public PooledSprite<QmExpBar, ProcessBar>
{
public:
    static constexpr auto NAME = "QmExpBar";
    static rt::Ref<QmExpBar> getQmExpBar() { return take(); }
    static void disQmExpBar(const rt::Ref<QmExpBar>& bar) { giveBack(bar); }
    QmExpBar() : PooledSprite(ProcessBarStyle::Exp, Numbers::inside) {}
};

} // namespace game
