// The script language against the same work written in C++ over the same values.
#include "script/Script.h"
#include "bench/Measure.h"
#include "runtime/value/Convert.h"

using benchmark::DoNotOptimize;
using namespace game::script;

namespace {

constexpr int turns = 100'000;

const rt::Ref<DY>& program()
{
    static const auto made = [] {
        Script::init({});
        GenTree::parse(R"(class Bench {
            var list = [];
            function sum(turns) {
                var all = 0;
                for (var i = 0; i < turns; i++) {
                    all = all + i * 3 - 1;
                    if (all > 1000000) { all -= 1000000; }
                }
                return all;
            }
            function fib(n) { if (n < 2) { return n; } return fib(n - 1) + fib(n - 2); }
            function fields(turns) {
                list.length = 0;
                for (var i = 0; i < turns; i++) { list.push(Math.floor(i / 2)); }
                var all = 0;
                for each (var one in list) { all += one; }
                return all;
            }
        })");
        return Script::make("Bench");
    }();
    return made;
}

double run(const char* method, double argument)
{
    return program()->run(method, std::array{rt::Value(argument)}).number();
}

const Measure loop(
    "script loop", "rt::Value arithmetic in C++", 0.15, [] { DoNotOptimize(run("sum", turns)); },
    [] {
        rt::Value all = 0, i = 0, count = turns;
        for (; i.number() < count.number(); i = i.number() + 1) {
            all = all.number() + i.number() * 3 - 1;
            if (all.number() > 1000000) all = all.number() - 1000000;
            DoNotOptimize(all);
        }
    });

rt::Value fib(const rt::Value& n)
{
    if (n.number() < 2) return n;
    return fib(n.number() - 1).number() + fib(n.number() - 2).number();
}

const Measure calls(
    "script calls", "C++ calls with rt::Value", 0, [] { DoNotOptimize(run("fib", 20)); },
    [] { DoNotOptimize(fib(20)); });

const Measure members(
    "script arrays and fields", "C++ over the same array", 0, [] { DoNotOptimize(run("fields", 10000)); },
    [] {
        const rt::Value list = rt::array();
        for (int i = 0; i < 10000; ++i)
            list.push(std::floor(i / 2.0));
        double all = 0;
        for (const rt::Value one : list.items())
            all += one.number();
        DoNotOptimize(all);
    });

} // namespace
