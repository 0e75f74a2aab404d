// The login after the makers of the game have brought out its next edition, while one of the two resource servers
// sends half of each file.
#include "Play.h"

#include "content/features/features.h"
#include "runtime/value/Amf3.h"
#include "utils/configure/Configures.h"
#include "utils/filesystem/FileEditorLite.h"
#include "utils/resource/ResourceKey.h"
#include "utils/resource/Resources.h"

using namespace game;
using rt::Value;
namespace fs = std::filesystem;

namespace {

constexpr auto login = R"(until screen Login
    control {"edition": 2}
    control {"fault": {"where": "/res/", "kind": "wrongLength", "times": 9999}}
    enter)";

std::string keyOf(std::string_view path) { return resourceKey(publicDirectory, path); }

rt::Bytes bytesIn(const fs::path& path)
{
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

// What somebody on the way to the players would hand out: a byte of a script is another, and the list fits it. Only the
// signature is not his.
struct Forgery : Folders
{
    explicit Forgery(const char* script)
    {
        const auto genuine = Play::content();
        fs::create_directories(path / "web");
        fs::create_directory_symlink(genuine / "keys", path / "keys");
        fs::create_directory_symlink(genuine / "web/1", path / "web/1");
        fs::copy(genuine / "web/2", path / "web/2", fs::copy_options::recursive);

        auto text = rt::inflate(bytesIn(genuine / "web/1/res" / keyOf(script)));
        text.front() = '!';
        const auto forged = rt::deflate(text);
        put("web/2/res/" + keyOf(script), rt::textIn(forged));

        const Value list = rt::amf3::decode(bytesIn(path / "web/2/cfgs/resList"));
        auto entry = masterEntry(list["resources"][keyOf(script)]);
        ++entry.version;
        entry.revision = 2;
        entry.size = entry.downloadSize = std::uint32_t(forged.size());
        list["resources"].set(keyOf(script), toValue(entry));
        put("web/2/cfgs/resList", rt::textIn(rt::amf3::encode(list)));
    }
};

} // namespace

TEST(Edition, ALoginBringsItAndARestartReadsIt)
{
    const Play game;
    ASSERT_EQ(game.play(login), 0) << game.output();

    rt::File::setRoots(Play::content() / "app", game.path / "player");
    Configures::doLoginPrepareConfig();
    Resources::init();
    EXPECT_EQ(Configures::getConfigure("basicPub", "Test")["guide"]["progressBarNum"], 31);
    EXPECT_EQ(Configures::getConfigure("language", "Test")["progressBarTip30"], "新一季的军令已经送到。");
    const Value downloaded = FileEditorLite::readObject(rt::File::storage().inside(resourceListPath))["resources"];
    EXPECT_EQ(downloaded.size(), 4);
    for (const std::string_view path : content::nextEdition().redrawn) {
        const auto read = Resources::readData("Test", path, DataType::binary).as<rt::ByteBuffer>();
        EXPECT_TRUE(downloaded.has(keyOf(path))) << path;
        EXPECT_TRUE(std::ranges::equal(read->view(), bytesIn(Play::content() / "web/2/res" / keyOf(path)))) << path;
    }
}

TEST(Edition, AScriptWithOneChangedByteDoesNotRun)
{
    const Forgery forgery("scripts/UserDtInitDY.as");
    const Play game(forgery.path);
    EXPECT_EQ(game.play(login), 0) << game.output(); // the player is in the game all the same
    const auto output = game.output();
    EXPECT_NE(output.find("资源校验失败:scripts/UserDtInitDY.as"), output.npos) << output;
    EXPECT_EQ(output.find("解析脚本出错"), output.npos) << "it was read as a script";
}
