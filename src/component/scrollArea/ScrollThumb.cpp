/*
 * Draws the scroll position as a line whose length and place mirror the visible part of the
 * content. refresh lays out the line, makes it opaque and starts a frame function; fade dims it
 * and removes that function once it is invisible. reset has to give the measures before refresh
 * can show anything.
 */
#include "component/scrollArea/ScrollThumb.h"

#include "component/UiBaseConfig.h"
#include "component/scrollArea/ScrollType.h"
#include "runtime/app/App.h"

namespace game {

namespace {

constexpr std::uint32_t gold = 0xC9A24B;
constexpr double thickness = 4, margin = 3, shortest = 36; // in pixels of the design
constexpr double stayMs = 400, fadeMs = 400;

} // namespace

ScrollThumb::ScrollThumb() : line_(rt::make<rt::Quad>(1, 1, gold))
{
    line_->setAlpha(0);
    addChild(line_);
}

void ScrollThumb::reset(int showWidth, int showHeight, int itemWidth, int itemHeight, int type)
{
    isVertical_ = type == ScrollType::VERTICAL;
    view_ = isVertical_ ? showHeight : showWidth;
    length_ = isVertical_ ? itemHeight : itemWidth;
    edge_ = isVertical_ ? showWidth : showHeight;
    position_.reset();
    line_->setAlpha(0);
}

void ScrollThumb::refresh(double position)
{
    // The first position after a reset is compared with itself and so only noted. Content no
    // longer than the view stops here too, which keeps way above 0 for the division below.
    const double before = std::exchange(position_, position).value_or(position);
    if (before == position || length_ <= view_) return;

    using Ui = UiBaseConfig;
    const double way = length_ - view_, inside = std::clamp(-position, 0.0, way), track = view_ - 2 * Ui::px(margin);
    // The line takes the share of the track that the view has of the content, but at least the
    // shortest length and at most the track.
    const double whole = std::min(std::max(track * view_ / length_, Ui::px(shortest)), track);
    // position + inside is 0 within the ends and the pull beyond them. A pull of 30 takes 30 off
    // the line, down to a third of its length.
    const double size = std::max(whole - std::abs(position + inside), whole / 3), thick = Ui::px(thickness);
    // With inside at 0 the line begins at the margin; with inside equal to way it ends where the
    // track ends, whatever its size.
    const double along = Ui::px(margin) + (track - size) * inside / way, across = edge_ - Ui::px(margin) - thick;
    isVertical_ ? line_->resize(thick, size) : line_->resize(size, thick);
    isVertical_ ? line_->moveTo(across, along) : line_->moveTo(along, across);
    line_->setAlpha(1);
    movedAt_ = rt::App::instance().now();
    if (!fadeKey_) fadeKey_ = DelayCall::addFrameEvtFun("ScrollThumb", rt::function(this, &ScrollThumb::fade));
}

void ScrollThumb::fade()
{
    const double rested = double(rt::App::instance().now() - movedAt_);
    // Full for 400 ms after the last move, half at 600, gone at 800. The present alpha is the
    // upper bound, so a line hidden by reset is not lit again.
    line_->setAlpha(std::clamp(1 - (rested - stayMs) / fadeMs, 0.0, line_->alpha()));
    if (line_->alpha() == 0) DelayCall::dlt(std::exchange(fadeKey_, 0));
}

} // namespace game
