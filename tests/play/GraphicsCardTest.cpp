// The way in which the game is drawn with a graphics card, tried on the processor: it shows the same as the way without
// one, and the driver has nothing to object to.
#include "runtime/media/Picture.h"
#include "runtime/value/Text.h"
#include "tests/play/Play.h"

#include <numeric>

namespace {

constexpr std::array pictures{"map", "figure", "fight", "fight restored", "level"};

rt::Ref<rt::Bitmap> read(const std::filesystem::path& file)
{
    std::ostringstream bytes;
    bytes << std::ifstream(file, std::ios::binary).rdbuf();
    return rt::decodeNow(rt::bytesOf(bytes.view()));
}

// The mean, in 255ths of a channel.
double distance(const rt::Bitmap& one, const rt::Bitmap& other)
{
    const auto &first = one.pixels(), &second = other.pixels();
    return std::transform_reduce(first.begin(), first.end(), second.begin(), 0.0, std::plus(),
                                 [](int a, int b) { return std::abs(a - b); }) /
           double(first.size());
}

} // namespace

TEST(GraphicsCard, ShowsWhatIsSeenWithoutOne)
{
    const auto walk = [](const Play& game) {
        constexpr auto lines = R"(enter
frames 30
shot @map
tap KivBottomBar::back1
tap KivMltUiItem::icon_g1001
tap 培养
rest
shot @figure
home
control {"fight": {"uid": "@", "city": "cC4_6", "turn": 0, "enemy": {"member": [{"id": "kou0_0"}, {"id": "kou1_0"}]}}}
join
until text 技能点
frames 40
shot @fight
lose gpu
frames 5
shot @fight restored
level village
frames 100
shot @level)";
        EXPECT_EQ(game.play(rt::replaceAll(lines, "shot @", "shot " + (game.path / "").string())), 0) << game.output();
    };
    const Play without, with;
    walk(without);
    ::setenv("GRAPHICS_CARD", "1", 1);
    ::setenv("MESA_DEBUG", "1", 1); // each error of GL makes a line
    walk(with);
    EXPECT_EQ(with.told("Mesa: "), std::vector<std::string>());
    for (const char* name : pictures) {
        const auto one = read(without.path / name), other = read(with.path / name);
        ASSERT_TRUE(one && other) << name;
        EXPECT_LT(distance(*one, *other), 2) << name;
    }
}
