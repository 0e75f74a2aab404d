// Layers and clips that many small animations are made of.
#pragma once

#include "content/make/Clips.h"

#include <numbers>

namespace content {

inline Layer still(const std::string& picture, double x, double y) { return {"", picture, {{0, x, y}}}; }

// Up and down by so many pixels, once in so many frames.
inline Layer hovering(const std::string& picture, double x, double y, int frames, double reach = 4)
{
    return {"", picture, along(frames, 3, [=](double share) {
                return Pose{.x = x, .y = y + reach * std::sin(share * 2 * std::numbers::pi)};
            })};
}

// Paler and brighter, once in so many frames.
inline Layer breathing(const std::string& picture, Pose pose, int frames)
{
    return {"", picture, along(frames, 3, [=](double share) {
                Pose now = pose;
                now.alpha *= 0.7 + 0.3 * std::sin(share * 2 * std::numbers::pi);
                return now;
            })};
}

// Comes down like a seal, and stays.
inline Layer stamped(const std::string& picture, double x, double y, double at = 0)
{
    return {
        "", picture, {{0, x, y, 2, 2, 0, 0}, {at + 1, x, y, 2, 2, 0, 0}, {at + 7, x, y, 0.95, 0.95}, {at + 10, x, y}}};
}

// Review servers ask for the first ones under another name. Without figures in them they can stay as they are.
inline std::vector<Clip> withReviewCopies(const std::vector<Clip>& replaced, std::vector<Clip> others)
{
    for (const Clip& clip : replaced) {
        others.push_back(clip);
        others.emplace_back(clip).name = "replace_" + clip.name;
    }
    return others;
}

} // namespace content
