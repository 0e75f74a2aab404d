// Small programs and what they give: a table of the language, its odd rules among them.
#include "runtime/value/Convert.h"
#include "script/Script.h"

using namespace game::script;

namespace {

std::vector<std::string> reports;

void start()
{
    rt::setReportSink([](const rt::Report& line) { reports.emplace_back(line.text); });
    Script::init(rt::record({{"width", 960}}));
}

// Each program is a class with these members and a method main(a, b) of these statements.
struct Program
{
    const char* name;
    const char* members;
    const char* body;
    const char* result;
};

std::string resultOf(const Program& program)
{
    const auto text = rt::textOf("class T{", program.members, "\nfunction main(a, b){", program.body, "}}");
    try {
        GenTree::parse(text);
        const auto made = Script::make("T");
        const std::string result = Script::encode(made->run("main", std::array{rt::Value(3), rt::Value("x")}));
        made->dispose();
        return result;
    } catch (const rt::Error& error) {
        return rt::textOf("line ", error.id(), ": ", error.text());
    }
}

constexpr Program programs[] = {
    // --- Operators and their grouping
    {"+ joins as soon as one side is a text", "", "return [1+2, 1+'2', null+1, true+1, ([1,2])+3, 'a'+null+undefined];",
     R"([3,"12",1,2,"1,23","anullundefined"])"},
    {"numbers", "", "return [7/2, -7%4, 5.5%2, 1/0, 0/0, 0x1F, 1.5e3, .5];", "[3.5,-3,1.5,Infinity,NaN,31,1500,0.5]"},
    {"bits are 32 wide", "", "return [5|2, 7&3, 1<<33, 4294967297|0, -9>>1];", "[7,3,2,1,-5]"},
    {"* and | bind alike and before +", "", "return [1+2*3, 1|2+4, 1+4<<2, 9-3-2, -a*2];", "[7,7,17,4,-6]"},
    {"&& and || are one level to the right", "", "return [false && true || true, true || false && false];",
     "[false,true]"},
    {"|| gives true, && gives false or the right side", "",
     "var o={k:1}; return [o || {}, 0 || 'r', 0 && 'r', 1 && 'r'];", R"([true,"r",false,"r"])"},
    {"comparisons group to the right", "",
     "return [1 < 2 == true, 3 > 2 > 1, '10' > 9, '10' > '9', null == undefined];", "[false,true,true,false,true]"},
    {"== converts", "", "return ['1' == 1, true == '1', ([5]) == 5, null == 0, ([]) == ([]), 'a' != 'b'];",
     "[true,true,true,false,false,true]"},
    {"! binds the operand behind it", "", "return [!a == 3, !(a == 3), not(0)]; } function not(x) { return !x;",
     "[false,false,true]"},
    {"words for operators", "", "return [a == 3 and b == 'x', false or 7];", "[true,7]"},
    {"comments and texts", "// one\n /* two */ var q = 'it\\'s \"\\u9752\\ud83d\\ude00\\n';", "return q;",
     R"("it's \"青😀\n")"},
    {"increments", "var t = '5'; var l = [1,2];",
     "var i = 1; var all = [i++, ++i, i--, --i, t++, t, l[0]++, l[0], ++5]; return all;", R"([1,3,3,1,5,"51",1,2,0])"},
    {"each side of an operator has the value of its turn", "", "var i = 1; return [i + i++, i++ + i, i < ++i, i];",
     "[2,5,true,4]"},
    {"type tests know the classes of the language", "",
     "return [3 is int, 3.5 is int, 3.5 is Number, b is String, b as int, a as Number];", "[true,false,true,true,,3]"},
    {"in", "", "var o = {k:1}; return ['k' in o, 'q' in o, 1 in ([5,6]), 2 in ([5,6])];", "[true,false,true,false]"},

    // --- Statements
    {"a variable without a value is 0", "var f;", "var v; return [v, f];", "[0,0]"},
    {"a variable belongs to the whole method", "",
     "for (var i = 0; i < 3; i++) { var in1; in1 += i; } return [i, in1];", "[3,2]"},
    {"loops", "",
     "var s = ''; for (var i = 0; i < 9; i++) { if (i == 2) { continue; } if (i == 5) { break; } s += i; }"
     "while (true) { s += '.'; if (s.length > 6) { break; } } return s;",
     R"("0134...")"},
    {"loops over keys and values", "",
     "var s = ''; for (k in {x:1, y:2}) { s += k; } for (var i in [7,8]) { s += i + 1; }"
     "for each (var v:int in [7,null,8]) { s += v; } for each (v in null) { s += '!'; } return s;",
     R"("xy01117undefined8")"},
    {"return leaves all loops", "", "while (true) { for each (var v in [1,2]) { if (v == 2) { return v; } } }", "2"},
    {"else if and else", "", "if (a == 1) { return 1; } else if (a == 3) { a = 9; } else { return 2; } return a;", "9"},
    {"a switch runs on until a break, however deep", "",
     "var s = ''; switch (a) { case 1: s += 1; case '3': s += 3; case 4: if (a) { s += 4; break; } s += 5;"
     "case 6: s += 6; default: s += 'd'; } return s;",
     R"("34")"},
    {"a continue in a switch goes to the loop", "",
     "var s = ''; for (var i = 0; i < 3; i++) { switch (i) { case 1: continue; default: s += i; } s += ','; } return "
     "s;",
     R"("0,2,")"},
    {"a jump outside of a loop ends its method only", "function jump() { break; }",
     "var n = 0; for (var i = 0; i < 3; i++) { jump(); n++; } return n;", "3"},
    {"try, catch, finally", "var log = '';",
     "var o; o = null; try { log += 1; o.x.y = 5; log += 2; } catch (e) { log += e is String; } finally { log += 'f'; }"
     "try { return log; } catch (e) {} finally { log += '!'; }",
     R"("1falsef")"},
    {"other expressions that stand alone do nothing", "var n = 0; function up() { n++; return true; }",
     "up(); up() && up(); up() + 1; -up(); new Array(up()); return n;", "1"},

    // --- Names
    {"a null variable or argument hides no field", "var f = 'field'; var g = 'g';",
     "var r = [read(null), read(1), write(null)]; r.push(f); return r; } function read(f) { return f; }"
     "function write(f) { f = 'new'; return f;",
     R"(["field",1,"new","new"])"},
    {"a field that holds nothing is still the field", "var f = 1; function nothing() {}",
     "f = nothing(); f = 5; return this.f;", "5"},
    {"a method's variables are its own", "function inner() { var v = 2; w = 3; return v; }",
     "var v = 1; inner(); return [v, w, inner()];", "[1,,2]"},
    {"surplus arguments are dropped, missing ones undefined", "function two(x, y) { return [x, y == null]; }",
     "return [two(1), two(1, 2, 3)];", "[[1,true],[1,false]]"},
    {"a function in a variable is called through its own members",
     "function twice(f) { return [f.call(null, 2), f.apply(null, [3])]; }",
     "return twice(double); } function double(x) { return x * 2;", "[4,6]"},
    {"a function in a field wins over the method when it is called bare",
     "function one() { return 1; } function two() { return 2; }", "this.one = two; return [one(), this.one()];",
     "[2,1]"},
    {"a method is the same function each time", "function f() {}", "var g = f; return [g == f, g == this.f];",
     "[true,true]"},
    {"paths", "var o = {list:[{n:'deep'}], f:null};",
     "var k = 'list'; o.list[0].more = a; return [o[k][0].n, o.list[0]['more'], o.none.x, o.f, o.list[null], "
     "_root.width];",
     R"(["deep",3,,,,960])"},
    {"a class of the language stands in paths, not alone", "", "return [Math.floor(Math.PI), Math, Math.max(1, 9, 3)];",
     "[3,,9]"},
    {"_super carries the fields", "var f = 1;",
     "var other = {g:2}; _super = other; f = 5; return [other, g, _classname];", R"([{g:2,f:5},2,"T"])"},
    {"recursion", "", "return fib(15); } function fib(n) { if (n < 2) { return n; } return fib(n-1) + fib(n-2);",
     "610"},

    // --- What values can do
    {"texts", "",
     "var t = 'a,青,c'; return [t.length, t.split(','), t.charAt(2), t.indexOf('c'), t.substr(-1), t.slice(0, -2), "
     "t.substring(3, 2), t.replace(',', ''), t.toLowerCase()];",
     R"([5,["a","青","c"],"青",4,"c","a,青","青","a青,c","a,青,c"])"},
    {"arrays", "",
     "var l = [3,1,2]; l.push(10, 9); var s = l.slice(1, 3); l.sort(); var gone = l.splice(1, 2, 'x'); l.unshift(0);"
     "return [l, s, gone, l.join('-'), l.indexOf('x'), l.pop(), l.shift(), l.length, l.concat([1], 2)];",
     R"([[1,"x",3],[1,2],[10,2],"0-1-x-3-9",2,9,0,3,[1,"x",3,1,2]])"},
    {"sorting by a function", "function down(x, y) { return y - x; } function odd() { return -1; }",
     "var l = [3,10,2]; l.sort(down); var m = [1,2,3]; m.sort(odd); return [l, m.length];", "[[10,3,2],3]"},
    {"numbers and functions of the language", "",
     "return [parseInt('12px'), parseInt('ff', 16), parseFloat('-1.5e1x'), parseInt('x'), a.toFixed(2), "
     "Math.round(2.5), JSON.stringify({k:[1]}), JSON.parse('{\"k\":[]}')];",
     R"([12,255,-15,NaN,"3.00",3,"{\"k\":[1]}",{k:[]}])"},
};

// Texts of classes that are refused, with the word that the error names.
constexpr std::pair<const char*, const char*> faults[] = {
    {"class T{;}", "T语法错误>行号:单词：;"},
    {"class T{public static var a;}", "T语法错误>行号:单词：static"},
    {"klass T{}", "语法错误>行号:单词：klass"},
    {"class T{function f(){x = y = 1;}}", "T语法错误>行号:单词：="},
    {"class T{function f(){if (a) b();}}", "T语法错误>行号:单词：b"},
    {"class T{function f(){for (var k:String in o) {}}}", "T语法错误>行号:单词：in"},
    {"class T{function f(){for each (1 in o) {}}}", "for each 匹配失败"},
    {"class T{function f(){switch (a) {default: case 1:}}}", "T语法错误>行号:单词：case"},
    {"class T{function f(){x = {a:1,};}}", "T语法错误>行号:单词：}"},
    {"class T{function f(){x = new Foo;}}", "T语法错误>行号:单词：;"},
    {"class T{function f(){x = f(1).y;}}", "T语法错误>行号:单词：."},
    {"class T{function f(){try {} finally {}}}", "T语法错误>行号:单词：finally"},
    {"class T{function f(){x = * 2;}}", "T语法错误>行号:单词：*"},
    {"class T{function f(){x = 1", "T语法错误>行号:单词："},
    {"class T{var a = 'open;\n'}", "语法错误>行号:单词：'open;"},
    {"class T{var a = #;}", "语法错误>行号:单词：#"},
};

} // namespace

TEST(Language, Programs)
{
    start();
    for (const Program& program : programs)
        EXPECT_EQ(resultOf(program), program.result) << program.name;
    EXPECT_EQ(reports, std::vector<std::string>{});
}

TEST(Language, RefusedTexts)
{
    start();
    const auto errorOf = [](const std::string& text) -> std::string {
        try {
            GenTree::parse(text);
            return "";
        } catch (const rt::Error& error) {
            return error.text();
        }
    };
    for (const auto& [text, error] : faults)
        EXPECT_EQ(errorOf(text), error) << text;
    EXPECT_FALSE(GenTree::hasScript("T"));

    const auto repeated = [](const std::string& part, int times) {
        std::string all;
        while (times-- > 0)
            all += part;
        return all;
    };
    const auto caseOf = [&](int statements) {
        return "class T{function f(){switch (1) {case 1: " + repeated("x = 1;", statements) + "}}}";
    };
    EXPECT_EQ(errorOf(caseOf(201)), "");
    EXPECT_EQ(errorOf(caseOf(202)), "T语法错误>行号:单词：x");

    for (const std::string part : {"(", "[", "{a:", "!", "-", "a+", "a<", "a||", "f(", "a[", "new F("})
        EXPECT_EQ(errorOf("class T{var x = " + repeated(part, 100'000)), "the script is nested too deeply") << part;
    EXPECT_EQ(errorOf("class T{function f(){" + repeated("while (1) {", 100'000)), "the script is nested too deeply");

    try {
        GenTree::parse("class T{\n\n  var a = ;\n}");
        FAIL();
    } catch (const rt::Error& error) {
        EXPECT_EQ(error.id(), 3);
    }
}
