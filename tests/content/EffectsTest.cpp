// Every effect of the content as the game plays it: six moments beside a general, on dark and on light ground, in
// build/pictures/effects/FEATURE/. `EFFECTS=FEATURE ./test content/EffectStrips` draws those of one feature.
#include "tests/client/particle/Effects.h"
#include "content/effect/Flights.h"
#include "content/features/features.h"
#include "content/features/figures.h"
#include "content/make/Atlas.h"
#include "content/make/Disk.h"
#include "runtime/scene/Shapes.h"

#include <set>

namespace content::effect {
namespace {

using namespace game::particle;
using namespace rt::scene;

constexpr int wide = 300, high = 330, moments = 6, framesASecond = 15;
constexpr std::uint32_t grounds[] = {0x2E2822, 0xE2CFA8};

void save(const std::string& name, const rt::Bitmap& picture)
{
    writeFile("build/pictures/effects/" + name + ".png", rt::encodePng(picture));
}

double difference(const rt::Bitmap& a, const rt::Bitmap& b) // in pixels that are wholly different
{
    double sum = 0;
    for (std::size_t i = 0; i < a.pixels().size(); ++i)
        sum += std::abs(a.pixels()[i] - b.pixels()[i]);
    return sum / (3 * 255);
}

class Yard : public EffectWorld
{
public:
    explicit Yard(const std::vector<Effect>& effects) : EffectWorld(wide, high)
    {
        Files made;
        addEffects(made, effects);
        for (const auto& [path, file] : made)
            putFile(path, rt::textIn(file.bytes));

        const auto figure = general();
        const auto skin = rt::GpuTexture::fromFile(encoded(*figure.texture, true), "general");
        const auto body = rt::make<Mesh>(rt::make<Geometry>(figure.geometry), rt::make<TextureMaterial>(skin));
        body->setRotationY(25);
        runner_->addChild(body);
        view->scene()->addChild(runner_);
        view->scene()->addChild(rt::make<Mesh>(rt::make<PlaneGeometry>(9000, 9000), ground_));
        view->camera()->setPosition({0, 720, -1300});
        view->camera()->lookAt({0, 155, 0});
        view->camera()->lens()->setFieldOfView(19);
        view->camera()->lens()->setFar(9000);
    }

    void judge(const Effect& effect, const std::string& folder)
    {
        SCOPED_TRACE(effect.name);
        load({effect.name});
        driver.step(3);
        const auto shown = player.CreateParticle(
            "shown", effect.name,
            {.position = {0, effect.playing.lift, 0}, .scale = effect.playing.scale, .container = runner_});
        ASSERT_TRUE(shown) << (reports.empty() ? "" : reports.back());
        const double seconds = shown->GetParticleTotalTime();
        ASSERT_EQ(seconds < 0, effect.playing.loops);

        const auto most = drawStrip(*shown, effect, folder);
        for (const double seen : most)
            EXPECT_GT(seen, 60) << "it shows next to nothing on one of the grounds";
        if (seconds > 0) {
            for (const auto& mesh : shown->particleMeshes())
                mesh->particleAnimator()->update(seconds * 1000 - 5);
            EXPECT_LT(look(*shown, 0).second, most[0] / 10) << "it is cut off while it is still bright";
        }
        player.Clear();
    }

private:
    // Gives how much of it was seen at most, on each ground. What leaves a trail is carried across the picture.
    std::array<double, 2> drawStrip(Particle& shown, const Effect& effect, const std::string& folder)
    {
        const double frames = framesASecond * (effect.playing.loops ? 1.6 : shown.GetParticleTotalTime());
        const bool runs = std::ranges::count(effect.layers, trail, &Layer::motion) > 0;
        rt::Bitmap strip(wide * moments, high * 2);
        std::array<double, 2> most{};
        double screens = 0;
        for (int moment = 0, frame = 0; moment < moments; ++moment) {
            for (const double due = std::max(moment + 1.0, frames * 0.88 * std::pow((moment + 1.0) / moments, 1.4));
                 frame < int(due); ++frame)
            {
                runner_->setX(runs ? 300 * frame / frames - 130 : 0);
                driver.step();
            }
            for (std::size_t row = 0; row < 2; ++row) {
                const auto [picture, seen] = look(shown, row);
                strip.draw(*picture, 1, 1, moment * wide, double(row) * high, false);
                most[row] = std::max(most[row], seen);
            }
            screens = std::max(screens, screensCovered(shown));
        }
        save(folder + "/" + effect.name, strip);
        std::printf("%-20s covers %.2f screens\n", effect.name.c_str(), screens);
        return most;
    }

    std::pair<rt::Ref<rt::Bitmap>, double> look(Particle& shown, std::size_t ground)
    {
        ground_->color = grounds[ground];
        auto& without = bare_[{ground, runner_->x()}];
        shown.setVisible(false);
        if (!without) without = rt::GpuStage::instance().capture();
        shown.setVisible(true);
        const auto with = rt::GpuStage::instance().capture();
        return {with, difference(*with, *without)};
    }

    // Of 1280 x 720 pixels, on which a figure is 200 high.
    double screensCovered(const Particle& shown) const
    {
        double area = 0;
        for (const auto& mesh : shown.particleMeshes()) {
            std::vector<ParticlePoint> points;
            const auto seen = std::size_t(mesh->particleAnimator()->addPoints(*view->camera(), points));
            const auto& geometry = static_cast<const ParticleGeometry&>(*mesh->geometry());
            const auto corner = [&](std::size_t i) {
                return mesh->sceneTransform().transform(Vec3(points[geometry.data().indexes[i]].position));
            };
            for (std::size_t i = 0; i < seen * geometry.indexesEach(); i += 3)
                area += (corner(i + 1) - corner(i)).cross(corner(i + 2) - corner(i)).length() / 2;
        }
        return area / (1280 * 720);
    }

    std::map<std::pair<std::size_t, double>, rt::Ref<rt::Bitmap>> bare_; // by ground, and where the general stands
    const rt::Ref<Container> runner_ = rt::make<Container>();
    const rt::Ref<ColorMaterial> ground_ = rt::make<ColorMaterial>();
};

std::vector<const Feature*> featuresWithEffects()
{
    auto all = allFeatures();
    std::erase_if(all, [](const Feature* feature) { return !feature->effects; });
    return all;
}

void judgeAll(const std::vector<Effect>& effects, const std::string& folder)
{
    const auto yard = rt::make<Yard>(effects);
    for (const auto& effect : effects)
        yard->judge(effect, folder);
}

} // namespace

TEST(EffectStrips, OfAllFeatures)
{
    const char* only = std::getenv("EFFECTS");
    auto features = featuresWithEffects();
    if (only) std::erase_if(features, [&](const Feature* feature) { return feature->name != only; });
    ASSERT_FALSE(features.empty());

    std::vector<Effect> all;
    for (const auto* feature : features)
        std::ranges::move(feature->effects(), std::back_inserter(all));
    const auto yard = rt::make<Yard>(all);
    for (const auto* feature : features)
        for (const auto& effect : feature->effects())
            yard->judge(effect, std::string(feature->name));
}

TEST(EffectStrips, OfWhatTheKitOffersBeyondThem)
{
    const auto cone = makeCylinder(0.5, 0.15, 1)->data();
    judgeAll(
        {{"trail",
          {{trail,
            Sprite::wisp,
            {gold, fire},
            {.count = 16, .grows = {1, 0.3}, .radius = 14, .reach = 30, .height = 100, .life = 0.9}}},
          {.loops = true, .scale = 3}},
         {"stream",
          {{stream, Sprite::drop, {water}, {.count = 30, .radius = 30, .reach = 200, .height = 120, .ahead = 30}}},
          {.loops = true}},
         {"funnel",
          {{pillar,
            Sprite::cloud,
            {sand},
            {.size = 260, .grows = {0.5, 1}, .height = 130, .life = 1, .turns = 1, .shape = cone}}}},
         common("fireStrike").named("ghostFire", Playing{.scale = 15, .lift = 110}).inColors({jade, water}).times(0.7)},
        "kit");
}

TEST(EffectStrips, Sprites)
{
    constexpr int cell = 200, columns = 9;
    rt::Bitmap sheet(cell * columns, cell * (spriteCount / columns + 1), 0xFF7A8C9A);
    std::set<std::string> cut;
    for (int i = 0; i < spriteCount; ++i) {
        const auto sprite = rt::decodeNow(picture(pictureOf(Sprite(i))));
        for (int y = 0; y < sprite->height() * 3 / 4; ++y) // some stand on their lower edge
            for (const int x : {0, sprite->width() - 1})
                if (sprite->pixel(x, y) >> 24 > 127) cut.insert(kindOf(Sprite(i)).name);
        const double scale = (cell - 8.0) / std::max(sprite->width(), sprite->height());
        sheet.draw(*sprite, scale, scale, i % columns * cell + 4, i / columns * cell + 4);
    }
    save("sprites", sheet);
    EXPECT_EQ(cut, std::set<std::string>{}) << "these are cut off at a side";
}

TEST(EffectKit, MirrorsSmokeButNothingThatIsRead)
{
    for (const auto& [sprite, mayBeMirrored] : {std::pair{Sprite::cloud, true}, {Sprite::coin, false}}) {
        art::Dice dice("mirrored");
        const Layer layer{fountain, sprite, {gold}, {.count = 20, .radius = 50}};
        EXPECT_EQ(std::ranges::any_of(flightsOf(layer, {}, dice), &Flight::isMirrored), mayBeMirrored);
    }
}

TEST(EffectKit, LeavesTheItemInPlaceOfAParcelInItsOwnColours)
{
    const auto yard =
        rt::make<Yard>(std::vector{Effect{"prize", {{sign, Sprite::juzi, {gold}, {.life = 0}}}, {.loops = true}}});
    yard->load({"prize"});
    yard->driver.step(3);
    const auto shown = yard->player.CreateParticle("shown", "prize");
    ASSERT_TRUE(shown);
    EXPECT_EQ(yard->momentOf(*shown).color, ColorTransform());
}

TEST(EffectKit, RefusesWhatCouldNotBePlayed)
{
    const Effect sound = common("hit");
    const std::vector<Effect> faulty[] = {{sound, sound},
                                          {sound.with({burst, Sprite::spark, {}})},
                                          {sound.with({ring, Sprite::seal, {gold}, {.life = 0}})}};
    for (const auto& effects : faulty) {
        Files files;
        EXPECT_THROW(addEffects(files, effects), rt::Error);
    }
}

} // namespace content::effect
