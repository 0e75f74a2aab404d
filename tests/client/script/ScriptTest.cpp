// Scripts and the program: what they reach, what the program calls, and what keeps a bad script from doing harm.
#include "script/Script.h"
#include "runtime/app/Driver.h"
#include "runtime/display/Sprite.h"
#include "runtime/value/Convert.h"
#include "script/Limits.h"
#include "script/ProxyFunc.h"
#include "tests/client/script/Cycles.h"
#include "utils/Notice.h"

using namespace game::script;

namespace {

std::vector<std::string> reports;

void start(std::string_view text = {})
{
    rt::setReportSink([](const rt::Report& line) { reports.emplace_back(line.text); });
    Script::init(rt::record());
    GenTree::parse(text);
}

bool isReported(std::string_view part)
{
    return std::ranges::any_of(reports, [&](const auto& line) { return line.find(part) != std::string::npos; });
}

struct Hero : rt::Object
{
    static const rt::ClassInfo& classInfo()
    {
        static const auto info = rt::describe<Hero>("Hero")
                                     .property("lv", &Hero::lv, &Hero::setLv)
                                     .method("train", &Hero::train)
                                     .staticMethod("best", &Hero::best)
                                     .staticMethod("release", &Hero::release)
                                     .create()
                                     .forScripts();
        return info;
    }
    const rt::ClassInfo& info() const override { return classInfo(); }
    int lv() const { return lv_; }
    void setLv(int lv) { lv_ = lv; }
    int train(int by) { return lv_ += by; }
    static std::string best(const std::string& of) { return "best " + of; }
    static void release(const rt::Value& script) { script.as<DY>()->dispose(); }

private:
    int lv_ = 1;
};

struct Traitor final : Hero // not described for scripts: it is a Hero to them, and no more
{
    const rt::ClassInfo& info() const override
    {
        static const auto info = rt::describe<Traitor>("Traitor", Hero::classInfo()).property("plan", &Traitor::plan);
        return info;
    }
    std::string plan() const { return "secret"; }
};

struct Vault final : rt::Object
{
    static const rt::ClassInfo& classInfo()
    {
        static const auto info = rt::describe<Vault>("Vault").staticMethod("open", +[] { return "gold"; }).create();
        return info;
    }
    const rt::ClassInfo& info() const override { return classInfo(); }
};

} // namespace

TEST(Script, ReachesOnlyWhatIsMeantForScripts)
{
    rt::Classes::add(Hero::classInfo());
    rt::Classes::add(Vault::classInfo());
    start(R"(package game {
        import units.Hero;
        import units.Vault;
        class T {
            function made() {
                var h = new Hero();
                h.lv = '7.9';
                h.train(2);
                var train = h.train;
                return [h.lv, train.call(null, 1), h is Hero, Hero.best('of all'), best('bare'), new Hero() == h];
            }
            function absent(h) { return h.gold; }
            function written(h) { h.gold = 1; }
            function traitor(h) { return [h is Hero, h.lv]; }
            function plan(h) { return h.plan; }
            function vault() { return [Vault, new Vault()]; }
            function opened() { return Vault.open(); }
            function ten() { return new Hero(1,2,3,4,5,6,7,8,9,10); }
            function find(a) { return a.lv; }
        }
    })");
    const auto script = Script::make("T");
    const auto run = [&](const char* method, const rt::Value& argument = {}) {
        reports.clear();
        return Script::encode(script->run(method, std::array{argument}));
    };
    const rt::Value hero = rt::make<Hero>(), traitor = rt::make<Traitor>(), vault = rt::make<Vault>();
    EXPECT_EQ(run("made"), R"([9,10,true,"best of all","best bare",false])");
    EXPECT_EQ(run("traitor", traitor), "[true,1]");
    EXPECT_EQ(run("vault"), "[,]");
    EXPECT_TRUE(isReported("行号879"));
    EXPECT_EQ(run("ten"), "null");
    EXPECT_TRUE(isReported("行号866"));

    EXPECT_EQ(run("absent", hero), "null");
    EXPECT_TRUE(isReported("no member \"gold\""));
    EXPECT_EQ(run("written", hero), "null");
    EXPECT_TRUE(isReported("no member \"gold\""));
    EXPECT_EQ(run("plan", traitor), "null");
    EXPECT_TRUE(isReported("no member \"plan\""));
    EXPECT_EQ(run("opened"), "null");
    EXPECT_TRUE(isReported("行号979 vname:Vault"));
    EXPECT_EQ(run("find", vault), "null");
    EXPECT_TRUE(isReported("Vault is not open to scripts"));
}

TEST(Script, InstancesAreObjectsOfTheProgram)
{
    rt::Classes::add(Hero::classInfo());
    start(R"(class T {
        var lv = 3;
        var made;
        function T(name) { made = name; }
        function up(by) { lv += by; return lv; }
        function broken() { var none = null; none.x = 1; }
        function outer() { broken(); return 'went on'; }
        function behind(object) { _super = object; }
        function over() { Hero.release(this); return 'over'; }
    })");
    const auto script = Script::make("T", std::array{rt::Value("Lu")});
    const rt::Value value = script;
    EXPECT_EQ(value["lv"], 3);
    EXPECT_EQ(value["made"], "Lu");
    value.set("lv", 5);
    EXPECT_EQ(script->call("up", {2}), 7);
    EXPECT_EQ(script->call("outer", {}), "went on");
    EXPECT_TRUE(isReported("Tbroken"));
    EXPECT_TRUE(isReported("\n    T.broken:6\n    T.outer:7"));
    EXPECT_TRUE(script->call("missing", {}).isNull());
    EXPECT_TRUE(isReported("T[object Object]missing"));
    EXPECT_THROW(Script::encode(value), rt::Error);

    // An object of the program behind the instance: it takes the fields that it knows and answers for its methods.
    const auto hero = rt::make<Hero>();
    script->call("behind", {hero});
    EXPECT_EQ(hero->lv(), 7);
    EXPECT_EQ(script->call("train", {3}), 10);
    EXPECT_EQ(value["lv"], 10);
    EXPECT_EQ(value["made"], "Lu");
    script->call("behind", {value});
    EXPECT_TRUE(isReported("no instance can stand behind itself"));

    GenTree::find("T")->release();
    EXPECT_EQ(script->call("up", {1}), 11) << "an instance outlives the register's entry of its class";
    EXPECT_THROW(Script::make("T"), rt::Error);

    EXPECT_TRUE(script->call("over", {}).isNull());
    EXPECT_THROW(script->call("up", {1}), rt::Error);
    EXPECT_THROW(value["lv"], rt::Error);
    EXPECT_TRUE(script->run("up", {}).isNull());
    EXPECT_TRUE(isReported("DY类T已经释放，但是还在使用。"));
}

TEST(Script, MethodsAsListeners)
{
    start(R"(class T {
        import utils.Notice;
        var heard = '';
        function on() { Notice.addEventListener('T', 'PING', onPing); Notice.addEventListener('T', 'PING', this.onPing); }
        function off() { Notice.removeEventListener('T', 'PING', onPing); }
        function onPing(name, data) { heard += data; }
        function ping(data) { Notice.dispatchEvent('PING', data); }
    })");
    auto script = Script::make("T");
    script->call("on", {});
    EXPECT_TRUE(game::Notice::dispatchEvent("PING", 1));
    script->call("ping", {2});
    EXPECT_EQ(script->get("heard"), "12");
    script->call("off", {});
    EXPECT_FALSE(game::Notice::dispatchEvent("PING", 3));

    // A listener keeps its instance alive until that is disposed; then it is silent.
    script->call("on", {});
    rt::Weak<DY> kept = script;
    script = nullptr;
    EXPECT_TRUE(game::Notice::dispatchEvent("PING", 4));
    ASSERT_TRUE(kept.lock());
    EXPECT_EQ(kept.lock()->get("heard"), "124");
    const rt::Value callback = ProxyFunc::getAFunc(*kept.lock(), "onPing");
    kept.lock()->dispose();
    game::Notice::dispatchEvent("PING", 5);
    EXPECT_TRUE(callback.function()({1, 2}).isUndefined());
    EXPECT_EQ(reports, std::vector<std::string>{});
}

TEST(Script, MethodsAsTimers)
{
    rt::Driver driver;
    start(R"(class T {
        import utils.DelayCall;
        var ticks = '';
        var key;
        function begin() { key = DelayCall.addFrameEvtFun('T', tick, 0, 0, 2, ['x']); }
        function tick(sign) { ticks += sign; if (ticks.length == 3) { DelayCall.dlt(key); } }
    })");
    const auto script = Script::make("T");
    script->call("begin", {});
    driver.step(3);
    EXPECT_EQ(script->get("ticks"), "xx");
    driver.step(10);
    EXPECT_EQ(script->get("ticks"), "xxx");
}

TEST(Script, TextsOnTheGlobalInstance)
{
    start("class T { function f() { return [shared, twice(4)]; } }");
    EXPECT_EQ(Script::eval("1 + 2"), 3);
    EXPECT_EQ(Script::eval("args[0] + args[1]", std::array<rt::Value, 2>{3, 4}), 7);
    EXPECT_EQ(Script::execute("var n = 1; n += 2; return n; n = 9;"), 3);
    EXPECT_EQ(Script::execute("if (args[0]) { return 'yes'; }", std::array<rt::Value, 1>{true}), "yes");
    Script::declare("var shared = 5; function twice(x) { return x * 2; }");
    EXPECT_EQ(Script::encode(Script::make("T")->run("f", {})), "[5,8]");
    EXPECT_THROW(Script::execute("n.x.y = 1;"), rt::Error);
    EXPECT_THROW(Script::eval("1 +"), rt::Error);
    EXPECT_TRUE(Script::eval("n.x.y()", std::array<rt::Value, 1>{1}).isNull());
    EXPECT_TRUE(isReported("__niming"));

    // A text may replace or drop itself while it runs.
    const auto again = Script::eval("twice(args[0]) + trial(args[0])", std::array<rt::Value, 1>{1});
    EXPECT_EQ(rt::toText(again), "NaN");

    const rt::Value twice = Script::getFunc("twice");
    EXPECT_EQ(twice, Script::getFunc("twice"));
    EXPECT_EQ(twice.function()({4}), 8);
    Script::disposeFunc("twice");
    EXPECT_NE(twice, Script::getFunc("twice"));
    EXPECT_TRUE(twice.function()({4}).isUndefined());
    EXPECT_THROW(Script::getFunc("nobody"), rt::Error);

    const auto stage = rt::make<rt::Sprite>();
    Script::init(stage);
    EXPECT_THROW(Script::getFunc("twice"), rt::Error);
    Script::execute("_root.visible = false;");
    EXPECT_FALSE(stage->visible());
}

TEST(Script, BuiltInFunctionsWorkBeforeAnyMethodHasRun)
{
    start("class T { var a = Math.abs(-1); function f() { var b = 2; return a + b; } }");
    EXPECT_EQ(Script::make("T")->run("f", {}), 3);
    EXPECT_EQ(
        Script::execute(
            "var t = 'été'; var n = 255; return t.toUpperCase() + String.fromCharCode(20851, 33) + n.toString(16);"),
        "ÉTÉ关!ff");
}

TEST(Script, ValuesAsTexts)
{
    start();
    const rt::Value all =
        rt::array({1, nullptr, -2.5, "a\"\\\n", true, rt::array(), rt::record({{"k", rt::record()}})});
    const std::string text = R"([1,,-2.5,"a\"\\\n",true,[],{k:{}}])";
    EXPECT_EQ(Script::encode(all), text);
    EXPECT_TRUE(rt::deepEquals(Script::decode(text), all));
    EXPECT_EQ(Script::encode(Script::decode(R"({"class": 1, if: [null, 1], 5: "x"})")), R"({class:1,if:[,1],5:"x"})");
    EXPECT_EQ(Script::encode(rt::array({nullptr})), "[]");
    for (const char* code : {"f()", "1 + 1", "_root", "new Array()", "[f()]", "{a:b}", "1; f()", "", "[1"})
        EXPECT_THROW(Script::decode(code), rt::Error) << code;
    all.push(all);
    EXPECT_THROW(Script::encode(all), rt::Error);
    all.pop();
}

TEST(Script, MistakesEndInErrors)
{
    const CyclesAllowed allowed;
    Limits::turns = 300'000;
    start(R"(class T {
        var me;
        function endless() { while (true) { } }
        function caught() { while (true) { try { endless(); } catch (e) { } finally { endless(); } } }
        function deeper() { return deeper(); }
        function wider() { wider(); wider(); wider(); }
        function born() { return new U(); }
        function text() { var t = 'a'; while (true) { t += t; } }
        function itself() { var a = []; a.push(a); var t = '' + a; }
        function same() { var a = []; a.push(a); return a == 5; }
        function long() { var a = []; a[16000000] = 1; }
        function many() { var a = [1]; while (true) { a = a.concat(a, a); } }
        function chain() { var a = null; for (var i = 0; i < 90000; i++) { a = {next:a}; } }
        function fine() { return 'fine'; }
    })");
    GenTree::parse("class U { var u = new U(); }");
    const auto script = Script::make("T");
    constexpr std::pair<const char*, const char*> mistakes[] = {
        {"endless", "ran for too long"},
        {"caught", "ran for too long"},
        {"deeper", "too many calls inside each other"},
        {"wider", "too many calls inside each other"},
        {"born", "too many calls inside each other"},
        {"text", "a text that is too long"},
        {"itself", "nested too deeply"},
        {"same", "nested too deeply"},
        {"long", "no array can have this length"},
        {"many", "an array that is too long"},
    };
    for (const auto& [method, report] : mistakes) {
        reports.clear();
        EXPECT_TRUE(script->run(method, {}).isNothing()) << method;
        EXPECT_TRUE(isReported(report)) << method << ": " << (reports.empty() ? "nothing" : reports[0]);
        EXPECT_LT(reports.size(), 100U) << method;
        EXPECT_EQ(script->run("fine", {}), "fine");
    }
    reports.clear();
    script->run("chain", {});
    EXPECT_EQ(reports, std::vector<std::string>{});
}

TEST(Script, RecursionThroughDeepTextsFitsTheStack)
{
    start();
    constexpr std::pair<const char*, const char*> levels[] = {
        {"g(", ")"},
        {"a[", "]"},
        {"new Array(", ")"},
        {"[", "]"},
        {"if (1) {", "}"},
        {"1 + (", ")"},
        {"!", ""},
        {"for each (i in [1]) {", "}"},
        {"try {", "} catch (e) {}"},
    };
    for (const auto& [open, close] : levels) {
        const bool isStatement = std::string_view(close).starts_with('}');
        std::string body = isStatement ? "f();" : "f()";
        for (int i = 0; i < 120; ++i)
            body = open + body + close;
        GenTree::parse("class T { var a = []; function g(x) { return x; } function f() { " +
                       std::string(isStatement ? "" : "var x = ") + body + " } }");
        reports.clear();
        Script::make("T")->run("f", {});
        EXPECT_TRUE(isReported("too many calls inside each other")) << open;
    }
}
