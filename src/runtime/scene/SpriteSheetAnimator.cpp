/*
 * Plays a clip of a sheet by moving the part of the texture that its mesh shows. Playing, stopping
 * at a frame and the passing of time meet in show, which remembers the frame, so a mesh attached
 * later gets the right picture at once.
 */
#include "runtime/scene/SpriteSheetAnimator.h"

#include "runtime/scene/Mesh.h"

namespace rt::scene {

const ClassInfo& SpriteSheetAnimator::classInfo()
{
    static const auto info = describe<SpriteSheetAnimator>("SpriteSheetAnimator", Animator::classInfo());
    return info;
}

void SpriteSheetAnimator::play(std::string_view name)
{
    const auto* clip = sheet_->clip(name);
    if (!clip) return note("3D", "there is no clip \"" + std::string(name) + "\" in the sheet");
    clip_ = clip;
    time_ = 0;
    show(0);
    start();
}

void SpriteSheetAnimator::gotoAndStop(int frame)
{
    stop();
    show(frame - 1);
}

void SpriteSheetAnimator::show(int frame)
{
    if (!clip_ || clip_->frames.empty()) return;
    frame_ = std::clamp(frame, 0, int(clip_->frames.size()) - 1);
    if (mesh_) mesh_->uvRect = clip_->frames[std::size_t(frame_)];
}

void SpriteSheetAnimator::updateDeltaTime(double ms)
{
    if (!clip_ || clip_->frames.empty()) return;
    const int frames = int(clip_->frames.size());
    time_ = std::fmod(time_ + ms, frameMs * frames);
    // fmod keeps the sign, so time running backwards gives a negative frame: with 4 frames, -1
    // becomes 3. The small addition can reach 4 just before the end, which wraps to 0.
    show((int(std::floor(time_ / frameMs + 0.001)) + frames) % frames);
}

void SpriteSheetAnimator::attach(Mesh* mesh)
{
    mesh_ = mesh;
    show(frame_);
}

void SpriteSheetAnimator::clear()
{
    Animator::clear();
    // The mesh stays attached and keeps its last picture.
    clip_ = nullptr;
    time_ = frame_ = 0;
}

Ref<Animator> SpriteSheetAnimator::clone() const { return make<SpriteSheetAnimator>(sheet_); }

} // namespace rt::scene
