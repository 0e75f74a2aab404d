// The stage behind the arena's entry, over one loop. Its pictures are in build/pictures/arena/.
#include "sections/yanwutai/YanWuTaiRankFirstList.h"
#include "sections/yanwutai/view/YWTStage.h"
#include "tests/play/arena/Contender.h"

using namespace game;
using rt::scene::Vec3;

namespace {

struct ArenaStage : Contender
{
    static const rt::Ref<YWTStage>& stage() { return YanWuTaiRankFirstList::instance().stage(); }
    void runTo(int frame)
    {
        for (int left = 2 * YWTStage::FRAMES; left && stage()->frame() != frame; --left)
            driver.step(1);
    }

    void filmOneLoop(const std::string& shape)
    {
        openArena();
        runTo(YWTStage::FRAMES);
        for (const int frame : {20, 41, 60, 72, 77, 82, 100, 127, 130, 160, 187, 194}) {
            runTo(frame);
            save(rt::textOf(shape, 1000 + frame));
            if (frame != 41 && frame != 82 && frame != 127 && frame != 187) continue;
            const CameraBase& camera = stage()->camera();
            for (const auto& rider : stage()->riders()) {
                EXPECT_NEAR(rider->currentFrame(), frame, 1.5);
                const Vec3 at = YWTStage::placeOf(*rider, "Bip001");
                const Vec3 seen = rider->CameraProject(at, camera.camera3D()); // as if the view filled the stage
                EXPECT_GT((at - camera.nowPos()).dot(camera.nowLook() - camera.nowPos()), 0) << frame;
                EXPECT_TRUE(rt::Rect(0, 0, UiBaseConfig::stageW(), UiBaseConfig::stageH()).contains(seen.x, seen.y))
                    << frame << ": " << seen.x << " " << seen.y;
            }
        }
    }
};

} // namespace

TEST_F(ArenaStage, BothRidersAreInViewAtEveryEffectWhenTall)
{
    arriveAtArena(720, 1280);
    filmOneLoop("tall");
}

TEST_F(ArenaStage, BothRidersAreInViewAtEveryEffectWhenWide)
{
    arriveAtArena(1280, 720);
    filmOneLoop("wide");
}

TEST_F(ArenaStage, TheCameraRestsOnKeyframesAndTheStageEndsWithItsScreen)
{
    arriveAtArena(640, 360);
    openArena();
    struct Point
    {
        int frame;
        double z, lookZ;
    };
    constexpr Point first{1, -3221.68, -292.63};
    runTo(YWTStage::FRAMES);
    for (const auto& [frame, z, lookZ] :
         {first, {38, -1995.76, -1196.76}, {69, -1153.38, 82.70}, {197, -645.98, -83.39}, first})
    {
        runTo(frame);
        EXPECT_NEAR(stage()->camera().nowPos().z, z, 0.02) << frame;
        EXPECT_NEAR(stage()->camera().nowLook().z, lookZ, 0.02) << frame;
    }

    act("tap 组合榜\nuntil screen YanWuTaiRankSecondList");
    EXPECT_FALSE(stage());
    act("back\nuntil screen YanWuTaiRankFirstList");
    EXPECT_LT(stage()->frame(), 30);
    act("home");
    EXPECT_FALSE(stage());
}
