#include "sections/choujiang/Turntable.h"

#include "basic/usrdtsystem/rules/BoardGame.h"
#include "utils/sound/SoundManager.h"

namespace game {

namespace {

const rt::scene::Vec3 centre{-350, 500, 0};
constexpr const char* numberEffects[rules::highestRoll]{"qmlz172", "qmlz173", "qmlz174", "qmlz175", "qmlz176"};

constexpr int pauseNum = 1000; // frames after which a spin stops by itself
constexpr int sector = 72, framesBeforeFading = 25;
constexpr double topSpeed = 40, crawl = 3, fadeStep = 0.05;

} // namespace

Turntable::Turntable(const rt::Ref<rt::scene::Container>& parent)
    : parent_(parent),
      plate_("panzi", parent, "fight/section/zhuanpan/wx"),
      pointer_("shaozi", parent, "fight/section/zhuanpan/saozi"),
      glow_(world::BaseParticle::createParticle(
          rt::record({{"name", "qmlz165"}, {"offsetX", centre.x}, {"offsetY", centre.y}, {"scale", 0.8}}), parent))
{
    for (const BoardPiece* piece : {&plate_, &pointer_}) {
        (*piece)->moveTo(centre);
        piece->setScale(0.6);
    }
    setVisible(false);
}

Turntable::~Turntable()
{
    halt();
    glow_->dispose();
}

void Turntable::showAtRest()
{
    setVisible(true);
    fadeTo(1, 1);
    stopRequest_ = false;
    pointAt(rules::pointerAngle(cycleAngle_ / sector + 1));
}

void Turntable::setVisible(bool isVisible)
{
    plate_->setVisible(isVisible);
    pointer_->setVisible(isVisible);
    glow_->setVisible(isVisible);
}

// --- Starting and stopping

void Turntable::spin(int number)
{
    number_ = number;
    start(false, topSpeed);
}

void Turntable::cycle() { start(true, 2); }

void Turntable::start(bool isSlow, double speed)
{
    showAtRest();
    isSpinning_ = true;
    isSlow_ = isCycling_ = isSlow;
    speed_ = speed;
    frame_ = 0;
    settledAt_.reset();
    if (!ticking_) ticking_ = SoundManager::instance().PlaySound("sou_rxql_3", {.loops = 0});
}

void Turntable::hold()
{
    if (!std::exchange(isCycling_, false)) return;
    number_ = cycleAngle_ / sector + 1;
}

void Turntable::halt()
{
    isSpinning_ = false;
    if (ticking_) SoundManager::instance().StopSound(std::exchange(ticking_, 0));
}

// --- Each frame

bool Turntable::step()
{
    if (!isSpinning_) return false;
    ++frame_;
    if (isCycling_) {
        cycleAngle_ = (cycleAngle_ + int(speed_)) % 360;
        pointAt(rules::pointerAngle(cycleAngle_ / sector + 1));
    } else {
        isSlow_ ? settle() : stepFast();
    }
    if (plateAlpha_ > 0.1) return false;
    halt();
    return true;
}

void Turntable::stepFast()
{
    pointAt(angle_ + speed_);
    if (frame_ >= pauseNum) stopRequest_ = true;
    if (!stopRequest_) return;

    const double away = std::abs(rules::pointerAngle(number_) - std::fmod(angle_, 360));
    if (speed_ >= 6 || away <= sector) --speed_;
    if (speed_ > crawl) return;
    speed_ = crawl;
    if (away <= 5) settle();
}

// The spoon flickers on its number for a while, then all fades.
void Turntable::settle()
{
    pointAt(rules::pointerAngle(number_));
    if (!settledAt_) {
        settledAt_ = frame_;
        BoardScene::playEffect(numberEffects[std::clamp(number_, 1, rules::highestRoll) - 1], parent_,
                               {centre.x, centre.y + 15, centre.z});
        glow_->setVisible(false);
        SoundManager::instance().PlaySound("sou_rxql_4");
    }
    if (frame_ - *settledAt_ <= framesBeforeFading) return fadeTo(plateAlpha_, std::cos(frame_));
    fadeTo(plateAlpha_ - fadeStep, plateAlpha_ - fadeStep);
}

void Turntable::pointAt(double angle) { pointer_->setRotationY(angle_ = angle); }

void Turntable::fadeTo(double plate, double pointer)
{
    plate_->setAlpha(std::clamp(plateAlpha_ = plate, 0.0, 1.0));
    pointer_->setAlpha(std::clamp(pointer, 0.0, 1.0));
}

} // namespace game
