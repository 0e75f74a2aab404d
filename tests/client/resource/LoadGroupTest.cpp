// Items one after the other, and pictures that are decoded meanwhile.
#include "utils/resource/LoadGroup.h"
#include "Assets.h"
#include "runtime/app/Driver.h"
#include "runtime/media/Picture.h"
#include "runtime/value/Json.h"
#include "utils/resource/LocalBitmapLoader.h"

using namespace game;
using rt::Value;

namespace {

std::string png()
{
    const rt::Bitmap dot(2, 1, 0xFFB5302A);
    return std::string(rt::textIn(rt::encodePng(dot)));
}

rt::Ref<rt::ByteBuffer> buffer(std::string_view content)
{
    const auto bytes = rt::bytesOf(content);
    return rt::make<rt::ByteBuffer>(rt::Bytes(bytes.begin(), bytes.end()));
}

struct Diary : rt::Counted
{
    void listen(const rt::Ref<LoadGroup>& group)
    {
        for (const auto& type : {LoadGroup::COMPLETE, LoadGroup::ALL_COMPLETE, LoadGroup::ERROR})
            group->addEventListener(type, rt::handler(this, &Diary::onEvent));
    }
    void onEvent(rt::Event& event)
    {
        text += event.type.text() + " ";
        if (event.data.isText()) text += rt::toText(event.data) + " ";
        if (event.type == LoadGroup::ALL_COMPLETE) results = event.data;
    }
    void onBitmap(const std::string& path, const rt::Ref<rt::Bitmap>& bitmap, const rt::Arguments& args)
    {
        text += rt::textOf(path, "|", bitmap ? bitmap->width() : 0, "|", args.size(), " ");
    }
    std::string text;
    Value results;
};

} // namespace

TEST(LoadGroup, LoadsInOrderAndLivesUntilItIsDone)
{
    const Assets assets({{"a.txt", "text"}, {"dot.png", png()}});
    rt::Driver driver;
    Assets::start();
    const auto diary = rt::make<Diary>();
    {
        const auto group = rt::make<LoadGroup>();
        diary->listen(group);
        group->LoadPhoto("photo", "dot.png");
        group->LoadText("text", "a.txt");
        const auto bytes = buffer("bytes"), name = buffer("dot2 and more");
        bytes->setPosition(2);
        group->LoadBinary("binary", "", bytes);
        group->LoadText("rest", "", bytes);
        group->LoadPhotoForByteData(*name, 4, buffer(png()));
        group->Start();
        EXPECT_EQ(group->count(), 5);
        EXPECT_EQ(diary->text, "");
    }
    driver.step(3);
    EXPECT_EQ(diary->text, "complete photo complete text complete binary complete rest complete dot2 allComplete ");
    EXPECT_EQ(diary->results["photo"].as<LoadedPhoto>()->bitmap->width(), 2);
    EXPECT_EQ(diary->results["text"], "text");
    EXPECT_EQ(diary->results["rest"], "tes");
    EXPECT_EQ(rt::textIn(diary->results["binary"].as<rt::ByteBuffer>()->rest()), "bytes");
}

TEST(LoadGroup, EndsAtTheFirstFailureAndWhenItIsReleased)
{
    const Assets assets({{"a.txt", "text"}, {"bad.png", "no picture"}});
    rt::Driver driver;
    Assets::start();
    rt::setReportSink([](const rt::Report&) {});
    const auto run = [&](std::initializer_list<const char*> pictures, const auto& prepare) {
        const auto diary = rt::make<Diary>();
        const auto group = rt::make<LoadGroup>();
        diary->listen(group);
        for (const char* picture : pictures)
            picture[0] == 'a' ? group->LoadText(picture, picture) : group->LoadPhoto(picture, picture);
        prepare(group);
        group->Start();
        driver.step(3);
        return diary->text;
    };
    const auto nothing = [](auto&) {};
    EXPECT_EQ(run({}, nothing), "allComplete ");
    EXPECT_EQ(run({"a.txt", "bad.png", "a.txt"}, nothing), "complete a.txt error bad.png ");
    EXPECT_EQ(run({"a.txt", "missing.png"}, nothing), "complete a.txt error missing.png ");
    for (const auto& type : {LoadGroup::COMPLETE, LoadGroup::ALL_COMPLETE}) {
        const auto releasing = [&](const rt::Ref<LoadGroup>& group) {
            group->addEventListener(type, rt::handler(group.get(), &LoadGroup::Release), 1);
        };
        EXPECT_EQ(run({"a.txt"}, releasing),
                  type == LoadGroup::COMPLETE ? "complete a.txt " : "complete a.txt allComplete ");
    }
}

TEST(LocalBitmapLoader, AnswersOnce)
{
    const Assets assets({{"dot.png", png()}});
    rt::Driver driver;
    Assets::start();
    rt::setReportSink([](const rt::Report&) {});
    const auto diary = rt::make<Diary>();
    const auto handler = rt::handler(diary.get(), &Diary::onBitmap);
    LocalBitmapLoader::loadByPath("dot.png", handler, {1, 2});
    LocalBitmapLoader::loadByPath("missing", handler, {1});
    EXPECT_EQ(diary->text, "missing|0|1 ");
    const auto bytes = buffer(png());
    LocalBitmapLoader::loadByByteArray(bytes, handler);
    LocalBitmapLoader::loadByByteArray(buffer("no picture"), handler);
    driver.step(2);
    EXPECT_EQ(diary->text, "missing|0|1 dot.png|2|2 |2|0 |0|0 ");
    EXPECT_EQ(bytes->length(), 0u);
}
