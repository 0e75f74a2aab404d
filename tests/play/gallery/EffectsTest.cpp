// An effect comes out of the packs of the built game, by its name alone.
#include "Gallery.h"
#include "particle/ParticlePlayer.h"

TEST(Gallery, Effects)
{
    using game::particle::ParticlePlayer;
    const auto gallery = rt::make<Gallery>(1280, 400);
    const auto view = ParticlePlayer::bottomView3D = game::View::getRenderByKey("bottom3D");
    view->camera()->setPosition({0, 600, -1200});
    view->camera()->lookAt({0, 150, 0});
    view->camera()->lens()->setFieldOfView(22);
    const auto empty = rt::GpuStage::instance().capture();

    auto& player = ParticlePlayer::instance();
    const std::vector<std::string> names{"fireStrike", "waterStrike", "lightningStrike", "earthStrike"};
    player.LoadList({.names = names, .urlStatic = ParticlePlayer::FightSource});
    double x = -990;
    for (const auto& name : names)
        ASSERT_TRUE(player.CreateParticle(name, name, {.position = {x += 396, 0, 0}})) << name;
    gallery->save("effects");

    const auto picture = rt::GpuStage::instance().capture();
    for (x = -594; x < 600; x += 396) {
        const auto at = view->project({x, 90, 0});
        EXPECT_NE(picture->pixel(int(at.x), int(at.y)), empty->pixel(int(at.x), int(at.y))) << x;
    }
}
