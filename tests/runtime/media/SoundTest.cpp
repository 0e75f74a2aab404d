// Sounds keep App's time, whether a device makes them heard or not.
#include "runtime/media/Sound.h"
#include "runtime/app/Driver.h"
#include "tests/runtime/media/Tone.h"

using namespace rt;

namespace {

struct Listener : Counted
{
    void onComplete() { times.push_back(App::instance().now()); }
    void onLoaded(const Ref<Sound>& sound) { loaded.push_back(sound->length()); }
    std::vector<std::int64_t> times;
    std::vector<int> loaded;
};

struct SoundTest : testing::TestWithParam<const char*>
{
    SoundTest()
    {
        setenv("SDL_AUDIODRIVER", GetParam(), 1);
        setenv("SDL_DISKAUDIOFILE", "/dev/null", 1);
    }
};

} // namespace

TEST_P(SoundTest, EndsAtTheSameMoment)
{
    Driver driver;
    const auto listener = make<Listener>();
    const auto sound = Sound::fromBytes(tone(700));
    EXPECT_EQ(sound->length(), 700);

    driver.step(3); // 200 ms
    const auto channel = sound->play(500, 3, 2);
    channel->addEventListener(SoundChannel::complete, handler(listener.get(), &Listener::onComplete));
    const auto stopped = sound->play(0, 100);
    stopped->addEventListener(SoundChannel::complete, handler(listener.get(), &Listener::onComplete));
    EXPECT_EQ(channel->volume(), 1);
    driver.step(6);
    EXPECT_EQ(channel->position(), 500); // the third pass begins
    EXPECT_EQ(stopped->position(), 400);
    stopped->stop();
    driver.step(30);
    EXPECT_EQ(listener->times, (std::vector<std::int64_t>{800}));
    EXPECT_EQ(channel->position(), 700);
    EXPECT_EQ(stopped->position(), 400);
}
// A device that writes what it would play, and a name that no device has.
INSTANTIATE_TEST_SUITE_P(With, SoundTest, testing::Values("disk", "missing"),
                         [](const auto& one) { return std::string(one.param); });

TEST(Sound, LoadsLaterAndRefusesWhatIsNone)
{
    Driver driver;
    const auto listener = make<Listener>();
    Sound::load(tone(250), handler(listener.get(), &Listener::onLoaded));
    Sound::load(bytesOf("no sound at all"), handler(listener.get(), &Listener::onLoaded));
    Bytes damaged = tone(250);
    damaged[24] = damaged[25] = 1; // the rate
    Sound::load(damaged, handler(listener.get(), &Listener::onLoaded));
    EXPECT_TRUE(listener->loaded.empty());
    driver.step();
    EXPECT_EQ(listener->loaded, (std::vector{250, 0, 0}));

    const auto sound = Sound::fromBytes(tone(100));
    EXPECT_FALSE(Sound::fromBytes({})->play());
    EXPECT_FALSE(sound->play(100));
    std::vector<Ref<SoundChannel>> many;
    for (int i = 0; i < 100; ++i)
        many.push_back(sound->play(-5, 0, std::nan("")));
    EXPECT_EQ(many.back()->volume(), 0);
    driver.step(2);
    EXPECT_EQ(many.back()->position(), 100);
}
