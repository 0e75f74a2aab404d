// The show behind the arena's entry: two riders, of one of sixteen pairs, joust in a loop while the camera flies along
// its path. It counts frames, not time, and runs for as long as it lives.
#pragma once

#include "basic/fight/CameraBase.h"
#include "basic/fight/GenBase.h"
#include "sections/fightshowA/scene/FightScene.h"

namespace game {

using YWTScene = FightScene;

class YWTStage final : public rt::Counted
{
public:
    static constexpr int FRAMES = 197; // of one loop, numbered from 1

    YWTStage(const rt::Ref<rt::scene::View>& view, const rt::Rect& box);
    ~YWTStage() override;

    int frame() const { return frame_; }
    const CameraBase& camera() const { return *camera_; }
    const std::array<rt::Ref<GenBase>, 2>& riders() const { return riders_; }
    static rt::scene::Vec3 placeOf(const world::DisplayObject& model, std::string_view joint); // in the scene

private:
    void addPair(std::size_t index, const char* modelId);
    void startActions() const;
    void stepModels() const;
    void stepCamera();

    const rt::Rect formerBox_; // of the view, which other screens share
    const rt::Ref<YWTScene> scene_ = rt::make<YWTScene>();
    const rt::Ref<CameraBase> camera_ = rt::make<CameraBase>();
    std::array<rt::Ref<GenBase>, 2> riders_;
    std::array<rt::Ref<world::DisplayObject>, 2> horses_;
    DelayCall::Key modelKey_ = 0, cameraKey_ = 0;
    int frame_ = 0;
};

} // namespace game
