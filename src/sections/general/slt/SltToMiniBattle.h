// What stands above the multi-picker's cards before the battle of a biography: its name, a plan of its board, and those
// who are picked, with their power against the recommended one.
#pragma once

#include "basic/component/bar/TxtBar.h"
#include "basic/component/general/GenCardCell.h"

namespace game {

class SltToMiniBattle final : public DisplayBase
{
public:
    static constexpr auto NAME = "SltToMiniBattle";
    static SltToMiniBattle& instance() { return rt::singleton<SltToMiniBattle>(); }

    void resetSltToMiniBattle(const rt::Key& batId);
    void resetSelectVec(const Generals& selection);
    void setTjFtPow(int power);
    void setDownText(const std::string& text);

    // Where he begins: the board's first places are those of the battle's own generals, in their order, and the king
    // general takes the chief's. None for anybody else. It still answers when the picker has closed.
    rt::Key getGenCityKey(const General& general) const;

    double width() const override { return UiBaseConfig::sltWinTopHalfWidth(); }
    double height() const override { return UiBaseConfig::sltWinTopHalfHeight(); }

private:
    friend SltToMiniBattle& rt::singleton<SltToMiniBattle>();
    SltToMiniBattle() = default;

    void initUiFun() override;
    void disposeUiFun() override;

    rt::Value board() const;
    void refresh();
    void drawBoard(const rt::Rect& room);
    void drawPicked(const rt::Rect& room);

    rt::Key batId_;
    Generals selection_;
    std::optional<int> tjPow_;
    rt::Ref<rt::Sprite> drawn_;
    rt::Borrowed<TxtBar> downBar_;
};

} // namespace game
