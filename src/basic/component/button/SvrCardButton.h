// The card of a game server on the login screens: its name and load, the player's roles there, and marks.
#pragma once

#include "basic/component/button/ButtonBase.h"
#include "utils/server/ServerItem.h"

namespace game {

class SvrCardButton final : public ButtonBase
{
public:
    static constexpr auto NAME = "SvrCardButton";
    static constexpr std::array dotMaterialArr{"server_state_full", "server_state_busy", "server_state_fluency",
                                               "server_state_maintenance"};
    static rt::Ref<SvrCardButton> getObject();
    static void disObject(const rt::Ref<SvrCardButton>& card);
    static rt::Borrowed<SvrCardButton> borrow();

    void resetSvrCardBtn(std::string_view name, const Handler& click = {}, const Handler& down = {},
                         const Handler& up = {});

    void enlarge(double factor); // once, after that

    rt::Ref<ServerItem> curServerItem; // which it stands for
    const std::string& svrName() const { return svrName_; }
    void setSvrName(std::string_view name);
    ServerDotState svr_state() const { return load_; }
    void setSvr_state(ServerDotState load);
    void setAlign(std::string_view align); // "center", else to the left

    bool check() const { return bool(tick_) && tick_->visible(); } // it is the chosen one
    void setCheck(bool isChosen);
    const rt::Value& usersArr() const { return roles_; }
    void setUsersArr(const rt::Value& roles); // the first three are shown
    bool isHuanQu() const { return isSwitch_; }
    void setIsHuanQu(bool isSwitch); // wider, with the hint that a click leads to other servers

    double width() const override;
    double height() const override;
    void sclear() override;

protected:
    void layout() override;

private:
    double middle(const rt::Node2D& part) const; // where it begins to stand halfway down
    void placeHeads();
    void placeHint();

    std::string svrName_, align_;
    ServerDotState load_ = ServerDotState::BUSY;
    rt::Value roles_;
    bool isSwitch_ = false;
    double size_ = 1;
    rt::Borrowed<QmImage> dot_, tick_, arrow_;
    rt::Borrowed<QmTextfield> hint_;
    std::array<rt::Ref<rt::Node2D>, 3> heads_;
};

} // namespace game
