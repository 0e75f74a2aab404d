// The tracks of a skill's scene. Each is a list of keys in the order of their "frame":
//
//     cameraPos, cameraLook    {x, y, z}, with straight lines between them
//     role, extRole            {action, x, y, z, angle, bow}: from then on he stands there and plays that once
//     particle                 what a BaseParticle takes
//     ani                      {name, x, y}: a clip with its middle at these shares of the stage
//     sound                    {name}
#pragma once

#include "ani2d/Ani.h"
#include "basic/fight/CameraBase.h"
#include "basic/fight/GenBase.h"

namespace game {

class ActionAnimationCamera final : public CameraBase
{
public:
    static ActionAnimationCamera& instance() { return rt::singleton<ActionAnimationCamera>(); }
    void show();
    void hide() { dispose(); }
};

class PlayABase : public rt::Counted
{
public:
    void init(const rt::Value& track) { keys_ = track; }
    virtual void update(int frame); // reaches every key up to there that it has not yet
    virtual void dispose() {}

protected:
    virtual void reach(const rt::Value& /*key*/) {}
    rt::scene::Vec3 pointAt(int frame) const;

private:
    rt::Value keys_;
    int next_ = 0;
};

class CAMPosIteam final : public PlayABase
{
    void update(int frame) override;
};

class CAMLookIteam final : public PlayABase
{
    void update(int frame) override;
};

class ROIteam : public PlayABase
{
public:
    rt::Ref<General> general; // none: the track shows nobody
    const rt::Ref<GenBase>& showGen() const { return figure_; }
    void dispose() override;

private:
    void reach(const rt::Value& key) override;

    rt::Ref<GenBase> figure_;
};

class EROIteam final : public ROIteam // his partner
{};

class PARIteam final : public PlayABase
{
    void reach(const rt::Value& key) override;
    void dispose() override { particles_.clear(); }

    std::vector<OwnParticle> particles_;
};

class ANIIteam final : public PlayABase
{
    void reach(const rt::Value& key) override;
    void dispose() override;

    std::vector<rt::Ref<Ani>> clips_;
};

class SOUIteam final : public PlayABase
{
    void reach(const rt::Value& key) override;
};

} // namespace game
