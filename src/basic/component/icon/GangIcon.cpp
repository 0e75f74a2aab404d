/*
 * Builds a guild's emblem from two pictures on one cloth and can let it swing. The cloth's origin
 * is the point by which it hangs, so turning the cloth swings both pictures together. Swaying is a
 * frame subscription, ended by setSwaying(false) or sclear().
 */
#include "basic/component/icon/GangIcon.h"

#include "basic/usrdtsystem/rules/Guilds.h"
#include "component/Placing.h"
#include "component/UiBaseConfig.h"
#include "runtime/app/App.h"

namespace game {

namespace {

// In pixels of the pictures, from the point by which it hangs.
constexpr rt::Rect banner{-80, -15, 160, 200}, device{-44, 29, 88, 88};
// Indexed by SizeType, so the order must be that of the enum.
constexpr double scales[] = {0.88, 0.7, 0.52};
constexpr double reach = 0.05, msPerRadian = 520;

} // namespace

void GangIcon::resetGangIcon(std::string_view iconId, SizeType sizeType)
{
    const auto emblem = rules::guilds::Emblem::read(iconId).value_or(rules::guilds::Emblem{});
    const double scale = UiBaseConfig::px(scales[sizeType]);
    size_ = {banner.width * scale, banner.height * scale};
    cloth_->removeAll();
    cloth_->addChild(makeImage(rt::textOf("gang_banner_", emblem.banner), NAME, banner));
    cloth_->addChild(makeImage(rt::textOf("gang_device_", emblem.device), NAME, device));
    setScale(*cloth_, scale);
    // The banner begins left of and above the hanging point, so the cloth moves by that much to
    // bring its corner to 0, 0, where contentBounds() starts.
    cloth_->moveTo(-banner.x * scale, -banner.y * scale);
    addChild(cloth_);
}

void GangIcon::setSwaying(bool isOn)
{
    if (isOn) return eachFrame(rt::handler(this, &GangIcon::sway));
    endSubscriptions();
    // Brings the cloth back to rest, as it may have stopped in mid-swing.
    cloth_->setRotation(0);
}

void GangIcon::sway() { cloth_->setRotation(reach * std::sin(double(rt::App::instance().now()) / msPerRadian)); }

void GangIcon::sclear()
{
    endSubscriptions();
    cloth_->removeAll();
    Sprite::sclear();
}

} // namespace game
