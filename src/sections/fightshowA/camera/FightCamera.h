// The camera of the battlefield. At rest it sways, or the player turns it and it springs back; a turn sends it to the
// attacker; scripts place it frame by frame; after a victory it closes in on the winners.
#pragma once

#include "runtime/scene/View.h"
#include "sections/fightshowA/Appointment.h"
#include "sections/fightshowA/Places.h"

namespace game {

class FightCamera final : public rt::Counted
{
public:
    using Vec3 = rt::scene::Vec3;
    using Shot = field::Shot;
    static constexpr auto NAME = "FightCamera";
    static FightCamera& instance() { return rt::singleton<FightCamera>(); }

    // --- Set before the start
    static inline const Vec3 postionAll{0, 850, -2010}, lookAtAll{0, 0, 750};
    static constexpr double DEFAULTFOV = 35;
    Vec3 postion = postionAll, lookAt = lookAtAll; // at rest
    double fieldOfView = DEFAULTFOV, cfgOverLookZ = 0;

    void start(const rt::Ref<rt::scene::View>& view);
    void stop(); // the view has its own camera back

    const rt::Ref<rt::scene::Camera>& camera() const { return camera_; }
    const Shot& now() const { return now_; }
    const Vec3& nowPostion() const { return now_.position; }
    const Vec3& nowLookAt() const { return now_.lookAt; }

    enum Type
    {
        IDLE,
        REPLAY, // where it stands now is where it returns to
        HELD
    };
    void setCamera(Type type = IDLE);
    void outSetCameraPos(const Shot& shot);

    // --- At rest
    bool canMoveCamera = false;
    void setMouseFun(const rt::Key& phase, double x, double y);
    void startBack();
    bool isEffect() const { return up_ != startUp_ || right_ != startRight_; } // it is turned away
    void setPostionArr(const rt::Value& path);                                 // any path makes it sway
    void startPostionArrMove();
    void stopPostionArrMove() { swaying_.cancel(); }

    // --- In a turn
    enum Move
    {
        HALVING,
        EVEN, // after a short wait
        JUMP
    };
    void setPlayCameraPos(const Shot& shot, Move move = HALVING);
    void setPlayCameraDefault();

    // --- At the end; only after a victory
    void playOverCamera(bool win);
    void playRoleOverCamera(bool win, const Vec3& rolePosition, double size = 1); // a rider is larger

private:
    friend FightCamera& rt::singleton<FightCamera>();
    FightCamera() = default;

    void refreshNow(int overFrame = 0);
    void springBack();
    void sway();
    void glide();
    void beginEnd();
    void gatherWinners() const;
    void overStep();
    void closeUpStep();

    const rt::Ref<rt::scene::Camera> camera_ = rt::make<rt::scene::Camera>();
    rt::Ref<rt::scene::Camera> viewsOwn_;
    rt::Ref<rt::scene::View> view_;
    Type type_ = IDLE;
    Shot now_, stored_;

    double up_ = 0, right_ = 0, startUp_ = 0, startRight_ = 0, radius_ = 0, distance_ = 1;
    std::optional<rt::Point> pressedAt_;

    bool sways_ = false;
    int swayPhase_ = 0;
    Appointment swaying_{NAME};

    std::optional<Shot> target_;
    Move move_ = HALVING;
    int glideFrames_ = 0;
    Appointment gliding_{NAME};

    bool isOver_ = false;
    int overFrame_ = 0;
    double overDistance_ = 1, overLine_ = 0; // the winners come to that line
    Shot overTarget_;
};

} // namespace game
