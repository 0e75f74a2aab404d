#include "sections/guide/GuidePointer.h"

#include "ani2d/AniManager.h"
#include "basic/component/msg/GenWordCard.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"
#include "sections/guide/FreePlace.h"
#include "sections/message/MsgPm.h"
#include "sections/message/Turns.h"
#include "utils/events/TouchObjects.h"

namespace game {

namespace {

using Ui = UiBaseConfig;

constexpr double dimness = 0.55;
constexpr double smallestRing = 120, largestRing = 220; // across, in pixels of the design
constexpr double openingShare = 2;                      // of the target: its picture is clear in the inner half

} // namespace

GuidePointer::GuidePointer(const std::string& sentence)
    : opening_(makeImage("guide_opening", NAME, {0, 0, 1, 1})),
      ring_(AniManager::playAni("guide_ring")),
      hand_(AniManager::playAni("guide_hand"))
{
    for (auto& shade : shades_) {
        shade = rt::make<rt::Quad>(1, 1, 0);
        shade->setAlpha(dimness);
        addChild(shade);
    }
    opening_->setAlpha(dimness);
    addChild(opening_);
    if (!sentence.empty()) {
        const auto adviser = General::ofId(MsgPm::DEF_GEN_ID());
        card_ = GenWordCard::getWordCard(adviser, sentence, adviser ? adviser->name() : "");
        addChild(card_);
        TouchObjects::add(card_.get(), NAME, "card", boxOf(*card_));
    }
    addChild(ring_);
    addChild(hand_);
}

void GuidePointer::dispose()
{
    AniManager::disposeAni(ring_);
    AniManager::disposeAni(hand_);
    removeFromParent();
}

void GuidePointer::pointAt(const rt::Rect& target)
{
    const rt::Point middle{target.x + target.width / 2, target.y + target.height / 2};
    const double across =
        std::clamp(1.15 * std::min(target.width, target.height), Ui::px(smallestRing), Ui::px(largestRing));
    const auto reach = [&](double side) { return std::round(openingShare * std::max(side, across) / 2); };
    const double wide = reach(target.width), high = reach(target.height);
    dimAround({std::round(middle.x) - wide, std::round(middle.y) - high, 2 * wide, 2 * high});

    flashing_ -= flashing_ > 0;
    setScale(*ring_, 1);
    setScale(*ring_, across / ring_->realWidth() * (1 + 0.4 * flashing_ / flashFrames));
    ring_->setTint(flashing_ % 4 >= 2 ? 0xFF5040 : Ui::WHITE());
    ring_->moveTo(middle.x - ring_->realWidth() / 2, middle.y - ring_->realHeight() / 2);

    // Its fingertip is at the upper left of its box. Near the stage's edges it comes from the other side.
    setScale(*hand_, Ui::standardScale());
    const double length = hand_->realHeight(), width = hand_->realWidth();
    const bool isAtRight = middle.x + width > Ui::stageW(), isAtBottom = middle.y + length > Ui::stageH();
    if (isAtRight) hand_->setScaleX(-Ui::standardScale());
    if (isAtBottom) hand_->setScaleY(-Ui::standardScale());
    hand_->moveTo(middle.x, middle.y);

    const double halfX = std::max(target.width, across) / 2, halfY = std::max(target.height, across) / 2;
    const double handX = std::max(halfX, width), handY = std::max(halfY, length);
    placeCard({middle.x - (isAtRight ? handX : halfX), middle.y - (isAtBottom ? handY : halfY), halfX + handX,
               halfY + handY});
}

void GuidePointer::dimAround(const rt::Rect& opening)
{
    const double width = Ui::stageW(), height = Ui::stageH();
    const rt::Rect around[]{{0, 0, width, opening.y},
                            {0, opening.bottom(), width, height - opening.bottom()},
                            {0, opening.y, opening.x, opening.height},
                            {opening.right(), opening.y, width - opening.right(), opening.height}};
    for (std::size_t i = 0; i < shades_.size(); ++i) {
        shades_[i]->moveTo(around[i].x, around[i].y);
        shades_[i]->resize(std::max(around[i].width, 0.0), std::max(around[i].height, 0.0));
    }
    opening_->moveTo(opening.x, opening.y);
    opening_->setWidth(opening.width);
    opening_->setHeight(opening.height);
}

// It comes once the target has kept its place for a moment and no finger is down, or it would leap about and blink on a
// map that is moved. Then it stays where it is, whatever comes and goes around it.
void GuidePointer::placeCard(const rt::Rect& taken)
{
    if (!card_) return;
    if (std::hypot(taken.x - taken_.x, taken.y - taken_.y) >= Ui::px(4)) {
        taken_ = taken;
        restedMs_ = 0;
    }
    const bool hasPlace = restedMs_ >= restMs;
    if (!TouchPoints::isActiveDot(0)) restedMs_ += 1000 / rt::App::instance().frameRate(); // higher on a moving map
    card_->setVisible(restedMs_ >= restMs && isTurnOf(Turn::ADVISER));
    if (hasPlace || restedMs_ < restMs) return;
    const rt::Point place = freePlaceBeside(taken, card_->width(), card_->height());
    card_->moveTo(place.x, place.y);
    TouchObjects::setTouchSize(card_.get(), boxOf(*card_));
}

} // namespace game
