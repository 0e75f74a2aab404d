// The cells of the gold-ingot draw, and the horse that runs over them.
#pragma once

#include "basic/fight/BoardScene.h"
#include "sections/yuanbaoChouJiang/model/YBCJModel.h"

namespace game {

// A tile with its three signs and perhaps an arrow. Only the bag on it fades and grows.
class YBCJ3DView final : public rt::Counted
{
public:
    explicit YBCJ3DView(const rt::Ref<rt::scene::Container>& board);
    void refresh(const YBCJModel& model);
    const rt::scene::Vec3& position() const { return position_; }
    int color() const { return color_; }

    void setAlphaReward3D(double alpha) const
    {
        bag_->setAlpha(std::clamp(alpha, 0.0, 1.0));
        bag_->setVisible(alpha > 0); // a model that is still on its way takes no alpha
    }
    void setScale(double scale) const { bag_.setScale(scale); }
    void refreshBagVisible(bool isVisible) const { bag_->setVisible(isVisible); }
    void refreshBagId(const std::string& rwdId);
    const std::string& bagId() const { return bagId_; }

    void playLightMeshAnim() const { BoardScene::playEffect("ybcjLight", board_, position_); }
    void showBoom2() const { BoardScene::playEffect("ybcjBoom2", board_, position_); }
    void showBoom3() const { BoardScene::playEffect("ybcjBoom3", board_, position_); }

private:
    const rt::Ref<rt::scene::Container> board_;
    BoardPiece tile_, arrow_, bag_;
    rt::scene::Vec3 position_;
    std::string bagId_;
    int color_ = 0;
};

class YBCJ3DContainSp final : public rt::Counted
{
public:
    explicit YBCJ3DContainSp(const rt::Ref<rt::scene::Container>& board);
    ~YBCJ3DContainSp() override;

    void refreshViewList(std::span<const YBCJModel> models);
    rt::Ref<YBCJ3DView> getYbcj3DView(int index) const; // none outside the board
    rt::Ref<YBCJ3DView> getYBCJ3DViewWithColor(int color) const;
    std::vector<rt::Ref<YBCJ3DView>> ybcj3DViewVec;

    void showHorse() const { horse_->setVisible(true); }
    void hideHorse() const { horse_->setVisible(false); }
    bool isHorseShown() const { return horse_->visible(); }
    void setHorseXYZ(const rt::scene::Vec3& place) const { stand_->setPosition(place); }
    void playHorseAction(double angle) const { horse_->PlayAction("run", {.angle = angle}); }

private:
    const rt::Ref<rt::scene::Container> board_, stand_ = rt::make<rt::scene::Container>();
    BoardPiece horse_;
    DelayCall::Key frameKey_;
};

} // namespace game
