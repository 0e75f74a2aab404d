// The compass plate of the board game, and the spoon that points at one of its five numbers. It counts frames.
#pragma once

#include "basic/fight/BoardScene.h"
#include "world/effect/BaseParticle.h"

namespace game {

class Turntable
{
public:
    explicit Turntable(const rt::Ref<rt::scene::Container>& parent);
    ~Turntable();

    void showAtRest();
    void setVisible(bool isVisible); // a spin goes on unseen
    bool visible() const { return plate_->visible(); }
    bool glows() const { return glow_->visible(); }

    // --- Fast, until it is asked to stop on the number that was rolled
    void spin(int number);
    void askToStop() { stopRequest_ = true; }

    // --- From number to number, until the player holds it
    void cycle();
    void hold();

    bool step(); // true in the frame in which it has faded after its stop
    void halt();
    bool isSpinning() const { return isSpinning_; }
    int number() const { return number_; } // that it stops on
    bool isChosen() const { return isSlow_; }
    double angle() const { return angle_; }

private:
    void start(bool isSlow, double speed);
    void pointAt(double angle);
    void stepFast();
    void settle();
    void fadeTo(double plate, double pointer);

    const rt::Ref<rt::scene::Container> parent_;
    BoardPiece plate_, pointer_;
    rt::Ref<world::BaseParticle> glow_;

    bool isSpinning_ = false, isSlow_ = false, isCycling_ = false, stopRequest_ = false;
    int number_ = 0, frame_ = 0, cycleAngle_ = 0;
    std::optional<int> settledAt_;
    double angle_ = 0, speed_ = 0, plateAlpha_ = 1;
    std::uint32_t ticking_ = 0;
};

} // namespace game
