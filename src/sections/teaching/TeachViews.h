// The parts of the training ground.
#pragma once

#include "basic/component/button/ButtonBase.h"

namespace game {

// A stage of "teachCfg": {name, sceneId, missList}.
struct TeachData
{
    explicit TeachData(const rt::Value& stage);

    std::string name;
    rt::Value sceneCfg, missList;
};

// The painted yard, which covers the right side. A scene is {picture, places: [[x, y]]}, in shares of that side.
class TeachScene final : public rt::Sprite
{
public:
    void reset(const rt::Value& sceneCfg);
    double getPotionX(int index) const;
    double getPotionY(int index) const;

private:
    double share(int index, int axis) const { return places_[index][axis].orElse(0.5).number(); }

    rt::Value places_;
};

// A mission's drum, around its own origin, with the mission's name below it. The last of a stage is larger.
class Postion final : public rt::Sprite
{
public:
    using Handler = rt::Handler<void(Postion& marker)>;

    void reset(const rt::Key& missId, bool isLast, const Handler& onTap);
    void showState(); // done, open, or still shut
    const rt::Key& missId() const { return missId_; }

private:
    rt::Key missId_;
    rt::Ref<ButtonBase> drum_;
};

} // namespace game
