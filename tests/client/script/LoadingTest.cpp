// Downloaded scripts: the runner of named ones, the store of classes, and the loader by path.
#include "basic/uextatvsystem/GScriptDyCtrl.h"
#include "basic/uextatvsystem/GScripts.h"
#include "runtime/app/Driver.h"
#include "runtime/io/Digest.h"
#include "runtime/value/Convert.h"
#include "script/Script.h"
#include "script/ScriptManager.h"
#include "tests/client/resource/Assets.h"
#include "utils/Notice.h"
#include "utils/resource/ResourceDigests.h"

using namespace game;
using namespace game::script;

namespace {

std::vector<std::string> reports;

// Resources that are signed as they are, all but "forged.as".
struct Delivered : Assets
{
    explicit Delivered(const std::vector<Asset>& scripts) : Assets(scripts)
    {
        rt::setReportSink([](const rt::Report& line) { reports.emplace_back(line.text); });
        const auto keys = rt::digest::makeKeys();
        ApplicationConfigure::publicKey = keys.publicKey;
        std::map<std::string, std::string> digests;
        for (const Asset& script : scripts)
            digests[script.key()] = rt::digest::sha256(rt::bytesOf(script.path == "forged.as" ? "" : script.content));
        configuration("app", "resDigests", signedDigests(digests, keys.secretKey));
        start();
    }
    ~Delivered() { rt::setReportSink({}); }
};

struct Journal
{
    static void write(const std::string& line) { lines.push_back(line); }
    static inline std::vector<std::string> lines;
};

constexpr auto startScript = R"(class GameInitDY {
    import utils.Notice;
    import utils.Journal;
    var runs = 0;
    function init(name) {
        runs++;
        Journal.write('hello ' + name + runs + _root.lang);
        Notice.addEventListener('GameInitDY', 'READY', onReady);
    }
    function onReady(notice, data) {
        Journal.write(notice + data);
        Notice.removeEventListener('GameInitDY', 'READY', onReady);
    }
})";

} // namespace

TEST(GScripts, TheStartRunsItsScript)
{
    static const auto journal = rt::describe<Journal>("Journal").staticMethod("write", &Journal::write).forScripts();
    rt::Classes::add(journal);
    const Delivered resources({{"scripts/GameInitDY.as", startScript},
                               {"scripts/UserDtInitDY.as", "class UserDtInitDY { function init() { if } }"},
                               {"scripts/Other.as", "class Another { function init() { } }"}});
    ScriptManager::instance().setup(rt::record({{"lang", "!"}}));
    auto& scripts = GScripts::instance();
    scripts.runScript("GameInitDY", {"Lu"});
    Notice::dispatchEvent("READY", 1);
    Notice::dispatchEvent("READY", 2);
    scripts.dispose(); // a new login finds the same instance
    scripts.runScript("GameInitDY", {"Bu"});
    EXPECT_EQ(Journal::lines, (std::vector<std::string>{"hello Lu1!", "READY1", "hello Bu2!"}));
    EXPECT_EQ(reports, std::vector<std::string>{});

    // Bad scripts are read and reported once, and whoever runs them goes on.
    const auto runBad = [&] {
        for (const char* name : {"UserDtInitDY", "Other", "Missing"})
            scripts.runScript(name);
        return reports.size();
    };
    const std::size_t reported = runBad();
    EXPECT_EQ(reports.at(0), " 解析脚本出错，注意查找 className = UserDtInitDY err = "
                             "UserDtInitDY语法错误>行号:单词：} dump = line 1");
    EXPECT_EQ(runBad(), reported);
}

TEST(GScripts, AClassGoesSomeTimeAfterItsLastInstance)
{
    rt::Driver driver;
    Script::init({});
    auto& store = GScriptDyCtrl::instance();
    const auto first = store.getCustAsClass("T", "class T { function f() { return 1; } }");
    const auto second = store.getCustAsClass("T", "class T { function f() { return 2; } }");
    EXPECT_EQ(second->run("f", {}), 1);
    store.returnCustAsClass(first, "T");
    driver.step(1001);
    EXPECT_TRUE(GenTree::find("T"));
    store.returnCustAsClass(second, "T");
    driver.step(998);
    EXPECT_TRUE(GenTree::find("T"));
    driver.step(3);
    EXPECT_FALSE(GenTree::find("T"));
    EXPECT_TRUE(store.getCustAsClass("T")) << "its text is kept";
    store.returnCustAsClass({}, "T");
    EXPECT_FALSE(store.getCustAsClass("U"));
}

TEST(GScripts, AClassThatCameWithTheProgramWins)
{
    const Folders folders;
    folders.put("app/script/T.as", "class T { function f() { return 'installed'; } }");
    folders.put("app/script/Bad.as", "class Bad { ! }");
    Script::init({});
    const auto made = GScriptDyCtrl::instance().getCustAsClass("T", "class T { function f() { return 'loaded'; } }");
    EXPECT_EQ(made->run("f", {}), "installed");
    EXPECT_THROW(GScriptDyCtrl::instance().getCustAsClass("Bad"), rt::Error);
}

TEST(ScriptManager, SourcesByPath)
{
    const Delivered resources({{"a.as", "class A { function f() { return 1; } }"},
                               {"bad.as", "class Bad { ! }"},
                               {"forged.as", "class Forged { }"}});
    auto& manager = ScriptManager::instance();
    manager.setup({});
    int done = 0;
    const auto count = [&] { ++done; };
    manager.loadASCriptArrClasses({"a.as", "", "forged.as"}, {"A", "", "Forged"}, count);
    manager.loadASCriptArrClasses({}, {}, count);
    manager.loadAsCriptSingleClass("a.as", "A", count);
    EXPECT_EQ(done, 3);

    using enum ScriptManager::Mode;
    const auto shared = manager.getASCriptClassWithUrl("a.as");
    EXPECT_EQ(shared->run("f", {}), 1);
    EXPECT_EQ(shared, manager.getASCriptClassWithName("A"));
    EXPECT_NE(shared, manager.getASCriptClassWithName("A", newClass));
    EXPECT_FALSE(manager.getASCriptClassWithName("Forged"));
    EXPECT_FALSE(manager.getASCriptClassWithName("Nobody"));

    manager.loadAsCriptSingleClass("bad.as", "Bad");
    EXPECT_THROW(manager.getASCriptClassWithName("Bad"), rt::Error);
    EXPECT_THROW(manager.getASCriptClassWithName("Bad"), rt::Error);
}
