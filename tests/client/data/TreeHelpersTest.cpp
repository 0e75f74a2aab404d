// Addressing, changing, copying and comparing trees of data.
#include "BaseFun.h"
#include "runtime/value/Json.h"
#include "runtime/value/Random.h"
#include "utils/ObjectPool.h"
#include "utils/Utils.h"
#include "utils/data/Copyer.h"
#include "utils/data/ObjectUtils.h"

using namespace game;
using rt::Value;

namespace {

Value tree(std::string_view json) { return rt::json::parse(json); }
std::string text(const Value& value) { return rt::json::write(value); }

} // namespace

TEST(TreePaths, Read)
{
    const Value data = tree(R"({"a":{"b":1,"n":null},"list":[{"id":7},"x"],"s":"text"})");
    const std::pair<const char*, const char*> cases[] = {
        {"a.b", "1"},       {"list.0.id", "7"}, {"list.1", "\"x\""}, {"a.n", "null"},   {"a.c", "null"},
        {"a..b", "null"},   {".a", "null"},     {"a.", "null"},      {".", "null"},     {"list.00", "null"},
        {"list.2", "null"}, {"s.0", "null"},    {"a.b.c", "null"},   {"a.n.x", "null"},
    };
    for (const auto& [path, expected] : cases)
        EXPECT_EQ(text(FunLib::GetValueFromObjByPath(data, path)), expected) << path;
    EXPECT_EQ(FunLib::GetValueFromObjByPath(data), data);
    EXPECT_TRUE(FunLib::GetValueFromObjByPath(0, "a").isNull());

    EXPECT_EQ(FunLib::GetValueFromObjByPathStr(data, "a.b"), "1");
    EXPECT_TRUE(FunLib::GetValueFromObjByPathStr(data, "a.n").isNull());
    EXPECT_EQ(FunLib::GetValueFromObjByPath3(data, "list.", "0", ".id"), 7);
    EXPECT_EQ(FunLib::GetValueFromObjByPath3(data), data);
    EXPECT_EQ(FunLib::GetValueFromObjByPath3Str(data, "a.", "b"), "1");
}

TEST(TreePaths, DeleteAndReplace)
{
    const Value data = tree(R"({"a":{"b":{"c":1},"d":2},"list":[1,[2],3]})");
    const Value held = data["a"]["b"];
    EXPECT_TRUE(FunLib::DltNodeFromObjByPath(data, "a.b."));
    EXPECT_EQ(text(held), "{}"); // for all who hold it
    EXPECT_TRUE(FunLib::DltNodeFromObjByPath(data, "list.1"));
    for (const char* path : {"a.b", "a.x.y", "list.1", "a.d.e", ""})
        EXPECT_FALSE(FunLib::DltNodeFromObjByPath(data, path)) << path;
    EXPECT_EQ(text(data), R"({"a":{"d":2},"list":[1,null,3]})");

    for (const Value& refused : {Value(0), Value(false), Value(""), Value(nullptr)})
        EXPECT_FALSE(FunLib::ChangeValueFromObjByPath(data, refused, "a.d"));
    EXPECT_TRUE(FunLib::ChangeValueFromObjByPath(data, "new", "a.x.y"));
    EXPECT_TRUE(FunLib::ChangeValueFromObjByPath(
        data, 9, "list.0.id")); // a record takes the place of whatever else is on the way
    EXPECT_EQ(text(data), R"({"a":{"d":2,"x":{"y":"new"}},"list":{"0":{"id":9}}})");
    EXPECT_TRUE(FunLib::ChangeValueFromObjByPath(data, data["a"]["x"], "a")); // a part of what it replaces
    EXPECT_EQ(text(data["a"]), R"({"y":"new"})");

    const Value loop = tree(R"({"list":[]})");
    loop["list"].push(loop);
    FunLib::DltObj(loop);
    EXPECT_EQ(text(loop), "{}");
}

TEST(TreePaths, KeepTwoTreesAlike)
{
    const Value one = tree(R"({"a":{"x":1,"y":2,"w":0}})");
    EXPECT_EQ(text(FunLib::AddValueToObj(one, tree(R"({"a":{"x":1,"y":3,"z":4}})"))), R"(["a.y","a.z"])");
    EXPECT_EQ(text(FunLib::AddValueToObj(one, tree(R"({"x":5})"), "a", "head", tree(R"(["before"])"))),
              R"(["before","a.head.x"])");
    EXPECT_EQ(text(FunLib::AddValueToObj(one, tree("[1]"), "a.y")), R"(["a.y"])");
    EXPECT_EQ(text(one), R"({"a":{"x":5,"y":[1],"w":0,"z":4}})");

    const Value from = tree(R"({"a":1,"b":{"c":1,"d":2}})"), to = tree(R"({"b":{"c":2},"e":5})");
    EXPECT_EQ(text(FunLib::cloneObj(from, to)), R"(["a","b.d","b.c","e"])");
    EXPECT_TRUE(rt::deepEquals(from, to));
    EXPECT_TRUE(FunLib::cloneObj(from, nullptr).isNull());
}

TEST(Trees, CopyAndMerge)
{
    const Value source = tree(R"([1,null,{"x":[2]}])"), copy = Copyer::copy(source);
    EXPECT_TRUE(rt::deepEquals(copy, source));
    EXPECT_FALSE(copy[2] == source[2]);
    EXPECT_EQ(Copyer::copy(0), 0);
    EXPECT_TRUE(FunLib::cloneObject(0).isNull());

    const Value loop = rt::record();
    loop.set("self", loop);
    const Value looped = ObjectUtils::deepCopy(loop);
    EXPECT_EQ(looped["self"], looped);
    loop.clear();
    looped.clear();

    const Value target = tree(R"({"keep":1,"list":[1,2,3],"leaf":5})");
    ObjectUtils::copyTo(tree(R"({"list":[9],"leaf":{"a":1},"new":[7],"none":null})"), target);
    EXPECT_EQ(text(target), R"({"keep":1,"list":[9,2,3],"leaf":{"a":1},"new":{"0":7},"none":null})");

    const Value old = tree(R"({"a":1,"b":2})");
    EXPECT_EQ(ObjectUtils::update(old, tree(R"({"a":1})")), old);
    EXPECT_FALSE(ObjectUtils::changed);
    ObjectUtils::update(old, tree(R"({"b":null})"));
    EXPECT_TRUE(ObjectUtils::changed);
    EXPECT_EQ(text(old), R"({"a":1})");

    const Value list = tree("[1,2]");
    ObjectUtils::update(list, tree("[null,5,null]"));
    EXPECT_EQ(text(list), "[1,5,null]");
    EXPECT_TRUE(list[2].isUndefined()) << "null gives a place nothing";
}

TEST(BaseFun, ListsAndTexts)
{
    EXPECT_EQ(BaseFun::indexOf(tree("[3,1,3]"), "3"), 2);
    EXPECT_EQ(BaseFun::indexOf(tree("[3,1,3]"), 4), -1);
    EXPECT_EQ(BaseFun::indexOf(nullptr, 3), -1);

    Value pieces = BaseFun::getStrSplit("a,,b,", ",");
    EXPECT_EQ(text(pieces), R"(["a","","b",""])");
    ArrayPool::returnItem(std::move(pieces));
    EXPECT_EQ(text(BaseFun::getStrSplit("", ",")), R"([""])");
    EXPECT_EQ(BaseFun::getJoinedStr("a", "b", "", "c"), "ab");

    rt::seedRandom(1);
    const Value list = tree("[1,2,3,4,5,6,7,8]");
    BaseFun::shuffleExchange(list);
    EXPECT_NE(text(list), "[1,2,3,4,5,6,7,8]");
    int sum = 0;
    for (const Value item : list.items())
        sum += 1 << rt::toInt(item);
    EXPECT_EQ(sum, 510);

    const auto buffer = [](std::string_view content) {
        const auto bytes = rt::bytesOf(content);
        return rt::make<rt::ByteBuffer>(rt::Bytes(bytes.begin(), bytes.end()));
    };
    const auto marked = buffer("\xEF\xBB\xBF\xEF\xBB\xBF{"), plain = buffer("\xEF\xBB");
    EXPECT_EQ(rt::textIn(BaseFun::KillBom(marked)->view()), "{");
    EXPECT_EQ(marked->length(), 0);
    EXPECT_EQ(BaseFun::KillBom(plain), plain);
}

namespace {

class Shop : public rt::Object
{
public:
    static const rt::ClassInfo& classInfo()
    {
        static const auto info = rt::describe<Shop>("Shop")
                                     .property("owner", &Shop::owner, &Shop::setOwner)
                                     .method("sell", &Shop::sell)
                                     .method("fail", &Shop::fail)
                                     .staticMethod("instance", &Shop::instance)
                                     .staticMethod("open", &Shop::open)
                                     .create();
        return info;
    }
    const rt::ClassInfo& info() const override { return classInfo(); }

    static Value instance()
    {
        static const auto one = rt::make<Shop>();
        return one;
    }
    static Value open(const Value& isOpen)
    {
        static Value state = false;
        if (!isOpen.isUndefined()) state = isOpen;
        return state;
    }
    std::string owner() const { return owner_; }
    void setOwner(const std::string& owner) { owner_ = owner; }
    std::string sell(const std::string& what, int count) const
    {
        return rt::textOf(owner_, " sells ", count, " ", what);
    }
    void fail() const { throw rt::Error("sold out"); }

private:
    std::string owner_ = "nobody";
};

} // namespace

TEST(DescribedCalls, ReachOnlyWhatIsListed)
{
    rt::Classes::add(Shop::classInfo());
    rt::setReportSink([](const rt::Report&) {});
    // In this order, since some of them change the shop.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"callType":3,"clasType":4,"clas":"Shop","getKey":"instance","attri":"owner","value":"Lu"})", "null"},
        {R"({"callType":2,"clasType":4,"clas":"Shop","getKey":"instance","attri":"owner"})", R"("Lu")"},
        {R"({"callType":2,"clasType":2,"clas":"Shop","attri":"owner"})", R"("nobody")"},
        {R"({"callType":1,"clasType":3,"clas":"Shop","getKey":"instance","fun":"sell","args":["tea",2]})",
         R"("Lu sells 2 tea")"},
        {R"({"callType":1,"clasType":5,"getCfg":{"clasType":1,"clas":"Shop","fun":"instance"},"fun":"sell",
             "args":[{"callType":2,"clasType":2,"clas":"Shop","attri":"owner"},1]})",
         R"("Lu sells 1 nobody")"},
        {R"({"callType":3,"clasType":1,"clas":"Shop","attri":"open","value":true})", "null"},
        {R"({"callType":2,"clasType":1,"clas":"Shop","attri":"open"})", "true"},
        {R"({"callType":"1","clasType":1,"clas":"Shop","fun":"open"})", "null"},
        {R"({"callType":1,"clasType":1,"clas":"Nothing","fun":"open"})", "null"},
        {R"({"callType":1,"clasType":2,"clas":"Shop","fun":"classInfo"})", "null"},
        {R"({"callType":1,"clasType":2,"clas":"Shop","fun":"fail"})", "null"},
        {R"({"callType":1,"clasType":9,"clas":"Shop","fun":"sell"})", "null"},
    };
    for (const auto& [call, expected] : cases)
        EXPECT_EQ(text(Utils::executeCall(tree(call))), expected) << call;

    const Value call = tree(R"({"callType":1,"clasType":2,"clas":"Shop","fun":"sell",
                               "args":[{"callType":2,"clasType":1,"clas":"Shop","attri":"open"}]})");
    Utils::executeCall(call);
    EXPECT_EQ(call["args"][0], true); // the result stays in the description

    EXPECT_EQ(BaseFun::getObjectCls(BaseFun::GetObjByClassName(&rt::Classes::find, "Shop")), &Shop::classInfo());
    EXPECT_TRUE(BaseFun::GetObjByClassName(&rt::Classes::find, "Nothing").isNull());
}
