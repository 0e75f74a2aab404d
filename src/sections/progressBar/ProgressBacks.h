// What the loading screen shows behind and around its bar, beside plain pictures.
#pragma once

#include "basic/component/text/QmTextfield.h"
#include "basic/fight/CameraBase.h"
#include "component/base/BorrowedGroups.h"
#include "runtime/display/Box.h"

namespace game {

class ProgressBackBase : public rt::Sprite
{
public:
    virtual void show(rt::Sprite& /*container*/) {}
    virtual void hide() {}
};

class FengHouBack final : public ProgressBackBase
{
public:
    void show(rt::Sprite& container) override;
    void hide() override;

private:
    rt::Ref<rt::Node2D> view_;
};

// Before a fight: a band above, and a scroll with two lines in the middle.
class ProgressUp final : public rt::Sprite
{
public:
    static constexpr auto NAME = "ProgressUp";
    static ProgressUp& instance() { return rt::singleton<ProgressUp>(); }

    void show(rt::Sprite& contain, const std::string& tip0, const std::string& tip1);
    void hide();

private:
    void build();

    BorrowedGroups parts_;
    std::array<rt::Ref<QmTextfield>, 2> tips_;
};

// The sparks with which that comes and goes, on the top 3D view.
class ProgressParticle final : public rt::Counted
{
public:
    static constexpr auto NAME = "ProgressParticle";
    static ProgressParticle& instance() { return rt::singleton<ProgressParticle>(); }

    void showStart() { play("qmlz195"); }
    void showOver() { play("qmlz194"); }

private:
    void play(const char* effect);
    void giveCameraBack();

    rt::Ref<CameraBase> camera_;
    rt::Ref<rt::scene::Container> container_;
    std::uint32_t guard_ = 0;
};

// A loading film in place of all layers for as long as this lives, with texts and a bar of its own above it.
class ProgressFilm final : public rt::Counted
{
public:
    ProgressFilm();
    ~ProgressFilm() override;

    void refresh(const std::string& message, const std::string& uid, int percent);

private:
    const rt::Ref<rt::Sprite> overlay_ = rt::make<rt::Sprite>();
    rt::Ref<rt::TextField> message_, uid_;
    rt::Ref<rt::Box> bar_, fill_;
};

} // namespace game
