// The board of the board game: its boxes, the turntable, and the general who hops from cell to cell. It shows what
// stands in UChoujiang. Its screen makes one for each opening, so that no timer of an old one reaches the next.
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "basic/usrdtsystem/rules/BoardGame.h"
#include "sections/choujiang/Body3D.h"
#include "sections/choujiang/Turntable.h"

namespace game {

class Choujiang3D final : public rt::Counted
{
public:
    static constexpr auto NAME = "Choujiang3D";
    using WalkEnd = rt::Handler<void()>;

    ~Choujiang3D() override { dispose(); }
    void init(const rt::Ref<rt::scene::View>& view, const rt::Ref<rt::Sprite>& container);
    void dispose();
    void hide() const { scene_->setVisible(false); } // a spin or a walk runs on
    void show() const { scene_->setVisible(true); }

    // --- The general and the boxes
    void setNowPos(int cell = 0);
    void refreshBoxList(bool laysAnew = false);
    void boxRewardCallback() { selected_ = -1; }
    rt::Ref<Body3D> boxAt(int cell) const { return boxes_.at(std::size_t(cell)).body; }

    // --- The turntable
    void setZhuanPan(bool isVisible) { turntable_->setVisible(isVisible); }
    void showZhuanPan(const WalkEnd& walkEnd);
    void showZhuanPanX(const WalkEnd& walkEnd); // spins, and the walk follows
    void setTingzhi() { turntable_->askToStop(); }
    void setSlowRotation(); // cycles, and the chosen move is sent
    void setSlowStop() { turntable_->hold(); }
    void hidePanzi();
    bool isShow() const { return turntable_->visible(); }
    double pointerAngle() const { return turntable_->angle(); }

    // --- The walk
    void startWalk(const WalkEnd& walkEnd);
    bool isRunning() const { return isWalking_ || turntable_->isSpinning(); }

private:
    struct Box
    {
        rt::Ref<Body3D> body;
        int collecting = 0; // frames left in which it flies away
    };

    void onFrame();
    void actUpdate(); // a step of all that moves
    void refreshBox(int cell, bool laysAnew);
    void onTouch(const rt::Key& key, const rt::Key& type, int x, int y);
    void stepWalk();
    void land();
    void arrive();
    void endWalk();
    void placeBubble();
    void playAt(const char* effect, int cell, double scale) const;

    std::optional<BoardScene> scene_;
    std::optional<Turntable> turntable_;
    std::optional<BoardPiece> general_;
    std::array<Box, rules::boardCells.size()> boxes_;
    rt::Ref<rt::Sprite> ground_, overlay_, bubble_; // what takes the taps, and what lies over the board
    rt::Ref<QmTextfield> stepsLeft_;
    DelayCall::Key frameKey_ = 0;
    std::int64_t lastFrameMs_ = 0;
    int frame_ = 0, selected_ = -1;

    WalkEnd walkEnd_;
    std::vector<int> path_;
    std::size_t pathIndex_ = 0;
    bool isWalking_ = false;
    int steps_ = 0, hopFrame_ = 0;
    double hopSpeed_ = 0, facing_ = 0;
};

} // namespace game
