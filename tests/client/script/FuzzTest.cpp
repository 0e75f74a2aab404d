// Damaged scripts end in errors or in a result, never in a crash or a hang.
#include "runtime/value/Convert.h"
#include "script/Limits.h"
#include "script/Script.h"
#include "tests/client/script/Cycles.h"

#include <random>

using namespace game::script;

namespace {

constexpr std::string_view seeds[] = {
    R"(package p { import utils.Notice; class T {
        var list = [3, 1, 2]; private var o = {k:{n:1}, t:'text'}; var f;
        function T(a) { f = a; }
        function main(a, b) {
            var s = 0; var i;
            for (i = 0; i < 5; i++) { if (i == 2) { continue; } else if (i > 3) { break; } s += list[i % 3] * i; }
            for each (var v in list) { s = s - v / 2; } for (k in o) { s += k.length; }
            while (s > 0 && list.length < 9) { list.push(s--); }
            switch (a) { case 1: s = 1; break; case 3: s += 3; default: s += 'd'; }
            try { o.k.n++; o.none.x = 5; } catch (e) { s = e.message; } finally { list.sort(order); }
            return [s, -a, !b, a | 3, fib(6), this.f, new Array(3), parseInt('12'), o.t.split('')];
        }
        function order(x, y) { return x - y; }
        function fib(n) { if (n < 2) { return n; } return fib(n - 1) + fib(n - 2); }
    } })",
    R"(class T { var me = [1, [2, {a:[3]}]];
        function main(a, b) { me.push(me.slice(0)); _super = {x:1, f:main}; var t = b + a; t = t + t;
            me = me.concat(me); var g = step; return [g.call(null, t), g.apply(null, [a, b]), me[0]++, t is String]; }
        function step(x, y) { Notice.addEventListener('T', 'N', step); if (x == y) { me = x; } return x; } })",
};

constexpr std::string_view pieces[] = {"(",
                                       ")",
                                       "{",
                                       "}",
                                       "[",
                                       "]",
                                       ";",
                                       ",",
                                       ".",
                                       ":",
                                       "=",
                                       "+",
                                       "-",
                                       "*",
                                       "%",
                                       "<",
                                       "==",
                                       "&&",
                                       "||",
                                       "!",
                                       "++",
                                       "--",
                                       " while (true) {",
                                       " for (;",
                                       " return ",
                                       " new T(",
                                       " break ",
                                       " try {",
                                       " var ",
                                       "\\",
                                       "\"",
                                       "/*",
                                       "\xFF",
                                       "青"};

// In the place of another word these leave most programs whole, and strange.
constexpr std::string_view words[] = {"a",    "b",    "s",    "v",    "o",      "me",   "this", "_super", "main",
                                      "list", "step", "null", "0",    "1e9",    "-1",   "''",   "'x'",    "length",
                                      "n",    "f",    "sort", "push", "concat", "true", "[me]", "{a:me}", "order"};

class Damage
{
public:
    explicit Damage(unsigned seed) : random_(seed) {}

    std::string of(std::string text)
    {
        for (std::size_t i = 1 + next(4); i > 0 && !text.empty(); --i) {
            const std::size_t at = next(text.size()), length = next(next(4) ? 4 : 60);
            switch (next(12)) {
            case 0: text.erase(at, length); break;
            case 1: text.insert(at, text.substr(next(text.size()), length)); break;
            case 2: text.replace(at, length, pieces[next(std::size(pieces))]); break;
            case 3: text.insert(at, pieces[next(std::size(pieces))]); break;
            default: changeWord(text, at); break;
            }
        }
        return text;
    }
    std::size_t next(std::size_t below) { return random_() % below; }

private:
    void changeWord(std::string& text, std::size_t from)
    {
        const auto isInWord = [&](std::size_t at) { return at < text.size() && std::isalnum(std::uint8_t(text[at])); };
        while (from < text.size() && !isInWord(from))
            ++from;
        while (from > 0 && isInWord(from - 1))
            --from;
        std::size_t to = from;
        while (isInWord(to))
            ++to;
        text.replace(from, to - from, words[next(std::size(words))]);
    }

    std::mt19937 random_;
};

struct Outcome
{
    int parsed = 0, refused = 0, reported = 0;
};

Outcome run(int programs)
{
    const CyclesAllowed allowed;
    Outcome outcome;
    Limits::turns = 20'000;
    rt::setReportSink([&](const rt::Report&) { ++outcome.reported; });
    Script::init(rt::record());
    for (const auto seed : seeds)
        GenTree::parse(seed);
    Damage damage(1);
    for (int i = 0; i < programs; ++i) {
        const std::string text = damage.of(std::string(seeds[damage.next(std::size(seeds))]));
        try {
            const auto tree = GenTree::parse(text);
            ++outcome.parsed;
            const auto made = DY::make(tree);
            made->run("main", std::array<rt::Value, 2>{3, "x"});
            made->dispose();
        } catch (const rt::Error&) {
            ++outcome.refused;
        }
    }
    rt::setReportSink({});
    return outcome;
}

} // namespace

TEST(ScriptFuzz, DamagedSourcesEndInErrors)
{
    const Outcome outcome = run(3000);
    EXPECT_GT(outcome.parsed, 300);
    EXPECT_GT(outcome.refused, 300);
    EXPECT_GT(outcome.reported, 100);
}

TEST(ScriptFuzzLong, DamagedSourcesEndInErrors) { run(100'000); }
