// What the player sees of the server's answers while he looks at his city.
#include "tests/play/Play.h"

TEST(Answers, TaxesFlyToTheirCountersAndTakeNoTouch)
{
    for (const auto& [shape, options] : {std::pair("wide", Play::wide), {"tall", Play::tall}}) {
        const Play game;
        const auto folder = Play::built().parent_path() / "pictures/rewards";
        std::filesystem::create_directories(folder);
        const auto shot = [&](const char* name) { return "\nshot " + (folder / name).string() + "-" + shape + ".png"; };
        const auto lines = std::string(R"(enter
control {"push":{"uid":"@","number":20,"values":{"":{"citys":[{"cityId":"cC4_5","food":320,"gameMoney":4000,"wuhun":5}]}}}}
until text 纳赋
frames 3)") + shot("sprung") +
                           "\nframes 6" + shot("flying") + "\nback\nuntil screen GameSetting\nhome\nrest\ncheck";
        EXPECT_EQ(game.play(lines, options), 0) << game.output();
    }
}

TEST(Answers, WhoIsPutOutLeavesHoweverHeClosesTheBox)
{
    const Play game;
    for (const char* way : {"tap 确定", "tap 5 400", "back"})
        EXPECT_EQ(game.play(std::string(R"(enter
control {"push":{"uid":"@","number":114,"values":{"":{"msg":"别处登录"}}}}
until text 别处登录
rest
)") + way + "\nuntil screen Login"),
                  0)
            << way << game.output();
}
