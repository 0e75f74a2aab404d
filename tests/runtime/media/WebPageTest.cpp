// Pages: how they look, how they are scrolled, and what a page from the web may and may not do.
#include "runtime/media/WebPage.h"

#include "runtime/app/Driver.h"
#include "runtime/display/FontBook.h"
#include "runtime/display/GpuStage.h"
#include "runtime/display/NativeText.h"
#include "runtime/media/PageLayout.h"
#include "runtime/value/Text.h"
#include "tests/runtime/display/StoredPicture.h"
#include "tests/runtime/io/TestServer.h"

using namespace rt;

namespace {

Bytes checkered()
{
    const auto bitmap = make<Bitmap>(40, 40, 0xFFB5302A);
    for (int i = 0; i < 40 * 40; ++i)
        if ((i % 40 / 10 + i / 400) % 2) bitmap->setPixel(i % 40, i / 40, 0xFFF0D896);
    return encodePng(*bitmap);
}

std::string repeated(std::string_view text, int times)
{
    std::string all;
    while (times--)
        all += replaceAll(text, "@", textOf(times));
    return all;
}

// Answers each request with what stands under its path, and notes what it was asked.
struct Site
{
    explicit Site(std::map<std::string, std::string> files) : files(std::move(files)) {}

    std::string asked() const
    {
        const std::lock_guard guard(lock);
        return requests;
    }
    void answer(Peer& peer)
    {
        const std::string request = peer.readRequest();
        const auto words = split(request, " ");
        if (words.size() < 2) return;
        const std::lock_guard guard(lock);
        requests += words[0] + " " + words[1] + " " + request.substr(request.find("\r\n\r\n") + 4) + ";";
        const bool isThere = files.contains(words[1]);
        const std::string body = isThere ? files.at(words[1]) : "";
        peer.send("HTTP/1.1 " + std::string(isThere ? "200 OK" : "404 No") +
                  "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
    }

    const std::map<std::string, std::string> files;
    mutable std::mutex lock;
    std::string requests;
    const TestServer server{[this](Peer& peer) { answer(peer); }};
};

struct WebPageTest : testing::Test
{
    WebPageTest()
    {
        FontBook::instance().setTypeface("/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf");
        Stage::instance().open({.width = 480, .height = 360, .hidden = true});
        page = make<WebPage>();
        page->setViewport({0, 20, 480, 320});
        page->setOnStage(true);
        for (const Key& type : {WebPage::complete, WebPage::error, WebPage::locationChanging, WebPage::locationChange})
            page->addEventListener(type, handler(page.get(), [this](Event& event) {
                                       heard += event.type.text() + " ";
                                       if (staysHere) event.cancel();
                                   }));
    }

    std::string answer()
    {
        driver.stepUntil([&] { return heard.ends_with("complete ") || heard.ends_with("error "); }, 5000);
        return std::exchange(heard, {});
    }
    void tap(std::string_view words)
    {
        const Point place = page->whereIs(words).value();
        driver.tap(place.x, place.y);
        driver.step(2);
    }

    Driver driver;
    Ref<WebPage> page;
    std::string heard;
    bool staysHere = false;
};

} // namespace

TEST_F(WebPageTest, ShowsChineseTextATableAndAPictureAtAScale)
{
    page->setScale(1.25);
    page->readPicture =
        handler(page.get(), [](const std::string& source) { return source == "a.png" ? checkered() : Bytes(); });
    page->loadText(R"(<style>body { background: #F3E7CF } td { border: 1px solid #7A5A24; padding: 2px 12px }</style>
        <h3 style="color: #7E1D1B"><img src="a.png"> 山河要略</h3>
        <p>主公从一座城、三员将起家，取下了全部的城池，便是<mark>天下归一</mark>。A word stays whole, <a href="x">一个链接</a>，)" +
                   escapeHtml("<b>&</b>") +
                   "</p><table><tr><th>城<th>赋税<tr><td>新野<td>400</table><ul><li>一条</ul><script>none</script>");
    EXPECT_EQ(heard, "");
    EXPECT_EQ(answer(), "complete ");
    expectPicture(*GpuStage::instance().capture(1, 1, {}, true), "tests/runtime/media/pictures/page.png");
}

TEST_F(WebPageTest, NoLineBeginsWithAMarkThatClosesTheWordsBeforeIt)
{
    std::size_t lines = 0;
    for (int width = 90; width < 130; width += 4) {
        const PageLayout layout("<p>来军战力<b><i>36136</i></b>，守军<span class='x'>12053</span>。</p>",
                                {double(width), 200}, 1, {});
        double line = 0;
        for (const auto& mark : layout.marks()) {
            if (mark.kind != PageLayout::Mark::words || mark.box.y <= line + mark.box.height / 2) continue;
            line = mark.box.y;
            ++lines;
            EXPECT_FALSE(mark.text.starts_with("，") || mark.text.starts_with("。")) << width << mark.text;
        }
    }
    EXPECT_GT(lines, 10u);
}

TEST_F(WebPageTest, OpensAtItsAnchorAndScrollsByWheelAndDragWithinItsEnds)
{
    page->loadText(replaceFirst(repeated("<div>第@行</div>", 200), "<div>第100", "<div autofocus>第100"));
    EXPECT_TRUE(page->textInView().starts_with("第100行第99行")) << page->textInView();
    const double opened = page->scrollY();
    driver.moveTo(200, 200);
    driver.wheel(-1);
    driver.step();
    EXPECT_EQ(page->scrollY(), opened + 90);

    driver.drag({200, 100}, {200, 300}, 4);
    driver.step(60);
    EXPECT_LT(page->scrollY(), opened + 90 - 200) << "it glides on";
    driver.wheel(500);
    driver.step();
    EXPECT_EQ(page->scrollY(), 0);
    driver.wheel(-500);
    driver.step();
    EXPECT_TRUE(page->textInView().ends_with("第1行第0行"));
}

TEST_F(WebPageTest, ALinkIsFollowedUnlessItIsCancelledAndTheProgramsOwnLoadsAreNoChange)
{
    const Site site(
        {{"/a", "<style>a:hover { display: none }</style><a href='b'>去</a> <a href='file:///etc/passwd'>偷</a>"},
         {"/b", "到了"}});
    staysHere = true;
    page->loadAddress(site.server.address("/a"));
    EXPECT_EQ(answer(), "complete ");
    const Point link = page->whereIs("去").value();
    driver.touchBegin(1, link.x, link.y); // a finger that rests there when the mouse clicks elsewhere
    driver.tap(400, 300);
    driver.step(2);
    EXPECT_EQ(heard, "");
    tap("去");
    tap("去"); // nothing hovers after a tap
    EXPECT_EQ(std::exchange(heard, {}), "locationChanging locationChanging ");

    staysHere = false;
    tap("偷");
    tap("去");
    EXPECT_EQ(answer(), "locationChanging locationChange complete ");
    EXPECT_EQ(page->textInView(), "到了");
    page->back();
    EXPECT_EQ(answer(), "complete ");
    EXPECT_EQ(site.asked(), "GET /a ;GET /b ;GET /a ;");
}

TEST_F(WebPageTest, PicturesAndFormsKeepToThePagesOwnHost)
{
    const Site other({});
    const Site site(
        {{"/a", "<img src='" + other.server.address("/spy.png") + "'><img src='own.png'><form action='" +
                    other.server.address("/steal") +
                    "'><button>偷</button></form><form action='post'>"
                    "<input type=hidden name=uid value=7><input name=code><input type=submit value=交></form>"},
         {"/own.png", std::string(textIn(checkered()))},
         {"/post", "收到"}});
    page->loadAddress(site.server.address("/a"));
    EXPECT_EQ(answer(), "complete ");
    EXPECT_TRUE(driver.stepUntil([&] { return page->whereIs("偷")->y > 70; }, 5000)) << "the picture makes room";

    const Rect field = page->fields().at(1)->viewport();
    driver.tap(field.x + 5, field.y + 5);
    driver.type("a&");
    driver.compose("酒"); // and not finished
    tap("偷");
    tap("交");
    EXPECT_EQ(answer(), "complete ");
    EXPECT_EQ(page->textInView(), "收到");
    page->reload();
    answer();
    EXPECT_TRUE(site.asked().starts_with("GET /a ;GET /own.png ;POST /post uid=7&code=a%26%E9%85%92;GET /a ;"))
        << site.asked();
    EXPECT_EQ(other.asked(), "");
}

TEST_F(WebPageTest, WhatCannotBeShownIsAnErrorAndADisposedPageIsSilent)
{
    const Site site({{"/large", std::string(2 << 20, 'x')}, {"/deep", repeated("<div></b>", 50'000)}});
    for (const std::string& address : {site.server.address("/none"), site.server.address("/large"),
                                       site.server.address("/deep"), std::string("file:///etc/passwd"), std::string()})
    {
        page->loadAddress(address);
        EXPECT_EQ(answer(), "error ") << address;
    }
    page->loadText("<p>help</p><input style='font-size: 0'>");
    page->dispose();
    driver.step(5);
    EXPECT_EQ(heard, "");
}
