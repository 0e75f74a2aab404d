// The forms in which descriptors and scenes are written, against the client's reader.
#include "content/make/Roles.h"
#include "runtime/value/Json.h"
#include "world/utils/Config.h"

using namespace content;

namespace {

rt::Value decoded(const File& file) { return game::world::Config::ParserStream(rt::make<rt::ByteBuffer>(file.bytes)); }

} // namespace

TEST(DataForms, OneTreeComesBackEqualFromEachForm)
{
    const auto tree = rt::json::parse(R"({"numbers":[0,255,256,511,512,65535,65536,-1,-255,-256,-65536,1.5,3e9],
        "texts":["","朱印",[],[true,{"a":false}]],"last":{"fight":{"displayFrame":1023}},
        "show":[{"fight":{"displayFrame":260}},{"fight":{"displayFrame":1024}},{"fight":{"displayFrame":1},"x":2},{}]})");
    tree.set("long", std::string(300, 'x'));
    for (int i = 0; i < 300; ++i) // more than its table holds
        tree["texts"].push(rt::textOf("text", i));
    for (const Form form : {Form::json, Form::amf, Form::compact})
        EXPECT_EQ(rt::json::write(decoded(dataFile(tree, form))), rt::json::write(tree)) << int(form);

    for (int i = 0; i < 255; ++i)
        tree.set(rt::textOf("key", i), i);
    EXPECT_THROW(compactData(tree), rt::Error);
}

TEST(DataForms, APlainFrameOfAnActionTakesTwoBytes)
{
    const auto role = [](int frames) {
        return descriptor(
            {.mesh = "a.kv9", .actions = {{"atk", frames, {{7, {{"attacState", 1}}}}}}, .form = Form::compact});
    };
    EXPECT_EQ(role(110).bytes.size() - role(10).bytes.size(), 200U);
    EXPECT_EQ(decoded(role(10))["baseAct"]["atk"]["show"][7]["fight"]["attacState"], 1);
}
