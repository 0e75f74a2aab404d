/*
 * Sends wheel turns to one scroll area at a time. Areas join and leave a list of weak slots, and
 * the listener on the input exists only while that list is in use. onWheel goes through the slots
 * from the back and moves the first area that is shown, vertical, on the current screen and under
 * the pointer.
 */
#include "component/scrollArea/ScrollWheel.h"

#include "basic/ApplicationConfigure.h"
#include "component/scrollArea/ScrollArea.h"
#include "component/sections/SecMainSprite.h"
#include "runtime/app/Input.h"
#include "utils/events/TouchGuideManager.h"

namespace game {

namespace {

double wheelStep() { return ApplicationConfigure::PLANT_FORM == "mac" ? -10 : 10; }

bool isOfCurrentScreen(const rt::Node2D& node)
{
    // The nearest root above decides. A node with no such root above it counts as being on no
    // screen and gets no wheel.
    for (const rt::Sprite* above = node.parent(); above; above = above->parent())
        if (const auto* root = dynamic_cast<const SecMainSprite*>(above)) return root->tag == SecMainSprite::currentTag;
    return false;
}

bool isUnder(const ScrollArea& area, const rt::PointerEvent& pointer)
{
    if (area.type() != ScrollType::VERTICAL || !area.isShown() || !isOfCurrentScreen(area)) return false;
    // contentBounds starts at 0, 0 of the area itself, so the pointer is first brought into its
    // coordinates.
    const rt::Point place = area.stageToLocal(pointer.x, pointer.y);
    return area.contentBounds().contains(place.x, place.y);
}

// A slot is free when it was emptied or when its area no longer exists, so join can reuse either
// kind.
bool isFree(const rt::Weak<ScrollArea>& slot) { return !slot.lock(); }

} // namespace

void ScrollWheel::join(ScrollArea& area)
{
    if (ApplicationConfigure::PLANT_TYPE != ApplicationConfigure::DESKTOP) return;
    if (std::ranges::any_of(slots_, [&](const auto& slot) { return slot.lock() == &area; })) return;
    // An empty list means that no listener is set, since leave clears the list and removes the
    // listener together.
    if (slots_.empty())
        rt::Input::instance().addEventListener(rt::Input::wheel, rt::handler(this, &ScrollWheel::onWheel));
    // The hindmost free slot is taken, or a new one at the back, so that a newcomer is asked as
    // early as the free places allow.
    const auto free = std::find_if(slots_.rbegin(), slots_.rend(), isFree);
    (free == slots_.rend() ? slots_.emplace_back() : *free) = &area;
}

void ScrollWheel::leave(const ScrollArea& area)
{
    for (auto& slot : slots_)
        if (slot.lock() == &area) slot = {};
    if (!std::ranges::all_of(slots_, isFree)) return;
    slots_.clear();
    rt::Input::instance().removeEventListener(rt::Input::wheel, rt::handler(this, &ScrollWheel::onWheel));
}

void ScrollWheel::onWheel(rt::Event& event)
{
    if (TouchGuideManager::pointsAt) return; // what the hand shows stays under it
    const auto& pointer = static_cast<const rt::PointerEvent&>(event);
    for (auto slot = slots_.rbegin(); slot != slots_.rend(); ++slot) {
        const auto area = slot->lock();
        if (!area || !isUnder(*area, pointer)) continue;
        // The lowest place allowed: -600 for a view of 400 and a content of 1000. From -590, a
        // change of -30 therefore stops at -600.
        const double end = std::min(area->showHeight() - area->itemHeight(), 0.0);
        // setItemY also stops a throw still under way. Only this area gets the turn, even if it
        // already stands at its end.
        return area->setItemY(std::clamp(area->itemY() + wheelStep() * pointer.delta, end, 0.0));
    }
}

} // namespace game
