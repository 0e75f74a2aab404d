// The slim bar at the top of the map: how many cities the player holds, what the next ones bring, his VIP level, and
// the strongest lord who is left.
#pragma once

#include "basic/component/cirIcon/GenCIconBtn.h"

namespace game {

class TopDeiTianXia final : public rt::Counted
{
public:
    static constexpr auto NAME = "TopDeiTianXia";
    static TopDeiTianXia& instance() { return rt::singleton<TopDeiTianXia>(); }

    void setTopBarShow(rt::Sprite& layer);
    void unsetTopBarShow();
    void refreshCityNum() { refresh(); }
    void refreshVipBox() { refresh(); }
    void followDay(); // which the line about the shared world's season names

    void setVisible(bool isVisible) { frame_->setVisible(isVisible); }
    void setCovered(bool isCovered) { bar_->setVisible(!isCovered); } // by a screen with a top of its own

private:
    friend TopDeiTianXia& rt::singleton<TopDeiTianXia>();
    TopDeiTianXia() { frame_->addChild(bar_); }

    void refresh();
    void showLord() const;

    const rt::Ref<rt::Sprite> frame_ = rt::make<rt::Sprite>(), bar_ = rt::make<rt::Sprite>();
    rt::Borrowed<GenCIconBtn> lord_;
    std::string tip_;
};

} // namespace game
