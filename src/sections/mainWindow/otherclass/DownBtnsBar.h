// The six great buttons on their beam along the lower edge. On a wide stage they stand at the right, under the screens
// that they open. Scripts and guides find them as "KivBottomBar::back0" to "back5".
#pragma once

#include "basic/component/base/BaseSprite.h"
#include "basic/component/img/QmImage.h"

namespace game {

class DownBtnsBar final : public rt::Sprite
{
public:
    static constexpr auto NAME = "KivBottomBar";
    static constexpr int count = 6;

    using Click = rt::Handler<void(int index)>;
    void resetDBtns(const Click& click);
    void dispose() override;

    int selectIndex() const { return selectIndex_; }
    void setSelectIndex(int index); // -1: none

    enum FirstBtn
    {
        CAMPAIGN,
        PVP,
        BACK = 3
    };
    void setFirstBtn(int kind);

    using Tests = std::array<rt::Handler<bool()>, count>;
    void refRedPoint(const Tests& tests);

    static double btnsStartX();
    rt::Ref<QmImage> getIndexIconImg(int index) const { return cells_.at(std::size_t(index)).icon; }

private:
    struct Cell
    {
        rt::Ref<rt::Sprite> face; // what sinks under the finger
        rt::Ref<QmImage> icon, label;
    };
    void addCell(int index);
    void onTouch(int index, const rt::Key& type);

    Click click_;
    std::vector<Cell> cells_;
    rt::Ref<QmImage> glow_; // behind the selected one
    int selectIndex_ = -1;
};

} // namespace game
